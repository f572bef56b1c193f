/*
 * Drives the lobby's top bar by calling its methods directly and reading the widgets that result.
 * The constructor opens the main page first and then fetches the bar, which the tests share as
 * their starting point; xUnit builds a new instance for every test. Time only passes through
 * Host.Run, so the order of calls and runs within a test decides what it proves.
 */
namespace Ironveil.Tests;

/// <summary>Currencies, new-item marks, notices and invitations in the lobby's top bar.</summary>
public class TopBarTests : LobbyFixture
{
    readonly LobbyTopUI bar;

    public TopBarTests()
    {
        UIManager.instance.Open<Lobby_MainUI>();
        bar = UIManager.instance.GetUI<LobbyTopUI>(false)!;
    }

    [Fact]
    public void Amounts_of_money_have_thousands_separators()
    {
        // 999 and 1000 lie on either side of the first separator, and 1234567 needs two.
        User.salary = 999;
        User.clan_coin = 1000;
        User.cash = 1234567;
        bar.UpdateMoney();
        Assert.Equal(("999", "1,000", "1,234,567"), (bar.uiGold.Value, bar.uiClanCoin.Value, bar.uiCash.Value));
    }

    [Fact]
    public void The_menu_has_a_mark_while_mail_or_a_request_is_waiting()
    {
        bar.UpdateMailCheck(3);
        Assert.Equal(("3", true, true),
            (bar.remainMailText.Value, bar.remainMailText.Owner.Parent!.Active, bar.menuAlarm.Active));
        // The menu's mark has to be off here, so that only the friend request below can turn it on
        // again.
        bar.UpdateMailCheck(0);
        Assert.False(bar.remainMailText.Owner.Parent!.Active || bar.menuAlarm.Active);

        User.kx_request_friend["Neo"] = new KX_Friend();
        bar.friendList_Req();
        Assert.True(bar.topFriendAlarmObj.Active && bar.rightFriendAlarmObj.Active && bar.menuAlarm.Active);
        // Only the first list of requests sets the mark.
        bar.FriendAlarm(false);
        bar.friendList_Req();
        Assert.False(bar.topFriendAlarmObj.Active);
    }

    [Fact]
    public void An_invitation_is_shown_for_five_seconds_and_the_newest_one_counts()
    {
        void Invite(ushort room, string host)
        {
            const byte mode = (byte)EGameModeType.MODETYPE_TEAMSLAYER, winCondition = 0;
            const byte map = (byte)MAP_INDEX.MAP_REPAIRCENTER;
            bar.InviteRoom_ACK(room, host, mode, winCondition, map, _intrude: true, _password: "", "come");
        }

        Invite(room: 5, "Ann");
        Host.Run(2);
        // A newer invitation replaces the room and the name, but the countdown goes on.
        Invite(room: 6, "<b>Neo</b>");
        Assert.Equal((6, "<b>Neo</b>", false), (bar.id, bar.inviteHostName.Value, bar.inviteHostName.ReadsTags));
        // After 2 of 5 seconds, 3/5 = 0.6 of the gauge is left. A restarted countdown would leave
        // it nearly full.
        Assert.InRange(bar.inviteTimeGauge.FillAmount, 0.55f, 0.65f);
        // This makes 5.1 seconds since the first invitation but only 3.1 since the second.
        Host.Run(3.1);
        Assert.False(bar.invitePopupUI.Active);

        // In a room, invitations aren't shown.
        Show<Lobby_EnterRoomUI>();
        Invite(room: 7, "Ann");
        // The room's number is still taken over; only the popup stays away.
        Assert.Equal((7, false), (bar.id, bar.invitePopupUI.Active));
    }

    [Fact]
    public void Notices_are_shown_one_at_a_time()
    {
        bar.CreateNoticeObject("first", is_center: false);
        bar.CreateNoticeObject("second", is_center: false);
        Assert.Equal("first", UIManager.instance.GetUI<Popup_NoticeText>(false)!.noticeText.Value);
        // The second one was dropped.
        Host.Run(10.1);
        // Had the second notice been queued, it would be open now.
        Assert.False(UIManager.instance.IsOpen<Popup_NoticeText>());
        bar.CreateNoticeObject("third", is_center: true);
        Assert.True(UIManager.instance.IsOpen<Popup_NoticeText>());
    }

    [Fact]
    public void An_idle_lobby_is_neither_laid_out_nor_redrawn()
    {
        Host.Run(1);
        // The first second lets the opening of the page finish, so that both counters can be
        // expected to stand still.
        var before = (UiRect.Version, Layout.Runs);
        Host.Run(1);
        Assert.Equal(before, (UiRect.Version, Layout.Runs));
    }
}
