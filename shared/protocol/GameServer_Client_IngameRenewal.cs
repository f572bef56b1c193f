namespace Ironveil.Client;

/// <summary>Messages of the lobby server about the rooms of quick matches.</summary>
public enum GameServer_Client_IngameRenewal : ushort
{
    KX_GAMEROOM_ID_NOTICE = 31002,
}
