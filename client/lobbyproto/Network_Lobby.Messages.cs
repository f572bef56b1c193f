/*
 * Connects the id of each server message with the method that handles it. MakeHandlers builds the
 * table in a single initializer, which takes both pairs of id and method and whole lists, such as
 * the one from ShopHandlers. A handler takes the Packet, reads its fields in order and updates the
 * stored data or the pages. Two ids may share a method if their messages have the same layout, as
 * the two answers with a server address do. The ids come from the classes imported here, so a name
 * that exists in two of them can't be used without its class.
 */
using static Ironveil.Client.GameServer_Client_IngameRenewal;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.LoginServer_GameServer_ProtocolList;
using static Ironveil.Client.SessionServer_Client_ProtocolList;

namespace Ironveil.Client;

public sealed partial class Network_Lobby
{
    /// <summary>
    /// The table for this object. Its entries are bound to this instance, because handlers such as
    /// GameServer_EnterRoom_Notice are instance methods. A field initializer can't refer to the
    /// instance, so the table has to be assigned in a constructor, and readonly prevents its
    /// replacement later. A message with the id KX_GAMEREADY_ACK, for example, leads to
    /// GameServer_GameReady_Ack, which expects a packet that is positioned at the first field of
    /// its content. A new message needs a method with a Packet parameter and an entry in
    /// MakeHandlers or in the list of its feature; without the entry, the method is never reached
    /// through this table.
    /// </summary>
    internal readonly MessageHandlers handlers;

