namespace Ironveil.Client;

/// <summary>
/// The stream cipher that encrypts the address of the game server. The first byte is skipped, since it is sent
/// unencrypted: byte k of the result is byte k + 1 of the data combined with byte k of the key stream, and the last
/// two bytes are zero.
/// </summary>
public static class RC4
{
    public static byte[] Encrypt(byte[] pwd, byte[] data)
    {
        var box = new byte[256];
        for (var i = 0; i < 256; i++)
            box[i] = (byte)i;

        byte b = 0;
        for (var i = 0; i < 256; i++)
        {
            b += (byte)(box[i] + pwd[i % pwd.Length]);
            (box[i], box[b]) = (box[b], box[i]);
        }

        var result = new byte[data.Length];
        byte a = 0;
        b = 0;
        for (var k = 0; k < data.Length - 2; k++)
        {
            a++;
            b += box[a];
            (box[a], box[b]) = (box[b], box[a]);
            result[k] = (byte)(data[k + 1] ^ box[(byte)(box[a] + box[b])]);
        }

        return result;
    }

    /// <summary>Encryption and decryption are the same operation.</summary>
    public static byte[] Decrypt(byte[] pwd, byte[] data) => Encrypt(pwd, data);
}
