using System.Security.Cryptography;
using System.Text;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Signs players in and sends them to a game server.</summary>
public sealed class SessionServer : Service<SessionClient>
{
    /// <summary>The number of the only login server.</summary>
    const ushort LoginServer = 1;

    /// <summary>The maximum length of an account id. It can be an e-mail address, which can't be longer.</summary>
    const int MaxIdLength = 254;

    readonly LocalServer server;

    public SessionServer(LocalServer server) : base(server.Loop)
    {
        this.server = server;
        On(KX_PLATFORM_LOGIN_REQ, SignIn);
        On(KX_LOGIN_REQ, Login);
        On(KX_SERVERLIST_REQ, ListServers);
        On(KX_SERVERIP_REQ, SendAddress);
        On(KX_RELOGIN_REQ, LogInAgain);
    }

    protected override SessionClient OnConnected(Link link)
    {
        link.Send(KX_CONNECT_ACK);
        return new SessionClient(link);
    }

    protected override void OnDisconnected(SessionClient client)
    {
    }

    protected override bool MaySend(SessionClient client, Message message) =>
        client.Account is not null || message == KX_PLATFORM_LOGIN_REQ || message == KX_RELOGIN_REQ;

    /// <summary>int32 platform, text account id, int32 country, and sometimes text e-mail, int32 device.</summary>
    void SignIn(SessionClient client, Packet packet)
    {
        // The client repeats the request until it is answered. A second answer would make it log in twice.
        if (client.Account is not null)
            return;

        var (id, country) = ReadAccount(packet);
        if (id.Length is 0 or > MaxIdLength)
        {
            client.Link.Close();
            return;
        }

        var account = server.Accounts.FindOrCreate(id);
        if (account.Country == 0)
            account.Country = country;

        if (!account.IsBarred)
        {
            client.Account = account;
            server.SignIn(account);
        }

        const int accepted = 1, banned = -2;
        client.Link.Send(KX_PLATFORM_LOGIN_ACK,
            p => p.WriteInts(account.IsBarred ? banned : accepted, account.Number));
    }

    /// <summary>
    /// A sign-in through the publisher's account service has no account id, only an e-mail: int32 platform, int32
    /// country, text e-mail, int32 device. The four bytes after the platform tell the two forms apart. Here they are
    /// the country, a small number. In the other form, they are the first letters of the account id.
    /// </summary>
    static (string Id, int Country) ReadAccount(Packet request)
    {
        const int firstPrintable = ' ';
        var fields = new PacketReader(request.BufferRead!.Data);
        fields.Read(out int _);
        fields.Read(out int country);
        if (country is >= 0 and < firstPrintable)
        {
            fields.Read(out string mail);
            // Only the device may follow the e-mail. For any other message, the empty id closes the connection.
            return fields.BytesLeft == sizeof(int) ? (mail, country) : ("", 0);
        }

        request.Read(out int _);
        request.Read(out string id);
        request.Read(out country);
        return (id, country);
    }

    /// <summary>uint16, int32 account number, text, int64, text, text client token.</summary>
    void Login(SessionClient client, Packet packet)
    {
        packet.Read(out ushort _);
        packet.Read(out int number);
        if (number != client.Account!.Number)
        {
            client.Link.Close();
            return;
        }

        client.Link.Send(KX_LOGIN_ACK, p =>
        {
            p.Write((byte)0); // result: success
            p.Write(LoginServer);
        });
    }

    void ListServers(SessionClient client, Packet packet) => client.Link.Send(KX_SERVERLIST_ACK, p =>
    {
        p.Write((uint)client.Account!.Number);
        server.DescribeLobbies(p);
    });

    /// <summary>uint16 login server, uint16 number of the game server.</summary>
    void SendAddress(SessionClient client, Packet packet)
    {
        packet.Read(out ushort _);
        packet.Read(out ushort number);
        if (server.FindLobby(number) is not { } lobby)
            return;

        server.LoginTickets.Admit(client.Account!, lobby);
        client.Link.Send(KX_SERVERIP_ACK, p => p.Write(lobby.EncryptedAddress, 0, lobby.EncryptedAddress.Length));
    }

    /// <summary>
    /// int32 account number, uint32 ticket, uint16 login server: the player is changing the game server.
    /// </summary>
    void LogInAgain(SessionClient client, Packet packet)
    {
        packet.Read(out int number);
        packet.Read(out uint ticket);
        var isKnown = server.LoginTickets.TakeTicket(number, ticket, out var lobby);
        if (isKnown)
        {
            client.Account = server.Accounts.Find(number);
            server.LoginTickets.Admit(client.Account!, lobby!);
        }

        client.Link.Send(KX_RELOGIN_ACK, p => p.Write(isKnown));
    }

    /// <summary>
    /// Encrypts an address without its port: the first character as it is, the others with RC4 and the MD5 of the
    /// passphrase, and one unused byte.
    /// </summary>
    internal static byte[] Encrypt(string address, string passPhrase)
    {
        var key = MD5.HashData(Encoding.UTF8.GetBytes(passPhrase));
        var state = Enumerable.Range(0, 256).Select(i => (byte)i).ToArray();
        for (int i = 0, j = 0; i < 256; i++)
        {
            j = (j + state[i] + key[i % key.Length]) & 255;
            (state[i], state[j]) = (state[j], state[i]);
        }

        var encrypted = new byte[address.Length + 1];
        encrypted[0] = (byte)address[0];
        for (int position = 1, i = 0, j = 0; position < address.Length; position++)
        {
            i = (i + 1) & 255;
            j = (j + state[i]) & 255;
            (state[i], state[j]) = (state[j], state[i]);
            encrypted[position] = (byte)(address[position] ^ state[(state[i] + state[j]) & 255]);
        }

        return encrypted;
    }
}
