namespace Ironveil.Client;

/// <summary>How fetching or loading asset packs ended; up to 13 in the words of the store.</summary>
public enum PADError
{
    NoError = 0,
    AppUnavailable = 1,
    BundleUnavailable = 2,
    NetworkError = 3,
    AccessDenied = 4,
    InsufficientStorage = 7,
    AssetBundleLoadingError = 8,
    Canceled = 9,
    InternalError = 10,
    PlayStoreNotFound = 11,
    NetworkUnrestricted = 12,
    AppNotOwned = 13,

    /// <summary>The list of packs gave no result.</summary>
    NullAssetPack = 14,

    /// <summary>The check whether all are there gave no result.</summary>
    NullAssetBundle = 15,
    Fail_Request_AssetState = 16,
}
