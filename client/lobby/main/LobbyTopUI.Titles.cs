using System.Globalization;

namespace Ironveil.Client;

// What stands beside the back button.
public partial class LobbyTopUI
{
    const int PracticeText = 1869;

    eUItype titledPage;

    /// <summary>Names the page that is on top. A room goes by its own name.</summary>
    public void ShowTitle(eUItype page)
    {
        titledPage = page;
        var title = GetLanguageText(LobbyPage.Of(page).Title);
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
