namespace Ironveil.Client;

[Later]
public class LobbyClanUI : UIBase
{
    /// <summary>The player is in no clan any more.</summary>
    public void Clan_Reset()
    {
    }

    /// <summary>The server has something to say about the clan.</summary>
    public void Clan_PopUp(ushort kind, string text, byte value)
    {
    }

    public void ClanInfo_REQ()
    {
    }

    public void Clan_ClanMember_List_Req()
    {
    }
}
