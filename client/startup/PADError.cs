namespace Ironveil.Client;

/// <summary>The result of downloading or loading asset packs. Values up to 13 are those of the store.</summary>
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

    /// <summary>The list of packs could not be loaded.</summary>
    NullAssetPack = 14,

    /// <summary>The check for missing packs has failed.</summary>
    NullAssetBundle = 15,
    Fail_Request_AssetState = 16,
}
