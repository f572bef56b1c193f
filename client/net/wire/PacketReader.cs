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

    public bool IsRemainData() => BytesLeft > 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool _IsReadable(int read_size) => read_size <= _data.Length - _read_position;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out bool value) => value = Take(1, out var at) && at[0] != 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out byte value) => value = Take(1, out var at) ? at[0] : (byte)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out sbyte value) => value = Take(1, out var at) ? (sbyte)at[0] : (sbyte)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out short value) =>
        value = Take(2, out var at) ? BinaryPrimitives.ReadInt16LittleEndian(at) : (short)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out ushort value) =>
        value = Take(2, out var at) ? BinaryPrimitives.ReadUInt16LittleEndian(at) : (ushort)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out int value) => value = Take(4, out var at) ? BinaryPrimitives.ReadInt32LittleEndian(at) : 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out uint value) => value = Take(4, out var at) ? BinaryPrimitives.ReadUInt32LittleEndian(at) : 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out float value) => value = Take(4, out var at) ? BinaryPrimitives.ReadSingleLittleEndian(at) : 0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Read(out long value) => value = Take(8, out var at) ? BinaryPrimitives.ReadInt64LittleEndian(at) : 0;

    /// <summary>Reads up to the next zero byte, or to the end.</summary>
    public void Read(out string value)
    {
        var bytes = TakeText();
        value = bytes.IsEmpty ? "" : Encoding.UTF8.GetString(bytes);
    }

    /// <summary>Reads a text as bytes.</summary>
    public byte[] Read(string value) => TakeText().ToArray();

    public void Read(out Vector3 value)
    {
        value = default;
        if (!Take(12, out var at))
            return;

        value = new Vector3(Single(at), Single(at[4..]), Single(at[8..]));
    }

    public void Read(out Quaternion value)
    {
        value = Quaternion.Identity;
        if (!Take(16, out var at))
            return;

        value = new Quaternion(Single(at), Single(at[4..]), Single(at[8..]), Single(at[12..]));
    }

    /// <summary>Fills an array of the requested length, or sets it to null if there are fewer bytes left.</summary>
    public void Read(ref byte[]? value)
    {
        if (value is null || !Take(value.Length, out var at))
            value = null;
        else
            at.CopyTo(value);
    }

    /// <summary>
    /// Reads a text of exactly that many bytes and removes the zeros around it. Empty if there are fewer bytes left.
    /// </summary>
    public string ReadText(int size) => Take(size, out var at) ? Encoding.UTF8.GetString(at).Trim('\0') : "";

    ReadOnlySpan<byte> TakeText()
    {
        var rest = _data.AsSpan(_read_position);
        var length = rest.IndexOf((byte)0);
        if (length < 0)
        {
            HasRunShort = true;
            _read_position = _data.Length;
            return rest;
        }

        _read_position += length + 1;
        return rest[..length];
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

    static float Single(ReadOnlySpan<byte> at) => BinaryPrimitives.ReadSingleLittleEndian(at);
}
