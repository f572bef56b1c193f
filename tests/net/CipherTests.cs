using System.Numerics;
using System.Security.Cryptography;
using System.Text;

namespace Ironveil.Tests;

/// <summary>The encryption of addresses and the encoding of vectors.</summary>
public class CipherTests
{
    [Fact]
    public void The_address_of_the_game_server_is_decrypted()
    {
        // The pass phrase is the setting AddressKey.
        var key = MD5.HashData("41928246"u8);
        // The first byte is the plain "1" of 127.0.0.1, and the last one has no meaning. The cipher leaves out both
        // and adds two zeros at the end.
        var payload = Convert.FromHexString("312B67EF9EF13B7F2200");
        Assert.Equal("27.0.0.1\0\0", Encoding.UTF8.GetString(RC4.Decrypt(key, payload)));
    }

    // The first and the last byte are never encrypted, so nothing is left here.
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Data_that_is_too_short_gives_zeros(int length) =>
        Assert.Equal(new byte[length], RC4.Encrypt([1], new byte[length]));

    [Fact]
    public void Vectors_and_colours_are_encoded_as_32_bit_floats()
    {
        Assert.Equal(Convert.FromHexString("0000803F0000004000004040"),
            iuConverter.EncodeVector3(new Vector3(1, 2, 3)));
        Assert.Equal(new Quaternion(1, 2, 3, 4),
            iuConverter.DecodeQuaternion(iuConverter.EncodeQuaternion(new Quaternion(1, 2, 3, 4))));
        Assert.Equal(new Color(0.1f, 0.2f, 0.3f, 0.4f),
            iuConverter.DecodeColor(iuConverter.EncodeColor(new Color(0.1f, 0.2f, 0.3f, 0.4f))));
    }
}
