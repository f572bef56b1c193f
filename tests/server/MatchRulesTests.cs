using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>Two players in a match; the host plays for red. A third player is red too.</summary>
public class MatchRulesTests : ServerFixture
{
    /// <summary>
    /// A report hides the earned points: it contains any number, such as this one, and that number minus the points.
    /// </summary>
    const int Secret = 777;

    /// <summary>The name that a damage message contains instead of a weapon's code.</summary>
    const string Weapon = "TERN";

    const int FullHealth = 100;

    /// <summary>The seconds until the clock ends a round, or a match without rounds.</summary>
    const int RoundLength = 210, MatchLength = 600;

    Guest red = null!, blue = null!;
    Match match = null!;

    async Task Begin(EGameModeType mode, MAP_INDEX map = MAP_INDEX.MAP_REPAIRCENTER, params Guest[] more)
    {
        red = await Enter("neo");
        blue = await Enter("trinity");
        await StartMatch((byte)mode, map, [red, blue, .. more]);
        match = Server.Lobbies[0].FindPlayer(red.Id)!.Seat!.Room.Match!;

        // The server reads the map in the background.
        var reading = Task.CompletedTask;
        await OnLoop(() => reading = Server.Arenas.Get((byte)map, mode));
        await reading;
        await StopTime();
    }

    async Task<T> Objective<T>() where T : Objective
    {
        Objective? found = null;
        await OnLoop(() => found = match.Rules.Objective);
        return Assert.IsType<T>(found);
    }

