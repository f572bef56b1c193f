/*
 * Turns values into message bytes by appending each one to those before it. The Write overloads
 * get their space from Reserve, which advances the length and calls Grow if the buffer is too
 * small; they then fill exactly that space. CreateInstance and ReleaseInstance pass writers
 * through a shared pool, so a caller must not use a writer after releasing it.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Ironveil.Client;

/// <summary>Writes little-endian fields to a growing buffer. Unused writers are kept in a pool.</summary>
public sealed class PacketWriter(int capacity)
{
    static readonly Stack<PacketWriter> _pool = new();

    byte[] _buffer = new byte[capacity];
    int length;
    /// <summary>
    /// True while the writer is in the pool. Read and changed only under the pool's lock.
    /// </summary>
    bool isIdle;

    public PacketWriter() : this(32)
    {
    }

    /// <summary>
    /// A view, not a copy: growth replaces the array behind it and a reused writer overwrites it,
    /// so consume it before either.
    /// </summary>
    public ReadOnlySpan<byte> Stream => _buffer.AsSpan(0, length);

    public static PacketWriter CreateInstance(int capacity)
    {
        PacketWriter? writer;
        lock (_pool)
        {
            if (_pool.TryPop(out writer))
                writer.isIdle = false;
        }

        if (writer is null)
            return new PacketWriter(capacity);

        // Needs no lock, because the popped writer now belongs to this caller alone. Until this
        // call it still has the length of its last use.
        writer.Remediate(capacity);
        return writer;
    }

    public static void ReleaseInstance(PacketWriter pw)
    {
        lock (_pool)
        {
            // A second release must not push the writer again, or two callers would later share
            // it.
            if (pw.isIdle)
                return;

            pw.isIdle = true;
            _pool.Push(pw);
        }
    }

    /// <summary>Clears the writer and reserves space.</summary>
    public void Remediate(int capacity)
    {
        length = 0;
        if (_buffer.Length < capacity)
            _buffer = new byte[capacity];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(bool value) => Reserve(1)[0] = value ? (byte)1 : (byte)0;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(byte value) => Reserve(1)[0] = value;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(sbyte value) => Reserve(1)[0] = (byte)value;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(short value) => BinaryPrimitives.WriteInt16LittleEndian(Reserve(2), value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Reserve(2), value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(int value) => BinaryPrimitives.WriteInt32LittleEndian(Reserve(4), value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Reserve(4), value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(float value) => BinaryPrimitives.WriteSingleLittleEndian(Reserve(4), value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(long value) => BinaryPrimitives.WriteInt64LittleEndian(Reserve(8), value);

    /// <summary>Writes UTF-8 text followed by a zero byte.</summary>
    public void Write(string? value)
    {
        // Null and empty text both become just the zero byte.
        if (!string.IsNullOrEmpty(value))
            Encoding.UTF8.GetBytes(value, Reserve(Encoding.UTF8.GetByteCount(value)));

        Reserve(1)[0] = 0;
    }

    public void Write(Vector3 value)
    {
        Write(value.X);
        Write(value.Y);
        Write(value.Z);
    }

    public void Write(Quaternion value)
    {
        Write(value.X);
        Write(value.Y);
        Write(value.Z);
        Write(value.W);
    }

    /// <summary>
    /// The source range is checked before Reserve runs, so a bad offset or size throws without
    /// changing the length.
    /// </summary>
    public void Write(byte[] buffer, int offset, int size) => buffer.AsSpan(offset, size).CopyTo(Reserve(size));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Span<byte> Reserve(int size)
    {
        var start = length;
        var buffer = _buffer;
        if (buffer.Length - start < size)
            buffer = Grow(size);

        length = start + size;
        // The space was reserved above, so skip the range check: this runs for every field of every message.
        return MemoryMarshal.CreateSpan(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(buffer),
            (uint)start), size);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    byte[] Grow(int size)
    {
        // The sum covers what doubling can't: with 30 of 32 bytes used, 8 more give 64, but 100
        // more give 130.
        Array.Resize(ref _buffer, Math.Max(_buffer.Length * 2, length + size));
        return _buffer;
    }
}
