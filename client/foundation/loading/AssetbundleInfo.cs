using System.Security.Cryptography;

namespace Ironveil.Client;

/// <summary>One bundle of a manifest. A bundle is the file of its one asset, named by that asset's path in lower case.</summary>
/// <param name="hash">MD5 of the file, in hexadecimal digits.</param>
public sealed record AssetbundleInfo(string bundle, string hash, string[] dependency)
{
    /// <summary>Bytes; 0 until the size list has given them.</summary>
    public float downloadSize { get; set; }

    /// <summary>A line for each bundle: name, hash and the bundles that it needs, with tabs between them.</summary>
    /// <exception cref="FormatException">A line is none of that, or a name would lead out of the folder.</exception>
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

    /// <summary>A path that stays below the folder, on every system.</summary>
    public static bool IsSafe(string name) =>
        !name.Any(c => c is '\\' or ':' or < ' ') && name.Split('/').All(step => step.Trim(' ', '.').Length > 0);

    public bool Fits(byte[] file) => Convert.ToHexString(MD5.HashData(file)).Equals(hash, StringComparison.OrdinalIgnoreCase);
}

/// <summary>A line of the size list: bytes of a bundle.</summary>
public sealed record FileSizeInfo(string bundle, long size);
