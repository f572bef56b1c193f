namespace Ironveil.Engine;

/// <summary>
/// Runs the game loop. The window host draws, plays sound and reads input devices; the headless host does everything
/// else in the same way.
/// </summary>
public abstract class Host
{
    public static Host? Current { get; protected set; }

    /// <summary>Raised between two tests. Every class with static state resets it here.</summary>
    public static event Action? Resetting;

    /// <summary>Opens a web address outside the game. The caller has checked it.</summary>
    protected internal abstract void OpenAddress(string address);

    /// <summary>Text shared with other programs.</summary>
    protected internal abstract string Clipboard { get; set; }

    /// <summary>Prevents the screen from turning off. Does nothing without a screen.</summary>
    protected internal virtual void KeepAwake()
    {
    }

    /// <summary>
    /// Called after the objects of the last scene were collected, to free memory outside the managed heap.
    /// </summary>
    protected internal virtual void ReleaseMemory()
    {
    }

    /// <summary>Resets all static state of the engine, so that the next test starts clean.</summary>
    internal static void Reset()
    {
        Routines.Reset();
        Scenes.Reset();
        World.Reset();
        Physics.Reset();
        SoundBoard.Reset();
        Input.Reset();
        ScreenEvents.Reset();
        ScreenPainter.Reset();
        Quality.Reset();
        Clock.Reset();
        Preferences.Reset();
        Settings.Reset();
        App.Reset();
        Resetting?.Invoke();
        Current = null;
    }
}
