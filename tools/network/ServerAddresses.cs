using System.Net;
using Ironveil.Server;
using static Ironveil.Client.LoginServer_GameServer_ProtocolList;

namespace Ironveil.Tools;

/// <summary>
/// Replaces the addresses of servers in messages with those of an emulated network, and remembers where they lead.
/// </summary>
sealed class ServerAddresses(EmulatedNetwork network, IPAddress session, string addressKey)
{
    /// <summary>The game server that the client will connect to next.</summary>
    IPAddress? lobby;

    public IPAddress Of(int port) => port == Ports.Lobby && lobby is not null ? lobby : session;

    /// <summary>Returns the new frame for a message that contains an address, otherwise null.</summary>
    public byte[]? Replace(Packet packet) => MessageNames.Of(packet.CommandID) switch
    {
        KX_SERVERIP_ACK => ReplaceEncrypted(packet),
        KX_USERGAMESERVERIP_ACK => ReplaceLobby(packet),
        KX_USERREADY_NOTICE => ReplaceMatch(packet),
        _ => null,
    };

    byte[] ReplaceEncrypted(Packet packet)
    {
        lobby = IPAddress.Parse(RawClient.DecryptAddress(packet.BufferRead!.Data.ToArray(), addressKey));
        var encrypted = SessionServer.Encrypt(network.Address.ToString(), addressKey);
        return Link.Pack(KX_SERVERIP_ACK, p => p.Write(encrypted, 0, encrypted.Length));
    }

    /// <summary>int32 unused, text address.</summary>
    byte[] ReplaceLobby(Packet packet)
    {
        packet.Read(out int unused);
        packet.Read(out string address);
        lobby = IPAddress.Parse(address);
        return Link.Pack(KX_USERGAMESERVERIP_ACK, p =>
        {
            p.Write(unused);
            p.Write(network.Address.ToString());
        });
    }

    /// <summary>The settings of the match, text address, uint16 port.</summary>
    byte[] ReplaceMatch(Packet packet)
    {
        var settings = packet.BufferRead!.Data[..RawMatchClient.SettingsSize].ToArray();
        packet.Skip(RawMatchClient.SettingsSize);
        packet.Read(out string address);
        packet.Read(out ushort port);
        var replaced = network.AddressFor(new IPEndPoint(IPAddress.Parse(address), port));
        return Link.Pack(KX_USERREADY_NOTICE, p =>
        {
            p.Write(settings, 0, settings.Length);
            p.Write(replaced.Address.ToString());
            p.Write((ushort)replaced.Port);
        });
    }
}
