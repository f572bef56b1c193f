using System.Numerics;
using System.Runtime.CompilerServices;

namespace Ironveil.Client;

/// <summary>
/// A message: an id and a payload of untagged fields. The receiver must read them in the order in which they were
/// written. Reading never throws: after the end of the payload, all values are zero or empty.
/// </summary>
public sealed class Packet
{
    const int _minCapacity = 256;

    /// <summary>The number of capacities that <see cref="AlignCapacity"/> tries.</summary>
    const int _alignBitCount = 24;
    const ushort NoCommand = ushort.MaxValue;

    PacketWriter? _streamWriter;
    PacketReader? _streamReader;

    /// <summary>The length of the payload in bytes.</summary>
    public int DataSize { get; set; }

    /// <summary>The id of the message; 65535 for none.</summary>
    public ushort CommandID { get; set; } = NoCommand;

    /// <summary>Only set on received packets.</summary>
    public PacketReader? BufferRead => _streamReader;

    /// <summary>The bytes written so far.</summary>
    public ReadOnlySpan<byte> StreamBuffer => _streamWriter is null ? default : _streamWriter.Stream;

    /// <summary>The number of bytes that have not been read yet.</summary>
    public int BytesLeft => _streamReader?.BytesLeft ?? 0;

    public void Clear()
    {
        DataSize = 0;
        CommandID = NoCommand;
    }

    public void SetBufferForSending(int capacity) =>
        _streamWriter = PacketWriter.CreateInstance(AlignCapacity(capacity));

    /// <summary>Sets <see cref="DataSize"/> to the number of bytes written.</summary>
    public void CalculateWriteSize() => DataSize = StreamBuffer.Length;

    public void Release()
    {
        _streamReader = null;
        _ReleaseCapacity();
    }

    /// <summary>Returns the writer to the pool.</summary>
    void _ReleaseCapacity()
    {
        if (_streamWriter is null)
            return;

        PacketWriter.ReleaseInstance(_streamWriter);
        _streamWriter = null;
    }

    public void SetBufferForParsing(ReadOnlySpan<byte> data)
    {
        DataSize = data.Length;
        _streamReader = new PacketReader(data);
    }

    public bool IsRemainData() => BytesLeft > 0;

    /// <summary>
    /// Whether the remaining bytes can hold that many entries. Check every count from the network before looping over
    /// it.
    /// </summary>
    /// <param name="count">The number of entries that the message announces.</param>
    /// <param name="minEntrySize">The minimum size of an entry in bytes.</param>
    public bool CanHold(long count, int minEntrySize) => count >= 0 && count <= BytesLeft / minEntrySize;

    /// <summary>
    /// Returns the smallest of 256, 512, 1024 … that is larger than the request. A request that is too large gets
    /// 256, because the writer grows when needed.
    /// </summary>
    internal static int AlignCapacity(int capacity)
    {
        // The largest is 1 GB. The one after it overflows to a negative number and is never chosen.
        for (var n = 0; n < _alignBitCount; n++)
        {
            if (_minCapacity << n > capacity)
                return _minCapacity << n;
        }

        return _minCapacity;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(bool value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(byte value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(sbyte value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(short value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(ushort value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(int value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(uint value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(float value) => _streamWriter!.Write(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(long value) => _streamWriter!.Write(value);

    public void Write(string? value) => _streamWriter!.Write(value);

    public void Write(Vector3 value) => _streamWriter!.Write(value);

    public void Write(Quaternion value) => _streamWriter!.Write(value);

    public void Write(byte[] buffer, int offset, int size) => _streamWriter!.Write(buffer, offset, size);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out bool value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out byte value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out sbyte value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out short value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out ushort value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out int value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out uint value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out float value) => _streamReader!.Read(out value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out long value) => _streamReader!.Read(out value);

    public void Read(out string value) => _streamReader!.Read(out value);

    /// <summary>Reads a text as bytes. The argument is ignored.</summary>
    public byte[] Read(string value) => _streamReader!.Read(value);

    public void Read(out Vector3 value) => _streamReader!.Read(out value);

    public void Read(out Quaternion value) => _streamReader!.Read(out value);

    /// <summary>Fills an array of the requested length, or sets it to null if there are fewer bytes left.</summary>
    public void Read(ref byte[]? value) => _streamReader!.Read(ref value);

    /// <summary>
    /// Reads a text of exactly that many bytes and removes the zeros around it. Empty if there are fewer bytes left.
    /// </summary>
    public string ReadText(int size) => _streamReader!.ReadText(size);

    /// <summary>Skips fields of that many bytes together, or nothing if there are fewer bytes left.</summary>
    public void Skip(int size) => _streamReader!.Skip(size);
}
