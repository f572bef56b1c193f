/*
 * Turns single values into new byte arrays and reads them back. Floats, vectors, quaternions and
 * colours all pass through Encode and Single, four bytes per component, and each Decode method
 * reads the components in the order its Encode counterpart wrote them. No length or type is
 * written, so the caller has to know what an array holds.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Ironveil.Client;

/// <summary>Converts numbers, texts and vectors to little-endian bytes and back.</summary>
[Unused]
public static class iuConverter
{
    public static byte[] EncodeShort(short value)
    {
        var bytes = new byte[2];
        BinaryPrimitives.WriteInt16LittleEndian(bytes, value);
        return bytes;
    }

    public static byte[] EncodeInteger(int value)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, value);
        return bytes;
    }

    public static byte[] EncodeFloat(float value) => Encode(value);

    /// <summary>UTF-8 without a terminator.</summary>
    public static byte[] EncodeString(string value) => Encoding.UTF8.GetBytes(value);

    public static byte[] EncodeVector2(Vector2 value) => Encode(value.X, value.Y);

    public static byte[] EncodeVector3(Vector3 value) => Encode(value.X, value.Y, value.Z);

    public static byte[] EncodeVector4(Vector4 value) => Encode(value.X, value.Y, value.Z, value.W);

    public static byte[] EncodeQuaternion(Quaternion value) => Encode(value.X, value.Y, value.Z, value.W);

    public static byte[] EncodeColor(Color value) => Encode(value.R, value.G, value.B, value.A);

    /// <summary>
    /// Reads the first four bytes and ignores further ones; a shorter array throws.
    /// </summary>
    public static int DecodeInteger(byte[] bytes) => BinaryPrimitives.ReadInt32LittleEndian(bytes);

    public static float DecodeSingle(byte[] bytes) => Single(bytes, 0);

    /// <summary>
    /// Decodes the whole array, so zero bytes used as padding stay in the text as characters.
    /// </summary>
    public static string DecodeString(byte[] bytes) => Encoding.UTF8.GetString(bytes);

    public static Vector2 DecodeVector2(byte[] bytes) => new(Single(bytes, 0), Single(bytes, 4));

    public static Vector3 DecodeVector3(byte[] bytes) => new(Single(bytes, 0), Single(bytes, 4), Single(bytes, 8));

    public static Vector4 DecodeVector4(byte[] bytes) =>
        new(Single(bytes, 0), Single(bytes, 4), Single(bytes, 8), Single(bytes, 12));

    public static Quaternion DecodeQuaternion(byte[] bytes) =>
        new(Single(bytes, 0), Single(bytes, 4), Single(bytes, 8), Single(bytes, 12));

    public static Color DecodeColor(byte[] bytes) =>
        new(Single(bytes, 0), Single(bytes, 4), Single(bytes, 8), Single(bytes, 12));

    /// <summary>
    /// Component i starts at byte i * 4: a Vector3 gives 12 bytes, with Z in bytes 8 to 11.
    /// </summary>
    static byte[] Encode(params ReadOnlySpan<float> values)
    {
        var bytes = new byte[values.Length * 4];
        for (var i = 0; i < values.Length; i++)
            BinaryPrimitives.WriteSingleLittleEndian(bytes.AsSpan(i * 4), values[i]);

        return bytes;
    }

    /// <summary>
    /// The slice runs to the end of the array, but four bytes are read; if fewer remain, this
    /// throws.
    /// </summary>
    static float Single(byte[] bytes, int offset) => BinaryPrimitives.ReadSingleLittleEndian(bytes.AsSpan(offset));
}
