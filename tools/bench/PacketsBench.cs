/*
 * Compares the cost of writing and reading fields through Packet with the same work done by
 * BinaryPrimitives on a plain array, and measures how many bytes the packets allocate. One packet
 * is written first to get the payload that both ways then read. Each run prepares fresh packets,
 * times both ways over equal numbers of rounds, and releases the packets.
 */
using System.Buffers.Binary;

namespace Ironveil.Tools;

static class PacketsBench
{
    const int PacketRounds = 500;

    /// <summary>Twenty fields written and read through a packet, compared with direct calls on an array.</summary>
    public static void Run()
    {
        var packet = new Packet();
        packet.SetBufferForSending(2048);
        for (var i = 0; i < 4; i++)
            WriteFields(packet, i);

        var payload = packet.StreamBuffer.ToArray();
        packet.Release();

        // Created beforehand, because creating packets isn't measured.
        var prepared = new Packet[PacketRounds];
        long sum = 0;
        void Prepare()
        {
            for (var i = 0; i < prepared.Length; i++)
            {
                prepared[i] = new Packet();
                // The smallest buffer has 256 bytes, which is enough here.
                prepared[i].SetBufferForSending(0);
                prepared[i].SetBufferForParsing(payload);
            }
        }

        // The best times, because other programs only add to them.
        double packets = double.MaxValue, bare = double.MaxValue;
        long allocated = 0;
        var bytes = new byte[256];
        for (var run = 0; run < 2000; run++)
        {
            // Needed in every run, because the previous run released its packets. It comes before
            // the byte count is taken, so that creating packets isn't counted as memory either.
            Prepare();
            var before = GC.GetAllocatedBytesForCurrentThread();
            packets = Math.Min(packets, Time(() => sum += ThroughPackets(prepared)));
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            bare = Math.Min(bare, Time(() => sum += WithoutPackets(bytes, payload)));
            foreach (var used in prepared)
                used.Release();
        }

        Print("packet", packets / bare, "x", limit: 3);
        // Whole-number division over the last run only: fewer than 500 bytes in total, such as the
        // delegate passed to Time, count as 0 per packet.
        Print("packet-memory", allocated / PacketRounds, "bytes", limit: 0);
        GC.KeepAlive(sum);
    }

    static long ThroughPackets(Packet[] packets)
    {
        long sum = 0;
        foreach (var packet in packets)
        {
            for (var i = 0; i < 4; i++)
                WriteFields(packet, i);

            for (var i = 0; i < 4; i++)
            {
                packet.Read(out int first);
                packet.Read(out ushort second);
                packet.Read(out byte third);
                packet.Read(out float fourth);
                packet.Read(out long fifth);
                sum += first + second + third + (long)fourth + fifth;
            }
        }

        return sum;
    }

    /// <summary>
    /// The casts choose the overload and so the width of each field. The order must match the reads
    /// in ThroughPackets and the offsets in WithoutPackets.
    /// </summary>
    static void WriteFields(Packet packet, int i)
    {
        packet.Write(i);
        packet.Write((ushort)i);
        packet.Write((byte)i);
        packet.Write((float)i);
        packet.Write((long)i);
    }

    /// <summary>
    /// Follows the packet's layout by hand: 4 + 2 + 1 + 4 + 8 = 19 bytes, so the fields start at 0,
    /// 4, 6, 7 and 11. Four groups take 76 of the 256 bytes, and every round overwrites the same
    /// ones.
    /// </summary>
    static long WithoutPackets(byte[] bytes, byte[] payload)
    {
        long sum = 0;
        for (var round = 0; round < PacketRounds; round++)
        {
            var to = bytes.AsSpan();
            for (var i = 0; i < 4; i++)
            {
                BinaryPrimitives.WriteInt32LittleEndian(to, i);
                BinaryPrimitives.WriteUInt16LittleEndian(to[4..], (ushort)i);
                to[6] = (byte)i;
                BinaryPrimitives.WriteSingleLittleEndian(to[7..], i);
                BinaryPrimitives.WriteInt64LittleEndian(to[11..], i);
                to = to[19..];
            }

            var from = payload.AsSpan();
            for (var i = 0; i < 4; i++)
            {
                sum += BinaryPrimitives.ReadInt32LittleEndian(from)
                    + BinaryPrimitives.ReadUInt16LittleEndian(from[4..]) + from[6]
                    + (long)BinaryPrimitives.ReadSingleLittleEndian(from[7..])
                    + BinaryPrimitives.ReadInt64LittleEndian(from[11..]);
                from = from[19..];
            }
        }

        return sum;
    }
}
