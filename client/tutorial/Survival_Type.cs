namespace Ironveil.Client;

/// <summary>A page of the survival tutorial.</summary>
public enum Survival_Type
{
    None = -1,
    Start = 0,
    Lobby = 1,
    Into_InGame = 2,
    Potion = 3,
    Get_Item = 4,
    Use_Item = 5,
    Explanation = 6,
    SafeZone = 7,
    End = 8,
}
