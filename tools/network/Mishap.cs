namespace Ironveil.Tools;

/// <summary>What an <see cref="EmulatedNetwork"/> can do to a single datagram.</summary>
public enum Mishap
{
    Lost,

    /// <summary>It arrives twice.</summary>
    Copied,

    /// <summary>It arrives much later than those that were sent after it.</summary>
    Late,
}