    /// <summary>Sends a message from a position, and waits until the server has handled it.</summary>
    static async Task SendFrom(Guest guest, Vector3 place, Enum message, params object[] fields)
    {
        guest.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, guest.Id, place, 0f, 0f, 0f, 0f);
        guest.SendToMatch(message, fields);
        guest.SendToMatch(NG_PLAY_LATENCY_REQ, guest.Id);
        await guest.Match.Receive(NG_PLAY_LATENCY_ACK);
    }

    static Task Kill(Guest killer, Guest dead) =>
        SendFrom(killer, default, NG_GAME_PROTOCOL_DAMAGE_REQ, killer.Id, dead.Id, FullHealth, Weapon);

    /// <summary>A player tries to plant the bomb. The message counts the sites from 1.</summary>
    static Task Plant(Guest guest, Vector3 place, int site) =>
        SendFrom(guest, place, NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, guest.Id, site + 1);

    static Task Defuse(Guest guest, Vector3 place) =>
        SendFrom(guest, place, NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, guest.Id);

    static Task Escape(Guest guest, Vector3 place) =>
        SendFrom(guest, place, NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ESCAPE_DATA_RESULT, true);

    /// <summary>A player tries to pick up the case.</summary>
    static Task TakeCase(Guest guest, Vector3 place) => SendFrom(guest, place, NG_GAME_PROTOCOL_ALL_AROUND_REQ,
        (byte)PLUNDER_DATA_RUN, true, guest.Id, Vector3.Zero);

    static Task DeliverCase(Guest guest, Vector3 place) =>
        SendFrom(guest, place, NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)PLUNDER_DATA_RESULT, true);

    /// <summary>Both players are told who has won the round. Then the next round starts.</summary>
    async Task AssertRoundWinner(eTEAMFLAG team)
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
        const int site = 1, otherSite = 0, noSite = 2;
        var place = bomb.Sites[site];
        var otherPlace = bomb.Sites[otherSite];
        await Plant(blue, place, site);
        await Plant(red, otherPlace, site);
        await Plant(red, place, noSite);
        Assert.Null(bomb.PlantedSite);

        await Plant(red, place, site);
        await blue.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK);

        // Nobody can defuse it now, and it can't explode yet.
        await Defuse(red, place);
        await SendFrom(red, place, NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ);
        await Defuse(blue, otherPlace);
        // The bomb goes on ticking without the red team.
        await Kill(blue, red);
        Assert.False(match.Rules.IsPaused);

        await Defuse(blue, place);
        await red.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK);
        await AssertRoundWinner(eTEAMFLAG.BLUETEAM);
    }

    [Fact]
    public async Task A_grenade_does_not_explode_in_the_next_round()
    {
        await Begin(EGameModeType.MODETYPE_TEAM);
        await Kill(red, blue);
        await red.Receive(KX_ENDGAMEROUND_REQ);
        // The next round starts five seconds after the last one. A grenade explodes after three seconds, or after five
        // if the thrower's client doesn't report it.
        await Wait(4);
        await OnLoop(() => match.Grenades.Throw(match.Fighters.First(f => f.Id == red.Id), GrenadeRules.Smoke,
            Vector3.UnitY, velocity: default));
        await Pass(3, red.Receive(KX_ROUNDSTART_NOTICE));
        await Wait(6);
        Assert.DoesNotContain((ushort)NG_GAME_PROTOCOL_BOMB_ACK, blue.Match.TakeAll().Select(p => p.CommandID));

        Task Wait(double seconds)
        {
            var end = Server.Loop.Time + seconds;
            return Pass(2 * seconds, () => Server.Loop.Time >= end);
        }
    }

    /// <summary>Otherwise everybody would have to wait until the time is up.</summary>
    [Fact]
    public async Task The_next_round_starts_when_only_late_joiners_are_left_in_a_team()
    {
        await Begin(EGameModeType.MODETYPE_SNIPER);
        var late = await Enter("mouse");
        Assert.Equal(0, await JoinRoom(late, match.Room.Id));
        await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        // The late joiner is red too, and still loading.
        await red.Send(KX_EXITGAME_REQ);
        await blue.Receive(KX_CHANGEORDER_NOTICE);
        await late.LoadMatch(match.Room.Id);
        // A player has given up the round. If a bot had made room for somebody, nobody would have won it.
        (await late.Receive(KX_ENDGAMEROUND_REQ)).Read(out byte winner);
        Assert.Equal(eTEAMFLAG.BLUETEAM, (eTEAMFLAG)winner);
        await Pass(10, late.Receive(KX_ROUNDSTART_NOTICE));
    }

    /// <summary>
    /// Otherwise such an enemy would be invisible to the player who was loading. A dead one would seem to live.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_player_who_was_loading_hears_of_a_late_joiner_who_plays_since_this_round(bool isAlive)
    {
        await Begin(EGameModeType.MODETYPE_TEAM);
        var slow = await JoinLate("mouse");
        SkipTime(1);
        var late = await JoinLate("tank");
        await late.LoadMatch(match.Room.Id);
        await Kill(red, blue);
        await Pass(10, late.Receive(KX_USER_REVIVE_NOTICE));
        if (!isAlive)
            await Kill(red, late);

        await slow.LoadMatch(match.Room.Id);
        if (!isAlive)
        {
            Assert.DoesNotContain(KX_USER_REVIVE_NOTICE, await slow.ReceiveAll());
            return;
        }

        var spawns = await slow.Receive(KX_USER_REVIVE_NOTICE);
        spawns.Read(out byte count);
        spawns.Read(out ushort id);
        Assert.Equal((1, late.Id), (count, id));

        async Task<Guest> JoinLate(string name)
        {
            var guest = await Enter(name);
            Assert.Equal(0, await JoinRoom(guest, match.Room.Id));
            await guest.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
            return guest;
        }
    }

    /// <summary>Otherwise this player would see the dead alive, and the others back at their spawn points.</summary>
    [Fact]
    public async Task A_player_who_was_loading_does_not_see_those_respawn_who_have_played_from_the_beginning()
    {
        Guest[] members = [await Enter("neo"), await Enter("trinity"), await Enter("mouse")];
        var room = await BeginLoading((byte)EGameModeType.MODETYPE_TEAM, map: null, members);
        await StopTime();
        foreach (var fast in members[1..])
            await fast.LoadMatch(room);

        SkipTime(60);
        await members[1].Receive(KX_GAMESTART_NOTICE);
        await members[0].LoadMatch(room);
        Assert.DoesNotContain(KX_USER_REVIVE_NOTICE, await members[0].ReceiveAll());
    }

    /// <summary>The message about the death takes longer, so the client would count it twice.</summary>
    [Fact]
    public async Task The_state_of_the_match_is_not_sent_right_after_a_death()
    {
        await Begin(EGameModeType.MODETYPE_SINGLE);
        // The server sends the state half a second after this question.
        await red.Ask(KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ, KX_PLATFORM_INGAME_POSSIBLE_CHECK_ACK);
        SkipTime(0.4);
        await Kill(red, blue);
        SkipTime(0.2);
        await OnLoop(() => { });
        await OnLoop(() => { });
        Assert.DoesNotContain((ushort)NG_GAME_PROTOCOL_ALL_AROUND_ACK, red.Match.TakeAll().Select(p => p.CommandID));
        await Pass(1, red.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK));
    }

    [Fact]
    public async Task A_planted_bomb_survives_the_clock_and_its_host_and_late_joiners_are_told()
    {
        await Begin(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_REPAIRCENTER, await Enter("tank"));
        // The host plants the bomb shortly before the round would end, and leaves.
        SkipTime(RoundLength - 30);
        await Plant(red, (await Objective<BombObjective>()).Sites[0], site: 0);
        await red.Send(KX_EXITGAME_REQ, false);
        await blue.Receive(KX_CHANGEORDER_NOTICE);

        var late = await Enter("mouse");
        Assert.Equal(0, await JoinRoom(late, match.Room.Id));
        await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        await late.LoadMatch(match.Room.Id);
        await Pass(5, late.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK));

        await Pass(50, blue.Match.Receive(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK));
        (await blue.Receive(KX_ENDGAMEROUND_REQ)).Read(out byte winner);
        Assert.Equal(eTEAMFLAG.REDTEAM, (eTEAMFLAG)winner);
    }

    [Fact]
    public async Task Red_escapes_at_the_exit_or_loses_when_time_runs_out()
    {
        await Begin(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_CLASSICSHANGHAI);
        var exit = (await Objective<EscapeObjective>()).Exit;
        await Escape(blue, exit);
        await Escape(red, exit + Vector3.UnitX * 10);
        Assert.False(match.Rules.IsPaused);
        await Escape(red, exit);
        await AssertEscapeResult(hasEscaped: true);
        await AssertRoundWinner(eTEAMFLAG.REDTEAM);

        SkipTime(RoundLength);
        await AssertEscapeResult(hasEscaped: false);
        await AssertRoundWinner(eTEAMFLAG.BLUETEAM);

        async Task AssertEscapeResult(bool hasEscaped)
        {
            var message = await blue.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK);
            Assert.Equal(Payload.Of((byte)ESCAPE_DATA_RESULT, hasEscaped), message.BufferRead!.Data.ToArray());
        }
    }

    [Fact]
    public async Task The_case_is_dropped_when_its_carrier_dies_and_another_player_can_deliver_it()
    {
        var mate = await Enter("tank");
        await Begin(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_NERVEGAS, mate);
        var plunder = await Objective<CaseObjective>();
        // Blue can't take the case, and nobody can deliver it without having it.
        await TakeCase(blue, plunder.Position);
        await DeliverCase(red, plunder.Goal);
        AssertNobodyHasTheCase();

        // The carrier dies a metre above the goal. The case falls to the ground.
        await TakeCase(red, plunder.Position);
        await DeliverCase(mate, plunder.Goal);
        await SendFrom(red, plunder.Goal + Vector3.UnitY, NG_PLAY_LATENCY_REQ, red.Id);
        await Kill(blue, red);
        AssertNobodyHasTheCase();
        Assert.InRange(Vector3.Distance(plunder.Goal, plunder.Position), 0, 0.2);

        await TakeCase(mate, plunder.Position);
        await DeliverCase(mate, plunder.Goal);
        await AssertRoundWinner(eTEAMFLAG.REDTEAM);

        void AssertNobodyHasTheCase()
        {
            Assert.Null(plunder.Carrier);
            Assert.False(match.Rules.IsPaused);
        }
    }

    [Fact]
    public async Task Without_teams_a_player_respawns_where_no_enemy_sees_it()
    {
        // On most maps, the farthest point is always hidden.
        await Begin(EGameModeType.MODETYPE_SINGLE, MAP_INDEX.MAP_TOY);
        var seen = new List<Vector3>();
        await OnLoop(() =>
        {
            var enemy = match.Fighters[0];
            var player = match.Fighters[1];
            foreach (var place in match.Arena!.Alone)
            {
                enemy.Position = place.Position;
                match.Revive([player]);
                if (match.Arena.Solids!.IsClear(enemy.Eyes, player.Eyes))
                    seen.Add(place.Position);
            }
        });
        Assert.Empty(seen);
    }

    [Fact]
    public async Task Smoke_hides_players_for_a_while_and_a_flash_blinds_players_nearby()
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        var place = match.Arena!.Red[0].Position + Vector3.UnitY;
        await Throw(Grenade.Type.Smoke, "Smoke");
        await Throw(Grenade.Type.Flash, "FlashBlast");

        const float insideSmoke = 1, besideSmoke = 5;
        await OnLoop(() =>
        {
            Assert.True(Hides(insideSmoke));
            Assert.False(Hides(besideSmoke));
            Assert.Single(match.Fighters, f => f.Life.BlindUntil != default);
        });
        SkipTime(20);
        await OnLoop(() => Assert.False(Hides(insideSmoke)));

        Task Throw(Grenade.Type kind, string effect)
        {
            const int targetCount = 0;
            const string weapon = "";
            return SendFrom(red, place, NG_GAME_PROTOCOL_BOMB_REQ, red.Id, (int)kind, targetCount, weapon, effect,
                place);
        }

        // Whether smoke covers a line that passes the place at this distance.
        bool Hides(float distance) => match.Grenades.HasSmokeBetween(place + new Vector3(distance, 0, -9),
            place + new Vector3(distance, 0, 9));
    }

    [Fact]
    public async Task A_grenade_hurts_nobody_after_its_thrower_has_left()
    {
        // With only one player left, the match would be over.
        await Begin(EGameModeType.MODETYPE_SINGLE, more: await Enter("morpheus"));
        await OnLoop(() =>
        {
            var thrower = match.Players.First(f => f.Id == red.Id);
            match.Remove(thrower.Seat);
            match.Grenades.Blast(thrower, Grenade.Type.Bomb, [(blue.Id, FullHealth)], GrenadeRules.Frag, "", default);
            match.SendDeaths();
            Assert.True(match.IsRunning);
            Assert.All(match.Players, f => Assert.Equal((FullHealth, 0), (f.HitPoints, f.Deaths)));
        });
    }

    /// <summary>A client tells what it has earned in the match.</summary>
    static Task Report(Guest guest, int points, int sp)
    {
        // The server only reads the points and the SP.
        const bool flag = true;
        const int character = 0, unused = 0;
        const long roundsAndKills = 0;
        const ushort unusedShort = 0;
        const byte assists = 0;
        return guest.Send(KX_SAVEGAMEPOINTINDB_REQ, flag, character, unused, Secret - points, roundsAndKills, unused,
            unused, sp, unusedShort, assists, Secret);
    }

    /// <summary>
    /// The rooms have the lowest win condition: 5 kills, 100 points with 5 for each kill, or 5 rounds, each won by a
    /// kill.
    /// </summary>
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

    /// <summary>Red kills blue again and again. The last kill ends the match.</summary>
    async Task Win(int kills)
    {
        for (var i = 1; i <= kills; i++)
        {
            await red.Match.Ask(NG_GAME_PROTOCOL_DAMAGE_REQ, NG_GAME_PROTOCOL_DAMAGE_ACK, p =>
            {
                p.Write(red.Id);
                p.Write(blue.Id);
                p.Write(FullHealth);
                p.Write(Weapon);
            });
            await blue.Receive(KX_USER_DEAD_NOTICE);
            await OnLoop(() => SkipTime(StatusSystem.ReviveTime));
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

        // Reports of a player who is in no match, and during the match, are ignored.
        await Report(stranger, points: 30, sp: 50);
        await Report(red, points: 30, sp: 50);
        await red.ReceiveAll();
        SkipTime(MatchLength);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, int.MaxValue, int.MaxValue);
        await Report(blue, -500, -500);
        await Task.WhenAll(red.ReceiveAll(), blue.ReceiveAll(), stranger.ReceiveAll());

        // The server pays at most what it has counted. A match of two players is worth 30 points and 50 SP. The best
        // player of a team gets 8 more points, which are also worth 12 SP. A long match is worth another 200 SP.
        const int points = 30 + 8, earnedSp = 50 + 12 + 200;
        Assert.Equal(exp + points, red.Account.Character!.Exp);
        Assert.Equal(sp + earnedSp, red.Account.Sp);
        Assert.Equal(0, red.Account.Character.Wins);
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
        SkipTime(MatchLength);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, points: 0, sp: 0);
        await red.ReceiveAll();
        Assert.Equal((side, side.OtherTeam()), (red.Seat(match.Room.Seats).Team, blue.Seat(match.Room.Seats).Team));
        Assert.Equal(1, red.Account.Character!.Wins);
    }

    [Fact]
    public async Task A_match_moves_the_levels_that_the_next_teams_are_made_by()
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        var redBefore = red.Account.Level;
        var blueBefore = blue.Account.Level;
        // Matches without teams don't count, so this is the first one that says how good the player is.
        red.Account.Career.Matches = 50;
        await Kill(red, blue);
        SkipTime(MatchLength);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, points: 0, sp: 0);
        await Report(blue, points: 0, sp: 0);
        await Task.WhenAll(red.ReceiveAll(), blue.ReceiveAll());
        Assert.True(red.Account.Level > redBefore + 0.5f);
        Assert.True(blue.Account.Level < blueBefore);
    }

    [Fact]
    public async Task Bots_play_better_against_the_winner_of_a_solo_match_until_the_next_defeat()
    {
        await Begin(EGameModeType.MODETYPE_SINGLE);
        // Of the two players, the one with the easier bots counts.
        await OnLoop(() => blue.Account.SoloChallenge = 1);
        var loser = match.Fighters.First(f => f.Id == blue.Id);
        var before = match.Rules.SkillOf(loser).Level;
        await Kill(red, blue);
        SkipTime(MatchLength);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, points: 0, sp: 0);
        await red.ReceiveAll();
        Assert.True(match.Rules.SkillOf(loser).Level > before);
        await OnLoop(() => red.Account.UpdateSoloChallenge(loser.Result!));
        Assert.Equal(before, match.Rules.SkillOf(loser).Level);
        // Somebody who loses more often than that gets weaker bots than usual.
        await OnLoop(() => red.Account.UpdateSoloChallenge(loser.Result!));
        Assert.True(match.Rules.SkillOf(loser).Level < before);
    }

    [Fact]
    public async Task A_win_with_a_weaker_friend_does_not_make_the_next_solo_match_harder()
    {
        await Begin(EGameModeType.MODETYPE_SINGLE);
        const float challenge = 0.6f;
        await OnLoop(() => red.Account.SoloChallenge = challenge);
        await Kill(red, blue);
        SkipTime(MatchLength);
        await red.Receive(KX_GAMEEND_ACK);
        await Report(red, points: 0, sp: 0);
        await red.ReceiveAll();
        Assert.Equal(1, red.Account.Character!.Wins);
        Assert.Equal(challenge, red.Account.SoloChallenge);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Leaving_a_solo_match_early_only_makes_the_next_one_easier_for_those_who_were_behind(bool isBehind)
    {
        await Begin(EGameModeType.MODETYPE_SINGLE);
        await OnLoop(() => red.Account.SoloChallenge = 1);
        await (isBehind ? Kill(blue, red) : Kill(red, blue));
        await red.Send(KX_EXITGAME_REQ);
        await blue.Receive(KX_CHANGEORDER_NOTICE);
        Assert.Equal(isBehind, red.Account.SoloChallenge < 1);
    }

    [Fact]
    public async Task A_player_removed_from_the_result_screen_is_still_told_about_a_new_rank()
    {
        await Begin(EGameModeType.MODETYPE_TEAMSLAYER);
        // One more point is enough for the next rank.
        await OnLoop(() => blue.Account.Character!.Exp = Ranks.Ends[0]);
        SkipTime(MatchLength);
        await blue.Receive(KX_GAMEEND_ACK);
        await Report(blue, points: 30, sp: 50);
        await blue.ReceiveAll();
        await red.Send(KX_FORCEDLEAVEROOM_REQ, blue.Id);
        await blue.Receive(KX_FORCEDLEAVEROOM_ACK);
        // The server holds the notice back until the client asks for this list, because then the lobby is loaded.
        var promotion = await blue.Ask(KX_USERLISTINCHANNEL_REQ, KX_INCREASECLASS_NOTICE, Channel, true);
        promotion.Read(out int rank);
        const int unusedBytes = 1;
        Assert.Equal((1, unusedBytes), (rank, promotion.BytesLeft));
    }

    [Fact]
    public async Task Reward_wear_rank_and_keys_are_applied_once_and_saved()
    {
        await Begin(EGameModeType.MODETYPE_SINGLE);
        var ended = new List<MatchResult>();
        Server.MatchEnded += (_, result) => ended.Add(result);
        var sp = red.Account.Sp;
        var gun = red.Account.Loadouts[0].Slots[LoadoutRules.Primary];

        // Five kills win the match, and the reward is enough for the next rank. The kills are worth 50 points and
        // the first place 10; these are also worth 90 SP. Every match of two players adds 30 points and 50 SP.
        const int kills = 5, points = 90, earnedSp = 140;
        var exp = Ranks.Ends[0] - points / 2;
        await OnLoop(() => red.Account.Character!.Exp = exp);
        await Win(kills);

        // Only the first of the two reports counts. It has the gun twice, but only one loadout contains it, so the
        // server ignores the second entry and limits the first one.
        const ushort tooMuchWear = 9000, allowedWear = 1000;
        for (var i = 0; i < 2; i++)
        {
            await red.Send(KX_SAVEEQUIPDURATIONINDB_REQ, (byte)2, gun, tooMuchWear, gun, allowedWear);
            await Report(red, points, earnedSp);
        }

        // The client leaves the result screen, loads the lobby and opens its room. The server announces the new rank
        // and the key after the last of these steps.
        await red.Send(KX_GAMEREADY_REQ, (byte)0, (byte)0, (byte)StatusType.Ready, (byte)0);
        await red.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, true);
        (await red.Ask(KX_ENDCLIENTLOADING_REQ, KX_INCREASECLASS_NOTICE, false)).Read(out int rank);
        Assert.Equal(1, rank);
        const ushort unused = 0;
        const byte keyReward = 11;
        const int keyCount = 1;
        var reward = await red.Receive(KX_REWARDITEM_NOTICE);
        Assert.Equal(Payload.Of(unused, keyReward, keyCount), reward.BufferRead!.Data.ToArray());
        Assert.Equal(kills, Assert.Single(ended).Fighter.KillsWith[Weapon]);

        Restart();
        var account = (await Enter("neo")).Account;
        Assert.Equal(sp + earnedSp, account.Sp);
        Assert.Equal(1, account.Rank);
        Assert.Equal(keyCount, account[GoodsKind.SupplyKeys]);
        Assert.Equal(ItemRules.FullDurability - allowedWear, account.FindItem(gun)!.Condition);
        Assert.Equal((exp + points, 1, kills),
            (account.Character!.Exp, account.Character.Wins, account.Character.Kills));
        Assert.Equal((1, kills), (account.Events.Day.Matches, account.Events.Day.Kills));
        const int coinsPerMatch = 5;
        Assert.Equal(coinsPerMatch, account[GoodsKind.EventCoins]);
    }
}
