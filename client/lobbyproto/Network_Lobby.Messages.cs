using static Ironveil.Client.GameServer_Client_IngameRenewal;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;
using static Ironveil.Client.GameServer_Client_ProtocolList_Social;
using static Ironveil.Client.LoginServer_GameServer_ProtocolList;
using static Ironveil.Client.SessionServer_Client_ProtocolList;

namespace Ironveil.Client;

public sealed partial class Network_Lobby
{
    internal readonly MessageHandlers handlers;

    /// <summary>Which handler takes which message. All others are dropped.</summary>
    MessageHandlers MakeHandlers() => new()
    {
        // The change to another game server.
        { KX_CONNECT_ACK, SessionServer_Connect_Ack },
        { KX_RELOGIN_ACK, SessionServer_Relogin_Ack },
        { KX_FORCEDDISCONNECTUSER_ACK, GameServer_ForcedDisconnectUser_Ack },
        { KX_USERGAMESERVERIP_ACK, GameServer_Platform_ServerIp_Ack },
        // Some servers answer with the number that follows the request's.
        { KX_PLATFORM_SERVERIP_ACK, GameServer_Platform_ServerIp_Ack },
        { KX_CONNECTIONACCEPT_ACK, GameServer_ConnectionAccept_Ack },
        { KX_CONNECTION_ACK, GameServer_ConnectionAck },
        { KX_SENDUSERDATA_ACK, GameServer_SendUserData_Ack },
        { KX_EXITGAMESERVER_ACK, GameServer_ExitGameServer_Ack },
        { KX_PLATFORM_SERVERLIST_ACK, GameServer_ServerList_Ack },

        // The channels and their rooms.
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

        // The way into a match.
        { KX_GAMESTART_ACK, GameServer_GameStart_Ack },
        { KX_USERREADY_NOTICE, GameServer_UserReady_Notice },
        { KX_DATALOADINGSTART, GameServer_DataLoading_Start },
        { KX_PLATFORM_QUICKMATCH_CHECK_ACK, GameServer_Platform_QuickMatch_Check_Ack },

        // What the player is and has.
        { KX_ENTIREMSG_NOTICE, GameServer_EntireMsg_Notice },
        { KX_USERDATAINDB_NOTICE, _ => Complete(12) },
        { KX_CHARACTERDATAINDB_NOTICE, GameServer_CharacterDataInDB_Notice },
        { KX_WAREDATAINDB_NOTICE, _ => Complete(3) },
        { KX_ITEMDATAINDB_NOTICE, _ => Complete(8) },
        { KX_INCREASECLASS_NOTICE, GameServer_IncreaseClass_Notice },
        { KX_CLANINFO_NOTICE, GameServer_ClanInfo_Notice },
        { KX_CHECKPCBANGIP_NOTICE, _ => Complete(4) },
        { KX_WEBITEMLIST_NOTICE, GameServer_WebItemList_Notice },
        { KX_BUFFITEMLIST_NOTICE, GameServer_BuffItemList_Notice },
        { KX_PLAYTIME_NOTICE, GameServer_PlayTime_Notice },
        { KX_WEBITEMWAREDATA_ACK, _ => Complete(10) },
        { KX_GETSALARY_NOTICE, GameServer_GetSalary_Notice },
        { KX_REWARDITEM_NOTICE, GameServer_RewardItem_Notice },
        { KX_EXPIRATIONOFTERM_ITEMCODE_NOTICE, GameServer_ExpirationofTerm_ItemCode_Notice },
        { KX_CLIENTITEM_NOTICE, _ => Complete(9) },
        { KX_VIPSERVERTICKET, _ => Complete(1) },
        { KX_FACEBOOKINFO_NOTICE, _ => Complete(5) },
        { KX_USER_RANK_NOTICE, GameServer_UserRank_Notice },
        { KX_PLATFORM_WITHDRAW_ACK, GameServer_Platform_WithDraw_Ack },
        { KX_PLATFORM_BACKGROUND_CHECK_ACK, GameServer_Platform_Background_Check_Ack },
        { KX_PLATFORM_CHANGETHIRDVIEW_NOTICE, GameServer_ChangeThirdView_Notice },
        { KX_PLATFORM_CHANGENICKNAME_NOTICE, GameServer_ChangeNickName_Notice },
        { KX_PLATFORM_CHANGENICKNAMECOLOR_NOTICE, GameServer_ChangeNicknameColor_Notice },
        { KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, GameServer_Platform_Update_Country_Code_Ack },
        { KX_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE, GameServer_Platform_Updata_Country_Code_Notice },
        { KX_PLATFORM_START_POSITION_NOTICE, GameServer_KX_Platform_Start_Position_notice },

        // Items, purchases and enchanting.
        { KX_SELLITEM_ACK, Drop },
        { KX_BUYCHARACTER_ACK, Drop },
        { KX_BUYARMS_ACK, Drop },
        { KX_REPAIRITEM_ACK, Drop },
        { KX_CHECKBALANCE_ACK, Drop },
        { KX_BUYDIRECTUSECASHITEM_ACK, Drop },
        { KX_SETITEMATTRIBUTE_ACK, Drop },
        { KX_ENCHANT_ACK, Drop },
        { KX_RECYCLE_COIN_NOTICE, GameServer_Recycle_Coin_notice },
        { KX_RECYCLE_WEAPON_ACK, Drop },
        { KX_BUYWARESERIAL_NOTICE, Drop },
        { KX_PLATFORM_BUY_MONEY_NOTICE, Drop },
        { KX_PLATFORM_BUY_PAKAGEITEM_NOTICE, Drop },
        { KX_PLATFORM_BUY_MONTHPACKAGE_ACK, Drop },
        { KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, Drop },
        { KX_PLATFORM_PAGEURL_INFO_ACK, Drop },
        { KX_PLATFORM_WEBSHOPID_NOTICE, Drop },
        { KX_PLATFORM_COUPON_USE_ACK, Drop },
        { KX_PLATFORM_DECOMPOSITION_ACK, Drop },

        // Capsule machines.
        { KX_USE_CAPSULECOIN_ACK, Drop },
        { KX_CAPSULE_COINCOUNT_NOTICE, Drop },
        { KX_CAPSULESHOPTOTALITEMINFO_NOTICE, Drop },
        { KX_CAPSULESHOPUPDATE_ITEMINFO_NOTICE, Drop },
        { KX_BUY_COIN_ACK, Drop },

        // Supply boxes.
        { KX_SUPPLYBOX_FULLITEM_ACK, Drop },
        { KX_SUPPLYBOX_ITEM_ACK, Drop },
        { KX_SUPPLYBOX_REFRESH_ACK, Drop },
        { KX_SUPPLYBOX_USE_ACK, Drop },
        { KX_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE, Drop },
        { KX_SUPPLY_COIN_KEY_COUNT_NOTICE, Drop },
        { KX_SUUPLYBOX_REWARD_ITEM_NOTICE, Drop },

        // Events and missions.
        { KX_ATTENDANCE_INFO_ACK, Drop },
        { KX_ATTENDANCE_CHECK_ACK, Drop },
        { KX_ATTENDANCE_REWARD_ITEM_NOTICE, Drop },
        { KX_DAILYMISSION_REWARD_ITEM_NOTICE, Drop },
        { KX_DAILYMISSION_REWARD_ACK, Drop },
        { KX_PLATFORM_TUTORIAL_REWARD_ACK, Drop },
        { KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, Drop },
        { KX_PLATFORM_EVENT_ATTENDENCE_INFO_ACK, Drop },
        { KX_PLATFORM_EVENT_ATTENDENCE_REWARD_ACK, Drop },
        { KX_PLATFORM_EVENT_COIN_INFO_ACK, Drop },
        { KX_PLATFORM_EVENT_COIN_REWARD_ACK, Drop },
        { KX_PLATFORM_EVENT_BUY_ITEM_ACK, Drop },
        { KX_PLATFORM_EVENT_BUYITEM_CHECK_ACK, Drop },
        { KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, Drop },
        { KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, Drop },
        { KX_PLATFORM_INGAMEMISSION_REWARD_ACK, Drop },
        { KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE, Drop },

        // Friends, whispers and profiles.
        { KX_MESSENGER_REQUEST_USER_FRIEND_ACK, Drop },
        { KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, Drop },
        { KX_MESSENGER_EX_LOGIN_ACK, GameServer_Messenger_Login_Ack },
        { KX_MESSENGER_EX_PROPOSE_FRIEND_ACK, Drop },
        { KX_MESSENGER_EX_ACCEPT_FRIEND_REQ, Drop },
        { KX_MESSENGER_EX_WHISPER_ACK, Drop },
        { KX_MESSENGER_EX_ALLCHAT_ACK, Drop },
        { KX_MESSENGER_EX_FRIENDLIST_NOTICE, Drop },
        { KX_MESSENGER_EX_LOGIN_NOTICE, Drop },
        { KX_MESSENGER_EX_LOGOUT_NOTICE, Drop },
        { KX_MESSENGER_EX_ADDFRIEND_NOTICE, Drop },
        { KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, Drop },
        { KX_MESSENGER_EX_ADDCLANMEMBER_NOTICE, Drop },
        { KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, Drop },
        { KX_PLATFORM_GETNICKNAME_UID_ACK, Drop },
        { KX_USER_PROFILE_WAREINFO_NOTICE, Drop },
        { KX_USER_PROFILE_CHARACTERINFO_NOTICE, Drop },
        { KX_USER_PROFILE_INFO_NOTICE, Drop },
        { KX_USER_PROFILE_ITEMINFO_NOTICE, Drop },
        { KX_USER_CLAN_IDCARD_ETCINFO_NOTICE, Drop },
        { KX_USER_PROFILE_CHECK_ACK, Drop },
        { KX_USER_FACEBOOK_FRIEND_CHACK_ACK, Drop },

        // Clans.
        { KX_CLAN_WANTEDADLIST_ACK, Drop },
        { KX_CLAN_INTRODUCE_ACK, Drop },
        { KX_CLAN_OVERLAPNAME_ACK, Drop },
        { KX_CLAN_CREATE_ACK, Drop },
        { KX_CLAN_INFO_NOTICE, Drop },
        { KX_CLAN_JOIN_ACK, Drop },
        { KX_CLAN_RANK_ACK, Drop },
        { KX_CLAN_USER_IDCARD_GAME_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_ARMS_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_WEAPON_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_ETCINFO_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_MATCHTEAM_NOTICE, Drop },
        { KX_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE, Drop },
        { KX_CLAN_USERLIST_ACK, Drop },
        { KX_CLAN_USERLIST_KDA_NOTICE, Drop },
        { KX_CLAN_QUIT_ACK, Drop },
        { KX_CLAN_CLOSE_ACK, Drop },
        { KX_CLAN_TOPIC_EDIT_ACK, Drop },
        { KX_CLAN_FIGHTRECORD_ACK, Drop },
        { KX_CLAN_TOP_RECORD_USER_NOTICE, Drop },
        { KX_CLAN_PLAYMAP_INFO_NOTICE, Drop },
        { KX_CLAN_WANTEDAD_UPDATE_ACK, Drop },
        { KX_CLAN_UPDATE_BASE_INFO_ACK, Drop },
        { KX_CLAN_CHANGE_MEMBER_GRADE_ACK, Drop },
        { KX_CLAN_APPLY_MEMBERLIST_COUNT, Drop },
        { KX_CLAN_APPLY_MEMBER_LIST_ACK, Drop },
        { KX_CLAN_POPUP_NOTICE, Drop },
        { KX_CLAN_INVITE_ACK, Drop },
        { KX_CLAN_CHECK_ACK, Drop },
        { KX_PLATFORM_CLAN_ClOSE_NOTICE, Drop },
        { KX_PLATFORM_CLAN_JOIN_NOTICE, Drop },
        { KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, GameServer_Platform_Clan_TeamAll_Change_Notice },
        { KX_PLATFORM_CLAN_INVITE_ACK, Drop },
        { KX_PLATFORM_CLAN_USER_RECORD_NOTICE, Drop },

        // Mail, rankings and the battle pass.
        { KX_PLATFORM_MAIL_INFO_ACK, Drop },
        { KX_PLATFORM_MAIL_RECIVE_ACK, Drop },
        { KX_PLATFORM_MAIL_CHECK_ACK, Drop },
        { KX_PLATFORM_RANKING_LIST_ACK, Drop },
        { KX_PLATFORM_MY_RANKING_LIST_ACK, Drop },
        { KX_PLATFORM_INQUIRY_ACK, Drop },
        { KX_PLATFORM_BATTLEPASS_INFO_ACK, Drop },
        { KX_PLATFORM_BATTLEPASS_REWARD_ACK, Drop },
        { KX_PLATFORM_BATTLEPASS_BUY_ACK, Drop },
        { KX_PLATFORM_SP_BATTLEPASS_BUY_ACK, Drop },
        { KX_PLATFORM_SP_BATTLEPASS_INFO_ACK, Drop },
        { KX_PLATFORM_SP_BATTLEPASS_REWARD_ACK, Drop },

        // Emblems and titles.
        { KX_EMBLEM_COMPLETELIST_NOTICE, _ => Complete(6) },
        { KX_EMBLEM_ACQUIRE_NOTICE, Drop },
        { KX_TITLE_COMPLETELIST_NOTICE, _ => Complete(7) },
        { KX_TITLE_ACQUIRE_NOTICE, Drop },
        { KX_CHANGEMAINEMBLEM_NOTICE, Drop },
        { KX_EMBLEM_STATELIST_NOTICE, Drop },
        { KX_TITLE_STATELIST_NOTICE, Drop },
        { KX_EMBLEM_EXPIRATIONOFTERM_NOTICE, Drop },
        { KX_TITLE_EXPIRATIONOFTERM_NOTICE, Drop },
    };

    /// <summary>For messages whose handler is not built yet.</summary>
    [Later]
    static void Drop(Packet packet)
    {
    }
}
