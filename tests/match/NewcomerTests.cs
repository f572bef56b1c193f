using System.Numerics;
using static Ironveil.Client.ALLAROUND_PACKET_ID;

namespace Ironveil.Tests;

/// <summary>Players who join a running match or leave it, and changes of the host.</summary>
public class NewcomerTests() : ServerMatchFixture(EGameModeType.MODETYPE_TEAMSLAYER)
{
    const ushort LateId = 9;

    /// <summary>Announces another player who joins late, in a slot of the blue team.</summary>
    void AnnounceLateJoiner()
    {
        const byte slot = 5;
        const int unused = 0;
        const ushort unusedShort = 0;
        // The notice replaces pos with the slot.
        Room.room_userdata[LateId] = Room.room_userdata[OtherId] with { id = LateId, nickname = "Morpheus", pos = 0 };
        SendFromLobby(KX_INTRUSIONUSERSERIAL_NOTICE, LateId, slot, unused, unusedShort);
    }

    [Fact]
    public void A_late_joiner_appears_at_a_spawn_point_and_gets_the_state_from_the_host()
    {
        Start();
        // The local player becomes the host. What was sent until now doesn't matter.
        SendFromLobby(KX_CHANGEORDER_NOTICE, OwnId, false);
        Datagrams();
        AnnounceLateJoiner();
        var late = InGameReceive.Find(LateId)!;
        Assert.Equal(eTEAMFLAG.BLUETEAM, late.GetTeamFlag());
        // Slots alternate between the teams, so slot 5 is the third one of its team.
        Assert.Equal(Match.BlueTeamSpawnPosition[2].Position, late.Transform.Position);
        // The state of the players, and the score.
        Assert.Equal([(byte)USER_DATA_FOR_NEWUSER, (byte)TEAMWIN_DATA_FOR_NEWUSER],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ).Select(d => FieldsOf(d)[0]));

        // A second announcement changes nothing.
        AnnounceLateJoiner();
        Assert.Single(Match.TeamInfo[eTEAMFLAG.BLUETEAM], late);

        SendFromLobby(KX_LEAVEROOM_NOTICE, LateId);
        Assert.Null(InGameReceive.Find(LateId));
        Assert.DoesNotContain(late, Match.TeamInfo[eTEAMFLAG.BLUETEAM]);
    }

    [Fact]
    public void A_late_joiner_does_not_take_over_the_body_of_a_player_who_has_left()
    {
        Start();
        const bool isCrouched = true, isWalking = true;
        SendFromMatch(NG_GAME_PROTOCOL_SIT_WALK_ACK, OtherId, isCrouched, isWalking);
        SendFromMatch(NG_GAME_PROTOCOL_MOVE_ACK, OtherId, new Vector3(5, 0, 5), 0f, 0f, 1f, 0f);
        Host.Run(1);
        Other.RenderEnable(false);
        SendFromLobby(KX_LEAVEROOM_NOTICE, OtherId);
        Room.room_userdata[OtherId] = Room.room_userdata[OwnId] with { nickname = "Morpheus" };

        AnnounceLateJoiner();
        Host.Run(1);
        var late = InGameReceive.Find(LateId)!;
        Assert.Equal((false, false), (late._PlayerSit!.IsSit, late.Move!.IsWalk));
        Assert.Equal(Match.BlueTeamSpawnPosition[2].Position, late.Transform.Position);
        Assert.All(late.Renderers, part => Assert.True(part.Enabled));
    }

    [Fact]
    public void A_match_without_missions_starts_without_orders()
    {
        Match.GameStart();
        Assert.Null(SpokenOrder);
    }

    [Fact]
    public void The_local_player_can_move_at_once_when_joining_late()
    {
        InputBlock.All = true;
        JoinLate();
        Assert.False(InputBlock.All);
    }

    /// <summary>They don't get the message with which the match has started for the others.</summary>
    [Fact]
    public void A_late_joiner_reads_the_team_and_the_goal()
    {
        const int red = 5009, goal = 2363;
        JoinLate();
        var message = InGameUI.instance!.missionUI.ResultMessage;
        Assert.True(message.IsShown);
        Assert.Equal(UIBase.GetLanguageText(red) + "\n" + UIBase.GetLanguageText(goal).Replace(". ", ".\n"),
            message.GetBelow<Text>()!.Value);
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
        const byte slot = 4;
        const int unused = 0;
        const ushort unusedShort = 0;
        SendFromLobby(KX_INTRUSIONUSERSERIAL_NOTICE, LateId, slot, unused, unusedShort);
        Assert.Null(InGameReceive.Find(LateId));
        SendRevival(LateId);
        Assert.NotNull(InGameReceive.Find(LateId));
    }

    [Fact]
    public void A_late_joiner_spectates_until_the_next_round()
    {
        JoinLate();
        Assert.True(Own.Status is { IsDeath: true, IsWatch: true });
        Assert.Equal((true, true, true), WhatIsShown());

        SendRevival(OwnId);
        Host.Run(0.2);
        Assert.True(Own.Status is { IsAlive: true, IsWatch: false });
        Assert.Equal((false, false, false), WhatIsShown());

        (bool IsSceneDimmed, bool HasChatButton, bool HasMessageAboutNextRound) WhatIsShown()
        {
            var display = InGameUI.instance!;
            var respawnPanel = UIManager.instance.GetUI<ResponUI>(false);
            return (display.deathFilterUI.Active, display.chattingButton.Active,
                respawnPanel is { Owner.IsShown: true, nextRound.Active: true });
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

        JoinLate();
        if (!isStateFirst)
            SendState();

        Host.Run(0.2);
        Assert.Equal(Other, Own._PlayerCamera!.m_target);

        static void SendState()
        {
            const float secondsLeft = 100;
            const int playerCount = 0;
            SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)USER_DATA_FOR_NEWUSER, OwnId, secondsLeft,
                playerCount);
        }
    }
}
