namespace Ironveil.Tests;

/// <summary>Players who join a running match or leave it, and changes of the host.</summary>
public class NewcomerTests() : ServerMatchFixture(EGameModeType.MODETYPE_TEAMSLAYER)
{
    const ushort LateId = 9;

    void Announce(ushort id, byte slot)
    {
        Room.room_userdata[id] = Room.room_userdata[OtherId] with { id = id, nickname = "Morpheus", pos = 0 };
        SendFromLobby(KX_INTRUSIONUSERSERIAL_NOTICE, id, slot, 0, (ushort)0);
    }

    [Fact]
    public void A_late_joiner_appears_at_a_spawn_point_and_gets_the_state_from_the_host()
    {
        Start();
        SendFromLobby(KX_CHANGEORDER_NOTICE, OwnId, false);
        Datagrams();
        Announce(LateId, 5);
        var late = InGameReceive.Find(LateId)!;
        Assert.Equal(eTEAMFLAG.BLUETEAM, late.GetTeamFlag());
        Assert.Equal(Match.BlueTeamSpawnPosition[2].Position, late.Transform.Position);
        Assert.Equal([1, 2], Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ).Select(d => FieldsOf(d)[0]));

        Announce(LateId, 5);
        Assert.Single(Match.TeamInfo[eTEAMFLAG.BLUETEAM], late);

        SendFromLobby(KX_LEAVEROOM_NOTICE, LateId);
        Assert.Null(InGameReceive.Find(LateId));
        Assert.DoesNotContain(late, Match.TeamInfo[eTEAMFLAG.BLUETEAM]);
    }

    [Fact]
    public void The_local_player_can_move_at_once_when_joining_late()
    {
        InputBlock.All = true;
        SendFromLobby(KX_ENDDATALOADING_ACK, (byte)0);
        Assert.False(InputBlock.All);
    }
}

/// <summary>The same in a mode where dead players wait for the next round.</summary>
public class LateRoundTests() : ServerMatchFixture(EGameModeType.MODETYPE_TEAM)
{
    const ushort LateId = 9;

    [Fact]
    public void Late_joiners_wait_for_the_next_round()
    {
        Start();
        Room.room_userdata[LateId] = Room.room_userdata[OtherId] with { id = LateId, nickname = "Morpheus" };
        SendFromLobby(KX_INTRUSIONUSERSERIAL_NOTICE, LateId, (byte)4, 0, (ushort)0);
        Assert.Null(InGameReceive.Find(LateId));
        SendFromLobby(KX_USER_REVIVE_NOTICE, (byte)1, LateId, 0, (byte)0);
        Assert.NotNull(InGameReceive.Find(LateId));
    }

    [Fact]
    public void A_late_joiner_spectates_until_the_next_round()
    {
        SendFromLobby(KX_ENDDATALOADING_ACK, (byte)0);
        Assert.True(Own.Status is { IsDeath: true, IsWatch: true });
        Assert.Equal((true, true, true), Watching());

        SendFromLobby(KX_USER_REVIVE_NOTICE, (byte)1, OwnId, 0, (byte)0);
        Host.Run(0.2);
        Assert.True(Own.Status is { IsAlive: true, IsWatch: false });
        Assert.Equal((false, false, false), Watching());

        (bool IsDimmed, bool MayChat, bool KnowsWhen) Watching()
        {
            var display = InGameUI.instance!;
            var plate = UIManager.instance.GetUI<ResponUI>(false);
            return (display.deathFilterUI.Active, display.chattingButton.Active,
                plate is { Owner.IsShown: true, nextRound.Active: true });
        }
    }

    /// <summary>The state of the match and the order to wait come from different servers, in any order.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_late_joiner_sees_the_round_through_a_team_mate(bool isStateFirst)
    {
        Other.PlayData.TeamFlag = Own.GetTeamFlag();
        if (isStateFirst)
            SendState();

        SendFromLobby(KX_ENDDATALOADING_ACK, (byte)0);
        if (!isStateFirst)
            SendState();

        Host.Run(0.2);
        Assert.Equal(Other, Own._PlayerCamera!.m_target);

        static void SendState() => SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)1, OwnId, 100f, 0);
    }
}
