namespace Ironveil.Tests;

/// <summary>Two teams that play rounds.</summary>
public class TeamMatchTests() : ServerMatchFixture(EGameModeType.MODETYPE_TEAM)
{
    [Fact]
    public void Slots_determine_team_and_spawn_point()
    {
        Assert.Equal([Own], Match.TeamInfo[eTEAMFLAG.REDTEAM]);
        Assert.Equal([Other], Match.TeamInfo[eTEAMFLAG.BLUETEAM]);
        Assert.Same(Match.RedTeamSpawnPosition[1], Own.StartPosition);
        Assert.Same(Match.BlueTeamSpawnPosition[1], Other.StartPosition);
        Assert.True(Match.IsCaptain && Own.PlayData.IsCaptain);
        Assert.Equal(Own, Network_Ingame.MyCharacter);
    }

    [Fact]
    public void Between_rounds_nobody_moves_or_is_hurt()
    {
        Start();
        Player.Press(Key.W);
        Host.Run(0.5);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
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
        Own.Status.Damage(50);
        Assert.Equal((2, 50), (Match.CurrentRound, Own.Status.Current.HP));
        Assert.NotEqual(place, Own.Transform.Position);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Kill_win_and_team_kill_counts_of_the_server_are_ignored()
    {
        Start();
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "TERN", false, 7);
        Assert.Equal(7, Own.PlayData.KillCount);
        Other.PlayData.TeamFlag = eTEAMFLAG.REDTEAM;
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "TERN", false, 8);
        Assert.Equal((7, 2), (Own.PlayData.KillCount, Other.PlayData.DeadCount));
    }

    [Theory]
    [InlineData(eTEAMFLAG.BLUETEAM, true)]
    [InlineData(eTEAMFLAG.REDTEAM, false)]
    public void Only_killed_enemies_count_for_a_streak(eTEAMFLAG team, bool isAnnounced)
    {
        Start();
        Other.PlayData.TeamFlag = team;
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "M67", false, 1);
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "M67", false, 2);
        Assert.Equal(isAnnounced, InGameUI.instance!.killCall.Active);
    }

    [Fact]
    public void Hitting_an_enemy_that_another_player_kills_gives_an_assist()
    {
        Start();
        Other.NormalDamage(60, default, Own);
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OtherId, OtherId, "M67", false, 0);
        Assert.Equal("1", InGameUI.instance!.scoreUI.table.scoreItems.First(r => r.user == Own).uiAssist!.Value);

        SendFromLobby(KX_USER_REVIVE_NOTICE, (byte)1, OtherId, 0, (byte)0);
        Host.Run(0.2);
        Other.NormalDamage(0, default, Own);
        SendFromMatch(NG_GAME_PROTOCOL_KILL_INFO_ACK, OwnId, OtherId, "TERN", false, 1);
        Assert.Equal(1, Own.PlayData.AssistCount);
    }

    /// <summary>The host tells a late joiner the state of the match.</summary>
    [Fact]
    public void The_state_of_the_match_is_only_sent_to_the_late_joiner()
    {
        Start();
        object[] Entry(ushort id, int hp, int kills) => [id, hp, 1f, 0.01f, 2f, kills, 3, 0];
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)1, OtherId, 100f, 1, Entry(OtherId, 100, 9));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)2, OtherId, 2, 3);
        Assert.Equal((0, 1), (Other.PlayData.KillCount, Match.CurrentRound));

        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)1, OwnId, 100f, 2,
            Entry(OtherId, 0, 9), Entry(99, 100, 1));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)2, OwnId, 2, 3);
        Assert.Equal((9, 3, true), (Other.PlayData.KillCount, Other.PlayData.DeadCount, Other.m_isRevive));
        Assert.Equal((6, 2), (Match.CurrentRound, Match.TeamPlayInfo![eTEAMFLAG.BLUETEAM]));
    }

    [Fact]
    public void The_data_of_the_room_s_members_is_updated()
    {
        SendFromLobby(KX_GAMEREADY_NOTICE, OtherId, (byte)4);
        SendFromLobby(KX_CHANGEORDER_NOTICE, OtherId, true);
        SendFromLobby(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, 1u, OtherId, (byte)5);
        var member = Room.room_userdata[OtherId];
        AssertParts.Equal((4, true, true, 5), (member.ready, member.captain, member.team_viproom, member.pos));
        Assert.False(Room.room_userdata[OwnId].captain);
        SendFromLobby(KX_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, 2u, OtherId, (byte)1, OtherId, (byte)3);
        Assert.Equal(5, Room.room_userdata[OtherId].pos);

        // Six name colours are more than a record can hold.
        (uint, int)[] colours = [.. Enumerable.Range(0, 6).Select(i => ((uint)i, i))];
        var late = new NewMember(20, "Late", Slot: 4) { Country = 5, RainbowType = 2, Rainbow = colours[..1] };
        SendFromLobby(KX_ENTERROOM_NOTICE, (late with { Rainbow = colours }).FieldsInMatch);
        Assert.False(Room.room_userdata.ContainsKey(20));
        SendFromLobby(KX_ENTERROOM_NOTICE, late.FieldsInMatch);
        AssertParts.Equal(("Late", 5, 2, 1), (Room.room_userdata[20].nickname, Room.room_userdata[20].nCode,
            Room.room_userdata[20].rainbow_type, Room.room_userdata[20].rainbow_count));
        SendFromLobby(KX_LEAVEROOM_NOTICE, (ushort)20);
        Assert.False(Room.room_userdata.ContainsKey(20));
        Assert.Empty(Errors);
    }
}
