/*
 * Pins down the byte layout of the fields and what a reader does with messages that are too short.
 * Written prepares a packet for sending, lets the test write and then calculates the size;
 * Received wraps bare content without a header. Some tests compare written bytes with literals,
 * some pass the bytes of one packet to another, and the rest start from bytes made by hand.
 * Running out of bytes is no exception here: reads return default values, and sizes and counts are
 * checked against what is left. The last tests cover the memory behind the writers.
 */
using System.Numerics;
using System.Text;

namespace Ironveil.Tests;

/// <summary>Writing and reading the fields of a message.</summary>
public class PacketTests
{
    static Packet Written(Action<Packet> write)
    {
        var packet = new Packet();
        packet.SetBufferForSending(0);
        write(packet);
        // The size is calculated after the last write, because only then is the length of the
        // content known.
        packet.CalculateWriteSize();
        return packet;
    }

    static Packet Received(params byte[] payload)
    {
        var packet = new Packet();
        packet.SetBufferForParsing(payload);
        return packet;
    }

    /// <summary>The bytes in a message, and the calls that write them.</summary>
    public static readonly TheoryData<string, Action<Packet>> Fields = new()
    {
        { "01 00", p => { p.Write(true); p.Write(false); } },
        { "FF FE", p => { p.Write((byte)255); p.Write((sbyte)-2); } },
        { "34 12 FE FF", p => { p.Write((short)4660); p.Write(unchecked((ushort)-2)); } },
        { "FE FF FF FF 01 02 03 80", p => { p.Write(-2); p.Write(0x80030201u); } },
        { "01 00 00 00 00 00 00 80", p => p.Write(long.MinValue + 1) },
        { "00 00 80 3F", p => p.Write(1f) },
        { "00 00", p => { p.Write((string?)null); p.Write(""); } },
        { "E0 B8 81 41 00", p => p.Write("กA") },
        { "00 00 80 3F 00 00 00 40 00 00 40 40", p => p.Write(new Vector3(1, 2, 3)) },
        { "00 00 00 00 00 00 00 00 00 00 00 00 00 00 80 3F", p => p.Write(Quaternion.Identity) },
        { "02 03", p => p.Write([1, 2, 3, 4], 1, 2) },
    };

    /// <summary>
    /// Numbers start with their lowest byte: 4660 is 0x1234 and becomes 34 12. Texts end with a
    /// zero, and null is written like an empty text, so a reader can't tell them apart. A
    /// quaternion has its W at the end, which is why the identity ends with 00 00 80 3F, a float of
    /// 1. In the last entry, 1 is the start and 2 the count, so only 02 03 are taken from the
    /// array.
    /// </summary>
    [Theory]
    [MemberData(nameof(Fields))]
    public void Fields_are_written_as_the_servers_expect_them(string bytes, Action<Packet> write)
    {
        var written = Written(write).StreamBuffer.ToArray();
        Assert.Equal(bytes, BitConverter.ToString(written).Replace('-', ' '));
    }

    [Fact]
    public void What_is_written_reads_back_in_order()
    {
        var sent = Written(p =>
        {
            p.Write(true);
            p.Write((sbyte)-7);
            p.Write(short.MinValue);
            p.Write(ushort.MaxValue);
            p.Write(uint.MaxValue);
            // A text in the middle shows that reading stops at its zero. Otherwise it would
            // swallow the numbers behind it.
            p.Write("Neo");
            p.Write(long.MinValue);
            p.Write(new Vector3(1, -2, 3.5f));
            p.Write(new Quaternion(1, 2, 3, 4));
            p.Write("end");
        });

        var read = Received(sent.StreamBuffer.ToArray());
        read.Read(out bool flag);
        read.Read(out sbyte tiny);
        read.Read(out short small);
        read.Read(out ushort id);
        read.Read(out uint count);
        read.Read(out string name);
        read.Read(out long serial);
        read.Read(out Vector3 position);
        read.Read(out Quaternion rotation);
        read.Read(out string end);

        AssertParts.Equal((true, -7, short.MinValue, ushort.MaxValue, uint.MaxValue, "Neo"),
            (flag, tiny, small, id, count, name));
        AssertParts.Equal((long.MinValue, new Vector3(1, -2, 3.5f), new Quaternion(1, 2, 3, 4), "end"),
            (serial, position, rotation, end));
        // Nothing may be left over: each read has to consume exactly as many bytes as the matching
        // write produced.
        Assert.False(read.IsRemainData());
    }

