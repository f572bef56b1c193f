namespace Ironveil.Server;

/// <summary>Why a match can't start. The client knows these numbers.</summary>
public enum StartFault : byte
{
    NotReady = 1,
    Other = 2,

    /// <summary>There are too few players, or the teams are too uneven.</summary>
    Uneven = 3,
}