    /// <summary>The handlers of all messages. Messages without one are dropped.</summary>
    MessageHandlers MakeHandlers() => new()
    {
        // Changing the game server.
        { KX_CONNECT_ACK, SessionServer_Connect_Ack },
        { KX_RELOGIN_ACK, SessionServer_Relogin_Ack },
        { KX_FORCEDDISCONNECTUSER_ACK, GameServer_ForcedDisconnectUser_Ack },
        // Both answer KX_PLATFORM_SERVERIP_REQ. The local server sends the first, and some others the second.
        { KX_USERGAMESERVERIP_ACK, GameServer_Platform_ServerIp_Ack },
        { KX_PLATFORM_SERVERIP_ACK, GameServer_Platform_ServerIp_Ack },
        { KX_CONNECTIONACCEPT_ACK, GameServer_ConnectionAccept_Ack },
        { KX_CONNECTION_ACK, GameServer_ConnectionAck },
        { KX_SENDUSERDATA_ACK, GameServer_SendUserData_Ack },
        { KX_EXITGAMESERVER_ACK, GameServer_ExitGameServer_Ack },
        { KX_PLATFORM_SERVERLIST_ACK, GameServer_ServerList_Ack },

        // Channels and rooms.
        { KX_CHANNELLIST_ACK, GameServer_ChannelList_Ack },
        { KX_ENTERCHANNEL_ACK, GameServer_EnterChannel_Ack },
        { KX_CHECKOVERLAPNICKNAME_ACK, GameServer_CheckOverlap_Nickname_Ack },
        { KX_LEAVECHANNEL_ACK, GameServer_LeaveChannel_Ack },
        { KX_ROOMLIST_ACK, GameServer_RoomList_Ack },
        { KX_USERLISTINCHANNEL_ACK, GameServer_UserListChannel_Ack },
        { KX_ENTERCHANNEL_NOTICE, GameServer_EnterChannel_Notice },
        { KX_LEAVECHANNEL_NOTICE, GameServer_LeaveChannel_Notice },
        { KX_CREATEROOM_NOTICE, GameServer_CreateRoom_Notice },
        { KX_DELETEROOM_NOTICE, GameServer_DeleteRoom_Notice },
        { KX_CHANGEROOMTYPE_NOTICE, GameServer_ChangeGameType_Notice },
        { KX_CHANGEROOMCOUNT_NOTICE, GameServer_ChangeRoomCount_Notice },
        { KX_CHANGEROOMSTATUS_NOTICE, GameServer_ChangeRoomStatus_Notice },
        { KX_CHANGEUSERLOCATION_NOTICE, GameServer_ChangeUserLocation_Notice },
        { KX_CHANGEINTRUDE_NOTICE, GameServer_ChangeIntrude_Notice },
        { KX_CHANGETEAMSWAP_NOTICE, GameServer_ChangeTeamSwap_Notice },
        { KX_ENTERFORCESETTING_ACK, GameServer_EnterForceSetting_Ack },

        // The room.
        { KX_CHATINCHANNELALL_ACK, GameServer_ChatinWaitingRoom_Ack },
        { KX_CREATEROOM_ACK, GameServer_CreateRoom_Ack },
        { KX_ENTERROOM_ACK, GameServer_EnterRoom_Ack },
        { KX_QUICKJOIN_ACK, GameServer_QuickJoin_Ack },
        { KX_LEAVEROOM_ACK, GameServer_LeaveRoom_Ack },
        { KX_USERLISTINROOM_ACK, GameServer_UserListRoom_Ack },
        { KX_CHATINROOMALL_ACK, GameServer_ChatinRoomAll_Ack },
        { KX_GAMEREADY_ACK, GameServer_GameReady_Ack },
        { KX_GAMEEND_ACK, GameServer_Client_GameEnd_Ack },
        { KX_USERLOCATION_ACK, GameServer_UserLocation_Ack },
        { KX_FORCEDLEAVEROOM_ACK, GameServer_ForcedLeaveRoom_Ack },
        { KX_INVITATION_ACK, GameServer_Invitation_Ack },
        { KX_ENTERROOM_NOTICE, GameServer_EnterRoom_Notice },
        { KX_LEAVEROOM_NOTICE, GameServer_LeaveRoom_Notice },
        { KX_CHANGEMAP_NOTICE, GameServer_ChangeMap_Notice },
        { KX_GAMEREADY_NOTICE, GameServer_GameReady_Notice },
        { KX_CHANGEORDER_NOTICE, GameServer_ChangeOrder_Notice },
        { KX_USERDBINFO_NOTICE, GameServer_UserDBInfo_Notice },
        { KX_CLIENTLOADING_NOTICE, GameServer_ClientLoading_Notcie },
        { KX_ALLUSERSTATE_NOTICE, GameServer_AllUserState_notice },
        { KX_GAMEROOMSTATUS_NOTICE, GameServer_GameRoomStatus_Notice },
        { KX_INTRUSIONMODE_ACK, GameServer_IntrusionMode_Ack },
        { KX_CHARACTERINFOC_ACK, GameServer_CharacterInfoC },
        { KX_CHANGETHIRDVIEW_ACK, GameServer_ChangeThirdView_Ack },
        { KX_CHANGEGAMETYPE_ACK, GameServer_ChangeGameType_Ack },
        { KX_CHANGEVICTORYCONDITION_ACK, GameServer_ChangeVictoryCondition_Ack },
        { KX_CHANGEINTRUDE_ACK, GameServer_ChangeIntrude_Ack },
        { KX_CHANGETEAMSWAP_ACK, GameServer_ChangeTeamSwap_Ack },
        { KX_CHANGEROOMORDER_NOTICE, GameServer_ChangeRoomOrder_Notice },
        { KX_GAMEROOM_ID_NOTICE, GameServer_GameRoom_Id_Notice },

        // Starting a match.
        { KX_GAMESTART_ACK, GameServer_GameStart_Ack },
        { KX_USERREADY_NOTICE, GameServer_UserReady_Notice },
        { KX_DATALOADINGSTART, GameServer_DataLoading_Start },
        { KX_PLATFORM_QUICKMATCH_CHECK_ACK, GameServer_Platform_QuickMatch_Check_Ack },

        // The player's data.
        { KX_ENTIREMSG_NOTICE, GameServer_EntireMsg_Notice },
        { KX_USERDATAINDB_NOTICE, GameServer_UserdatainDB_Notice },
        { KX_CHARACTERDATAINDB_NOTICE, GameServer_CharacterDataInDB_Notice },
        { KX_WAREDATAINDB_NOTICE, GameServer_WareDatainDB_Notice },
        { KX_ITEMDATAINDB_NOTICE, GameServer_ItemDataInDB_Notice },
        { KX_INCREASECLASS_NOTICE, GameServer_IncreaseClass_Notice },
        { KX_CLANINFO_NOTICE, GameServer_ClanInfo_Notice },
        { KX_CHECKPCBANGIP_NOTICE, GameServer_CheckPcbangIP_Notice },
        { KX_WEBITEMLIST_NOTICE, GameServer_WebItemList_Notice },
        { KX_BUFFITEMLIST_NOTICE, GameServer_BuffItemList_Notice },
        { KX_PLAYTIME_NOTICE, GameServer_PlayTime_Notice },
        { KX_WEBITEMWAREDATA_ACK, GameServer_WebItemWareData_Ack },
        { KX_GETSALARY_NOTICE, GameServer_GetSalary_Notice },
        { KX_REWARDITEM_NOTICE, GameServer_RewardItem_Notice },
        { KX_EXPIRATIONOFTERM_ITEMCODE_NOTICE, GameServer_ExpirationofTerm_ItemCode_Notice },
        { KX_CLIENTITEM_NOTICE, GameServer_ClientItem_Notice },
        { KX_VIPSERVERTICKET, GameServer_VipServerTicket },
        { KX_FACEBOOKINFO_NOTICE, GameServer_FacebookInfo_Notice },
        { KX_USER_RANK_NOTICE, GameServer_UserRank_Notice },
        { KX_PLATFORM_WITHDRAW_ACK, GameServer_Platform_WithDraw_Ack },
        { KX_PLATFORM_BACKGROUND_CHECK_ACK, GameServer_Platform_Background_Check_Ack },
        { KX_PLATFORM_CHANGETHIRDVIEW_NOTICE, GameServer_ChangeThirdView_Notice },
        { KX_PLATFORM_CHANGENICKNAME_NOTICE, GameServer_ChangeNickName_Notice },
        { KX_PLATFORM_CHANGENICKNAMECOLOR_NOTICE, GameServer_ChangeNicknameColor_Notice },
        { KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, GameServer_Platform_Update_Country_Code_Ack },
        { KX_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE, GameServer_Platform_Updata_Country_Code_Notice },
        { KX_PLATFORM_START_POSITION_NOTICE, GameServer_KX_Platform_Start_Position_notice },

        // Each feature has its own list.
        BattlePassHandlers(),
        CapsulesHandlers(),
        ClansHandlers(),
        EmblemsHandlers(),
        EventsHandlers(),
        FriendsHandlers(),
        InventoryHandlers(),
        MailHandlers(),
        ProfilesHandlers(),
        RankingsHandlers(),
        ShopHandlers(),
        SupplyBoxHandlers(),
        TutorialHandlers(),
    };
}
