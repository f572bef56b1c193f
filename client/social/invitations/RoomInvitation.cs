namespace Ironveil.Client;

/// <summary>Another player's invitation to their room.</summary>
/// <param name="Mode">An <see cref="EGameModeType"/>.</param>
public sealed record RoomInvitation(ushort Room, string Host, string Message, string Password, byte Mode,
    byte WinCondition, byte Map, bool CanJoinLate);
