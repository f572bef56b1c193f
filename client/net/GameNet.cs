using System.Security.Cryptography;
using System.Text;

namespace Ironveil.Client;

/// <summary>
/// The game's network connections: one for the session server and then the lobby server, one for the match server,
/// and the encryption keys.
/// </summary>
public sealed class GameNet : MonoSingleTon<GameNet>
{
    /// <summary>The position of the modulus in <see cref="PaddingPublicKey"/>.</summary>
    const int ModulusStart = 7;

    /// <summary>
    /// The DER encoding of a 1024-bit RSA public key with exponent 65537. The 128 bytes of the modulus are zero.
    /// </summary>
    static readonly byte[] PaddingPublicKey =
    [
        0x30, 0x81, 0x89, 0x02, 0x81, 0x81, 0x00, .. new byte[128], 0x02, 0x03, 0x01, 0x00, 0x01,
    ];

    NetManager _netManager = new();
    NetIndexer _indexer = new();
    RSA? RSACrypt;
    byte[]? publicKey;
    double checkLatencyTime;

    /// <summary>The address of the next match server.</summary>
    [NotStored] public string dedicate_server_ip = "";
    [NotStored] public ushort dedicate_port;

    /// <summary>The passphrase with which the session server encrypts addresses. Never log it.</summary>
    public string pw => Settings.Get("AddressKey");

    /// <summary>Sent with requests for the supply box.</summary>
    [NotStored] public int eventserial = 1909;

    /// <summary>The decrypted session key from the lobby server.</summary>
    [NotStored] public byte[] ServerPublicKey = [];

    /// <summary>Null before the first <see cref="Initialize"/>.</summary>
    public static NetContent? TCP => Channel(NetManager.eSessionType.TCP);

    /// <summary>Null before the first <see cref="Initialize"/>.</summary>
    public static NetContent? UDP => Channel(NetManager.eSessionType.UDP);

    /// <summary>The next address for the TCP connection.</summary>
    public string IP { get; set; } = "";

    public ushort Port { get; set; }

    /// <summary>The game server that the player is changing to.</summary>
    public string ChangeGameServerIP { get; set; } = "";

    [Unused]
    public ushort ProtocolVersion { get; private set; }

    /// <summary>The latency to the match server in milliseconds, as displayed.</summary>
    public int Latency { get; private set; }

    /// <summary>
    /// The game time at which the last latency probe was sent that the match server has answered. Whatever was sent
    /// before it is lost by now, unless it was answered too.
    /// </summary>
    public double AnsweredProbeTime { get; private set; }

    /// <summary>
    /// The client's public key: 140 bytes. It is only needed when the game server changes, so it is created on
    /// demand.
    /// </summary>
    public byte[] PublicKey => publicKey ?? InitRSAKey();

    static NetContent? Channel(NetManager.eSessionType type) => Instance.OrNull()?._indexer[type];

    /// <summary>Creates new channels for a login and closes the old ones.</summary>
    public bool Initialize()
    {
        Destroy();
        ProtocolVersion = 1;
        _netManager = new NetManager();
        _indexer = new NetIndexer();
        for (var type = NetManager.eSessionType.TCP; type < NetManager.eSessionType.Count; type++)
            _indexer[type] = new NetContent(_netManager, type);

        RSACrypt?.Dispose();
        RSACrypt = RSA.Create(1024);
        publicKey = null;
        return true;
    }

    public void Destroy()
    {
        for (var type = NetManager.eSessionType.TCP; type < NetManager.eSessionType.Count; type++)
        {
            _indexer[type]?.DestroySession();
            _indexer[type] = null;
        }
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Destroy();
        RSACrypt?.Dispose();
    }

    byte[] InitRSAKey()
    {
        publicKey = [.. PaddingPublicKey];
        RSACrypt!.ExportParameters(false).Modulus!.CopyTo(publicKey, ModulusStart);
        return publicKey;
    }

    /// <summary>
    /// Decrypts and stores the session key that the lobby server sent. No message needs it, so the game continues if
    /// it can't be decrypted.
    /// </summary>
    public void SetServerPublicKey(byte[] keyData)
    {
        try
        {
            ServerPublicKey = RSACrypt!.Decrypt(keyData, RSAEncryptionPadding.Pkcs1);
        }
        catch (CryptographicException e)
        {
            Log.Info($"the server's session key can't be decrypted: {e.Message}");
        }
    }

    [Unused]
    public byte[] GetRSAPublicKey() => PublicKey;

    /// <summary>
    /// Encrypts the packet with the session key: AES, block by block, padded with zeros. Its bytes are treated as UTF-8
    /// text, so invalid ones are replaced.
    /// </summary>
    [Unused]
    public void RijndaelEncryptPacket(Packet packet)
    {
        using var aes = SessionCipher();
        var encrypted = aes.EncryptEcb(Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(packet.StreamBuffer)),
            PaddingMode.Zeros);
        packet.Release();
        packet.SetBufferForSending(encrypted.Length);
        packet.Write(encrypted, 0, encrypted.Length);
    }

    /// <summary>The zeros that padded the last block are kept.</summary>
    [Unused]
    public void RijndaelDecryptPacket(Packet packet)
    {
        using var aes = SessionCipher();
        packet.SetBufferForParsing(aes.DecryptEcb(packet.BufferRead!.Data, PaddingMode.Zeros));
    }

    Aes SessionCipher()
    {
        var aes = Aes.Create();
        aes.Key = ServerPublicKey;
        return aes;
    }

    /// <summary>Decrypts an address. See <see cref="RC4"/> for how the first and last bytes are handled.</summary>
    public void Decrypt(ref byte[] pData, byte[] pPswd) => pData = RC4.Decrypt(MD5.HashData(pPswd), pData);

    /// <summary>The passphrase for <see cref="Decrypt"/> as bytes.</summary>
    public byte[] Decrypt_PW() => Encoding.UTF8.GetBytes(pw);

    /// <summary>Called when a latency probe is sent.</summary>
    public void CheckLatency_Begin() => checkLatencyTime = Clock.Now;

    /// <summary>
    /// Called when the answer to the probe has arrived. The value comes from the UDP connection. The time measured here
    /// only decides whether to update it: if the answer took less than a frame, the old value stays.
    /// </summary>
    public void CheckLatency_End()
    {
        AnsweredProbeTime = checkLatencyTime;
        var elapsed = (Clock.Now - checkLatencyTime - Clock.Delta) * 1000;
        if ((int)elapsed > 0)
            Latency = InGameSend.GetLatency();
    }
}
