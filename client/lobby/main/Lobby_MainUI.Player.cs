namespace Ironveil.Client;

// The player's identity and location.
public partial class Lobby_MainUI
{
    const int RankSize = 120;

    /// <summary>Shows rank, emblem and title.</summary>
    public void UserInfoSetting()
    {
        Rank.Sprite = GetImage(User.rank, "RankImage", RankSize);
        var emblem = User.current_emblem_define_id;
        if (emblem == 0 || User.kx_emblem.Exists(e => e.define_id == emblem))
            Emblem.Sprite = GetImage(emblem, "EmblemImage", size: 0);

        var title = User.current_title_define_id;
        if (title == 0 || User.kx_title.Exists(t => t.define_id == title))
            TitlePlate.Show(Title, GetImage(title, "TitleImage", size: 0));
    }

    void ShowName()
    {
        PlayerName.Value = User.nick;
        PlayerName.ReadsTags = false;
        PlayerName.BestFit = true;
    }

    /// <summary>Updates the player's name.</summary>
    public void NickNameChenage()
    {
        lobbyUserData = User;
        PlayerName.Value = User.nick;
    }

    public void NickNameColorChange()
    {
        var code = User.color_codename.Length == 0 ? "0" : User.color_codename;
        PlayerName.Color = NameColor(code);
    }

    public override void OnLanguageChanged()
    {
        ShowServerAndChannel();
        ShowCharacterName();
    }

    /// <summary>Shows server and channel.</summary>
    public void ShowServerAndChannel()
    {
        ServerText.Value = ServerCaption;
        ChannelText.Value = ChannelCaption;
        // The name of the beginners' channels is longer, so it needs a smaller font, unless the size comes from the
        // style.
        if (ChannelText.FontSize > 0)
            ChannelText.FontSize = ChannelRules.ForBeginners.Contains(User.my_channel) ? 24 : 30;
    }

    public static string ChannelCaption
    {
        get
        {
            const int channel = 1916;
            var hasName = Util.GetGameChannelType() is CHANNEL_TYPE.CT_CLAN_CHANNEL or CHANNEL_TYPE.CT_RANK_CHANNEL;
            return hasName
                ? Util.ChangeChannelText(User.my_channel, boxtype: true)
                : $"{GetLanguageText(channel)}.{Numbers.Whole(User.my_channel)}";
        }
    }

    public static string ServerCaption
    {
        get
        {
            const int clan = 1500, server = 1879;
            return Util.IsClanGameServerType()
                ? GetLanguageText(clan, isCapital: true)
                : $"{GetLanguageText(server)}.{Numbers.Whole(User.my_server + 1)}";
        }
    }

    /// <summary>Called when today's attendance was registered.</summary>
    public void ToDayAttendanceMessage() => OpenBar?.attendanceNoticeObj.OrNull()?.SetActive(false);

    /// <summary>
    /// Shows the player's number for the web shop. The template doesn't have the box that this hides.
    /// </summary>
    public void ShowWebShop()
    {
        webShopBox.OrNull()?.SetActive(false);
        if (WebShopID is not null)
            WebShopID.Value = User.webShopId.Length > 0 ? User.webShopId : "NoHaveWebShopID";
    }

    /// <summary>Copies the player's number for the web shop.</summary>
    public void TouchWebShop()
    {
        App.Clipboard = User.webShopId.Length > 0 ? User.webShopId : "No Have WebShop";
        JavaPlugin.instance.ShowToastMessage("Copied to Clipboard");
    }
}
