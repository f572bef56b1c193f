using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Ironveil.Engine;

/// <summary>Stores the computed light of maps in the player's data folder.</summary>
static class LightCache
{
    /// <summary>Increase this whenever the same map would get different light.</summary>
    const int Version = 5;

    /// <summary>
    /// What is left free for the player's progress, in bytes. It is usually saved on the same disk.
    /// </summary>
    const int SpaceForProgress = 8 << 20;

    /// <summary>The stored light of a map; null if it is missing, damaged, or was computed for other solids.</summary>
    public static (byte[] Pixels, LightProbes Probes)? Read(MapFile map, string time, byte[] fingerprint, int side)
    {
        try
        {
            var name = FileFor(map, time);
            if (!File.Exists(name))
                return null;

            // The file contains the fingerprint, a hash of the content, and the content.
            const int hashSize = SHA256.HashSizeInBytes, contentStart = 2 * hashSize;
            var bytes = File.ReadAllBytes(name);
            if (bytes.Length < contentStart || !bytes.AsSpan(0, hashSize).SequenceEqual(fingerprint))
                return null;

            var contentHash = SHA256.HashData(bytes.AsSpan(contentStart));
            if (!bytes.AsSpan(hashSize, hashSize).SequenceEqual(contentHash))
                return null;

            var content = new MemoryStream(bytes, contentStart, bytes.Length - contentStart);
            using var reader = new BinaryReader(new DeflateStream(content, CompressionMode.Decompress));
            var pixels = new byte[side * side * 4];
            reader.BaseStream.ReadExactly(pixels);
            return (pixels, LightProbes.Read(reader, map));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"the lighting of {map.Name} can't be read: {e.Message}");
            return null;
        }
    }

    public static void Write(MapFile map, string time, byte[] fingerprint, byte[] pixels, LightProbes probes)
    {
        try
        {
            var packed = new MemoryStream();
            using (var writer = new BinaryWriter(new DeflateStream(packed, CompressionLevel.Fastest)))
            {
                writer.Write(pixels);
                probes.Write(writer);
            }

            var content = packed.ToArray();
            var name = FileFor(map, time);
            var newName = name + ".new";
            var folder = Path.GetDirectoryName(name)!;
            byte[] bytes = [.. fingerprint, .. SHA256.HashData(content), .. content];
            Directory.CreateDirectory(folder);
            if (!DiskSpace.Has(folder, bytes.Length + SpaceForProgress))
                throw new IOException("There is too little space left.");

            try
            {
                // After a crash, either the old file is still there or none.
                File.WriteAllBytes(newName, bytes);
                File.Move(newName, name, overwrite: true);
            }
            finally
            {
                // An incomplete file would only take up space. After the move, this does nothing.
                File.Delete(newName);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the lighting of {map.Name} can't be saved: {e.Message}");
        }
    }

    static string FileFor(MapFile map, string time) =>
        Path.Combine(App.DataFolder, "light", $"{Path.GetFileName(map.Name)}-{time}.light");

    /// <summary>A hash of everything that the light depends on.</summary>
    public static byte[] Fingerprint(Solids solids, MapFile map, Daylight day)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(BitConverter.GetBytes(Version));
        hash.AppendData(System.Text.Encoding.UTF8.GetBytes(day.ToString()));
        hash.AppendData(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(map.Lamps)));
        hash.AppendData(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(map.Stains)));
        hash.AppendData(MemoryMarshal.AsBytes<Vector3>([map.Low, map.High]));
        var values = new List<Vector3>(solids.Blockers.Count * 4 + solids.Charts.Count * 2);
        foreach (var blocker in solids.Blockers)
            values.AddRange([blocker.A, blocker.B, blocker.C, blocker.Albedo * (1 + blocker.Glow)]);

        foreach (var chart in solids.Charts)
            values.AddRange([chart.Origin, new Vector3(chart.TexelX, chart.TexelY, chart.Dirt)]);

        hash.AppendData(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(values)));
        return hash.GetHashAndReset();
    }
}
