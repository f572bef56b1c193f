using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;
using static Ironveil.Client.IngameProtocol;
using static Ironveil.Client.LoginServer_GameServer_ProtocolList;

namespace Ironveil.Client;

// Which method handles which message.
public partial class Network_Ingame
{
    /// <summary>The handlers for messages of the match server. All others are dropped.</summary>
    static readonly MessageHandlers FromMatch = new()
    {
        { NG_ENTER_ACK, InGameReceive.DedicateServerConnectSuccess },
        { NG_PLAY_LATENCY_ACK, InGameReceive.UpdateLatency },
        { NG_ALIVE_CHECK_ACK, InGameSend.SendAliveCheck },
        { NG_GAME_PROTOCOL_FIRE_ACK, InGameReceive.Fire },
        { NG_GAME_PROTOCOL_MOVE_ACK, InGameReceive.Move },
        { NG_GAME_PROTOCOL_INPUT_ACK, InGameReceive.Input },
        { NG_GAME_PROTOCOL_ANIMATION_ACK, InGameReceive.Animation },
        { NG_GAME_PROTOCOL_BOMB_ACK, InGameReceive.Bomb },
        { NG_GAME_PROTOCOL_KILL_INFO_ACK, InGameReceive.UpdateKillInfo },
        { NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, InGameReceive.ExitPlayerDuringGameACK },
        { NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, InGameReceive.MissionObjectInstallComplete },
        { NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK, InGameReceive.MissionObjectDismantlingComplete },
        { NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK, InGameReceive.MissionObjectExplosion },
        { NG_GAME_PROTOCOL_THROW_GRENADE_ACK, InGameReceive.ThrowGrenade },
        { NG_GAME_PROTOCOL_SIT_WALK_ACK, InGameReceive.SitWalk },
        { NG_GAME_PROTOCOL_ALL_AROUND_ACK, InGameReceive.ProcessAllAround },
        { NG_TIMER_ACK, InGameReceive.TimerStart },
        { NG_GAME_PROTOCOL_DAMAGE_ACK, InGameReceive.Damage },
        { NG_NETDISCON_ACK, InGameReceive.DedicateNetworkDisconnectACK },
        { NG_USER_FORCED_DISCONNECT_NOTICE, InGameReceive.ForcedDisconnectNotice },
        // Normally the lobby server sends this message, but it is accepted from both.
        { KX_PLATFORM_GERILA_EVENT_INFO_ACK, GameServer_Platform_Gerila_Event_Info_Ack },
        SurvivalMessages(),
        CarMessages(),
    };

    /// <summary>The handlers for messages of the lobby server about the running match.</summary>
    static readonly MessageHandlers AboutMatch = new()
    {
        { KX_GAMEEND_ACK, InGameReceive.GameProcessEnd },
        { KX_GAMESTART_NOTICE, InGameReceive.ChangeRoomStatus },
        { KX_ENDGAMEROUND_REQ, InGameReceive.RoundEnd },
        { KX_ENDDATALOADING_ACK, InGameReceive.IntrusionUserDataLoadingEnd },
        { KX_USER_DEAD_NOTICE, InGameReceive.UpdateKillInfo },
        { KX_USER_REVIVE_NOTICE, InGameReceive.RandomSpawn },
        { KX_ROUNDSTART_NOTICE, InGameReceive.GameServer_RoundStart_Notice },
        { KX_USER_STUCK_NOTICE, GameServer_User_Stuck_Notuce },
        { KX_USER_STUCK_RECOVER_NOTICE, GameServer_User_Stuck_Recover_Notuce },
        { KX_SURVIVAL_INFO_INIT_NOTICE, GameServer_Survival_Info_Init_Notice },
        { KX_INTRUSIONUSERSERIAL_NOTICE, InGameReceive.GameServer_IntrusionUserSerial_Notice },
        { KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK, GameServer_Ingame_Possible_Check_Ack },
    };

    /// <summary>The handlers for all messages of the lobby server.</summary>
    static readonly MessageHandlers FromLobby = new()
    {
        { KX_FORCEDDISCONNECTUSER_ACK, GameServer_ForcedDisconnectUser_Ack },
        { KX_CHATINROOMALL_ACK, InGameReceive.GameServer_KX_ChatinroomAll_ACK },
        { KX_FORCEDLEAVEROOM_ACK, GameServer_ForcedLeaveRoom_Ack },
        { KX_ENTERROOM_NOTICE, InGameReceive.GameServer_EnterRoom_Notice },
        { KX_LEAVEROOM_NOTICE, InGameReceive.GameServer_LeaveRoom_Notice },
        { KX_GAMEREADY_NOTICE, GameServer_GameReady_Notice },
        { KX_CHANGEORDER_NOTICE, InGameReceive.GameServer_ChangeOrder_Notice_Ingame },
        { KX_USERDBINFO_NOTICE, GameServer_UserDBInfo_Notice },
        { KX_USERLISTINCHANNEL_ACK, GameServer_UserListChannel_Ack },
        { KX_LEAVEGAME_NOTICE, InGameReceive.GameServer_LeaveGame_Notice },
        { KX_ALLUSERSTATE_NOTICE, InGameReceive.AllUserState_Notice },
        { KX_ENTIREMSG_NOTICE, GameServer_EntireMsg_Notice },
        { KX_WEBITEMLIST_NOTICE, GameServer_WebItemList_Notice },
        { KX_BUFFITEMLIST_NOTICE, GameServer_BuffItemList_Notice },
        { KX_CLAN_POPUP_NOTICE, LobbyClanUI.GameServer_Clan_Popup_Notice },
        { KX_CLAN_CLOSE_NOTICE, GameServer_Clan_Close_Notice },
        { KX_MESSENGER_EX_WHISPER_ACK, InGameReceive.GameServer_Messager_Ex_Whisper_Ack },
        { KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, InGameReceive.GameServer_Messenger_Ex_CodeNameChange_Notice },
        { KX_MESSENGER_EX_ALLCHAT_ACK, InGameReceive.GameServer_Messager_Ex_ClanChatting_Ack },
        { KX_PLATFORM_BACKGROUND_CHECK_ACK, GameServer_Platform_Background_Check_Ack },
        { KX_PLATFORM_INGAMEBACKGROUND_USER_NOTICE, InGameReceive.GameServer_UserBackground_Notice },
        { KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, GameServer_Platform_Clan_TeamAll_Change_Notice },
        { KX_PLATFORM_LATENCY_CHECK_ACK, GameServer_LATENCY_CHECK_ACK },
        { KX_PLATFORM_INGAME_LOADING_USER_NOTICE, GameServer_Ingame_Loading_User_Notice },
        { KX_PLATFORM_GERILA_EVENT_INFO_ACK, GameServer_Platform_Gerila_Event_Info_Ack },
        AboutMatch,
    };
}
