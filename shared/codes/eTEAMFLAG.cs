namespace Ironveil.Client;

/// <summary>The team of a player. Modes without teams use <see cref="INDIVIDUAL"/>.</summary>
public enum eTEAMFLAG
{
    REDTEAM = 0,
    BLUETEAM = 1,
    INDIVIDUAL = 2,
}
