namespace Ironveil.Engine;

/// <summary>All animators in play, evaluated once a frame behind the routines.</summary>
static class Animators
{
    static readonly List<Animator> Playing = [];

    public static void Add(Animator animator) => Playing.Add(animator);

    public static void Remove(Animator animator) => Playing.Remove(animator);

    public static void Evaluate()
    {
        // What an animation calls may start or end others.
        for (var i = 0; i < Playing.Count; i++)
            Playing[i].EvaluateGuarded(Clock.Delta);
    }
}
