namespace Ironveil.Client;

/// <summary>What the teams of a match play for.</summary>
public enum eMISSIONMODE
{
    NONE = -1,

    /// <summary>A bomb.</summary>
    BLASTING = 0,
    ESCAPE = 1,
    PLUNDER = 2,
}
