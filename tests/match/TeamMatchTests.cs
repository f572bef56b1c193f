/*
 * Plays a local player in the red team against one opponent in the blue team, in a mode with
 * rounds, while the test speaks for both servers. The inherited constructor loads room and map.
 * Tests that need a running match call Start first, which also discards what the client has sent
 * until then. Server messages go straight into the client's receive methods, and Host.Run or Play
 * advances the frames in which it acts on them. The assertions then read the client's state: team
 * scores, player data, hit points and the room's records.
 */
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>Two teams that play rounds.</summary>
public class TeamMatchTests() : ServerMatchFixture(EGameModeType.MODETYPE_TEAM)
{
    /// <summary>
    /// Reports a kill through the match server, whereas SendDeath uses the lobby server's notice.
    /// killsOfKiller is the killer's new total, not an increment.
    /// </summary>
    static void SendKill(ushort killer, ushort victim, string weapon, int killsOfKiller)
    {
        const bool isHeadshot = false;
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, killer, victim, weapon, isHeadshot, killsOfKiller);
    }

    [Fact]
    public void Slots_determine_team_and_spawn_point()
    {
        Assert.Equal([Own], Match.TeamInfo[eTEAMFLAG.REDTEAM]);
        Assert.Equal([Other], Match.TeamInfo[eTEAMFLAG.BLUETEAM]);
        // The players have the slots 2 and 3. Slots alternate between the teams, so each is the second of its team.
        Assert.Same(Match.RedTeamSpawnPosition[1], Own.StartPosition);
        Assert.Same(Match.BlueTeamSpawnPosition[1], Other.StartPosition);
        Assert.True(Match.IsCaptain && Own.PlayData.IsCaptain);
        Assert.Equal(Own, Network_Ingame.MyCharacter);
    }

    /// <summary>
    /// The local player's slot 2 belongs to the red team, so the red briefing is expected.
    /// </summary>
    [Fact]
    public void The_team_is_told_its_mission()
    {
        Match.GameStart();
        Assert.Equal("destroy_red_brief", SpokenOrder);
    }

    [Fact]
    public void Between_rounds_nobody_moves_or_is_hurt()
    {
        Start();
        Player.Press(Key.W);
        Host.Run(0.5);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        // Taken after the end of the round with W still held, so any movement in the next half
        // second would show up as a difference.
        var place = Own.Transform.Position;
        Host.Run(0.5);
        Own.Status.Damage(50);
        Assert.Equal((place, 100), (Own.Transform.Position, Own.Status.Current.HP));
        Assert.False(InGameSend.ReadyToSend);
        AssertParts.Equal((1, 0, 0, 1),
            (Own.PlayData.RoundWin, Own.PlayData.RoundLose, Other.PlayData.RoundWin, Other.PlayData.RoundLose));
        Assert.Equal((1, 0), (Match.TeamPlayInfo![eTEAMFLAG.REDTEAM], Match.TeamPlayInfo[eTEAMFLAG.BLUETEAM]));

        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Host.Run(0.5);
        // The same damage now takes effect, 100 - 50 = 50, which shows that it was the pause
        // between rounds that blocked it before.
        Own.Status.Damage(50);
        Assert.Equal((2, 50), (Match.CurrentRound, Own.Status.Current.HP));
        Assert.NotEqual(place, Own.Transform.Position);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_round_without_a_winner_changes_no_score()
    {
        Start();
        // INDIVIDUAL is neither of the two teams, so naming it as the winner gives nobody a win or
        // a loss.
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.INDIVIDUAL);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Assert.All(Match.TeamPlayInfo!.Values, wins => Assert.Equal(0, wins));
        Assert.Equal((0, 0), (Own.PlayData.RoundWin, Own.PlayData.RoundLose));
        Assert.True(InGameSend.ReadyToSend);
    }

    [Fact]
    public void The_server_s_number_of_kills_counts_unless_the_victim_was_a_team_mate()
    {
        Start();
        // A single kill reported with a total of 7 gives 7, so the client adopts the number
        // instead of counting by itself.
        SendKill(OwnId, OtherId, "TERN", killsOfKiller: 7);
        Assert.Equal(7, Own.PlayData.KillCount);
        Other.PlayData.TeamFlag = eTEAMFLAG.REDTEAM;
        // The victim is now in the killer's team. The total of 8 is ignored and 7 stays, but the
        // victim's death still counts as their second.
        SendKill(OwnId, OtherId, "TERN", killsOfKiller: 8);
        Assert.Equal((7, 2), (Own.PlayData.KillCount, Other.PlayData.DeadCount));
    }

    [Theory]
    [InlineData(eTEAMFLAG.BLUETEAM, true)]
    [InlineData(eTEAMFLAG.REDTEAM, false)]
    public void Only_killed_enemies_count_for_a_streak(eTEAMFLAG team, bool isAnnounced)
    {
        Start();
        Other.PlayData.TeamFlag = team;
        // Two kills in a row are enough for the announcement. If the victim is in the local
        // player's own red team, the same two messages must show nothing.
        SendKill(OwnId, OtherId, "M67", killsOfKiller: 1);
        SendKill(OwnId, OtherId, "M67", killsOfKiller: 2);
        Assert.Equal(isAnnounced, InGameUI.instance!.killCall.Active);
    }

    [Fact]
    public void Hitting_an_enemy_who_then_dies_from_their_own_grenade_gives_an_assist()
    {
        Start();
        // The number is not the damage, but the hit points that are left.
        Other.NormalDamage(60, default, Own);
        // The victim is named as their own killer, so the local player, whose hit left them with
        // 60 of 100 hit points, gets the assist.
        SendKill(OtherId, OtherId, "M67", killsOfKiller: 0);
        Assert.Equal("1", InGameUI.instance!.scoreUI.table.scoreItems.First(r => r.user == Own).uiAssist!.Value);

        // Players don't assist their own kills.
        SendRevival(OtherId);
        Host.Run(0.2);
        // This hit comes from the player who also gets the kill, so the count must stay at the 1
        // from the first death.
        Other.NormalDamage(0, default, Own);
        SendKill(OwnId, OtherId, "TERN", killsOfKiller: 1);
        Assert.Equal(1, Own.PlayData.AssistCount);
    }

    /// <summary>The host tells a late joiner the state of the match.</summary>
    [Fact]
    public void The_state_of_the_match_is_only_sent_to_the_late_joiner()
    {
        Start();
        const ushort stranger = 99;
        const int kills = 9, deaths = 3, blueWins = 2, redWins = 3;
        static object[] Player(ushort id, int health)
        {
            const int weapon = 0;
            var position = new System.Numerics.Vector3(1, 0.01f, 2);
            return [id, health, position, kills, deaths, weapon];
        }

        // The state takes two messages. Both carry the receiver's id, by which the client can tell
        // whether they are meant for it.
        void SendState(ushort receiver, params object[][] players)
        {
            const float secondsLeft = 100;
            SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)USER_DATA_FOR_NEWUSER, receiver, secondsLeft,
                players.Length, players);
            SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)TEAMWIN_DATA_FOR_NEWUSER, receiver, blueWins, redWins);
        }

        // Addressed to the other player, so neither the 9 kills nor the 2 + 3 won rounds may leave
        // a trace here.
        SendState(OtherId, Player(OtherId, health: 100));
        Assert.Equal((0, 1), (Other.PlayData.KillCount, Match.CurrentRound));

        // Health 0 marks a player as dead. The stranger isn't in the room, and their record must
        // not keep the rest from being applied. With 2 + 3 rounds finished, the current one is the
        // sixth.
        SendState(OwnId, Player(OtherId, health: 0), Player(stranger, health: 100));
        Assert.Equal((kills, deaths, true), (Other.PlayData.KillCount, Other.PlayData.DeadCount, Other.HasDied));
        Assert.Equal((blueWins + redWins + 1, blueWins),
            (Match.CurrentRound, Match.TeamPlayInfo![eTEAMFLAG.BLUETEAM]));
    }

    /// <summary>The server says the state a few times, so it may be older than what the client knows.</summary>
    [Fact]
    public void The_state_of_the_match_changes_nothing_when_it_is_said_again()
    {
        Start();
        const float yaw = 0, sideways = 0, forward = 1, pitch = 0;
        var place = new System.Numerics.Vector3(3, 0.01f, 2);
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, place, yaw, sideways, forward, pitch);
        Host.Run(0.3);
        var displayedPlace = Other.Transform.Position;
        // One unit short of the reported place, z = 1 instead of 2, like a state that was put
        // together before the move.
        var oldPlace = place - System.Numerics.Vector3.UnitZ;
        SendState(health: 100, oldPlace);
        Assert.Equal(displayedPlace, Other.Transform.Position);

        // The local player has only helped to kill this one.
        const ushort killer = 99;
        const int left = 54;
        SendFromMatch(NG_GAME_PROTOCOL_DAMAGE_ACK, OwnId, OtherId, left, "TERN");
        SendDeath(killer, OtherId, killsOfKiller: 1);
        Host.Run(0.1);
        // The death is already known, so it must not be counted again: the assist stays at 1.
        SendState(health: 0, oldPlace);
        // This state is older still, from between the hit and the death. Its 54 hit points must
        // not bring the player back to life.
        SendState(left, oldPlace);
        Assert.Equal((true, 0, 1), (Other.HasDied, Other.Status.Current.HP, Own.Status.Profile.Assist));
        // Nobody bumps into a dead player.
        Assert.False(Other.m_controller!.Enabled);

        SendRevival(OtherId);
        Host.Run(0.2);
        // Now the health of 0 is outdated, because the revival came after the death it describes.
        SendState(health: 0, oldPlace);
        Assert.Equal((false, 100), (Other.HasDied, Other.Status.Current.HP));
    }

    /// <summary>After a stall, several messages are handled in the same frame.</summary>
    [Theory]
    [InlineData(OwnId)]
    [InlineData(OtherId)]
    public void A_death_counts_if_it_arrives_together_with_the_respawn_before_it(ushort victim)
    {
        Start();
        var character = InGameReceive.Find(victim)!;
        const ushort killer = 99;
        SendDeath(killer, victim, killsOfKiller: 1);
        Host.Run(0.1);
        // No frame runs between this message and the next, so the second death arrives before the
        // client has had a step to finish the respawn. It must not be dropped as a repeat of the
        // first.
        SendRevival(victim);
        SendDeath(killer, victim, killsOfKiller: 2);
        Host.Run(0.2);
        Assert.Equal((true, 0), (character.HasDied, character.Status.Current.HP));
        Assert.Contains(character.Renderers, renderer => renderer.Enabled);

        SendRevival(victim);
        Host.Run(0.2);
        Assert.Equal((false, 100), (character.HasDied, character.Status.Current.HP));
    }

    /// <summary>The server may handle a request to crouch only after the respawn, and the answer may be late too.</summary>
    [Fact]
    public void After_a_respawn_the_server_learns_that_a_player_no_longer_crouches()
    {
        Start();
        Player.Press(Key.C);
        // Play echoes the request to crouch, which Host.Run alone wouldn't do, so the client gets
        // its answer before the death.
        Play(0.5);
        SendDeath(OtherId, OwnId, killsOfKiller: 1);
        Player.Release(Key.C);
        // What is sent while the player is dead isn't looked at. Only a request that arrives after
        // the respawn satisfies the assertion below.
        Play(0.5);
        SendRevival(OwnId);
        const bool isCrouched = false, isWalking = false;
        Assert.Contains(Sent(NG_GAME_PROTOCOL_SIT_WALK_REQ, OwnId, isCrouched, isWalking), Play(0.5));
    }

    /// <summary>
    /// Here the state is the first news of the death, so its place must be taken over exactly, away
    /// from where the character stood.
    /// </summary>
    [Fact]
    public void A_late_joiner_sees_dead_players_where_they_died()
    {
        Start();
        var place = Other.Transform.Position + new System.Numerics.Vector3(3, 0, 2);
        SendState(health: 0, place);
        Assert.Equal((true, place), (Other.HasDied, Other.Transform.Position));
    }

    /// <summary>The state of the match, as late joiners get it.</summary>
    static void SendState(int health, System.Numerics.Vector3 place)
    {
        const float secondsLeft = 100;
        const int count = 1, kills = 0, deaths = 1, weapon = 0;
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)USER_DATA_FOR_NEWUSER, OwnId, secondsLeft, count, OtherId,
            health, place, kills, deaths, weapon);
    }

    [Fact]
    public void The_data_of_the_room_s_members_is_updated()
    {
        const byte status = (byte)StatusType.LoadingEnd, slot = 5;
        const uint onePlayer = 1, twoPlayers = 2;
        const ushort lateId = 20;
        SendFromLobby(KX_GAMEREADY_NOTICE, OtherId, status);
        // The new captain, and the value of their team_viproom.
        SendFromLobby(KX_CHANGEORDER_NOTICE, OtherId, true);
        SendFromLobby(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, onePlayer, OtherId, slot);
        var member = Room.room_userdata[OtherId];
        AssertParts.Equal((status, true, true, slot),
            (member.ready, member.captain, member.team_viproom, member.pos));
        // The notice named only the new captain, so the client has to clear the flag of the other
        // member itself.
        Assert.False(Room.room_userdata[OwnId].captain);

        // A list with the same player twice is ignored.
        SendFromLobby(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, twoPlayers, OtherId, (byte)1, OtherId, (byte)3);
        // Still 5: neither of the two slots in the list was applied.
        Assert.Equal(slot, Room.room_userdata[OtherId].pos);

        // Six name colours are more than a record can hold.
        (uint, int)[] colours = [.. Enumerable.Range(0, 6).Select(i => ((uint)i, i))];
        var late = new NewMember(lateId, "Late", Slot: 4) { Country = 5, RainbowType = 2, Rainbow = colours[..1] };
        // The whole message is dropped, not just the surplus colours, so the player doesn't enter
        // the room. The same player with one colour is accepted afterwards.
        SendFromLobby(KX_ENTERROOM_NOTICE, (late with { Rainbow = colours }).FieldsInMatch);
        Assert.False(Room.room_userdata.ContainsKey(lateId));
        SendFromLobby(KX_ENTERROOM_NOTICE, late.FieldsInMatch);
        var newMember = Room.room_userdata[lateId];
        AssertParts.Equal(("Late", 5, 2, 1),
            (newMember.nickname, newMember.nCode, newMember.rainbow_type, newMember.rainbow_count));
        SendFromLobby(KX_LEAVEROOM_NOTICE, lateId);
        Assert.False(Room.room_userdata.ContainsKey(lateId));
        Assert.Empty(Errors);
    }
}
