namespace Ironveil.Client;

/// <summary>The result of a match for a player.</summary>
public enum eResultType
{
    None = 0,
    Win = 1,
    Lose = 2,
    Draw = 3,
}
