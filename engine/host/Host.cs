namespace Ironveil.Engine;

/// <summary>Runs the loop. The window host draws, plays sound and reads devices; the headless host does the rest alike.</summary>
public abstract class Host
{
    public static Host? Current { get; protected set; }

    /// <summary>All process-wide state is being dropped, between two tests: who keeps such state drops it here.</summary>
    public static event Action? Forgetting;

    /// <summary>Opens a checked web address outside the game.</summary>
    protected internal abstract void OpenAddress(string address);

    /// <summary>Text that other programs see too.</summary>
    protected internal abstract string Clipboard { get; set; }

    /// <summary>Keeps the screen from going dark; without a screen there is nothing to do.</summary>
    protected internal virtual void KeepAwake()
    {
    }

    /// <summary>What the last scene held has been collected: gives back what it had outside the managed heap.</summary>
    protected internal virtual void GiveBackMemory()
    {
    }

    /// <summary>Forgets all process-wide state of the engine, so that the next test starts clean.</summary>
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
        Forgetting?.Invoke();
        Current = null;
    }
}
