using System.Text;

namespace Ironveil.Tests;

/// <summary>
/// Builds messages as bytes without using any class of the game, so that a mistake there can't hide itself. Each
/// field has the size of its type and is little-endian; a text is UTF-8 followed by a zero byte; an array is its
/// elements.
/// </summary>
static class Payload
{
    public static byte[] Of(params object[] fields)
    {
        var bytes = new MemoryStream();
        Write(new BinaryWriter(bytes), fields);
        return bytes.ToArray();
    }

    public static string Hex(params object[] fields) => Convert.ToHexString(Of(fields));

    /// <summary>A message on a stream: int32 length of the fields, uint16 number, fields.</summary>
    public static byte[] Frame(Enum message, params object[] fields)
    {
        var payload = Of(fields);
        return Of(payload.Length, message.Number(), payload);
    }

    /// <summary>A message in a datagram: int16 total length, uint16 number, int32 zero, fields.</summary>
    public static byte[] Datagram(Enum message, params object[] fields)
    {
        var payload = Of(fields);
        return Of((short)(payload.Length + 8), message.Number(), 0, payload);
    }

    static void Write(BinaryWriter to, object field)
    {
        switch (field)
        {
            case bool value: to.Write(value ? (byte)1 : (byte)0); break;
            case byte value: to.Write(value); break;
            case short value: to.Write(value); break;
            case ushort value: to.Write(value); break;
            case int value: to.Write(value); break;
            case uint value: to.Write(value); break;
            case long value: to.Write(value); break;
            case float value: to.Write(value); break;
            case byte[] value: to.Write(value); break;
            case string value:
                to.Write(Encoding.UTF8.GetBytes(value));
                to.Write((byte)0);
                break;
            case Array values:
                foreach (var value in values)
                    Write(to, value);

                break;
            case System.Numerics.Vector3 vector:
                Write(to, new object[] { vector.X, vector.Y, vector.Z });
                break;
            default:
                throw new ArgumentException(field.GetType().Name);
        }
    }
}
