namespace Ironveil.Client;

/// <summary>What the store knows of a pack.</summary>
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

/// <summary>How far a request is.</summary>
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

/// <summary>A pack on its way; the game looks at it once a frame.</summary>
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

    /// <summary>The loaded pack, when it was asked for.</summary>
    public AssetBundle? AssetBundle { get; set; }

    /// <summary>Set last.</summary>
    public bool IsDone { get => isDone; set => isDone = value; }
}

/// <summary>Brings asset packs to the device. Its tasks end on threads of their own.</summary>
public interface IPackStore
{
    /// <summary>Packs that every player needs, as the store lists them.</summary>
    IReadOnlyList<string> CorePacks { get; }

    /// <summary>Null when the store can't be asked.</summary>
    Task<IReadOnlyList<(string Name, AssetPackStatus Status)>>? GetAssetPackState(IReadOnlyList<string> names);

    void CancelDownload(IReadOnlyList<string> names);

    /// <summary>Takes a pack off the device.</summary>
    void RemoveAssetPack(string name);

    bool IsDownloaded(string name);

    /// <summary>Bytes that are still to come. Null when the store can't be asked.</summary>
    Task<(PADError Error, long Size)>? GetDownloadSize(string name);

    /// <summary>Brings a pack to the device.</summary>
    PackRequest RetrieveAssetPack(string name);

    /// <summary>Loads a pack that is on the device.</summary>
    PackRequest RetrieveAssetBundle(string name);

    /// <summary>Asks the player whether the download may cost him money; ends with his answer.</summary>
    Task<bool> ShowCellularDataConfirmation();
}
