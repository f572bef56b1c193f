namespace Ironveil.Client;

/// <summary>Another player's invitation to their room.</summary>
/// <param name="Mode">An <see cref="EGameModeType"/>.</param>
public sealed record RoomInvitation(ushort Room, string Host, string Message, string Password, byte Mode,
    byte WinCondition, byte Map, bool CanJoinLate)
{
    /// <summary>How long an invitation can wait for the player, in seconds.</summary>
    const double Lifetime = 60;

    readonly double end = Clock.Now + Lifetime;

    public bool HasExpired => Clock.Now > end;
}
