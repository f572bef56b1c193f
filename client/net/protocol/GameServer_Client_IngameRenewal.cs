namespace Ironveil.Client;

/// <summary>Rooms of quick matches.</summary>
public enum GameServer_Client_IngameRenewal : ushort
{
    KX_GAMEROOM_ID_NOTICE = 31002,
}
