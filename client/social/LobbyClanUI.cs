namespace Ironveil.Client;

[Later]
public class LobbyClanUI : UIBase
{
    /// <summary>The player is in no clan any more.</summary>
    public void Clan_Reset()
    {
    }

    public void ClanInfo_REQ()
    {
    }

    public void Clan_ClanMember_List_Req()
    {
    }
}
