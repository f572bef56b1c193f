namespace Ironveil.Client;

/// <summary>The state of a pack in the store.</summary>
public enum AssetPackStatus
{
    Unknown = 0,
    Pending = 1,
    Downloading = 2,
    Transferring = 3,
    Completed = 4,
    Failed = 5,
    Canceled = 6,
    WaitingForWifi = 7,
    NotInstalled = 8,
}

/// <summary>The progress of a request.</summary>
public enum AssetDeliveryStatus
{
    Pending = 0,
    Retrieving = 1,
    Available = 2,
    Loading = 3,
    Loaded = 4,
    Failed = 5,
    WaitingForWifi = 6,
}

/// <summary>A running request for a pack. The game checks it once per frame.</summary>
public sealed class PackRequest
{
    volatile AssetDeliveryStatus status;
    volatile PADError error;
    volatile float progress;
    volatile bool isDone;

    public AssetDeliveryStatus Status { get => status; set => status = value; }

    public PADError Error { get => error; set => error = value; }

    /// <summary>From 0 to 1.</summary>
    public float DownloadProgress { get => progress; set => progress = value; }

    /// <summary>The loaded pack, if it was requested.</summary>
    public AssetBundle? AssetBundle { get; set; }

    /// <summary>Set after all other values.</summary>
    public bool IsDone { get => isDone; set => isDone = value; }
}

/// <summary>Downloads asset packs. Its tasks complete on other threads.</summary>
public interface IPackStore
{
    /// <summary>The packs that every player needs, in the order of the store.</summary>
    IReadOnlyList<string> CorePacks { get; }

    /// <summary>Returns null if the store isn't available.</summary>
    Task<IReadOnlyList<(string Name, AssetPackStatus Status)>>? GetAssetPackState(IReadOnlyList<string> names);

    void CancelDownload(IReadOnlyList<string> names);

    /// <summary>Removes a pack from the device.</summary>
    void RemoveAssetPack(string name);

    bool IsDownloaded(string name);

    /// <summary>The number of bytes still to download. Returns null if the store isn't available.</summary>
    Task<(PADError Error, long Size)>? GetDownloadSize(string name);

    /// <summary>Downloads a pack.</summary>
    PackRequest RetrieveAssetPack(string name);

    /// <summary>Loads a pack that is on the device.</summary>
    PackRequest RetrieveAssetBundle(string name);

    /// <summary>Asks the player whether to use mobile data, which may cost money. Completes with the answer.</summary>
    Task<bool> ShowCellularDataConfirmation();
}
