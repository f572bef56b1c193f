using System.Diagnostics;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// A pack store that is a folder beside the program, with one folder per pack. "Downloading" copies a pack into the
/// player's data. The setting "StoreSpeed" limits the speed in bytes per second.
/// </summary>
public sealed class FolderPackStore : IPackStore
{
    const int PieceSize = 16 << 10;

    /// <summary>
    /// Set at the first start, just before the packs that came with the program are copied to the player's data.
    /// </summary>
    const string InstalledKey = "PacksInstalled";

    readonly string store = PDAManager.PackFolder;
    readonly string device = Path.Combine(App.DataFolder, "packs");
    readonly double lineSpeed = double.TryParse(Settings.Get("StoreSpeed"), CultureInfo.InvariantCulture, out var given)
        && given > 0 ? given : double.PositiveInfinity;
    bool isFirstStart = !Preferences.Has(InstalledKey);

    public IReadOnlyList<string> CorePacks => [];

    public Task<IReadOnlyList<(string Name, AssetPackStatus Status)>> GetAssetPackState(IReadOnlyList<string> names)
    {
        var isInstalling = isFirstStart;
        if (isFirstStart)
            Preferences.Set(InstalledKey, 1);

        isFirstStart = false;
        return Task.Run<IReadOnlyList<(string, AssetPackStatus)>>(() =>
        {
            // Packs that came with the program are copied without asking.
            if (isInstalling)
            {
                foreach (var name in names.Where(n => !IsDownloaded(n) && IsOffered(n)))
                    Copy(name, double.PositiveInfinity, static _ => { });
            }

            return names.Select(n => (n, IsDownloaded(n) ? AssetPackStatus.Completed : AssetPackStatus.NotInstalled))
                .ToArray();
        });
    }

    /// <summary>Does nothing, because <see cref="GetAssetPackState"/> never reports a running download.</summary>
    public void CancelDownload(IReadOnlyList<string> names)
    {
    }

    public void RemoveAssetPack(string name)
    {
        if (Directory.Exists(OnDevice(name)))
            Directory.Delete(OnDevice(name), recursive: true);
    }

    /// <summary>
    /// Whether the player has the store's current version of a pack. A pack that is no longer in the store also
    /// counts as downloaded.
    /// </summary>
    public bool IsDownloaded(string name) =>
        Directory.Exists(OnDevice(name))
            && (!IsOffered(name) || FilesOf(name).All(f => IsSame(f, new FileInfo(TargetOf(f)))));

    public Task<(PADError Error, long Size)> GetDownloadSize(string name) => Task.Run(() =>
    {
        if (IsDownloaded(name))
            return (PADError.NoError, 0);

        return IsOffered(name) ? (PADError.NoError, FilesOf(name).Sum(f => f.Length)) : (PADError.AppUnavailable, 0);
    });

    public PackRequest RetrieveAssetPack(string name) => Run(request =>
    {
        if (!IsOffered(name))
            return PADError.AppUnavailable;

        request.Status = AssetDeliveryStatus.Retrieving;
        if (!IsDownloaded(name))
            Copy(name, lineSpeed, share => request.DownloadProgress = share);

        request.DownloadProgress = 1;
        request.Status = AssetDeliveryStatus.Available;
        return PADError.NoError;
    });

    public PackRequest RetrieveAssetBundle(string name) => Run(request =>
    {
        if (!Directory.Exists(OnDevice(name)))
            return PADError.BundleUnavailable;

        request.Status = AssetDeliveryStatus.Loading;
        request.AssetBundle = new AssetBundle(name, new AssetSource(OnDevice(name)));
        request.DownloadProgress = 1;
        request.Status = AssetDeliveryStatus.Loaded;
        return PADError.NoError;
    });

    public Task<bool> ShowCellularDataConfirmation() => Task.FromResult(true);

    public static PADError ErrorOf(Exception e) =>
        FileErrors.IsDiskFull(e) ? PADError.InsufficientStorage : PADError.InternalError;

    static PackRequest Run(Func<PackRequest, PADError> work)
    {
        var request = new PackRequest();
        Task.Run(() =>
        {
            try
            {
                request.Error = work(request);
            }
            catch (Exception e)
            {
                Log.Error(e, "asset pack");
                request.Error = ErrorOf(e);
            }

            if (request.Error != PADError.NoError)
                request.Status = AssetDeliveryStatus.Failed;

            request.IsDone = true;
        });
        return request;
    }

    /// <summary>
    /// Copies a pack from the store to the player's data. The folder gets its final name after everything was copied.
    /// </summary>
    /// <param name="speed">In bytes per second.</param>
    /// <param name="report">Receives the fraction that is done.</param>
    void Copy(string name, double speed, Action<float> report)
    {
        var files = FilesOf(name);
        var total = Math.Max(1, files.Sum(f => f.Length));
        var part = OnDevice(name) + ".part";
        if (Directory.Exists(part))
            Directory.Delete(part, recursive: true);

        Directory.CreateDirectory(part);
        var watch = Stopwatch.StartNew();
        var piece = new byte[PieceSize];
        var done = 0L;
        foreach (var file in files)
        {
            var target = Path.Combine(part, Path.GetRelativePath(InStore(name), file.FullName));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            using (var from = file.OpenRead())
            using (var to = File.Create(target))
            {
                while (true)
                {
                    var size = from.Read(piece);
                    if (size == 0)
                        break;

                    to.Write(piece, 0, size);
                    done += size;
                    report((float)done / total);
                    var secondsAhead = done / speed - watch.Elapsed.TotalSeconds;
                    if (secondsAhead > 0)
                        Thread.Sleep(TimeSpan.FromSeconds(secondsAhead));
                }
            }

            File.SetLastWriteTimeUtc(target, file.LastWriteTimeUtc);
        }

        RemoveAssetPack(name);
        Directory.Move(part, OnDevice(name));
    }

    string InStore(string name) => Path.Combine(store, name);

    string OnDevice(string name) => Path.Combine(device, name);

    bool IsOffered(string name) => Directory.Exists(InStore(name));

    FileInfo[] FilesOf(string name) => new DirectoryInfo(InStore(name)).GetFiles("*", SearchOption.AllDirectories);

    string TargetOf(FileInfo file) => Path.Combine(device, Path.GetRelativePath(store, file.FullName));

    static bool IsSame(FileInfo file, FileInfo copy) =>
        copy.Exists && copy.Length == file.Length
        && (copy.LastWriteTimeUtc == file.LastWriteTimeUtc
            || File.ReadAllBytes(file.FullName).AsSpan().SequenceEqual(File.ReadAllBytes(copy.FullName)));
}
