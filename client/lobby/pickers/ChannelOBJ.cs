/*
 * Fills a card from a channel's record and passes clicks to the page that owns it, which keeps the
 * selection and sends the requests.
 */
namespace Ironveil.Client;

/// <summary>The card of a channel.</summary>
public sealed class ChannelOBJ : ServerOrChannelCard
{
    const int ChannelText = 1915;

    /// <summary>The number of players from which a channel counts as busy.</summary>
    const int BusyFrom = 100;

    public Text channel_name = null!;
    public Text channel_state = null!;

    /// <summary>The number of the channel, starting at 1.</summary>
    [NotStored] public int channel_num;
    [NotStored] public ChannelSelectUI? channelUI;

    /// <summary>
    /// ChannelSelectUI.Init passes the position in the server's list plus 1, so the third channel
    /// stays 3 even where sorting moves its card. The click handlers need the page stored here.
    /// </summary>
    public void Init(KX_CHANNEL channel, int _channel_num, ChannelSelectUI _channelUI)
    {
        channel_num = _channel_num;
        channelUI = _channelUI;
        var type = (CHANNEL_TYPE)channel.channel_type;
        channel_name.Value = type is CHANNEL_TYPE.CT_CLAN_CHANNEL or CHANNEL_TYPE.CT_RANK_CHANNEL
            ? Util.ChangeChannelText(channel_num, boxtype: false)
            : $"{TLanguageManager.GetText(ChannelText)} {channel_num}";
        var isCurrent = channel_num == UserInfo.instance.myStats.lobbyuserData.my_channel;
        Show(channel_state, channel.current_user_count, channel.max_user_count, BusyFrom, isCurrent);
    }

    /// <summary>
    /// Enters the page's selected channel, which is this card's only after OnClick_ChannelOBJ has
    /// run.
    /// </summary>
    public void OnClick_Confirm() => channelUI!.OnClick_Enter();

    public void OnClick_ChannelOBJ()
    {
        channelUI!.preChannel = channelUI.nowChannel;
        channelUI.selectedChannel = channel_num;
        channelUI.ChannelObjSelect(channel_num);
    }
}
