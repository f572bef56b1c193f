using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What the lobby asks when it opens, as far as nothing else answers it.</summary>
public sealed class WelcomeArea
{
    public WelcomeArea(LobbyServer lobby)
    {
        // Friends who ask, mail, friends.
        lobby.On(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ, (player, _) => player.Send(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, p => p.Write((ushort)0)));
        lobby.On(KX_PLATFORM_MAIL_CHECK_REQ, (player, _) => player.Send(KX_PLATFORM_MAIL_CHECK_ACK, p => p.Write(0)));
        lobby.On(KX_MESSENGER_EX_MESSENGER_OPEN, (player, _) => player.Send(KX_MESSENGER_EX_FRIENDLIST_NOTICE, p => p.Write(0)));

        // Days attended, whether today is one of them, rewards; daily missions, what was done for them, their rewards.
        lobby.On(KX_ATTENDANCE_INFO_REQ, (player, _) => player.Send(KX_ATTENDANCE_INFO_ACK, p =>
        {
            p.Write(0);
            p.Write(true);
            p.WriteInts(0, 0);
        }));
        lobby.On(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, p => p.Write((ushort)0)));
        lobby.On(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, p => p.WriteInts(0, 0, 0, 0)));
        lobby.On(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE, p => p.Write((ushort)0)));

        // Discounts, and whether a package for a month is owned.
        lobby.On(KX_PLATFORM_DISCOUNT_ITEM_LIST_REQ, (player, _) => player.Send(KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, p => p.Write((ushort)0)));
        lobby.On(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ, CheckPackage);

        // A way to another page of the lobby.
        lobby.On(KX_ENTERFORCESETTING_REQ, (player, _) => player.Send(KX_ENTERFORCESETTING_ACK, p => p.Write((byte)0)));
    }

    /// <summary>int32 item.</summary>
    static void CheckPackage(Player player, Packet packet)
    {
        packet.Read(out int item);
        player.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, p => p.WriteInts(0, item));
    }
}
