namespace Ironveil.Tests;

/// <summary>
/// How messages are separated on a stream and in a datagram, and the buffer for received bytes. <see cref="Payload"/>
/// describes the layout of both frames.
/// </summary>
public class FrameTests
{
    static readonly QkxTCPProtocol Stream = new();
    static readonly ArnTCPProtocol Datagram = new();

    static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    /// <summary>
    /// The bytes, how many of them form the first message (0 while it is incomplete, -1 if it can't be valid), and the
    /// number and size of that message. The length in the first invalid frame is negative, and that in the second one
    /// is a byte more than the 4 MB that are allowed.
    /// </summary>
    [Theory]
    [InlineData("00 00 00 00 31", 0, -1, 0)]
    [InlineData("00 00 00 00 31 00", 6, 49, 0)]
    [InlineData("02 00 00 00 31 00 AA", 0, -1, 0)]
    [InlineData("02 00 00 00 31 75 AA BB CC", 8, 30001, 2)]
    [InlineData("FF FF FF FF 31 00", -1, -1, 0)]
    [InlineData("01 00 40 00 31 00", -1, -1, 0)]
    public void Stream_frames_are_separated(string bytes, int taken, int id, int size) =>
        Check(Stream, bytes, taken, id, size);

    /// <summary>
    /// The same for datagrams. Their length includes the header of 8 bytes, so 0 and 7 are invalid. 00 80 is negative.
    /// </summary>
    [Theory]
    [InlineData("08 00 30 00 00 00 00", 0, -1, 0)]
    [InlineData("08 00 30 00 00 00 00 00", 8, 48, 0)]
    [InlineData("0A 00 30 00 09 09 09 09 AA", 0, -1, 0)]
    [InlineData("0A 00 30 00 09 09 09 09 AA BB CC DD", 10, 48, 2)]
    [InlineData("00 00 30 00 00 00 00 00", -1, -1, 0)]
    [InlineData("07 00 30 00 00 00 00 00", -1, -1, 0)]
    [InlineData("00 80 30 00 00 00 00 00", -1, -1, 0)]
    public void Datagram_frames_are_separated(string bytes, int taken, int id, int size) =>
        Check(Datagram, bytes, taken, id, size);

    static void Check(INetProtocol protocol, string bytes, int taken, int id, int size)
    {
        Assert.Equal(taken, protocol.Decode(out var packet, Bytes(bytes)));
        Assert.Equal(id, packet?.CommandID ?? -1);
        Assert.Equal(size, packet?.DataSize ?? 0);
    }

    [Fact]
    public void Frames_are_written_with_their_length()
    {
        const int payload = 1392, datagramHeader = 8, streamHeader = 6;
        var packet = new Packet { CommandID = 701 };
        packet.SetBufferForSending(0);
        packet.Write(new byte[payload], 0, payload);
        packet.CalculateWriteSize();

        var frame = new byte[payload + datagramHeader];
        frame.AsSpan().Fill(9);
        Assert.Equal(payload + datagramHeader, Datagram.Encode(packet, frame));
        Assert.Equal(Bytes("78 05 BD 02 00 00 00 00"), frame[..datagramHeader]);
        // With one byte less, there isn't enough space, and nothing is written.
        Assert.Equal(0, Datagram.Encode(packet, frame.AsSpan(1)));

        Assert.Equal(payload + streamHeader, Stream.Encode(packet, frame));
        Assert.Equal(Bytes("70 05 00 00 BD 02"), frame[..streamHeader]);
        // This header is two bytes shorter, so three bytes less are one too few.
        Assert.Equal(0, Stream.Encode(packet, frame.AsSpan(3)));
    }

    [Fact]
    public void A_frame_that_wraps_around_the_buffer_is_read_completely()
    {
        // Six bytes at the end of the buffer, and ten at its start. SwitchBuffer puts them together.
        var queue = new ByteQueue(16);
        queue.Enqueue(new byte[10]);
        queue.DequeueComplete(10);
        queue.Enqueue(Bytes("0A 00 00 00 31 00 01 02 03 04 05 06 07 08 09 0A"));
        Assert.Equal(0, Stream.Decode(out _, queue.DequeueInfo()));

        queue.SwitchBuffer();
        Assert.Equal(16, queue._capacity);
        Assert.Equal(16, Stream.Decode(out var packet, queue.DequeueInfo()));
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8, 9, 10], packet!.BufferRead!.Data.ToArray());
    }

    [Fact]
    public void The_ring_buffer_keeps_the_order_of_its_bytes()
    {
        // Compared with a plain queue, while the buffer wraps and grows.
        var random = new Random(7);
        var queue = new ByteQueue(64);
        var expected = new Queue<byte>();
        for (var round = 0; round < 20000; round++)
        {
            var bytes = new byte[random.Next(64)];
            random.NextBytes(bytes);
            queue.Enqueue(bytes);
            foreach (var b in bytes)
                expected.Enqueue(b);

            if (random.Next(4) == 0)
                queue.SwitchBuffer();

            for (var times = random.Next(4); times > 0; times--)
            {
                var run = queue.DequeueInfo();
                var size = random.Next(run.Length + 1);
                foreach (var b in run[..size])
                    Assert.Equal(expected.Dequeue(), b);

                queue.DequeueComplete(size);
            }

            Assert.Equal(expected.Count, queue.dataSize);
        }
    }
}
