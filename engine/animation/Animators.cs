namespace Ironveil.Engine;

/// <summary>Evaluates all animators once a frame, behind the routines.</summary>
static class Animators
{
    public static void Evaluate()
    {
    }
}
