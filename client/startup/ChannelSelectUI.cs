namespace Ironveil.Client;

/// <summary>Lets the player change to another channel of the game server.</summary>
[Later]
public class ChannelSelectUI : UIBase
{
    /// <summary>0 for none; the first channel is 1.</summary>
    [NotStored] public int selectedChannel;

    /// <summary>Where the player came from.</summary>
    [NotStored] public int preChannel = 1;

    /// <summary>A refused entry has led back there already.</summary>
    [NotStored] public bool returnChannel;

    /// <summary>A row for each channel, in the order of the list.</summary>
    [NotStored] public List<ChannelOBJ> cObj = [];

    public void Init(List<KX_CHANNEL> channels)
    {
    }

    /// <param name="returnChannelNum">A channel, or -1 for the chosen one.</param>
    public void Enter_Channel_Req(int returnChannelNum)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.my_channel = (byte)(returnChannelNum == -1 ? selectedChannel : returnChannelNum);
        if (GameNet.TCP is not { } link)
            return;

        link.GetPacketForSend().Write(user.my_channel);
        link.SendPacket(GameServer_Client_ProtocolList.KX_ENTERCHANNEL_REQ);
    }

    public void Enter_Channel_Ack(bool result)
    {
    }
}
