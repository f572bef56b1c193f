using System.Numerics;
using static Ironveil.Client.EGameModeType;

namespace Ironveil.Tests;

/// <summary>The points and SP that a match earns.</summary>
public class MatchRewardTests
{
    [Theory]
    // Mode, players, place, kills, deaths, suicides, rounds won, missions, round, seconds left; then points and
    // SP. MatchReward has the rules. In the first row, 50 points for kills, 24 for the place and 48 for rounds and
    // missions, less 9 for deaths, are 113. With 70 for playing, that makes 183. The SP are 1.5 x 113 rounded down,
    // 100 for playing and 200 for a long match.
    [InlineData(MODETYPE_TEAM, 8, 1, 5, 3, 0, 2, 1, 5, 0, 183, 469)]
    [InlineData(MODETYPE_TEAM, 8, 4, 0, 10, 0, 0, 0, 3, 0, 70, 100)]
    [InlineData(MODETYPE_SINGLE, 3, 1, 5, 0, 1, 0, 0, 1, 420, 70, 110)]
    [InlineData(MODETYPE_SINGLE, 4, 1, 5, 0, 0, 0, 0, 1, 419, 100, 355)]
    [InlineData(MODETYPE_SINGLE, 16, 2, 2, 2, 0, 0, 0, 1, 600, 280, 470)]
    [InlineData(MODETYPE_TEAMSLAYER, 10, 1, 0, 0, 0, 0, 0, 1, 600, 150, 220)]
    [InlineData(MODETYPE_EVENT, 15, 8, 0, 0, 0, 0, 0, 1, 600, 85, 122)]
    public void A_match_earns_this_reward(EGameModeType mode, int players, int place, int kills, int deaths,
        int suicides, int won, int missions, int round, float left, int points, int sp) =>
        Assert.Equal(new MatchReward(points, sp), MatchReward.Of(new MatchStats(mode, players, place, kills, deaths)
        {
            Suicides = suicides,
            RoundsWon = won,
            Missions = missions,
            Round = round,
            SecondsLeft = left,
        }));
}

/// <summary>The end of a match: the result screen, and what the client saves.</summary>
public class ResultTests() : ServerMatchFixture(MODETYPE_CLAN)
{
    /// <summary>Ends the match, with a bonus in percent.</summary>
    ResultUI End(bool isEvent = false, int points = 0, int sp = 0)
    {
        SendFromLobby(KX_GAMEEND_ACK);
        Assert.Equal(["KX_PLATFORM_GERILA_EVENT_INFO_REQ"], Requests());
        SendFromLobby(KX_PLATFORM_GERILA_EVENT_INFO_ACK, isEvent, points, sp);
        Host.Run(2);
        return Screens.GetOpen<ResultUI>()!;
    }

    [Fact]
    public void The_result_screen_shows_the_reward_saves_it_once_and_leads_back()
    {
        Start();
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.salary = 1000;
        SendDeath(OwnId, OtherId, killsOfKiller: 1);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        Own.Status.Current = Own.Status.Current with { IsPointUp = true, IsDoubleUp = true, AddPoint = 10 };
        var result = End(isEvent: true, sp: 50);

        // 10 for the kill, 6 for the place, 4 for the round and 30 for playing: 50 points, and with them 80 SP.
        // IsPointUp, IsDoubleUp and AddPoint add 100, 30 and 10 percent to the points. IsDoubleUp and the event add 100
        // and 50 percent to the SP.
        AssertParts.Equal(("120", "(+140%)", "200", "(Base 100% + Extra 50%)"),
            (result.uiPoint.Value, result.uiPointBonus.Value, result.uiSP.Value, result.uiSPBonus.Value));
        Assert.Equal((eResultType.Win, false), (result.curResultType, Room.guelilla_eventroom));
        Assert.Equal(["KX_SUPPLYBOX_KEY_REQ", "KX_SAVEEQUIPDURATIONINDB_REQ", "KX_SAVEGAMEPOINTINDB_REQ",
            "KX_PLATFORM_SAVE_CLAN_POINT_REQ"], Requests().Select(NameOf));

        EndWithoutBonus();
        Host.Run(2);
        Assert.Equal(1200, user.salary);
        Assert.Empty(Requests());

        result.OnClick_Exit();
        Assert.Equal([Sent(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, OwnId)],
            Datagrams(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ));
        const byte unused = 0;
        Assert.Equal([Sent(KX_GAMEREADY_REQ, unused, unused, (byte)StatusType.Ready, unused)], Requests());
    }

