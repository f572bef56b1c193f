namespace Ironveil.Tools;

/// <summary>A server's time that passes only when it is put forward.</summary>
sealed class HandClock : TimeProvider
{
    public DateTimeOffset Now = new(2030, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => Now;
}
