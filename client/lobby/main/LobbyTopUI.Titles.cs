/*
 * Builds the title and detail beside the back button from the page type, the channel and the
 * selected room. Surround calls ShowTitle, which hands a room on to ShowRoomTitle; both finish in
 * SetTitle. The page is remembered so that a language change can build the texts again.
 */
using System.Globalization;

namespace Ironveil.Client;

// The title beside the back button.
public partial class LobbyTopUI
{
    const int PracticeText = 1869;

    eUItype titledPage;

    /// <summary>Shows the name of the top page. For a room, this is the name of the room.</summary>
    public void ShowTitle(eUItype page)
    {
        titledPage = page;
        var title = GetLanguageText(LobbyPage.Of(page).Title);
        switch (page)
        {
            case eUItype.Lobby_WaitingRoomUI:
                SetTitle(title, $"{Lobby_MainUI.ServerCaption} / {Lobby_MainUI.ChannelCaption}", isName: false);
                break;
            case eUItype.Lobby_EnterRoomUI:
                ShowRoomTitle(title);
                break;
            default:
                SetTitle(title, "", isName: false);
                break;
        }
    }

    void ShowRoomTitle(string pageTitle)
    {
        var mode = (EGameModeType)UserInfo.instance.myStats.gameRoomData.room_type;
        // A selected room with a name comes first, even in training mode; without a page, a
        // selection or a name, the mode decides.
        if (Screens.GetUI<Lobby_WaitingRoomUI>(false)?.SelectRoomInfo is { room_name.Length: > 0 } room)
        {
            // Channel 2 and room 15 give "2 - 15", which follows the page title in the detail.
            var number = string.Create(CultureInfo.InvariantCulture, $"{User.my_channel} - {room.room_id}");
            SetTitle(room.room_name, $"{pageTitle} {number}", isName: true);
        }
        else if (mode == EGameModeType.MODETYPE_TRAINING)
        {
            SetTitle(GetLanguageText(PracticeText), "", isName: false);
        }
        else
        {
            SetTitle(pageTitle, "", isName: false);
        }
    }

    void SetTitle(string title, string detail, bool isName)
    {
        // Page names are in capitals, while names given by players stay unchanged.
        exitButtonText.Style = isName ? "title" : "page";
        // Tags are read in page names only, so a room name can't restyle the title.
        exitButtonText.ReadsTags = !isName;
        exitButtonText.Value = title;
        pageDetail.Value = detail;
    }

    public override void OnLanguageChanged() => ShowTitle(titledPage);
}
