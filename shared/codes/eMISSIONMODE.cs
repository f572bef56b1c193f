namespace Ironveil.Client;

/// <summary>The mission of a team match.</summary>
public enum eMISSIONMODE
{
    NONE = -1,

    /// <summary>A bomb.</summary>
    BLASTING = 0,
    ESCAPE = 1,
    PLUNDER = 2,
}
