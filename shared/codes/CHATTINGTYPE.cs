namespace Ironveil.Client;

/// <summary>The recipients of a chat line written in a room.</summary>
public enum CHATTINGTYPE : byte
{
    /// <summary>The room before the match.</summary>
    Room = 1,

    // Dead players in a match: all of them in modes without teams, otherwise those of one team.
    Individual = 2,
    Group_Red = 3,
    Group_Blue = 4,

    // Quick messages, which are spoken.
    Spoken_Red = 7,
    Spoken_Blue = 8,
}
