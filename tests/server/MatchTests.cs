/*
 * Plays matches between simulated clients and a running server, and checks the messages that reach
 * a client or, where those don't tell enough, the server's own state. A test lets guests enter,
 * starts a match, sends requests and reads the answers in the expected order. Shot builds the
 * fields of a shot and ReceiveHit checks its echo. AskClock waits until the server has handled one
 * player's earlier messages, which matters before the clock moves and before a test claims that
 * nothing arrived. After StopTime, a test moves time with SkipTime or Pass, and it uses OnLoop to
 * work on the state that the server's loop owns.
 */
using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>What the match server sends to players, and what it refuses.</summary>
public class MatchTests : ServerFixture
{
    /// <summary>
    /// BytesBeforeKills and ReceiveHit use the lengths of these names as sizes in bytes. That holds
    /// as long as each character takes one byte, so a name with other characters would break the
    /// offsets.
    /// </summary>
    const string Rifle = "KESTREL 7", HitBone = "Bip01 Spine2";

    const byte Solo = (byte)EGameModeType.MODETYPE_SINGLE;

    /// <summary>The target of a shot that hits nobody, and the damage in that case.</summary>
    const int Nobody = 0, NoHit = -1;

    /// <summary>
    /// One shot with this damage kills a player who has just spawned. Expected values are
    /// calculated from it, such as 100 - 60 = 40.
    /// </summary>
    const int FullHealth = 100;

    /// <summary>The seconds until a dead player respawns or the next round begins.</summary>
    const int Pause = 5;

    /// <summary>The size of a death's first fields: killer, victim, weapon and whether it was a headshot.</summary>
    static readonly int BytesBeforeKills = 2 + 2 + Rifle.Length + 1 + 1;

    /// <summary>The size of the first two fields of damage: who caused it, and who was hurt.</summary>
    const int TwoIds = 2 + 2;

    /// <summary>
    /// Serves as a player's position and as the point that a shot hits. Tests compare it with the
    /// position that the server passes on to others.
    /// </summary>
    static readonly Vector3 Place = new(3, 0.5f, -4);

    /// <summary>The fields of a shot with one ray.</summary>
    static object[] Shot(ushort shooter, ushort target, int damage, bool isHead = false)
    {
        const int rayCount = 1, layer = 0;
        var direction = Vector3.UnitZ;
        var surfaceNormal = Vector3.UnitY;
        // The order is that of the message. ReceiveHit expects the echo in the same order, with
        // the remaining hit points in place of the damage.
        return [shooter, Rifle, rayCount, target, damage, isHead, direction, Place, surfaceNormal, HitBone, layer];
    }

    /// <summary>The hit points that the target has left, according to the echo of a shot.</summary>
    static async Task<int> ReceiveHit(Guest guest, ushort shooter, ushort target)
    {
        // Takes one echo per call, so a test has to call this in the order of the shots. The
        // caller names the shooter and the target, and an echo of another shot fails the
        // comparison below.
        var echo = await guest.Match.Receive(NG_GAME_PROTOCOL_FIRE_ACK);
        echo.Read(out ushort from);
        echo.Read(out string weapon);
        echo.Read(out int rays);
        echo.Read(out ushort to);
        echo.Read(out int left);
        AssertParts.Equal((shooter, Rifle, 1, target), (from, weapon, rays, to));
        const int isHead = 1, threeVectors = 3 * 12, endOfText = 1, lastNumber = 4;
        // The rest of the echo is only measured: 1 byte for the head flag, 36 for direction, place
        // and surface normal, 12 + 1 for the bone's name and its end, and 4 for the layer, which
        // makes 54.
        Assert.Equal(isHead + threeVectors + HitBone.Length + endOfText + lastNumber, echo.BytesLeft);
        return left;
    }

    /// <summary>
    /// Asks for the time. Once the answer arrives, the server has handled everything that the player sent before.
    /// </summary>
    static Task<Packet> AskClock(Guest guest)
    {
        guest.SendToMatch(NG_PLAY_LATENCY_REQ, guest.Id);
        return guest.Match.Receive(NG_PLAY_LATENCY_ACK);
    }

