namespace Ironveil.Client;

/// <summary>What a room member is doing.</summary>
public enum StatusType : byte
{
    None = 0,
    Ready = 1,
    Loading = 2,
    Ingame = 3,
    LoadingEnd = 4,
    Inventory = 5,

    /// <summary>On any other menu page, such as the shop.</summary>
    Other = 6,
}
