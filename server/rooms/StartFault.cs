namespace Ironveil.Server;

/// <summary>Why a match does not start, by the number that the client knows.</summary>
public enum StartFault : byte
{
    NotReady = 1,
    Other = 2,

    /// <summary>Too few players, or teams that can't stand against each other.</summary>
    Uneven = 3,
}
