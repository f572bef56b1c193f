using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>Two players in a match; the host plays for red.</summary>
public class MatchRulesTests : ServerFixture
{
    /// <summary>
    /// Clients don't send the points of a reward, but this number minus the points, and the number itself. Each client
    /// can choose another one.
    /// </summary>
    const int Constant = 777;

    Guest red = null!, blue = null!;
    Match match = null!;

    async Task Begin(EGameModeType mode, MAP_INDEX map = MAP_INDEX.MAP_REPAIRCENTER, params Guest[] more)
    {
        red = await Enter("neo");
        blue = await Enter("trinity");
        await StartMatch((byte)mode, map, [red, blue, .. more]);
        match = Server.Lobbies[0].FindPlayer(red.Id)!.Seat!.Room.Match!;
        // The missions need the map, which is read on another thread.
        Task reading = Task.CompletedTask;
        await OnLoop(() => reading = Server.Arenas.Get((byte)map, mode));
        await reading;
    }

    async Task<T> Objective<T>() where T : Objective
    {
        Objective? found = null;
        await OnLoop(() => found = match.Rules.Objective);
        return Assert.IsType<T>(found);
    }

    /// <summary>Sends a message from a position, and waits until the server has handled it.</summary>
    static async Task Do(Guest guest, Vector3 place, Enum message, params object[] fields)
    {
        guest.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, guest.Id, place, 0f, 0f, 0f, 0f);
        guest.SendToMatch(message, fields);
        guest.SendToMatch(NG_PLAY_LATENCY_REQ, guest.Id);
        await guest.Match.Receive(NG_PLAY_LATENCY_ACK);
    }

    static Task Kill(Guest killer, Guest dead) =>
        Do(killer, default, NG_GAME_PROTOCOL_DAMAGE_REQ, killer.Id, dead.Id, 100, "TERN");

    async Task RoundGoesTo(eTEAMFLAG team)
    {
        foreach (var guest in (Guest[])[red, blue])
        {
            (await guest.Receive(KX_ENDGAMEROUND_REQ)).Read(out byte winner);
            Assert.Equal(team, (eTEAMFLAG)winner);
        }

        await Pass(10, red.Receive(KX_ROUNDSTART_NOTICE));
    }

    [Fact]
    public async Task Only_red_plants_and_only_blue_defuses_and_only_at_the_site()
    {
        await Begin(EGameModeType.MODETYPE_TEAM);
        var bomb = await Objective<BombObjective>();
        // In messages, the sites start at 1.
        const int secondSite = 2, noSite = 3;
        await Do(blue, bomb.Sites[1], NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, blue.Id, secondSite);
        await Do(red, bomb.Sites[0], NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, red.Id, secondSite);
        await Do(red, bomb.Sites[1], NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, red.Id, noSite);
        Assert.Null(bomb.PlantedSite);

        await Do(red, bomb.Sites[1], NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, red.Id, secondSite);
        await blue.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK);
        await Do(red, bomb.Sites[1], NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, red.Id);
        await Do(red, bomb.Sites[1], NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ);
        await Do(blue, bomb.Sites[0], NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, blue.Id);
        // The bomb goes on ticking without the red team.
        await Kill(blue, red);
        Assert.False(match.Rules.IsPaused);

        await Do(blue, bomb.Sites[1], NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, blue.Id);
        await red.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK);
        await RoundGoesTo(eTEAMFLAG.BLUETEAM);
    }

    [Fact]
    public async Task A_planted_bomb_survives_the_clock_and_its_host_and_late_joiners_are_told()
    {
        await Begin(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_REPAIRCENTER, await Enter("tank"));
        SkipTime(180);
        const int firstSite = 1;
        var place = (await Objective<BombObjective>()).Sites[0];
        await Do(red, place, NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, red.Id, firstSite);
        await red.Send(KX_EXITGAME_REQ, false);
        await blue.Receive(KX_CHANGEORDER_NOTICE);

        var late = await Enter("mouse");
        Assert.Equal(0, await JoinRoom(late, match.Room.Id));
        await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        await late.LoadMatch(match.Room.Id);
        await late.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK);

        await Pass(50, blue.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK));
        (await blue.Receive(KX_ENDGAMEROUND_REQ)).Read(out byte winner);
        Assert.Equal(eTEAMFLAG.REDTEAM, (eTEAMFLAG)winner);
    }

    [Fact]
    public async Task Red_escapes_at_the_exit_or_loses_when_time_runs_out()
    {
        await Begin(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_CLASSICSHANGHAI);
        var exit = (await Objective<EscapeObjective>()).Exit;
        await Do(blue, exit, NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ESCAPE_DATA_RESULT, true);
        await Do(red, exit + Vector3.UnitX * 10, NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ESCAPE_DATA_RESULT, true);
        Assert.False(match.Rules.IsPaused);
        await Do(red, exit, NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ESCAPE_DATA_RESULT, true);
        Assert.True(await ReceiveEscape());
        await RoundGoesTo(eTEAMFLAG.REDTEAM);

        SkipTime(210);
        Assert.False(await ReceiveEscape());
        await RoundGoesTo(eTEAMFLAG.BLUETEAM);

        async Task<bool> ReceiveEscape()
        {
            var message = await blue.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK);
            message.Read(out byte kind);
            message.Read(out bool hasEscaped);
            Assert.Equal((ESCAPE_DATA_RESULT, 0), ((ALLAROUND_PACKET_ID)kind, message.BytesLeft));
            return hasEscaped;
        }
    }

    [Fact]
    public async Task The_case_is_dropped_when_its_carrier_dies_and_another_player_can_deliver_it()
    {
        var mate = await Enter("tank");
        await Begin(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_NERVEGAS, mate);
        var plunder = await Objective<CaseObjective>();
        await TakeCase(blue);
        await DeliverCase(red);
        Assert.Equal((null, false), (plunder.Carrier, match.Rules.IsPaused));

        await TakeCase(red);
        await DeliverCase(mate);
        await Do(red, plunder.Goal + Vector3.UnitY, NG_PLAY_LATENCY_REQ, red.Id);
        await Kill(blue, red);
        Assert.Equal((null, false), (plunder.Carrier, match.Rules.IsPaused));
        Assert.InRange(Vector3.Distance(plunder.Goal, plunder.Position), 0, 0.2);

        await TakeCase(mate);
        await DeliverCase(mate);
        await RoundGoesTo(eTEAMFLAG.REDTEAM);

        Task TakeCase(Guest guest) => Do(guest, plunder.Position, NG_GAME_PROTOCOL_ALL_AROUND_REQ,
            (byte)PLUNDER_DATA_RUN, true, guest.Id, Vector3.Zero);
        Task DeliverCase(Guest guest) => Do(guest, plunder.Goal, NG_GAME_PROTOCOL_ALL_AROUND_REQ,
            (byte)PLUNDER_DATA_RESULT, true);
    }

    [Fact]
    public async Task Smoke_hides_players_for_a_while_and_a_flash_blinds_players_nearby()
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        var place = match.Arena!.Red[0].Position + Vector3.UnitY;
        bool Hides(float beside) =>
            match.Grenades.HasSmokeBetween(place + new Vector3(beside, 0, -9), place + new Vector3(beside, 0, 9));
        await Do(red, place, NG_GAME_PROTOCOL_BOMB_REQ, red.Id, (int)Grenade.Type.Smoke, 0, "", "Smoke", place);
        await Do(red, place, NG_GAME_PROTOCOL_BOMB_REQ, red.Id, (int)Grenade.Type.Flash, 0, "", "FlashBlast", place);
        var hidesNear = false;
        var hidesFar = false;
        var blindPlayers = 0;
        await OnLoop(() =>
        {
            hidesNear = Hides(beside: 1);
            hidesFar = Hides(beside: 5);
            blindPlayers = match.Fighters.Count(f => f.BlindUntil != default);
        });
        Assert.Equal((true, false, 1), (hidesNear, hidesFar, blindPlayers));
        SkipTime(20);
        await OnLoop(() => hidesNear = Hides(beside: 1));
        Assert.False(hidesNear);
    }

    /// <summary>
    /// Sends the reward that a client's result screen shows. The server only reads the points, the SP and the constant.
    /// </summary>
    static Task Report(Guest guest, int points, int sp) =>
        guest.Send(KX_SAVEGAMEPOINTINDB_REQ, true, 0, 100, Constant - points, 0L, 0, 0, sp, (ushort)0,
            (byte)0, Constant);

    [Theory]
    [InlineData(EGameModeType.MODETYPE_SINGLE, 5)]
    [InlineData(EGameModeType.MODETYPE_EVENT, 20)]
    [InlineData(EGameModeType.MODETYPE_SNIPER, 5)]
    public async Task Reaching_the_win_condition_ends_a_match(EGameModeType mode, int kills)
    {
        await Begin(mode,
            mode == EGameModeType.MODETYPE_SNIPER ? MAP_INDEX.MAP_SNIPER_VALLEY : MAP_INDEX.MAP_REPAIRCENTER);
        await Win(kills);
        Assert.Equal([eResultType.Win, eResultType.Lose], match.Fighters.Select(f => f.Result!.Outcome));
    }

    async Task Win(int kills)
    {
        for (var i = 1; i <= kills; i++)
        {
            await red.Match.Ask(NG_GAME_PROTOCOL_DAMAGE_REQ, NG_GAME_PROTOCOL_DAMAGE_ACK, p =>
            {
                p.Write(red.Id);
                p.Write(blue.Id);
                p.Write(100);
                p.Write("TERN");
            });
            await blue.Receive(KX_USER_DEAD_NOTICE);
            await OnLoop(() => SkipTime(5));
            await blue.Receive(i < kills ? KX_USER_REVIVE_NOTICE : KX_GAMEEND_ACK);
        }
    }

    [Fact]
    public async Task The_clock_ends_a_match_and_limits_the_rewards()
    {
        var stranger = await Enter("tank");
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        var sp = red.Account.Sp;
        var exp = red.Account.Character!.Exp;
        await Report(stranger, 30, 50);
        await Report(red, 30, 50);
        await red.ReceiveAll();
        SkipTime(600);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, int.MaxValue, int.MaxValue);
        await Report(blue, -500, -500);
        await Task.WhenAll(red.ReceiveAll(), blue.ReceiveAll(), stranger.ReceiveAll());

        // 8 points for the place in the team, and 30 for taking part. 12 SP for the 8 points, 50 for taking part, and
        // 200 for a long match.
        const int points = 8 + 30, earnedSp = 12 + 50 + 200;
        Assert.Equal((exp + points, sp + earnedSp, 0),
            (red.Account.Character!.Exp, red.Account.Sp, red.Account.Character.Wins));
        Assert.All([blue, stranger],
            other => Assert.Equal((exp, sp), (other.Account.Character!.Exp, other.Account.Sp)));
    }

    [Theory]
    [InlineData(false, eTEAMFLAG.REDTEAM)]
    [InlineData(true, eTEAMFLAG.BLUETEAM)]
    public async Task The_teams_change_sides_after_a_match_if_the_room_wants_it(bool swaps, eTEAMFLAG side)
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        await OnLoop(() => match.Room.Settings.SwapsTeams = swaps);
        await Kill(red, blue);
        SkipTime(600);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, 0, 0);
        await red.ReceiveAll();
        Assert.Equal((side, side.OtherTeam()), (red.Seat(match.Room.Seats).Team, blue.Seat(match.Room.Seats).Team));
        Assert.Equal(1, red.Account.Character!.Wins);
    }

    [Fact]
    public async Task A_match_moves_the_levels_that_the_next_teams_are_made_by()
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        var before = (Red: red.Account.Level, Blue: blue.Account.Level);
        await Kill(red, blue);
        SkipTime(600);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, 0, 0);
        await Report(blue, 0, 0);
        await Task.WhenAll(red.ReceiveAll(), blue.ReceiveAll());
        Assert.True(red.Account.Level > before.Red && blue.Account.Level < before.Blue);
    }

    [Fact]
    public async Task A_player_removed_from_the_result_screen_is_still_told_about_a_new_rank()
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        const int lastOfFirstRank = 3499;
        await OnLoop(() => blue.Account.Character!.Exp = lastOfFirstRank);
        SkipTime(600);
        await blue.Receive(KX_GAMEEND_ACK);
        await Report(blue, 30, 50);
        await blue.ReceiveAll();
        await red.Send(KX_FORCEDLEAVEROOM_REQ, blue.Id);
        await blue.Receive(KX_FORCEDLEAVEROOM_ACK);
        (await blue.Ask(KX_USERLISTINCHANNEL_REQ, KX_INCREASECLASS_NOTICE, Channel, true)).Read(out int rank);
        Assert.Equal(1, rank);
    }

    [Fact]
    public async Task Reward_wear_rank_and_keys_are_applied_once_and_saved()
    {
        await Begin(EGameModeType.MODETYPE_SINGLE);
        var ended = new List<MatchResult>();
        Server.MatchEnded += (_, result) => ended.Add(result);
        var sp = red.Account.Sp;
        var gun = red.Account.Loadouts[0].Slots[LoadoutRules.Primary];
        await OnLoop(() => red.Account.Character!.Exp = 3450);
        await Win(5);
        // Both messages arrive twice, and the gun is listed twice in each. Its wear is limited to 1000.
        for (var i = 0; i < 2; i++)
        {
            const byte gunCount = 2;
            const ushort tooMuchWear = 9000, wear = 1000;
            await red.Send(KX_SAVEEQUIPDURATIONINDB_REQ, gunCount, gun, tooMuchWear, gun, wear);
            await Report(red, points: 90, sp: 140);
        }

        await red.Send(KX_GAMEREADY_REQ, (byte)0, (byte)0, (byte)StatusType.Ready, (byte)0);
        await red.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, true);
        (await red.Ask(KX_ENDCLIENTLOADING_REQ, KX_INCREASECLASS_NOTICE, false)).Read(out int rank);
        var reward = await red.Receive(KX_REWARDITEM_NOTICE);
        reward.Read(out ushort _);
        reward.Read(out byte kind);
        reward.Read(out int amount);
        const int keys = 11;
        Assert.Equal((keys, 1, 0), (kind, amount, reward.BytesLeft));
        Assert.Equal((1, 5), (rank, Assert.Single(ended).Fighter.KillsWith["TERN"]));

        Restart();
        var account = (await Enter("neo")).Account;
        AssertParts.Equal((sp + 140, 1, 1, 9000),
            (account.Sp, account.Rank, account[GoodsKind.SupplyKeys], account.FindItem(gun)!.Condition));
        Assert.Equal((3540, 1, 5), (account.Character!.Exp, account.Character.Wins, account.Character.Kills));
        Assert.Equal((1, 5, 5), (account.Events.Day.Matches, account.Events.Day.Kills, account[GoodsKind.EventCoins]));
    }
}
