namespace Ironveil.Engine;

/// <summary>Runs the game without a window. The caller decides how much time passes.</summary>
public sealed class HeadlessHost : Host
{
    public HeadlessHost() => Current = this;

    /// <summary>Addresses that the game asked to open, oldest first.</summary>
    public List<string> OpenedAddresses { get; } = [];

    /// <summary>Runs one frame.</summary>
    public void Step(float delta = 1 / 60f) => World.RunFrame(delta);

    /// <summary>Runs frames for the given seconds of game time.</summary>
    public void Run(double seconds, float delta = 1 / 60f)
    {
        // A rounding error must not add a frame.
        const double almostNothing = 1e-6;
        for (var remaining = seconds; remaining > almostNothing && !App.IsQuitting; remaining -= delta)
            Step(delta);
    }

    /// <summary>
    /// Runs frames until the condition holds. Returns false if it doesn't within the given seconds of game time.
    /// </summary>
    public bool RunUntil(Func<bool> condition, double seconds = 60, float delta = 1 / 60f)
    {
        for (var remaining = seconds; remaining > 0; remaining -= delta)
        {
            if (condition())
                return true;

            Step(delta);
        }

        return condition();
    }

    protected internal override string Clipboard { get; set; } = "";

    protected internal override void OpenAddress(string address) => OpenedAddresses.Add(address);
}
