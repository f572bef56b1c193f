using System.Globalization;

namespace Ironveil.Client;

// What stands beside the back button.
public partial class LobbyTopUI
{
    const int LobbyText = 22;
    const int RoomText = 1763;
    const int PracticeText = 1869;

    /// <summary>The text that names a page; all others are the lobby.</summary>
    static readonly Dictionary<eUItype, int> PageTitles = new()
    {
        [eUItype.ChannelSelectUI] = 1916,
        [eUItype.ServerSelectUI] = 1879,
        [eUItype.Lobby_EnterRoomUI] = RoomText,
        [eUItype.Lobby_WaitingRoomUI] = 1762,
        [eUItype.RankingUI] = 4231,
        [eUItype.LobbyShopUI] = 1899,
        [eUItype.Lobby_EventPageUI] = 1900,
        [eUItype.EmbleUI] = 4232,
        [eUItype.InventoryUI] = 1103,
        [eUItype.Lobby_OptionUI] = 4244,
        [eUItype.LobbyClanUI] = 4233,
        [eUItype.LobbyFriendsUI] = 4242,
        [eUItype.LobbyMailUI] = 4243,
        [eUItype.Lobby_BattlePass] = 4230,
    };

    eUItype titledPage;

    /// <summary>Names the page that is on top. A room goes by its own name.</summary>
    public void ShowTitle(eUItype page)
    {
        titledPage = page;
        var title = GetLanguageText(PageTitles.GetValueOrDefault(page, LobbyText));
        switch (page)
        {
            case eUItype.Lobby_WaitingRoomUI:
                SetTitle(title, $"{Lobby_MainUI.ServerCaption} / {Lobby_MainUI.ChannelCaption}", isName: false);
                break;
            case eUItype.Lobby_EnterRoomUI when Screens.GetUI<Lobby_WaitingRoomUI>(false)?.SelectRoomInfo is { room_name.Length: > 0 } room:
                SetTitle(room.room_name, string.Create(CultureInfo.InvariantCulture, $"{title} {User.my_channel} - {room.room_id}"), isName: true);
                break;
            case eUItype.Lobby_EnterRoomUI when UserInfo.instance.myStats.gameRoomData.room_type == (byte)EGameModeType.MODETYPE_TRAINING:
                SetTitle(GetLanguageText(PracticeText), "", isName: false);
                break;
            default:
                SetTitle(title, "", isName: false);
                break;
        }
    }

    void SetTitle(string title, string detail, bool isName)
    {
        // Names of pages are capitals, those that players gave stay as they are.
        exitButtonText.Style = isName ? "title" : "page";
        exitButtonText.ReadsTags = !isName;
        exitButtonText.Value = title;
        pageDetail.Value = detail;
    }

    public override void OnLanguageChanged() => ShowTitle(titledPage);
}
