using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Requests and messages from the lobby to the server.
public partial class Lobby_MainUI
{
    /// <summary>The slots of a loadout whose weapons lose durability.</summary>
    static readonly int[] WearingSlots = [LoadoutRules.Primary, LoadoutRules.Secondary];

    public void GameServer_UserListChannel_Req() => RequestChannelPlayers(withRooms: true);

    public void RequestChannelPlayers(bool withRooms)
    {
        if (GameNet.TCP is not { } lobbyServer)
            return;

        User.requestedChannelLists.Enqueue(withRooms);
        lobbyServer.Send(KX_USERLISTINCHANNEL_REQ, p =>
        {
            p.Write(User.my_channel);
            p.Write(withRooms);
        });
    }

    public void GameServer_EmblemState_Req() => GameNet.TCP?.SendEmpty(KX_EMBLEM_STATE_REQ);

    public void FriendList_Req() => UIManager.instance.GetUI<LobbyFriendsUI>(true)?.FriendList_Req();

    public void ClanInfo_Req()
    {
        if (User.clan_in_grade > 0)
            UIManager.instance.GetUI<LobbyClanUI>(true)?.ClanInfo_REQ();
    }

    public void ClanMemberList_Req()
    {
        if (User.clan_in_grade > 0)
            UIManager.instance.GetUI<LobbyClanUI>(true)?.Clan_ClanMember_List_Req();
    }

    /// <summary>Requests the discounts and the month packages.</summary>
    public void EventPagePopup()
    {
        if (Tutorial.IsTutorial())
            return;

        EventItem_Req();
        RequestMonthPackages();
    }

    void RequestMonthPackages()
    {
        MonthPackage_Req(MonthPackage1ID);
        MonthPackage_Req(MonthPackage2ID);
    }

    public void PopupEventSetting() => EventPagePopup();

    public void EventItem_Req() => GameNet.TCP?.SendEmpty(KX_PLATFORM_DISCOUNT_ITEM_LIST_REQ);

    public void MonthPackage_Req(int item_id) =>
        GameNet.TCP?.Send(KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ, p => p.Write(item_id));

    public void XMas_Attendance_REQ() => GameNet.TCP?.SendEmpty(KX_PLATFORM_EVENT_ATTENDENCE_INFO_REQ);

    public void LeaveRoom_Req() => GameNet.TCP?.SendEmpty(KX_LEAVEROOM_REQ);

    /// <summary>Tells the server that the player has arrived in the lobby. The field is always false.</summary>
    public void EndClientLoading_Req() => GameNet.TCP?.Send(KX_ENDCLIENTLOADING_REQ, p => p.Write(false));

    /// <summary>Removes broken weapons from the loadouts and saves them.</summary>
    public void WeaponDurationCheck()
    {
        var loadouts = User.kx_ware;
        if (Tutorial.IsTutorial() || loadouts.Count == 0)
            return;

        foreach (var loadout in loadouts)
        {
            foreach (var slot in WearingSlots)
            {
                if (User.kx_item.TryGetValue(loadout.iware[slot], out var weapon) && weapon.duration == 0)
                    loadout.iware[slot] = 0;
            }
        }

        Loadouts.Save();
    }

    public void OnClick_MyProfileOn()
    {
        if (myProfileOnCheck)
            return;

        myProfileOnCheck = true;
        LobbyFriendsUI.ProfileInfo_Req(User.nick);
    }

    /// <summary>
    /// Requests the player's own profile in the form that rooms use. The answer has no name, so <see
    /// cref="requestCheck"/> tells <see cref="Lobby_EnterRoomUI.ProfileOn_ACK"/> whose profile it is.
    /// </summary>
    public void RequestProfile()
    {
        GameNet.TCP?.Send(KX_CHARACTERINFOC_REQ, p => p.Write(User.id));
        requestCheck = true;
    }
}
