using System.Security.Cryptography;

namespace Ironveil.Client;

/// <summary>
/// A bundle listed in a manifest. Each bundle is the file of a single asset and is named after its path in lower
/// case.
/// </summary>
/// <param name="hash">MD5 of the file in hexadecimal digits.</param>
public sealed record AssetbundleInfo(string bundle, string hash, string[] dependency)
{
    /// <summary>Size in bytes; 0 until the size list has been read.</summary>
    public float downloadSize { get; set; }

    /// <summary>Reads one line per bundle: name, hash and the required bundles, separated by tabs.</summary>
    /// <exception cref="FormatException">A line has another format, or a name points outside the folder.</exception>
    public static List<AssetbundleInfo> ReadManifest(string text)
    {
        var bundles = new List<AssetbundleInfo>();
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (line.Split('\t') is not [var name, var hash, .. var needed] || !IsSafe(name) || !needed.All(IsSafe))
                throw new FormatException("not a bundle: " + line);

            bundles.Add(new AssetbundleInfo(name, hash, needed));
        }

        return bundles;
    }

    /// <summary>Whether a path stays inside the folder, on every system.</summary>
    public static bool IsSafe(string name) =>
        !name.Any(c => c is '\\' or ':' or < ' ') && name.Split('/').All(step => step.Trim(' ', '.').Length > 0);

    public bool Fits(byte[] file) =>
        Convert.ToHexString(MD5.HashData(file)).Equals(hash, StringComparison.OrdinalIgnoreCase);
}

/// <summary>A line of the size list: a bundle and its size in bytes.</summary>
public sealed record FileSizeInfo(string bundle, long size);
