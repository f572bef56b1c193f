using System.Security.Cryptography;
using System.Text;

namespace Ironveil.Client;

/// <summary>
/// The game's network: one channel for the session server and then the lobby server, one for the server of a match,
/// and the keys of the login.
/// </summary>
public sealed class GameNet : MonoSingleTon<GameNet>
{
    const int Modulus = 7;

    /// <summary>An RSA public key of 1024 bits with exponent 65537 in DER form, without its modulus of 128 bytes.</summary>
    static readonly byte[] PaddingPublicKey = [0x30, 0x81, 0x89, 0x02, 0x81, 0x81, 0x00, .. new byte[128], 0x02, 0x03, 0x01, 0x00, 0x01];

    NetManager _netManager = new();
    NetIndexer _indexer = new();
    RSA? RSACrypt;
    byte[]? publicKey;
    double checkLatencyTime;

    /// <summary>Server of the coming match.</summary>
    [NotStored] public string dedicate_server_ip = "";
    [NotStored] public ushort dedicate_port;

    /// <summary>Pass phrase that the session server hides addresses under. Never logged.</summary>
    public string pw => Settings.Get("AddressKey");

    /// <summary>Goes out with the requests for supply boxes.</summary>
    [NotStored] public int eventserial = 1909;

    /// <summary>The session key that a lobby server gave, deciphered.</summary>
    [NotStored] public byte[] ServerPublicKey = [];

    /// <summary>None before the first <see cref="Initialize"/>.</summary>
    public static NetContent? TCP => Channel(NetManager.eSessionType.TCP);

    /// <summary>None before the first <see cref="Initialize"/>.</summary>
    public static NetContent? UDP => Channel(NetManager.eSessionType.UDP);

    /// <summary>Where the stream channel connects next.</summary>
    public string IP { get; set; } = "";

    public ushort Port { get; set; }

    /// <summary>The game server that the player changes to.</summary>
    public string ChangeGameServerIP { get; set; } = "";

    public ushort ProtocolVersion { get; private set; }

    /// <summary>Milliseconds to the server of the match, as shown on the screen.</summary>
    public int Latency { get; private set; }

    /// <summary>
    /// The client's own public key: 140 bytes. Only a change of the game server needs it, so it is made when somebody
    /// asks.
    /// </summary>
    public byte[] PublicKey => publicKey ?? InitRSAKey();

    static NetContent? Channel(NetManager.eSessionType type) => Instance.OrNull()?._indexer[type];

    /// <summary>Fresh channels for a login. What was connected before is closed.</summary>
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
        RSACrypt!.ExportParameters(false).Modulus!.CopyTo(publicKey, Modulus);
        return publicKey;
    }

    /// <summary>Takes the key that the lobby server sends enciphered for this client.</summary>
    public void SetServerPublicKey(byte[] keyData) => ServerPublicKey = RSACrypt!.Decrypt(keyData, RSAEncryptionPadding.Pkcs1);

    public byte[] GetRSAPublicKey() => PublicKey;

    /// <summary>Enciphers what was written, taken as UTF-8 text, under the session key: AES, block by block, filled with zeros.</summary>
    public void RijndaelEncryptPacket(Packet packet)
    {
        using var aes = SessionCipher();
        var hidden = aes.EncryptEcb(Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(packet.StreamBuffer)), PaddingMode.Zeros);
        packet.Release();
        packet.SetBufferForSending(hidden.Length);
        packet.Write(hidden, 0, hidden.Length);
    }

    /// <summary>The zeros that filled the last block stay.</summary>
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

    /// <summary>Deciphers an address; see <see cref="RC4"/> for what becomes of the first and last bytes.</summary>
    public void Decrypt(ref byte[] pData, byte[] pPswd) => pData = RC4.Decrypt(MD5.HashData(pPswd), pData);

    public byte[] Decrypt_PW() => Encoding.UTF8.GetBytes(pw);

    /// <summary>A latency probe goes out.</summary>
    public void CheckLatency_Begin() => checkLatencyTime = Clock.Now;

    /// <summary>The probe's answer is here. One that came within a frame tells nothing new.</summary>
    public void CheckLatency_End()
    {
        var elapsed = (Clock.Now - checkLatencyTime - Clock.Delta) * 1000;
        if ((int)elapsed > 0)
            Latency = InGameSend.GetLatency();
    }
}
