using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Ironveil.Client;

/// <summary>
/// Reads the fields of a copy of the payload. If a field doesn't fit into the remaining bytes, its default value is
/// returned and nothing is consumed, so smaller fields can still follow.
/// </summary>
public sealed class PacketReader(ReadOnlySpan<byte> data)
{
    readonly byte[] _data = data.ToArray();
    int _read_position;

    public int BytesLeft => _data.Length - _read_position;

    /// <summary>Whether a field was requested that the payload doesn't contain.</summary>
    public bool HasRunShort { get; private set; }

    /// <summary>The whole payload, including bytes that were already read.</summary>
    public ReadOnlySpan<byte> Data => _data;

    [Unused]
    public bool IsRemainData() => BytesLeft > 0;

    /// <summary>Also false for a negative size, because <see cref="Take"/> relies on this check alone.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool _IsReadable(int read_size) => (uint)read_size <= (uint)(_data.Length - _read_position);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out bool value) => value = Take(1, out var raw) && raw[0] != 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out byte value) => value = Take(1, out var raw) ? raw[0] : (byte)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out sbyte value) => value = Take(1, out var raw) ? (sbyte)raw[0] : (sbyte)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out short value) =>
        value = Take(2, out var raw) ? BinaryPrimitives.ReadInt16LittleEndian(raw) : (short)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out ushort value) =>
        value = Take(2, out var raw) ? BinaryPrimitives.ReadUInt16LittleEndian(raw) : (ushort)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out int value) => value = Take(4, out var raw) ? BinaryPrimitives.ReadInt32LittleEndian(raw) : 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out uint value) => value = Take(4, out var raw) ? BinaryPrimitives.ReadUInt32LittleEndian(raw) : 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out float value) =>
        value = Take(4, out var raw) ? BinaryPrimitives.ReadSingleLittleEndian(raw) : 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out long value) => value = Take(8, out var raw) ? BinaryPrimitives.ReadInt64LittleEndian(raw) : 0;

    /// <summary>Reads up to the next zero byte, or to the end.</summary>
    public void Read(out string value)
    {
        var bytes = TakeText();
        value = bytes.IsEmpty ? "" : Encoding.UTF8.GetString(bytes);
    }

    /// <summary>Reads a text as bytes. The argument is ignored.</summary>
    public byte[] Read(string value) => TakeText().ToArray();

    public void Read(out Vector3 value)
    {
        value = default;
        if (!Take(12, out var raw))
            return;

        value = new Vector3(Single(raw), Single(raw[4..]), Single(raw[8..]));
    }

    public void Read(out Quaternion value)
    {
        value = Quaternion.Identity;
        if (!Take(16, out var raw))
            return;

        value = new Quaternion(Single(raw), Single(raw[4..]), Single(raw[8..]), Single(raw[12..]));
    }

    /// <summary>Fills an array of the requested length, or sets it to null if there are fewer bytes left.</summary>
    public void Read(ref byte[]? value)
    {
        if (value is null || !Take(value.Length, out var raw))
            value = null;
        else
            raw.CopyTo(value);
    }

    /// <summary>
    /// Reads a text of exactly that many bytes and removes the zeros around it. Empty if there are fewer bytes left.
    /// </summary>
    public string ReadText(int size) => Take(size, out var raw) ? Encoding.UTF8.GetString(raw).Trim('\0') : "";

    /// <summary>Skips fields of that many bytes together, or nothing if there are fewer bytes left.</summary>
    public void Skip(int size) => Take(size, out _);

    ReadOnlySpan<byte> TakeText()
    {
        var remaining = _data.AsSpan(_read_position);
        var length = remaining.IndexOf((byte)0);
        if (length < 0)
        {
            HasRunShort = true;
            _read_position = _data.Length;
            return remaining;
        }

        _read_position += length + 1;
        return remaining[..length];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool Take(int size, out ReadOnlySpan<byte> bytes)
    {
        if (!_IsReadable(size))
        {
            HasRunShort = true;
            bytes = default;
            return false;
        }

        var start = _read_position;
        _read_position = start + size;
        // The length was checked above, so skip the second range check.
        bytes = MemoryMarshal.CreateReadOnlySpan(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_data),
            (uint)start), size);
        return true;
    }

    static float Single(ReadOnlySpan<byte> raw) => BinaryPrimitives.ReadSingleLittleEndian(raw);
}
