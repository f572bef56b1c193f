namespace Ironveil.Client;

/// <summary>The players of the channel who can be invited into the room.</summary>
[Later]
public class Popup_InviteUI : UIBase
{
    public void CreateChannelUserInfo(KX_CHANNELUSER user)
    {
    }
}
