namespace Ironveil.Engine;

/// <summary>Finds out what the pointer and the keyboard mean for the screens, before anything else in a frame.</summary>
static class ScreenEvents
{
    public static void Run()
    {
    }

    public static void Reset()
    {
    }
}