    /// <summary>The server has no result for this player, so the screen would show a draw and a wrong reward.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_loads_the_match_until_after_its_end_returns_to_the_room(bool hasReachedMatchServer)
    {
        if (hasReachedMatchServer)
        {
            SendFromLobby(KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
            Host.Run(0.6);
            SendFromMatch(NG_ENTER_ACK, OwnId);
        }

        Requests();
        SendFromLobby(KX_GAMEEND_ACK);
        const byte unused = 0;
        Assert.Equal([Sent(KX_GAMEREADY_REQ, unused, unused, (byte)StatusType.Ready, unused)], Requests());
        Assert.Equal(eSceneType.Lobby, LoadSceneManager.instance.currentScene);
    }

    [Fact]
    public void An_end_that_arrives_after_the_result_was_closed_counts_nothing_twice()
    {
        Start();
        End().OnClose();
        Requests();
        EndWithoutBonus();
        Host.Run(2);
        Assert.Empty(Requests());
    }

    /// <summary>
    /// The player leaves before the end, at the end, and while the result is shown. The result appears one second
    /// after the end, and saves the reward and the wear. A player who leaves earlier saves the wear last.
    /// </summary>
    [Theory]
    [InlineData(false, 0, KX_EXITGAME_REQ, KX_SAVEEQUIPDURATIONINDB_REQ)]
    [InlineData(true, 0.5, KX_SUPPLYBOX_KEY_REQ, KX_SAVEGAMEPOINTINDB_REQ, KX_PLATFORM_SAVE_CLAN_POINT_REQ,
        KX_EXITGAME_REQ, KX_SAVEEQUIPDURATIONINDB_REQ)]
    [InlineData(true, 2, KX_SUPPLYBOX_KEY_REQ, KX_SAVEEQUIPDURATIONINDB_REQ, KX_SAVEGAMEPOINTINDB_REQ,
        KX_PLATFORM_SAVE_CLAN_POINT_REQ, KX_EXITGAME_REQ)]
    public void A_player_who_leaves_as_the_match_ends_gets_reward_and_wear_once(bool isOver, double seconds,
        params object[] requests)
    {
        Start();
        if (isOver)
            EndWithoutBonus();

        Host.Run(seconds);
        Network_Ingame.LeaveMatch();
        Assert.Equal(requests.Select(r => $"{r}"), Requests().Select(NameOf));

        // The match scene is still there for a moment.
        var sp = UserInfo.instance.myStats.lobbyuserData.salary;
        EndWithoutBonus();
        Host.Run(2);
        Assert.Empty(Requests());
        Assert.Equal(sp, UserInfo.instance.myStats.lobbyuserData.salary);
    }

    /// <summary>At the end of a match, the weapons of all used loadouts lose condition.</summary>
    [Fact]
    public void Loadouts_of_an_earlier_match_do_not_wear_again()
    {
        // Whether each loadout was used.
        InGameSend.useType = [true, true, false, false];
        Scenes.LoadNow(nameof(eSceneType.ffa_RepairCenter));
        Host.Step();
        Assert.DoesNotContain(true, InGameSend.useType);
    }

    [Theory]
    [InlineData(3, 3, false, eResultType.Draw)]
    [InlineData(5, 2, false, eResultType.Lose)]
    [InlineData(5, 2, true, eResultType.Win)]
    public void The_score_decides_unless_a_team_has_left(int blue, int red, bool hasBlueLeft, eResultType outcome)
    {
        Start();
        Match.RefreshWinTeamInfo(blue, red);
        if (hasBlueLeft)
            SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);

        var result = End();
        Assert.Same(result.titleObj[(int)outcome], Assert.Single(result.titleObj, title => title.IsShown));
    }
}

/// <summary>The end of a match without teams.</summary>
public class SoloResultTests() : ServerMatchFixture(MODETYPE_SINGLE)
{
    [Fact]
    public void Players_who_leave_right_after_the_end_are_still_in_the_result()
    {
        Start();
        EndWithoutBonus();
        Host.Run(0.5);
        SendFromLobby(KX_LEAVEROOM_NOTICE, OtherId);
        Host.Run(1);
        Assert.Equal([Own.Nickname, "Trinity"], Screens.GetOpen<ResultUI>()!.table.scoreItems
            .Where(row => row.Owner.Active)
            .Select(row => row.user!.Nickname)
            .Order(StringComparer.Ordinal));
    }
}

