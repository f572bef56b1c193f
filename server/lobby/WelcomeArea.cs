using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What the lobby asks when it opens, as far as nothing else answers it.</summary>
public sealed class WelcomeArea
{
    public WelcomeArea(LobbyServer lobby)
    {
        // Friends who ask, mail, friends.
        lobby.On(7018, (player, _) => player.Send(7019, p => p.Write((ushort)0)));
        lobby.On(30026, (player, _) => player.Send(30027, p => p.Write(0)));
        lobby.On(20702, (player, _) => player.Send(20718, p => p.Write(0)));

        // Days attended, whether today is one of them, rewards; daily missions, what was done for them, their rewards.
        lobby.On(2400, (player, _) => player.Send(2401, p =>
        {
            p.Write(0);
            p.Write(true);
            p.WriteInts(0, 0);
        }));
        lobby.On(30114, (player, _) => player.Send(30115, p => p.Write((ushort)0)));
        lobby.On(30116, (player, _) => player.Send(30117, p => p.WriteInts(0, 0, 0, 0)));
        lobby.On(30200, (player, _) => player.Send(30201, p => p.Write((ushort)0)));

        // Discounts, and whether a package for a month is owned.
        lobby.On(30072, (player, _) => player.Send(30073, p => p.Write((ushort)0)));
        lobby.On(30062, CheckPackage);

        // A way to another page of the lobby.
        lobby.On(1204, (player, _) => player.Send(1205, p => p.Write((byte)0)));
    }

    /// <summary>int32 item.</summary>
    static void CheckPackage(Player player, Packet packet)
    {
        packet.Read(out int item);
        player.Send(30063, p => p.WriteInts(0, item));
    }
}
