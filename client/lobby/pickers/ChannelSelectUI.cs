using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>Lets the player change to another channel of the game server.</summary>
public sealed class ChannelSelectUI : UIBase
{
    public Transform content = null!;

    /// <summary>The template of a card.</summary>
    public ChannelOBJ channelOBJ = null!;

    /// <summary>0 for none; the first channel is 1.</summary>
    [NotStored] public int selectedChannel;

    /// <summary>
    /// The channel to which the player returns if the selected one refuses them. A click on a card copies it from
    /// <see cref="nowChannel"/>.
    /// </summary>
    [NotStored] public int preChannel = 1;

    /// <summary>The last channel that the player has entered.</summary>
    [NotStored] public int nowChannel = 1;

    /// <summary>
    /// Whether the player has already been sent back to the previous channel after a refusal. Set by
    /// Network_Lobby.EnterOtherChannel.
    /// </summary>
    [NotStored] public bool returnChannel;
    [NotStored] public List<KX_CHANNEL> kx_channel = [];

    /// <summary>One card for each channel, in the order of their numbers, unlike on the page.</summary>
    [NotStored] public List<ChannelOBJ> cObj = [];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    static LobbyTopUI? Bar => Screens.GetOpen<LobbyTopUI>();

    public static void RequestList()
    {
        const bool isLoggingIn = false;
        GameNet.TCP?.Send(KX_CHANNELLIST_REQ, p => p.Write(isLoggingIn));
    }

    public override void OnOpen(object[] args)
    {
        Screens.StopWaiting();
        selectedChannel = nowChannel = User.my_channel;
        base.OnOpen(args);
    }

    public override void OnClose()
    {
        selectedChannel = User.my_channel;
        Bar?.LockQuickMatch(Util.IsClanChannelType());
        base.OnClose();
    }

    /// <summary>The channels for beginners come first.</summary>
    public void Init(List<KX_CHANNEL> channels)
    {
        kx_channel = channels;
        var sorted = channels.Index().OrderBy(c => c.Item.channel_type != (int)CHANNEL_TYPE.CT_RANK_CHANNEL);
        var cards = Rows.Show(content, channelOBJ, sorted, (row, c) => row.Init(c.Item, c.Index + 1, this));
        cObj = [.. cards.OrderBy(row => row.channel_num)];
        ChannelObjSelect(User.my_channel);
        ChannelState.instance.SetChannel(selectedChannel);
    }

    public void ChannelObjSelect(int selectObjNum)
    {
        foreach (var row in cObj)
            row.button.IsSelected = row.channel_num == selectObjNum;
    }

    public void OnClick_Refresh()
    {
        selectedChannel = User.my_channel;
        RequestList();
    }

    public void OnClick_Enter()
    {
        if (selectedChannel != 0 && selectedChannel == User.my_channel)
            Bar?.OnClick_Back();
        else if (FindRefusal() is var (title, text))
            Screens.OpenTextUI(title, text);
        else
            Leave_Channel_Req();
    }

    (int Title, int Text)? FindRefusal()
    {
        const int channel = 1968, server = 2319;
        const int noneSelected = 1969, fullOrForBeginners = 2113, full = 2031, onlyForClans = 1600;
        if (selectedChannel < 1 || selectedChannel > cObj.Count)
            return (channel, noneSelected);

        if (User.rank >= 1 && ChannelRules.ForBeginners.Contains(selectedChannel))
            return (channel, fullOrForBeginners);

        if (cObj[selectedChannel - 1].MaxUserCheck())
            return (Texts.Error, full);

        var isForClans = kx_channel[selectedChannel - 1].channel_type == (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;
        return isForClans && User.clan_in_grade <= 0 ? (server, onlyForClans) : null;
    }

    /// <summary>
    /// Leaves the current channel. When the server has answered, the client enters the selected one.
    /// </summary>
    public void Leave_Channel_Req()
    {
        GameNet.TCP?.SendEmpty(KX_LEAVECHANNEL_REQ);
        Screens.Wait();
    }

    /// <param name="returnChannelNum">A channel, or -1 for the selected one.</param>
    public void Enter_Channel_Req(int returnChannelNum)
    {
        User.my_channel = (byte)(returnChannelNum == -1 ? selectedChannel : returnChannelNum);
        GameNet.TCP?.Send(KX_ENTERCHANNEL_REQ, p => p.Write(User.my_channel));
    }

    /// <summary>Also ends a change of the server, during which this page is hidden.</summary>
    /// <param name="result">Always true: Network_Lobby.EnterOtherChannel handles refusals.</param>
    public void Enter_Channel_Ack(bool result)
    {
        selectedChannel = 0;
        if (result)
        {
            var lobby = Screens.GetOpen<Lobby_MainUI>();
            lobby?.ShowServerAndChannel();
            OnClick_OffChannelChangeBox();
            lobby?.GameServer_UserListChannel_Req();
            if (Screens.GetUI<Lobby_WaitingRoomUI>(false) is { } rooms)
            {
                rooms.Room_Dictionary.Clear();
                rooms.RoomListObjOff();
            }
        }

        Screens.StopWaiting();
    }

    /// <summary>
    /// Called when the player has entered a channel. Closes the page at once, because another click on it would leave
    /// the channel again.
    /// </summary>
    public void OnClick_OffChannelChangeBox()
    {
        nowChannel = User.my_channel;
        returnChannel = false;
        selectedChannel = 0;
        Bar?.chattingObj.RefreshTargetChat(ChattingSystem.AllTab);
        if (Owner.IsShown)
            Bar?.LeavePage();
    }
}
