using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// The real client, alone among the bots of the local server. It has to read every message exactly as it was written.
/// </summary>
public class SocialBotTests : NetFixture
{
    /// <summary>The numbers of texts.</summary>
    const int FriendRequestSent = 2037, AcceptedIntoClan = 1591, LeftClan = 1595, ClanCreated = 1585;

    const byte ClanChannel = 13;

    readonly LocalServer server;

    /// <summary>The server uses the client's game time.</summary>
    public SocialBotTests()
    {
        server = new LocalServer(Options(Data) with
        {
            ComputerPlayers = 16,
            Clock = new ManualClock(() => TimeSpan.FromSeconds(Clock.Now)),
            Random = new Random(7)
        });
        OnServer(server, () =>
        {
            var account = server.Accounts.FindOrCreate("neo");
            account.Sp = ClanRules.FoundingPrice;
            account.TutorialStage = (int)Tutorial_Type.End_AllTutorial;
            server.Accounts.Rename(account, "Neo");
        });
        CSVManager.instance.ReadAllCsv();
        DemandExactReading();
        Title.Initialize();
        SignIn("neo");
        PlayUntil(() => Screens.IsOpen<LobbyTopUI>() && User.id != 0);
    }

    static UIManager Screens => UIManager.instance;

    static LobbyTopUI Bar => Screens.GetUI<LobbyTopUI>(false)!;

    protected override void WaitForServer() => OnServer(server, () => { });

    T WaitForScreen<T>() where T : UIBase
    {
        PlayUntil(() => Screens.IsOpen<T>() && !Screens.IsWaiting);
        return Screens.GetOpen<T>()!;
    }

    T[] WaitForRows<T>(Transform list, int rows = 1) where T : Component
    {
        PlayUntil(() => list.Owner.IsShown && Rows.Of<T>(list).Count() >= rows && !Screens.IsWaiting);
        return [.. Rows.Of<T>(list)];
    }

    /// <summary>Waits for a message box with this text and closes it.</summary>
    void ConfirmMessage(int text)
    {
        var expected = TLanguageManager.GetText(text);
        PlayUntil(() => Screens.GetOpen<TextUI>()?.text.Value.EndsWith(expected) == true);
        Screens.CloseUI(eUItype.TextUI);
    }

    [Fact]
    public void The_profile_behind_the_rank_badge_includes_the_results_of_clan_matches()
    {
        OnServer(server, () =>
        {
            var account = server.Accounts.FindNick("Neo")!;
            account.Career = new Career
            {
                Wins = 30,
                Losses = 10,
                Kills = 90,
                Deaths = 60,
                Assists = 50,
                Rounds = 40,
                HeadKills = 7,
            };
            account.ClanCareer = new Career { Wins = 3, Losses = 1, HeadKills = 2 };
        });
        Screens.GetUI<Lobby_MainUI>(false)!.RequestProfile();
        PlayUntil(() => Screens.GetOpen<Popup_UserProfileUI>()?.userClanInformation[1].Value == "3");

        var profile = Screens.GetOpen<Popup_UserProfileUI>()!;
        Assert.Equal(("Neo", true), (profile.userNickText.Value, profile.isMyProfileCheck));
        // Wins, their share, kills per death, missions, shares of good hits and of rounds survived, head shots, killed
        // team mates, losses, and assists per round.
        Assert.Equal(["30", "75.00%", "1.50", "0", "0.00%", "0.00%", "7", "0", "10", "1.25"],
            profile.userIntergration.Select(text => text.Value));
        // The share of won clan matches, and the head shots in them.
        Assert.Equal(("75.00%", "2"), (profile.userClanInformation[3].Value, profile.userClanInformation[6].Value));
    }

    [Fact]
    public void A_bot_accepts_a_friend_request_answers_and_invites_into_its_clan()
    {
        // The ranking has all bots of the database, nearly 100, although only 16 are in the channel.
        Bar.OnClick_Rank();
        var ranking = WaitForScreen<RankingUI>();
        for (var tab = 3; tab >= 0; tab--)
        {
            ranking.OnClick_Tab(tab);
            WaitForRows<RankingItemObj>(ranking.curViewTr, 90);
        }

        var best = ranking.rankingList[0];
        Assert.Equal(ranking.rankingList.OrderByDescending(row => row.point), ranking.rankingList);
        // The player has no points yet.
        Assert.Equal(ranking.rankingList[^1], ranking.myRanking);
        WaitForRows<RankingItemObj>(ranking.curViewTr)[0].OnClick_Obj();
        var profile = WaitForScreen<Popup_UserProfileUI>();
        Assert.Equal((best.nickName, best.clanName), (profile.userNickText.Value, profile.userClanText.Value));
        Assert.NotNull(Lobby_MainUI.Instance!.profileCharObj);
        profile.OnClick_Friend_Invite();
        ConfirmMessage(FriendRequestSent);
        PlayUntil(() => !profile.friend_invite_button.Active);
        profile.OnClick_Exit();

        Bar.OnClick_Friend();
        WaitForRows<FriendsInfoOBJ>(WaitForScreen<LobbyFriendsUI>().KXUContent)[0].Whisper();
        Bar.chattingObj.input.Text = "hello";
        Bar.chattingObj.CreateText();
        Assert.Equal(["Neo", best.nickName],
            WaitForRows<ChatLine>(Bar.chattingObj.whisperScrollList[0].contentTr, 2).Select(line => line.Nick));

        // Some time after becoming friends, a bot invites a player without a clan.
        var invitation = WaitForScreen<Popup_Clan_Invite>();
        Host.Run(0.5);
        invitation.OnClick_OK();
        PlayUntil(() => UserInfo.instance.myStats.clanData.clan_name == best.clanName);
        Assert.Equal(GradeInClan.GRADE_REGULAR, User.clan_in_grade);
    }

