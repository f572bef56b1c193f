namespace Ironveil.Client;

/// <summary>An average that gives more weight to recent samples.</summary>
/// <param name="n">The number of samples that mostly determine the average.</param>
public sealed class ExponentialMovingAverage(int n)
{
    readonly float alpha = 2f / (n + 1);
    bool initialized;

    public double Value { get; private set; }

    /// <summary>The smoothed variance.</summary>
    public double Var { get; private set; }

    public void Add(double x)
    {
        if (!initialized)
        {
            Value = x;
            initialized = true;
            return;
        }

        var delta = x - Value;
        var increment = alpha * delta;
        Value += increment;
        Var = (1 - alpha) * (Var + delta * increment);
    }
}
