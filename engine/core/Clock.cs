namespace Ironveil.Engine;

/// <summary>Game time. The host sets it for each frame; game code never reads the wall clock.</summary>
public static class Clock
{
    /// <summary>Length of a physics step in seconds.</summary>
    public const float StepDelta = 0.02f;

    /// <summary>
    /// After a longer pause, such as while the window is dragged, players and loose objects only move for this many
    /// seconds.
    /// </summary>
    public const float LongestMove = 0.25f;

    /// <summary>Seconds since the start of the process, as of this frame.</summary>
    public static double Now { get; internal set; }

    /// <summary>Seconds since the active scene became active.</summary>
    public static double SinceSceneLoad => Now - SceneStart;

    /// <summary>Length of the last frame in seconds.</summary>
    public static float Delta { get; internal set; }

    /// <summary>How fast game time runs compared to real time; 0 pauses it.</summary>
    public static float Scale { get; set; } = 1;

    public static int Frame { get; internal set; }

    internal static double SceneStart;

    internal static void Reset()
    {
        Now = 0;
        Delta = 0;
        Frame = 0;
        Scale = 1;
        SceneStart = 0;
    }
}