    [Fact]
    public void A_player_joins_a_clan_leaves_it_and_runs_a_new_one()
    {
        const int recordsTab = 2, rankingTab = 3, gradingTab = 4, applicantsTab = 5, foundingTab = 1;
        // The bots have eight clans. The first one in the list is Northwind, which accepts everybody.
        Bar.OnClick_Clan();
        var page = WaitForScreen<LobbyClanUI>();
        WaitForRows<ClanRecruitOBJ>(page.joinContent, 8)[0].OnClick_Object();
        WaitForScreen<Popup_SelectClanInfoUI>().OnClick_ClanJoin_Req();
        ConfirmMessage(AcceptedIntoClan);
        PlayUntil(() => page.clanInfo.clanName.Value == "Northwind");
        page.OnClick_ClanTap(recordsTab);
        // The name of the clan's best player with a rifle. Without one, it would be "-".
        PlayUntil(() => page.recordInfo.recordRifleKiller.Value.Length > 1);
        page.OnClick_ClanTap(rankingTab);
        WaitForRows<ClanRecruitOBJ>(page.rankingContent, 8);
        Assert.Equal(("Northwind", page.recordInfo.recordRanking.Value),
            (page.rankingInfo.rankingClanName.Value, page.rankingInfo.rankingRanking.Value));
        page.OnClick_QuitClan();
        Screens.GetOpen<TextUI>()!.Onclick_OK();
        ConfirmMessage(LeftClan);

        page.OnClick_JoinTap(foundingTab);
        page.createClanName.Text = "Zion";
        page.OnClick_CreateClan();
        ConfirmMessage(ClanCreated);
        PlayUntil(() => page.clanInfo.clanName.Value == "Zion"
            && server.Community.Clans.Find("Zion")!.Applicants.Count > 0);
        Assert.Equal(0, User.salary);
        page.OnClick_ClanTap(applicantsTab);
        var applicant = WaitForRows<ClanRecruitOBJ>(page.applyContent)[0];
        var nick = applicant.fullName;
        applicant.OnClick_ApplyMember_Accept();
        page.OnClick_ClanTap(gradingTab);
        Assert.Equal(["Neo", nick], WaitForRows<ClanRecruitOBJ>(page.memberContent, 2).Select(row => row.fullName));

        // In the clan channel, a clan mate joins the player's team and others join the other one.
        GameNet.TCP!.Send(GameServer_Client_ProtocolList.KX_ENTERCHANNEL_REQ, p => p.Write(ClanChannel));
        PlayUntil(() => server.Lobbies[0].Channels[ClanChannel - 1].Players.Count > 1);
        Room room = null!;
        OnServer(server, () =>
        {
            room = server.Lobbies[0].Channels[ClanChannel - 1].OpenRoom(new RoomSettings
            {
                Mode = EGameModeType.MODETYPE_CLAN,
                Name = "Ours",
                Size = 4,
            })!;
            room.Enter(server.FindPlayer(server.Accounts.FindNick("Neo"))!);
        });
        PlayUntil(() => room.Seats.Count == 4);
        Assert.Equal(["Neo", nick],
            room.Seats.Where(s => s.Team == eTEAMFLAG.REDTEAM).Select(s => s.Player.Account.Nick));
    }

    [Fact]
    public void Bots_stay_the_same_after_a_restart_and_nobody_can_sign_in_as_one()
    {
        static string[] Roster(LocalServer of)
        {
            string[] all = [];
            OnServer(of, () => all = [.. of.Accounts.All
                .Where(a => a.IsBot)
                .Select(a => $"{a.Nick} {a.Rank} {a.ClanName} {a.Career.Kills}")]);
            return all;
        }

        var before = Roster(server);
        server.Dispose();
        using var next = new LocalServer(server.Options);
        Assert.Equal(before, Roster(next));
        OnServer(next, () => Assert.False(next.Accounts.FindOrCreate(next.Accounts.All.First(a => a.IsBot).Id).IsBot));
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
