/*
 * Calls the handlers of community screens directly and checks the rows they show and the requests
 * they send. A test gets a screen from the UI manager or copies one, fills it as a click or a
 * server message would, and then reads the result from the screen's fields, from Said or from
 * Requests. Some of the checks are that no request was sent at all.
 */
namespace Ironveil.Tests;

/// <summary>Community screens and rows that no button of the lobby opens.</summary>
public class SideScreenTests : LobbyFixture
{
    /// <summary>
    /// Gives the lines in the order of the list, oldest first, so the newest one has the highest
    /// index.
    /// </summary>
    static string[] Said(PlainChatList list) => [.. Rows.Of<Text>(list.contentTr).Select(line => line.Value)];

    [Fact]
    public void Without_a_server_chat_lines_stay_local()
    {
        var chat = Show<ChattingUI>();
        for (var i = 0; i < 20; i++)
        {
            // The braces have to stay as typed. If a line were used as a format, {0} would be
            // replaced or cause an exception. With 20 lines, index 19 holds the last one.
            chat.input.Text = "{0} " + i;
            chat.OnClick_Send();
        }

        Host.Run(0.2);
        Assert.Equal("TestID : {0} 19", Said(chat.lines)[19]);
        // 0 is the bottom.
        Assert.Equal(0, chat.lines.scrollView.VerticalPosition, 0.001);
        Assert.Empty(Requests());
        chat.OnClick_Tab();
        Assert.Empty(Said(chat.lines));
    }

    [Fact]
    public void The_channel_panel_removes_its_oldest_lines()
    {
        // The panel is copied from its asset and needs a place in an open screen. The popup serves
        // only as its parent.
        var panel = SceneObject.Copy(Assets.Load<SceneObject>("UI/Social/SocialChatting")!.Get<SocialChatting>()!,
            Show<Popup_ClanUserProfileUI>().Transform);
        for (var i = 0; i < 32; i++)
            panel.onMulticastChannelReceived("Tank", $"{i}");

        Assert.Equal(Enumerable.Range(2, 30).Select(i => $"Tank : {i}"), Said(panel.lines));
    }

    [Fact]
    public void A_recommended_player_is_requested_by_id()
    {
        var page = UIManager.instance.GetUI<LobbyClanUI>(true)!;
        var row = Rows.Add(page.memberContent, page.itemObj);
        row.RecommendMemberInit("Tank", 513);
        row.OnClick_Object();
        Assert.Equal(["Recommend"], row.HeadObj.Where(head => head.Active).Select(head => head.Name));
        // The click copies the name and the id from the row to the page. 513 is 2 * 256 + 1, so an
        // id cut to one byte would arrive as 1 and be noticed.
        Assert.Equal(("Tank", "Tank", 513),
            (row.recommend_nickname.Value, page.SelectedUserName, (int)page.SelectedUserID));
        Assert.Equal([$"KX_CHARACTERINFOC_REQ {Payload.Hex((ushort)513)}"], Requests());
    }

    [Fact]
    public void Records_by_map_and_the_number_of_applicants_are_read_completely()
    {
        // Has to come before the messages, because nothing on the screen shows whether they were
        // read. A wrong size of a single value would make the reading fail. The first number, 2,
        // is the count of rows that follow.
        DemandExactReading();

        // Two rows of map, wins, losses and share of the matches, and an unused number. The game reads them, but
        // doesn't show them.
        SendFromLobby(KX_CLAN_PLAYMAP_INFO_NOTICE, (ushort)2,
            (ushort)4, 3u, 1u, 0.75f,
            (ushort)59, 0u, 2u, 0.25f,
            (ushort)0);
        SendFromLobby(KX_CLAN_APPLY_MEMBERLIST_COUNT, 7u);
        Assert.Empty(Requests());
    }

    [Theory]
    [InlineData("Tank", false)]
    [InlineData("Smith", true)]
    public void A_member_of_the_same_clan_is_not_invited_again(string shown, bool mayInvite)
    {
        var popup = UIManager.instance.GetUI<Popup_UserProfileUI>(true)!;
        UserInfo.instance.myStats.clanData.clan_member["Tank"] = new();
        User.clan_in_grade = GradeInClan.GRADE_ADMIN;
        // ViewClanButton only gets the clan's name, so the nick has to be in the popup before the
        // call. Tank is in the list of members and Smith is not.
        popup.userProfileNick.Value = shown;
        // Starts with the opposite of the expected state, so the test passes only if
        // ViewClanButton really sets the button.
        popup.clan_invite_button.SetActive(!mayInvite);
        // Without a clan's name the player can be invited, unless the list of the clan's members has them.
        popup.ViewClanButton("");
        Assert.Equal(mayInvite, popup.clan_invite_button.Active);
    }
}
