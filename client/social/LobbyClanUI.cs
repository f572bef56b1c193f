using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

[Later]
public class LobbyClanUI : UIBase
{
    /// <summary>Page of the list that is asked for next.</summary>
    [NotStored] public ushort ReqIndex = 1;

    /// <summary>The player is in no clan any more.</summary>
    public void Clan_Reset()
    {
    }

    /// <summary>The server has something to say about the clan.</summary>
    public void Clan_PopUp(ushort kind, string text, byte value)
    {
    }

    public void ClanInfo_REQ() => GameNet.TCP?.SendEmpty(KX_CLAN_INFO_REQ);

    public void Clan_ClanMember_List_Req() => GameNet.TCP?.Send(KX_CLAN_USERLIST_REQ, p => p.Write(ReqIndex));
}