/// <summary>The player is in a spectator slot that counts as red.</summary>
public class WatchedMatchTests() : ServerMatchFixture(MODETYPE_TEAM, slot: 12)
{
    static ObserverUI Controls => InGameUI.instance!.ObserverUI.Get<ObserverUI>()!;

    /// <summary>
    /// Presses a key. For spectators, Fire follows a player, TypeChange selects a fixed camera, Reload the view from
    /// above, and Walk the free camera. Scope shows the hit points, and Reverse makes players visible through walls.
    /// </summary>
    void Tap(KeyEvent key)
    {
        InputManager.GetDown[(int)key] = true;
        Host.Run(0.1);
    }

    [Theory]
    [InlineData(KeyEvent.Fire)]
    [InlineData(KeyEvent.TypeChange)]
    [InlineData(KeyEvent.Reload)]
    public void Every_spectator_view_leads_back_to_the_free_camera(KeyEvent view)
    {
        Start();
        Tap(view);
        Assert.NotEqual(ObserverMove.ObserverStatus.free, Own._observerMove!.observerStatus);
        Tap(KeyEvent.Walk);
        Assert.Equal((ObserverMove.ObserverStatus.free, true),
            (Own._observerMove.observerStatus, Own._observerMove.isCanMove));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_free_camera_looks_where_the_spectator_looked_while_following(bool isMapOpenedBetween)
    {
        Start();
        Tap(KeyEvent.Fire);
        // The player looks down at the other one.
        Own._PlayerCamera!.RotateValue(30, 50);
        Host.Step();
        var eye = Own._PlayerCamera.Transform;
        var position = eye.Position;
        var direction = eye.Forward;
        if (isMapOpenedBetween)
            Tap(KeyEvent.Reload);

        Tap(KeyEvent.Walk);
        if (!isMapOpenedBetween)
            Assert.InRange(Vector3.Distance(position, eye.Position), 0, 0.01);

        Assert.InRange(Vector3.Distance(direction, eye.Forward), 0, 0.01);
    }

    [Fact]
    public void Following_a_player_after_the_view_from_above_keeps_the_earlier_pitch()
    {
        Start();
        Own._PlayerCamera!.RotateValue(20, 50);
        Host.Step();
        Tap(KeyEvent.Reload);
        Tap(KeyEvent.Fire);
        Assert.Equal(-MathF.Sin(Angles.Radians(20)), Own._PlayerCamera.Transform.Forward.Y, 0.02f);
    }

    [Fact]
    public void Weapons_are_visible_through_walls_only_if_the_spectator_wants_it()
    {
        string Draw(KeyEvent key)
        {
            Other.Inven!.Receive(key);
            Host.Run(1.5);
            return Other.Inven.CurrentWeapon!.Renderers[0].Materials[0].Shader;
        }

        Start();
        Tap(KeyEvent.Reverse);
        Assert.Equal("ukx/AlwaysVisible", Draw(KeyEvent.Weapon2));
        Tap(KeyEvent.Reverse);
        Assert.NotEqual("ukx/AlwaysVisible", Draw(KeyEvent.Weapon1));
    }

    [Fact]
    public void The_panel_shows_the_followed_player_s_state()
    {
        Start();
        Tap(KeyEvent.Scope);
        const int hpLeft = 40;
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OtherId, OtherId, hpLeft, "TERN");
        Host.Step();
        var row = Assert.Single(Controls.HpUI.items, r => r.Owner.IsShown);
        // The other player is in slot 3. This is the second blue slot, so the row shows the number 2. It is the first
        // row, because there are no other blue players.
        AssertParts.Equal((Controls.HpUI.items[0], "Trinity", 2, 0.4f),
            (row, row.UserName.Value, row.SeePos, row.hpBar.FillAmount));
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        Host.Step();
        Assert.DoesNotContain(Controls.HpUI.items, r => r.Owner.IsShown);
    }

    [Fact]
    public void A_spectator_can_not_plant_and_earns_nothing()
    {
        Start();
        Own.Transform.Position = MissionManager.Instance._BlastingMission.BombArea1!.Transform.Position
            + new Vector3(0, 0.2f, -1.2f);
        Own._PlayerCamera!.RotateValue(0, 0);
        Player.Press(Key.F);
        // Longer than planting takes.
        Host.Run(6);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));

        EndWithoutBonus();
        Host.Run(2);
        Assert.Equal("0", Screens.GetOpen<ResultUI>()!.uiSP.Value);
    }
}