    /// <summary>
    /// Once the match has started, a player can neither leave through the room's request nor go to
    /// the inventory. Both requests have to be without effect, so that the player still takes part.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Leaving_the_room_or_opening_a_page_is_too_late_when_the_match_has_started(bool leaves)
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var room = await CreateRoom(one, Team);
        await JoinRoom(two, room);
        await two.GetReady();
        // The test waits for the answer so that the server has started the match before the other
        // player's request arrives. Otherwise the request could still be in time.
        await one.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK);
        if (leaves)
            await two.Send(KX_LEAVEROOM_REQ);
        else
            await two.Send(KX_GAMEREADY_REQ, (byte)0, (byte)0, (byte)StatusType.Inventory, (byte)0);

        await one.LoadMatch(room);
        await two.LoadMatch(room);
        // This notice is the proof: a player who had left the room or gone to the inventory would
        // not be told that the match begins.
        await two.Receive(KX_GAMESTART_NOTICE);
    }

    [Fact]
    public async Task A_player_whose_client_hangs_is_disconnected()
    {
        MaxSilentChecks = 6;
        var one = await Enter("neo");
        var two = await Enter("trinity");
        await StartMatch(Team, one, two);
        const bool isDead = false;
        // One player answers three checks and the other answers none. After the loop both are
        // silent, but the first has been heard more recently, so the second must reach the limit
        // first.
        for (var i = 0; i < 3; i++)
        {
            await Pass(15, one.Match.Receive(NG_ALIVE_CHECK_ACK));
            one.SendToMatch(NG_ALIVE_CHECK_REQ, isDead);
        }

        await two.Match.Receive(NG_ALIVE_CHECK_ACK);
        // The task is kept in a variable because it is awaited twice: Pass moves the time until it
        // completes, and the next line reads the message from it.
        var exit = one.Match.Receive(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK);
        await Pass(15, exit);
        (await exit).Read(out ushort gone);
        Assert.Equal(two.Id, gone);
        await OnLoop(() => { }); // The server finishes the turn in which it has sent this.
        // The silent player is gone from the whole server and not just from the match, while the
        // one who answered is still there.
        Assert.Null(Server.FindPlayer(two.Account));
        Assert.NotNull(Server.FindPlayer(one.Account));
    }

    [Fact]
    public async Task Two_players_meet_shoot_die_and_respawn()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        await StartMatch(Team, one, two);
        await StopTime();
        const float matchLength = 600;
        (await two.Match.Receive(NG_TIMER_ACK)).Read(out float seconds);
        // The clock ran between the start of the match and StopTime, so the remaining time may be
        // up to ten seconds below 600.
        Assert.InRange(seconds, matchLength - 10, matchLength);

        // The place is followed by the yaw, two numbers for the direction, and the pitch, of four bytes each.
        one.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, one.Id, Place, 90f, 0f, 1f, 5f);
        var move = await two.Match.Receive(NG_GAME_PROTOCOL_MOVE_ACK);
        move.Read(out ushort mover);
        move.Read(out Vector3 place);
        Assert.Equal((one.Id, Place, 4 * 4), (mover, place, move.BytesLeft));

        // The echo goes to the sender too, because the client waits for it.
        one.SendToMatch(NG_GAME_PROTOCOL_INPUT_REQ, one.Id, (int)KeyEvent.Reload, true, false);
        await one.Match.Receive(NG_GAME_PROTOCOL_INPUT_ACK);

        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, 60));
        Assert.Equal(FullHealth - 60, await ReceiveHit(two, one.Id, two.Id));
        // A shot that hits nobody is echoed too. The -1 comes back unchanged and isn't subtracted
        // from anybody's hit points.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, Nobody, NoHit));
        Assert.Equal(NoHit, await ReceiveHit(two, one.Id, Nobody));
        // The target has 40 hit points left, so 60 more would give -20. The echo has to say 0.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, 60, isHead: true));
        Assert.Equal(0, await ReceiveHit(two, one.Id, two.Id));
        // The same shot again, and not a copy of the first one.
        SkipTime(1);
        // The target is dead by now. The echo still arrives and repeats the 0.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, 60));
        Assert.Equal(0, await ReceiveHit(two, one.Id, two.Id));

        var death = await two.Receive(KX_USER_DEAD_NOTICE);
        death.Read(out ushort killer);
        death.Read(out ushort dead);
        death.Read(out string weapon);
        death.Read(out bool isHead);
        death.Read(out int kills);
        AssertParts.Equal((one.Id, two.Id, Rifle, true, 1), (killer, dead, weapon, isHead, kills));

        // The dead player chooses another loadout, and is back with it.
        const int loadout = 1;
        two.SendToMatch(NG_WEAPONTYPE_REQ, two.Id, loadout);
        // The choice has to reach the server before the time is skipped. Otherwise the player
        // could respawn first, with the old loadout.
        await AskClock(two);
        SkipTime(Pause);
        var back = await two.Receive(KX_USER_REVIVE_NOTICE);
        back.Read(out byte count);
        back.Read(out ushort id);
        back.Read(out int chosen);
        Assert.Equal((1, two.Id, loadout), (count, id, chosen));
        // The player had 0 hit points before. An echo of 90 shows that the respawn has restored
        // all 100 and that the player can be hit again.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, 10));
        Assert.Equal(FullHealth - 10, await ReceiveHit(two, one.Id, two.Id));
        // The shot at the dead player didn't cause a second notice.
        Assert.DoesNotContain(KX_USER_DEAD_NOTICE, await two.ReceiveAll());
    }

    [Fact]
    public async Task Explosions_and_other_damage_report_the_remaining_hit_points()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        await StartMatch(Solo, one, two);
        const int targetCount = 2, damageToTwo = 30, damageToOne = 55;
        // The ids of both targets come first, then the damage to each in the same order. The
        // thrower is the second target, because a grenade can hurt its own thrower.
        one.SendToMatch(NG_GAME_PROTOCOL_BOMB_REQ, one.Id, (int)Grenade.Type.Bomb, targetCount, two.Id, one.Id,
            damageToTwo, damageToOne, "M67_Grenade", "Bomb3", Place);
        var blast = await two.Match.Receive(NG_GAME_PROTOCOL_BOMB_ACK);
        // Thrower, kind, number of targets, and the ids of the two targets.
        blast.Skip(2 + 4 + 4 + 2 + 2);
        blast.Read(out int leftOfTwo);
        blast.Read(out int leftOfOne);
        // The echo contains what is left and not the damage: 100 - 30 = 70 for the other player
        // and 100 - 55 = 45 for the thrower.
        Assert.Equal((FullHealth - damageToTwo, FullHealth - damageToOne), (leftOfTwo, leftOfOne));

        const int furtherDamage = 3;
        // Damage adds up across different kinds of messages: the 70 that the explosion left become
        // 67.
        one.SendToMatch(NG_GAME_PROTOCOL_DAMAGE_REQ, one.Id, two.Id, furtherDamage, "SHEEP M67_Grenade");
        var hurt = await two.Match.Receive(NG_GAME_PROTOCOL_DAMAGE_ACK);
        hurt.Skip(TwoIds);
        hurt.Read(out int left);
        Assert.Equal(leftOfTwo - furtherDamage, left);

        // A suicide doesn't count as a kill.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, one.Id, 1000));
        var death = await two.Receive(KX_USER_DEAD_NOTICE);
        // Skips 2 + 2 + 10 + 1 = 15 bytes, where the weapon's name takes 9 characters and the byte
        // that ends it.
        death.Skip(BytesBeforeKills);
        death.Read(out int kills);
        Assert.Equal(0, kills);
    }

    /// <summary>
    /// Goes through one round that a kill decides and one that the clock decides, with the pause
    /// between them.
    /// </summary>
    [Fact]
    public async Task Dead_players_wait_for_the_next_round()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        // Unlike "Team", this mode has rounds. The first player is red and attacks, the second is blue and defends.
        await StartMatch((byte)EGameModeType.MODETYPE_TEAM, one, two);
        await StopTime();
        // Blue has only this one player, so the kill leaves the team without anybody alive and
        // ends the round.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, FullHealth));
        (await two.Receive(KX_ENDGAMEROUND_REQ)).Read(out byte winner);
        Assert.Equal((byte)eTEAMFLAG.REDTEAM, winner);

        // Damage doesn't count until the next round.
        two.SendToMatch(NG_GAME_PROTOCOL_DAMAGE_REQ, two.Id, one.Id, 50, "TERN");
        // The server still answers during the pause, but with the full 100 instead of 50. A client
        // that waits for the echo isn't left hanging.
        var hurt = await one.Match.Receive(NG_GAME_PROTOCOL_DAMAGE_ACK);
        hurt.Skip(TwoIds);
        hurt.Read(out int left);
        Assert.Equal(FullHealth, left);

        SkipTime(Pause);
        await two.Receive(KX_ROUNDSTART_NOTICE);
        (await two.Receive(KX_USER_REVIVE_NOTICE)).Read(out byte back);
        // The list contains both players, so the survivor of the last round starts afresh too, not
        // just the one who died.
        Assert.Equal(2, back);

        // The defenders win when time runs out.
        const int roundLength = 210;
        // Nobody has died or reached a goal in this round, so only the clock can end it.
        SkipTime(roundLength);
        (await two.Receive(KX_ENDGAMEROUND_REQ)).Read(out winner);
        Assert.Equal((byte)eTEAMFLAG.BLUETEAM, winner);
    }

    /// <summary>A client that respawns stops following a player.</summary>
    [Fact]
    public async Task Spectators_do_not_respawn_when_a_round_starts()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var spectator = await Enter("oracle");
        // The steps of starting a match are written out here, because one guest has to take a
        // spectator's place after joining and before the match starts.
        var room = await CreateRoom(one, (byte)EGameModeType.MODETYPE_TEAM, hasSpectators: true);
        foreach (var guest in (Guest[])[two, spectator])
        {
            await JoinRoom(guest, room);
            await guest.GetReady();
        }

        await spectator.Ask(KX_USERLOCATION_REQ, KX_USERLOCATION_ACK, GameModes.FirstSpectatorSlot);
        await one.Send(KX_GAMESTART_REQ);
        foreach (var guest in (Guest[])[one, two, spectator])
            await guest.LoadMatch(room);

        // The match has to be running before the clock is stopped. This notice also shows that a
        // spectator is told about the start like a player.
        await spectator.Receive(KX_GAMESTART_NOTICE);
        await StopTime();
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, FullHealth));
        await spectator.Receive(KX_ENDGAMEROUND_REQ);
        SkipTime(Pause);
        (await spectator.Receive(KX_USER_REVIVE_NOTICE)).Read(out byte back);
        // Three clients have loaded the match, but only the two who play are in the list. A count
        // of 3 would mean that the spectator respawns as well.
        Assert.Equal(2, back);
    }

    [Fact]
    public async Task Killing_a_team_member_scores_nothing()
    {
        // Four guests are needed so that the killer has a team member as well as an enemy.
        Guest[] guests = [await Enter("neo"), await Enter("smith"), await Enter("trinity"), await Enter("jones")];
        await StartMatch(Team, guests);
        // A client isn't told everything that this test compares, so it looks up the server's own
        // objects for the teams and the score.
        var fighters = guests.Select(g => Server.FindPlayer(g.Account)!.Seat!.Fighter!).ToArray();
        var killer = guests[0];
        var own = fighters[0];
        var rules = (TeamRules)own.Match.Rules;

        // Returns the killer's number of kills from the death notice, and whether each team has
        // any points so far. The points aren't reset between calls, so the order of the two calls
        // matters.
        async Task<(int Kills, bool HasOwnTeamPoints, bool HasOtherTeamPoints)> Kill(Fighter victim)
        {
            killer.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(killer.Id, victim.Id, FullHealth));
            var death = await killer.Receive(KX_USER_DEAD_NOTICE);
            death.Skip(BytesBeforeKills);
            death.Read(out int kills);
            return (kills, rules.ScoreOf(own.Team) > 0, rules.ScoreOf(own.Team.OtherTeam()) > 0);
        }

        // Takes the last match and not the first, because the killer is the first in the array and
        // belongs to that team too. The victim does die, as the notice shows, but neither the
        // kills nor a team's points rise.
        Assert.Equal((0, false, false), await Kill(fighters.Last(f => f.Team == own.Team)));
        // The same shot at an enemy counts once, and only for the killer's team. This shows that
        // the zeros above weren't caused by a score that doesn't work.
        Assert.Equal((1, true, false), await Kill(fighters.Last(f => f.Team != own.Team)));
    }

    [Fact]
    public async Task Players_can_not_act_for_others()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var stranger = await Enter("smith");
        var room = await StartMatch(Team, one, two);
        await StopTime();
        // This client has its own connection and hasn't entered any match. What it sends comes
        // from another address than the messages of the real players.
        using var outside = new RawMatchClient(OwnAddress.First, Server.Lobbies[0].Matches.Port);
        // Writes the request by hand, so that the id, the room and the account needn't belong
        // together. The tests below change one of them at a time.
        void Claim(ushort id, int roomNumber, long account) => outside.Send(NG_ENTER_REQ, p =>
        {
            const int reconnectFlag = 0;
            p.Write(id);
            p.Write(roomNumber);
            p.Write(reconnectFlag);
            p.Write(account);
        });

        // Refused with a wrong account, for another room, and for a player who is in no match.
        var roomNumber = NumberForMatch(room);
        // The first claim combines a player's id with somebody else's account, the second has the
        // wrong room, and the third is consistent except that its player isn't in the match.
        Claim(two.Id, roomNumber, one.Account.Number);
        Claim(two.Id, roomNumber + 1, two.Account.Number);
        Claim(stranger.Id, roomNumber, stranger.Account.Number);
        // A client that hasn't been let in gets no answer to an ordinary question either, even if
        // it uses the id of a real player.
        outside.Send(NG_PLAY_LATENCY_REQ, p => p.Write(two.Id));
        Assert.Empty(outside.TakeAll());

        // Even with the right data, nobody takes the place of a player who is there. A client that has lost its
        // connection can return from a new address.
        await AskClock(two);
        Claim(two.Id, roomNumber, two.Account.Number);
        await AskClock(two);
        Assert.Empty(outside.TakeAll());
        // After six seconds without a message from the player, the same claim as before is
        // accepted.
        SkipTime(6);
        Claim(two.Id, roomNumber, two.Account.Number);
        await outside.Receive(NG_ENTER_ACK);
        // The other connection holds the place now. The player has to enter again, or the rest of
        // the test would wait for messages that go elsewhere.
        await two.EnterMatch(room);

        // A player can't act for others, or move to a place that doesn't exist.
        two.Match.TakeAll();
        one.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, two.Id, Place, 0f, 0f, 0f, 0f);
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(two.Id, one.Id, FullHealth));
        one.SendToMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, two.Id);
        one.SendToMatch(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ALLAROUND_PACKET_ID.Ladder, two.Id, true);
        // The id is the sender's own here, so only the position can be the reason to refuse it.
        // NaN is neither below a minimum nor above a maximum, so a check that only looks for
        // values beyond its limits would miss it.
        one.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, one.Id, new Vector3(float.NaN, 0, 0), 0f, 0f, 0f, 0f);
        // The answer comes after the server has handled the five messages. Anything that it passed
        // on to the other player would have been sent by then.
        await AskClock(one);
        Assert.Empty(two.Match.TakeAll());

        // Nobody can heal others with a shot, or shoot while dead.
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, -50));
        // Negative damage is treated as a miss: the echo says -1, not 150, and the shot isn't
        // silently dropped.
        Assert.Equal(NoHit, await ReceiveHit(two, one.Id, two.Id));
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, FullHealth));
        await two.Receive(KX_USER_DEAD_NOTICE);
        two.Match.TakeAll();
        two.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(two.Id, one.Id, FullHealth));
        // The dead player's own messages are the ones to wait for here, since the server handles
        // them in order.
        await AskClock(two);
        Assert.Empty(two.Match.TakeAll());

        // Only the host tells new players the state of the match.
        const int redWins = 1, blueWins = 1;
        // The first player created the match and is its host. This sender isn't, so the message
        // must not be passed on.
        two.SendToMatch(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ALLAROUND_PACKET_ID.TEAMWIN_DATA_FOR_NEWUSER,
            stranger.Id, redWins, blueWins);
        await AskClock(two);
        Assert.Empty(two.Match.TakeAll());
    }

    [Fact]
    public async Task A_shot_that_the_network_delivers_twice_hits_once()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        await StartMatch(Solo, one, two);
        await StopTime();
        const int damage = 30;
        // Expects 70, 40 and 10 after the three pairs of shots. The next value would be -20, so
        // the loop ends while the target is still alive.
        for (var left = FullHealth - damage; left > 0; left -= damage)
        {
            one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, damage));
            one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, damage));
            Assert.Equal(left, await ReceiveHit(two, one.Id, two.Id));
            // Both copies have to be handled before the time moves. A copy handled half a second
            // later would count as a new shot.
            await AskClock(one);
            // A player who stands still can hit the same place again.
            SkipTime(0.5);
        }
    }

    /// <summary>Otherwise the host would play alone.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_match_ends_if_the_opponents_have_left_while_it_was_loading(bool isHostReady)
    {
        var host = await Enter("neo");
        var enemy = await Enter("trinity");
        var room = await BeginLoading(Team, map: null, [host, enemy]);
        if (isHostReady)
            await host.LoadMatch(room);

        await enemy.Send(KX_EXITGAME_REQ);
        // The server handles a client's requests in order. This answer therefore shows that it has
        // finished with the exit, and the host loads the match clearly before or clearly after it.
        await enemy.Ask(KX_CHECKBALANCE_REQ, KX_CHECKBALANCE_ACK);
        if (!isHostReady)
            await host.LoadMatch(room);

        // The match starts in both cases, although nobody is left to play against, and ends within
        // five seconds. A host who is already loading is thus led out in the usual way.
        await host.Receive(KX_GAMESTART_NOTICE);
        await Pass(Pause, host.Receive(KX_GAMEEND_ACK));
    }

    /// <summary>Otherwise players with a slow computer would miss the quiet beginning of a survival match.</summary>
    [Fact]
    public async Task A_match_waits_for_the_first_player_who_has_loaded_it_but_not_for_the_others()
    {
        var host = await Enter("neo");
        var enemy = await Enter("trinity");
        // The clock stops before the loading begins, so that the 90 seconds below are the whole
        // waiting time.
        await StopTime();
        var room = await BeginLoading(Team, map: null, [host, enemy]);
        SkipTime(90);
        // After a turn, even an empty one, the loop runs all timers that are due.
        await OnLoop(() => { });
        // Ninety seconds have passed, but nobody has loaded the match, so it still hasn't begun.
        await OnLoop(() => Assert.False(Server.FindPlayer(host.Account)!.Seat!.Room.Match!.IsRunning));
        await host.LoadMatch(room);
        // The enemy hasn't loaded the match and doesn't do so in this test. A start within a
        // second shows that one loaded player is enough.
        await Pass(1, host.Receive(KX_GAMESTART_NOTICE));
    }

    [Fact]
    public async Task A_friend_in_the_lobby_waits_a_minute_at_most_for_players_who_are_loading()
    {
        Guest[] loading = [await Enter("neo"), await Enter("trinity")];
        var friend = await Enter("smith");
        await StopTime();
        var room = await BeginLoading(Team, map: null, loading);
        // Neither of the two players has loaded the match. The minute alone has to open the room
        // to the friend.
        SkipTime(60);
        await OnLoop(() => { });
        Assert.Equal(0, await JoinRoom(friend, room));
    }

    [Fact]
    public async Task A_player_removed_while_the_match_loads_can_play_the_next_one()
    {
        Guest[] guests = [await Enter("neo"), await Enter("trinity"), await Enter("smith")];
        var removed = guests[2];
        await BeginLoading(Team, null, guests);
        await guests[0].Send(KX_FORCEDLEAVEROOM_REQ, removed.Id);
        // The answer shows that the server has handled the removal. The removed player's question
        // below would otherwise be answered as if nothing had happened.
        await guests[0].Ask(KX_CHECKBALANCE_REQ, KX_CHECKBALANCE_ACK);
        // The client loads the map, hears of it, and loads the lobby.
        await removed.Ask(KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ, KX_FORCEDLEAVEROOM_ACK);
        await removed.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, true);
        // The removed player joins another host's room and plays there. This would fail if the
        // server still counted the player as a member of the old match.
        await StartMatch(Team, await Enter("morpheus"), removed);
    }

    [Fact]
    public async Task Chat_and_invitations_do_not_disconnect_a_player_who_is_loading()
    {
        Guest[] guests = [await Enter("neo"), await Enter("trinity")];
        var loading = guests[1];
        await BeginLoading(Team, null, guests);
        var (sender, receiver) = (Server.FindPlayer(guests[0].Account)!, Server.FindPlayer(loading.Account)!);
        // The player isn't told about these whispers while loading. They arrive only after the
        // client's next question, which also shows that the connection has survived.
        await Flood(() => ChatArea.Whisper(sender, receiver, "Where are you?"));
        await loading.Ask(KX_PLATFORM_INGAME_POSSIBLE_CHECK_REQ, KX_MESSENGER_EX_WHISPER_ACK);

        // Invitations to a clan wait until the player has left the match and the lobby is loaded.
        var community = Server.Community;
        Clan? clan = null;
        // The clan is created on the server's loop, and the variable carries it out to the next
        // calls.
        await OnLoop(() => clan = community.Clans.Create(sender.Account, "Zion", Server.Loop.Now));
        await Flood(() => community.Clans.Invite(clan!, sender.Account, receiver));
        await loading.Send(KX_EXITGAME_REQ, false);
        await loading.Ask(KX_CHECKBALANCE_REQ, KX_CHECKBALANCE_ACK);
        // The player has left the match here, but hasn't loaded the lobby yet. Messages have to
        // wait in this gap as well.
        await Flood(() => MemberArea.SendInvitation(sender, receiver, "Come back"));
        await OnLoop(() => community.Friendships.SendRequest(sender.Account, receiver.Account));
        // Asking for this list tells the server that the lobby is loaded. The waiting clan
        // invitation and friend request are then delivered.
        await loading.Ask(KX_USERLISTINCHANNEL_REQ, KX_CLAN_INVITE_ACK, Channel, true);
        await loading.Receive(KX_MESSENGER_EX_ACCEPT_FRIEND_REQ);

        // Sends 6000 messages within one turn of the loop, so the server can't handle anything
        // from the receiver in between.
        Task Flood(Action send) => OnLoop(() =>
        {
            for (var i = 0; i < 6000; i++)
                send();
        });
    }

    [Fact]
    public async Task Several_matches_run_in_parallel()
    {
        var guests = new List<Guest>();
        foreach (var name in new[] { "neo", "trinity", "morpheus", "smith" })
            guests.Add(await Enter(name));

        await StartMatch(Solo, guests[0], guests[1]);
        await StartMatch(Team, guests[2], guests[3]);
        await StopTime();
        // Removes the messages from the start of the match, so that the last check only concerns
        // the shot.
        guests[3].Match.TakeAll();
        guests[0].SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(guests[0].Id, guests[3].Id, FullHealth));
        // A player who isn't there can't be hit.
        Assert.Equal(NoHit, await ReceiveHit(guests[1], guests[0].Id, guests[3].Id));
        Assert.Empty(guests[3].Match.TakeAll());
    }

    /// <summary>
    /// A request for the primary weapon may arrive again after the player has changed to the knife.
    /// The test runs with a key press and with picking up a weapon, which both put the player back
    /// on the primary slot.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_late_copy_of_a_request_does_not_change_the_weapon_back(bool isPickUp)
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        // Picking up weapons needs this perk. It is given in both cases, before the match starts.
        await OnLoop(() => Server.Transactions.Give(one.Account, Goods.Timed((int)Perk.WeaponPickUp, 7)));
        await StartMatch(Team, one, two);
        await StopTime();
        Request();
        Press(KeyEvent.Weapon3);
        // Without this wait, the time could move before the server has handled the first two
        // requests, and they would seem newer than they are.
        await AskClock(one);
        SkipTime(0.6);
        // The same request comes 0.6 seconds after the change to the knife and is ignored.
        // Repeated after 1.2 seconds, it counts.
        Request();
        await AssertSlot(MatchSlot.Melee);

        // Later, it is a new request.
        SkipTime(0.6);
        Request();
        await AssertSlot(MatchSlot.Primary);

        // Some players really change their weapons that fast.
        await OnLoop(() => Server.Transactions.Give(one.Account, Goods.Timed((int)Perk.QuickDraw, 7)));
        Press(KeyEvent.Weapon3);
        await AssertSlot(MatchSlot.Melee);
        SkipTime(0.5);
        Request();
        await AssertSlot(MatchSlot.Primary);

        void Request()
        {
            if (isPickUp)
                TakeWeapon();
            else
                Press(KeyEvent.Weapon1);
        }

        void TakeWeapon() => one.SendToMatch(
            NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ALLAROUND_PACKET_ID.PickUp, one.Id, two.Id, "M4A1");

        void Press(KeyEvent key)
        {
            const bool isDown = true, exceptMine = false;
            one.SendToMatch(NG_GAME_PROTOCOL_INPUT_REQ, one.Id, (int)key, isDown, exceptMine);
        }

        async Task AssertSlot(int slot)
        {
            // First makes sure that the key press has been handled, then reads the slot on the
            // loop, where nothing else changes it at that moment.
            await AskClock(one);
            await OnLoop(() =>
                Assert.Equal(slot, Server.FindPlayer(one.Account)!.Seat!.Fighter!.Life.WeaponSlot));
        }
    }

    /// <summary>Nobody can change between two grenades and back in less than half a second.</summary>
    [Theory]
    [InlineData(EGameModeType.MODETYPE_TEAMSLAYER, KeyEvent.Weapon4, KeyEvent.Weapon5)]
    [InlineData(EGameModeType.MODETYPE_EVENT, KeyEvent.Weapon1, KeyEvent.Weapon2)]
    public async Task Grenades_can_be_changed_back_sooner_than_guns(
        EGameModeType mode, KeyEvent grenade, KeyEvent otherGrenade)
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        await StartMatch((byte)mode, one, two);
        await StopTime();
        await Press(grenade);
        await Press(otherGrenade);
        SkipTime(0.4);
        // Returning to the first grenade after 0.4 seconds is ignored, and the player keeps the
        // other one. After 0.4 + 0.12 = 0.52 seconds it works, so the limit lies between these
        // times. For guns, 0.6 seconds are still too soon.
        Assert.Equal(otherGrenade, await Press(grenade));
        SkipTime(0.12);
        Assert.Equal(grenade, await Press(grenade));

        // Returns the key of the weapon that the player then holds.
        async Task<KeyEvent> Press(KeyEvent key)
        {
            const bool isDown = true, exceptMine = false;
            one.SendToMatch(NG_GAME_PROTOCOL_INPUT_REQ, one.Id, (int)key, isDown, exceptMine);
            await AskClock(one);
            var slot = 0;
            await OnLoop(() => slot = Server.FindPlayer(one.Account)!.Seat!.Fighter!.Life.WeaponSlot);
            // Slots count from 0 and the weapon keys have consecutive values, so slot 3 becomes
            // Weapon4.
            return KeyEvent.Weapon1 + slot;
        }
    }

    [Fact]
    public async Task A_late_joiner_sees_a_weapon_that_was_taken_from_a_dead_player()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var late = await Enter("morpheus");
        await OnLoop(() => Server.Transactions.Give(one.Account, Goods.Timed((int)Perk.WeaponPickUp, 7)));
        var room = await StartMatch(Team, one, two);
        one.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, one.Id, Place, 0f, 0f, 0f, 0f);
        one.SendToMatch(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ALLAROUND_PACKET_ID.PickUp, one.Id, two.Id, "M4A1");
        // The server has to know about the weapon before the late joiner arrives. Otherwise the
        // client could hear of it as ordinary news instead of as part of the state.
        await AskClock(one);

        Assert.Equal(0, await JoinRoom(late, room));
        await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        await late.LoadMatch(room);
        byte kind = 0;
        ushort taker = 0;
        var weapon = "";
        // Many kinds of messages share this number, so the loop reads on until it finds the right
        // kind. What it reads from the others has no meaning and is overwritten by the next
        // message.
        while (kind != (byte)ALLAROUND_PACKET_ID.PickUp)
        {
            var message = await late.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK);
            message.Read(out kind);
            message.Read(out taker);
            message.Read(out ushort _); // nobody
            message.Read(out weapon);
        }

        Assert.Equal((one.Id, "M4A1"), (taker, weapon));
    }

    [Fact]
    public async Task A_late_joiner_receives_the_state_of_the_match_and_the_others_hear_of_them()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var late = await Enter("morpheus");
        var room = await StartMatch(Team, one, two);
        one.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, one.Id, Place, 0f, 0f, 0f, 0f);
        const bool isDown = true, exceptMine = false, isCrouched = true, isWalking = true;
        one.SendToMatch(NG_GAME_PROTOCOL_INPUT_REQ, one.Id, (int)KeyEvent.Weapon3, isDown, exceptMine);
        one.SendToMatch(NG_GAME_PROTOCOL_SIT_WALK_REQ, one.Id, isCrouched, isWalking);
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, 30));
        // The shot was sent last. Once its echo is there, the server has also handled the
        // movement, the change of weapon and the posture, which the checks below rely on.
        await ReceiveHit(two, one.Id, two.Id);

        Assert.Equal(0, await JoinRoom(late, room));
        (await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0)).Read(out byte result);
        Assert.Equal(0, result);
        // The players in the match receive the newcomer's data already now, before the newcomer
        // has loaded the map.
        await one.Receive(KX_USERDBINFO_NOTICE);
        await late.LoadMatch(room);
        (await late.Receive(KX_ENDDATALOADING_ACK)).Read(out byte refused);
        (await one.Receive(KX_INTRUSIONUSERSERIAL_NOTICE)).Read(out ushort newcomer);
        Assert.Equal((0, late.Id), (refused, newcomer));

        var state = await late.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK);
        state.Read(out byte kind);
        state.Read(out ushort id);
        state.Read(out float seconds);
        state.Read(out int count);
        Assert.Equal(((byte)ALLAROUND_PACKET_ID.USER_DATA_FOR_NEWUSER, late.Id), (kind, id));
        // A match takes 600 seconds and has only just begun. The newcomer is told the time that
        // remains, not the full length or the time that has passed.
        Assert.True(seconds > 500);
        Assert.True(count > 0);
        const int countersSize = 8;
        var states = new Dictionary<ushort, (int Health, Vector3 Place, int WeaponSlot)>();
        // Each entry has 2 bytes for the id, 4 for the hit points, 12 for the place, 8 that are
        // skipped and 4 for the slot, so 30 in total. The check for 0 remaining bytes after the
        // loop would reveal a wrong size.
        for (; count > 0; count--)
        {
            state.Read(out ushort fighter);
            state.Read(out int health);
            state.Read(out Vector3 place);
            state.Skip(countersSize);
            state.Read(out int slot);
            states[fighter] = (health, place, slot);
        }

        Assert.Equal(0, state.BytesLeft);
        // The first player wasn't hit, has moved to this place and has pressed the third weapon
        // key. Each of these values comes from a message sent before the newcomer joined.
        Assert.Equal((FullHealth, Place, MatchSlot.Melee), states[one.Id]);
        // The posture isn't part of the entries above and arrives in a message of its own.
        var posture = await late.Match.Receive(NG_GAME_PROTOCOL_SIT_WALK_ACK);
        posture.Read(out ushort poser);
        posture.Read(out bool crouches);
        posture.Read(out bool walks);
        Assert.Equal((one.Id, isCrouched, isWalking), (poser, crouches, walks));
    }

    [Fact]
    public async Task Those_who_wait_in_the_room_see_that_somebody_joins_the_running_match()
    {
        var room = await StartMatch(Team, await Enter("neo"), await Enter("trinity"));
        var late = await Enter("morpheus");
        var witness = await Enter("tank");
        Assert.Equal(0, await JoinRoom(late, room));
        // The witness joins the room but doesn't ask to enter the match, and so stays behind with
        // the room's list of members.
        Assert.Equal(0, await JoinRoom(witness, room));

        await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        Assert.Equal(StatusType.Loading, await ReceiveStatus());
        await late.LoadMatch(room);
        Assert.Equal(StatusType.Ingame, await ReceiveStatus());

        async Task<StatusType> ReceiveStatus()
        {
            // Each call takes the next notice, so Loading has to be reported before Ingame. Single
            // fails if the newcomer is missing from the list or is in it twice.
            var states = await witness.Receive(KX_ALLUSERSTATE_NOTICE);
            states.Read(out byte count);
            return (StatusType)states.ReadMembers(count).Single(member => member.Id == late.Id).Value;
        }
    }

    [Fact]
    public async Task A_late_joiner_receives_the_state_again_after_a_death_at_the_same_time()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var late = await Enter("morpheus");
        var room = await StartMatch(Team, one, two);
        await JoinRoom(late, room);
        await late.Ask(KX_INTRUSIONMODE_REQ, KX_INTRUSIONMODE_ACK, (ushort)0, (byte)0);
        await late.LoadMatch(room);
        await late.Receive(KX_ENDDATALOADING_ACK);
        await late.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK);
        await StopTime();
        // The last regular repetition comes after 4 seconds.
        SkipTime(3.9);
        // The timers that are due after 3.9 seconds run here, before the shot. Only the last
        // repetition is then still to come.
        await OnLoop(() => { });
        one.SendToMatch(NG_GAME_PROTOCOL_FIRE_REQ, Shot(one.Id, two.Id, FullHealth));
        await ReceiveHit(late, one.Id, two.Id);
        // It is now 4.1 seconds, past the time of the last repetition, but only 0.2 seconds after
        // the death.
        SkipTime(0.2);
        await OnLoop(() => { });
        // The answer shows that what the server sent before has arrived. TakeAll then removes it,
        // so the state received below must be one that was sent later.
        await late.Match.Ask(NG_PLAY_LATENCY_REQ, NG_PLAY_LATENCY_ACK, p => p.Write(late.Id));
        late.Match.TakeAll();
        await Pass(1, late.Match.Receive(NG_GAME_PROTOCOL_ALL_AROUND_ACK));
    }

    [Fact]
    public async Task Players_leave_a_match_and_the_room_stays_open()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        var three = await Enter("tank");
        var room = await StartMatch(Team, one, two, three);
        // Empties the host's messages, so that the later check only finds those that were sent
        // after leaving.
        await one.ReceiveAll();

        // The host leaves. The client also sends ten numbers that the server doesn't use.
        var unusedNumbers = Enumerable.Repeat<object>(0, 10).ToArray();
        // A client leaves in two steps: it tells the match server, then the lobby server. The
        // others hear of both, each over the same connection as the request.
        one.SendToMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, one.Id);
        (await two.Match.Receive(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK)).Read(out ushort gone);
        await one.Send(KX_EXITGAME_REQ, false, unusedNumbers);
        (await two.Receive(KX_LEAVEROOM_NOTICE)).Read(out ushort left);
        (await two.Receive(KX_CHANGEORDER_NOTICE)).Read(out ushort host);
        // The same player is gone from the match and from the room, and the next one has become
        // the host.
        Assert.Equal((one.Id, one.Id, two.Id), (gone, left, host));

        // The client would lose unrequested messages on its way to the lobby.
        Assert.Empty(await one.ReceiveAll());
        await one.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, Channel, true);
        var list = await one.Ask(KX_ROOMLIST_REQ, KX_ROOMLIST_ACK);
        list.Read(out ushort _);
        var listed = list.ReadRoom();
        // The room keeps its number and is still listed as playing, since two players remain.
        Assert.Equal((room, (byte)GameRoom_Status.GAMINGROOM_STATUS), (listed.room_id, listed.room_status));

        // There is nobody left to play against.
        await two.Send(KX_EXITGAME_REQ, false);
        await three.Receive(KX_GAMEEND_ACK);
        // The last player leaves the room, which closes it. The first player has loaded the lobby
        // by now and hears about it there.
        await three.Send(KX_EXITGAME_REQ, false);
        (await one.Receive(KX_DELETEROOM_NOTICE)).Read(out ushort closed);
        Assert.Equal(room, closed);
    }

    [Fact]
    public async Task Damaged_datagrams_change_nothing()
    {
        var one = await Enter("neo");
        var two = await Enter("trinity");
        await StartMatch(Team, one, two);
        // The damaged messages go out over the first player's own connection, so the server sees
        // them as coming from somebody who is in the match.
        Fuzzer.FuzzMatch(one.Match, one.Id, 20_000);

        // A movement is also sent back to the player who moves. Some of the messages sent now are still dropped, so
        // the other player tries again and again.
        const int maxTries = 200;
        var isHeard = false;
        for (var i = 0; i < maxTries && !isHeard; i++)
        {
            two.SendToMatch(NG_GAME_PROTOCOL_MOVE_REQ, two.Id, Place, 0f, 0f, 0f, 0f);
            foreach (var packet in two.Match.TakeAll().Where(p => p.CommandID == (ushort)NG_GAME_PROTOCOL_MOVE_ACK))
            {
                packet.Read(out ushort mover);
                // Remembers a success across the remaining packets of this try. Movements of the
                // other player may be among them and must not reset it.
                isHeard |= mover == two.Id;
            }
        }

        // The server still handles and forwards the movement of a player who had nothing to do
        // with the damaged messages, so the match goes on.
        Assert.True(isHeard);
        Assert.Empty(Errors);
    }
}
