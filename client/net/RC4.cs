namespace Ironveil.Client;

/// <summary>
/// The stream cipher that hides the address of the game server. The server sends the first character as it is, then
/// the others encrypted, and an unused byte.
/// </summary>
public static class RC4
{
    /// <summary>
    /// Combines the data with the key stream, but leaves out its first and last byte and adds two zeros at the end.
    /// Because of that, <see cref="Decrypt"/> doesn't restore the data.
    /// </summary>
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
            var keyByte = box[(byte)(box[a] + box[b])];
            result[k] = (byte)(data[k + 1] ^ keyByte);
        }

        return result;
    }

    /// <summary>
    /// Decrypts a server address except for its first character, which the caller adds. The calculation is that of
    /// <see cref="Encrypt"/>.
    /// </summary>
    public static byte[] Decrypt(byte[] pwd, byte[] data) => Encrypt(pwd, data);
}