    [Fact]
    public void A_field_longer_than_the_remaining_bytes_consumes_nothing()
    {
        var read = Received(1, 2, 3);
        read.Read(out int number);
        read.Read(out Quaternion rotation);
        // The length of the array says how many bytes are wanted. If there are fewer, the array is
        // replaced by null and not filled in part.
        byte[]? bytes = new byte[4];
        read.Read(ref bytes);
        // An int needs 4 bytes, a quaternion 16 and the array 4, but there are only 3. All 3 are
        // still left after these attempts. The rotation falls back to the identity, not to four
        // zeros, which would be no valid rotation.
        Assert.Equal((0, Quaternion.Identity, 3), (number, rotation, read.BytesLeft));
        Assert.Null(bytes);

        read.Read(out ushort firstTwo);
        read.Read(out byte third);
        read.Read(out byte afterEnd);
        read.Read(out string text);
        // As nothing was consumed before, the ushort gets 01 02, which is 0x0201, and the byte
        // gets 3. Behind the end, a number is 0 and a text is empty.
        AssertParts.Equal((0x0201, 3, 0, ""), (firstTwo, third, afterEnd, text));
    }

    [Fact]
    public void A_text_without_a_terminator_takes_all_remaining_bytes()
    {
        // The byte FF never occurs in UTF-8. It is decoded as the replacement character U+FFFD and
        // doesn't cause an exception.
        var read = Received([.. "end"u8, 0xFF]);
        read.Read(out string text);
        read.Read(out int afterEnd);
        Assert.Equal(("end\uFFFD", 0, 0), (text, afterEnd, read.BytesLeft));
    }

    /// <summary>
    /// Each text fills its six bytes exactly. Zeros are removed at both ends but kept inside, so
    /// the last case loses one in front and two behind.
    /// </summary>
    [Theory]
    [InlineData("Neo\0\0\0", "Neo")]
    [InlineData("\0\0\0\0\0\0", "")]
    [InlineData("\0a\0b\0\0", "a\0b")]
    public void Texts_of_fixed_width_lose_the_zeros_around_them(string bytes, string expected) =>
        Assert.Equal(expected, Received(Encoding.UTF8.GetBytes(bytes)).ReadText(6));

    /// <summary>A size can be the difference of two others.</summary>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(5, 4)]
    [InlineData(-1, 4)]
    public void Only_bytes_that_are_left_are_skipped(int size, int bytesLeft)
    {
        var read = Received([1, 2, 3, 4]);
        // A skip happens completely or not at all. With 4 bytes left, 5 doesn't move to the end,
        // and -1 doesn't move back.
        read.Skip(size);
        Assert.Equal(bytesLeft, read.BytesLeft);
    }

    /// <summary>
    /// The content has 11 bytes: two entries of 4 need 8 and fit, three need 12 and don't. In 32
    /// bits, int.MaxValue times 8 would overflow to -8 and seem to fit, so the check has to
    /// withstand that.
    /// </summary>
    [Theory]
    [InlineData(2, 4, true)]
    [InlineData(3, 4, false)]
    [InlineData(-1, 4, false)]
    [InlineData(int.MaxValue, 8, false)]
    public void Counts_in_messages_are_limited_by_the_remaining_bytes(int count, int smallestEntry, bool fits) =>
        Assert.Equal(fits, Received(new byte[11]).CanHold(count, smallestEntry));

    /// <summary>From a gibibyte on, the size starts again at the smallest step.</summary>
    [Theory]
    [InlineData(0, 256)]
    [InlineData(256, 512)]
    [InlineData(2048, 4096)]
    [InlineData(1073741823, 1073741824)]
    [InlineData(1073741824, 256)]
    public void Reserved_memory_grows_in_steps(int needed, int reserved) =>
        Assert.Equal(reserved, Packet.AlignCapacity(needed));

    [Fact]
    public void A_writer_returned_twice_is_reused_once()
    {
        var writer = PacketWriter.CreateInstance(16);
        PacketWriter.ReleaseInstance(writer);
        PacketWriter.ReleaseInstance(writer);
        // If the second release had stored the writer again, these two calls would return the same
        // object, and two messages would share one memory.
        Assert.NotSame(PacketWriter.CreateInstance(16), PacketWriter.CreateInstance(16));
    }

    [Fact]
    public void Long_messages_grow_beyond_the_reserved_memory()
    {
        var text = new string('x', 5000);
        var sent = Written(p =>
        {
            p.Write(text);
            // The number behind the text, which takes 5001 bytes with its zero, shows that the
            // writing position is still right after the memory has grown.
            p.Write(7);
        });
        var read = Received(sent.StreamBuffer.ToArray());
        read.Read(out string textRead);
        read.Read(out int last);
        Assert.Equal((text, 7), (textRead, last));
    }
}
