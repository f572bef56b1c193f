namespace Ironveil.Client;

/// <summary>A ring buffer of bytes that doubles its size when it is full.</summary>
public sealed class ByteQueue
{
    byte[] _data;
    int _write_position;
    int _read_position;

    public ByteQueue(int size) => _data = new byte[size];

    /// <summary>The number of stored bytes.</summary>
    public int dataSize { get; private set; }

    public int _capacity => _data.Length;

    public void Enqueue(ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty)
            return;

        if (_capacity < dataSize + bytes.Length)
            SetCapacity(Math.Max(_capacity * 2, dataSize + bytes.Length));

        var spaceAtEnd = _capacity - _write_position;
        if (spaceAtEnd < bytes.Length)
        {
            bytes[..spaceAtEnd].CopyTo(_data.AsSpan(_write_position));
            bytes[spaceAtEnd..].CopyTo(_data);
            _write_position = bytes.Length - spaceAtEnd;
        }
        else
        {
            bytes.CopyTo(_data.AsSpan(_write_position));
            _write_position = (_write_position + bytes.Length) % _capacity;
        }

        dataSize += bytes.Length;
    }

    /// <summary>The bytes that can be read in one piece. Valid until the queue changes.</summary>
    public ReadOnlySpan<byte> DequeueInfo() =>
        _data.AsSpan(_read_position, Math.Min(dataSize, _capacity - _read_position));

    /// <summary>Removes bytes that were read with <see cref="DequeueInfo"/>.</summary>
    public void DequeueComplete(int size)
    {
        if (size == 0)
            return;

        _read_position = (_read_position + size) % _capacity;
        dataSize -= size;
    }

    /// <summary>Moves the stored bytes into one piece if they wrap around the end of the buffer.</summary>
    public void SwitchBuffer()
    {
        if (dataSize > _capacity - _read_position)
            SetCapacity(_capacity);
    }

    public void SetCapacity(int capacity)
    {
        if (capacity <= 0)
            return;

        var data = new byte[capacity];
        var first = DequeueInfo();
        first.CopyTo(data);
        _data.AsSpan(0, dataSize - first.Length).CopyTo(data.AsSpan(first.Length));
        _data = data;
        _read_position = 0;
        _write_position = dataSize % capacity;
    }

    /// <summary>Removes all stored bytes.</summary>
    public void Clear()
    {
        _read_position = 0;
        _write_position = 0;
        dataSize = 0;
    }
}
