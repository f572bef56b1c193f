namespace Ironveil.Client;

/// <summary>Whom a line that is said in a room is meant for.</summary>
public enum CHATTINGTYPE : byte
{
    /// <summary>The room before the match.</summary>
    Room = 1,

    // The dead of a match.
    Individual = 2,
    Group_Red = 3,
    Group_Blue = 4,

    // Quick messages, which are spoken.
    Spoken_Red = 7,
    Spoken_Blue = 8,
}
