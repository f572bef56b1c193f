using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A running round with a mission, as one client plays it.</summary>
public abstract class MissionFixture : ServerMatchFixture
{
    protected const byte Red = 2, Blue = 3;

    protected MissionFixture(MAP_INDEX map, byte slot) : base(EGameModeType.MODETYPE_TEAM, map, slot) => Start();

    protected static MissionManager Missions => MissionManager.Instance;

    protected static MissionUI Panel => InGameUI.instance!.missionUI;

    protected static int Message => Panel.ResultMessage.IsShown
        ? Enumerable.Range(1621, 14)
            .Single(text => UIBase.GetLanguageText(text) == Panel.ResultMessage.GetBelow<Text>()!.Value)
        : 0;

    /// <summary>Places the player south of a marker, looking north and down by this many degrees.</summary>
    protected void StandAt(SceneObject marker, float distance, float pitch = 0)
    {
        Own.SetPosition(marker.Transform.Position - Vector3.UnitZ * distance, Vector3.Zero);
        Own._PlayerCamera!.RotateValue(pitch, 0);
        Host.Run(0.1);
    }

    protected void Hold(double seconds)
    {
        Player.Press(Key.F);
        Host.Run(seconds);
        Player.Release(Key.F);
        Host.Step();
    }
}

public class PlantingTests() : MissionFixture(MAP_INDEX.MAP_REPAIRCENTER, Red)
{
    static BlastingMission Bomb => Missions._BlastingMission;

    [Fact]
    public void Five_uninterrupted_seconds_at_a_site_plant_the_bomb()
    {
        Assert.False(Panel.BombInstall.IsShown);
        StandAt(Bomb.BombArea2!, 1.3f);
        Assert.True(Panel.BombInstall.IsShown);
        Hold(4);
        Player.Press(Key.F);
        Host.Run(4);
        StandAt(Bomb.BombArea2!, 1.3f, pitch: -70);
        StandAt(Bomb.BombArea2!, 1.3f);
        Host.Run(4);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));

        Host.Run(1.2);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, OwnId, 2)],
            Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 2);
        Assert.Equal((1622, false, true), (Message, Bomb.BombArea1!.Active, Bomb.BombArea2!.Active));
        Assert.Same(Bomb.BombInstall, Bomb.BombArea2.Get<ModelRenderer>()!.Materials[0]);
    }

    [Fact]
    public void A_lost_report_is_repeated_and_without_an_answer_the_player_can_try_again()
    {
        StandAt(Bomb.BombArea1!, 1.3f);
        Hold(5.2);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));
        Assert.False(Panel.BombInstall.IsShown);
        Host.Run(0.5);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, OwnId, 1)],
            Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ));
        Host.Run(2);
        Assert.True(Panel.BombInstall.IsShown);
    }

    [Fact]
    public void The_host_reports_the_explosion_and_only_the_planter_gets_the_credit()
    {
        StandAt(Bomb.BombArea1!, 1.3f);
        Hold(5.2);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OwnId, 1);
        Host.Run(36.5, 0.07f);
        Assert.Equal(("09", new Color(1, 0, 0)), (Panel.T_sec.Value, Panel.BombTimerBg.Color));
        Host.Run(9.2, 0.07f);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ));
        Host.Run(0.5);
        Assert.Equal((1, 1), (Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ).Count, Own.PlayData.MissionCount));

        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK);
        Assert.Equal(1625, Message);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Assert.True(Bomb.BombArea2!.Active && !Panel.BlastingMissionTimer.IsShown);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, (ushort)99, 2);
        Host.Run(47, 0.07f);
        Assert.Equal(1, Own.PlayData.MissionCount);
    }
}

public class DefusingTests() : MissionFixture(MAP_INDEX.MAP_REPAIRCENTER, Blue)
{
    [Fact]
    public void The_blue_team_can_only_act_while_a_bomb_is_planted()
    {
        StandAt(Missions._BlastingMission.BombArea1!, 1.3f);
        Hold(5.2);
        Assert.DoesNotContain(Datagrams(), d => d.Contains("MISSIONOBJ"));

        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 1);
        Hold(5.2);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, OwnId)],
            Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK, OwnId);
        Assert.Equal((1624, 1), (Message, Own.PlayData.MissionCount));
        Host.Run(47, 0.07f);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ));
    }

    [Fact]
    public void Late_joiners_see_the_remaining_time_of_the_bomb()
    {
        SendFromMatch(NG_TIMER_ACK, 20.5f);
        SendFromLobby(KX_ENDDATALOADING_ACK, (byte)0);
        Host.Run(0.2);
        SendFromMatch(NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK, OtherId, 1);
        Assert.Equal(("20", true), (Panel.T_sec.Value, Panel.BlastingMissionTimer.IsShown));
    }
}

public class EscapeTests() : MissionFixture(MAP_INDEX.MAP_CLASSICSHANGHAI, Red)
{
    [Fact]
    public void A_marker_above_the_exit_shows_the_way()
    {
        string Way(float distance)
        {
            StandAt(Missions._EscapeMission.SafeZone!, distance);
            return Missions._EscapeMission.SafeZone!.GetBelow<WorldText>()!.Text;
        }

        Assert.Equal(("18M", "0M"), (Way(20.5f), Way(1)));
    }

    [Fact]
    public void Reaching_the_exit_is_reported_once_per_round()
    {
        Host.Run(3);
        StandAt(Missions._EscapeMission.SafeZone!, 0.1f);
        Host.Run(0.3);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)10, true)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)10, true);
        Assert.Equal((1631, 1), (Message, Own.PlayData.MissionCount));

        // The player still stands there when the next round starts.
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Host.Run(2.5);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        Host.Run(0.8);
        Assert.Single(Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
    }

    [Fact]
    public void A_player_who_starts_at_the_exit_escapes_only_once()
    {
        StandAt(Missions._EscapeMission.SafeZone!, 0.1f);
        for (var i = 0; i < 40 && Own.PlayData.MissionCount == 0; i++)
            Host.Run(0.1);

        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)10, true);
        SendFromLobby(KX_ENDGAMEROUND_REQ, (byte)eTEAMFLAG.REDTEAM);
        Host.Run(5);
        SendFromLobby(KX_ROUNDSTART_NOTICE);
        Host.Run(1);
        Assert.Equal(1, Own.PlayData.MissionCount);
    }
}

public class PlunderTests() : MissionFixture(MAP_INDEX.MAP_NERVEGAS, Red)
{
    static PlunderMission Plunder => Missions._PlunderMission;

    void Take()
    {
        StandAt(Plunder.Object!, 1.2f, pitch: 45);
        Hold(0.1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)12, true, OwnId, 0f, 0f, 0f)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
    }

    [Fact]
    public void The_case_is_taken_dropped_on_death_and_delivered()
    {
        var home = Plunder.Object!.Transform.Position;
        Take();
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)12, true, OwnId, 0f, 0f, 0f);
        AssertParts.Equal((1626, false, true, true),
            (Message, Plunder.Object.Active, Plunder.StartingPoint!.Active, Panel.PlunderImg.IsShown));

        var x = Own.Transform.Position.X;
        var y = Own.Transform.Position.Y;
        var z = Own.Transform.Position.Z;
        SendFromLobby(KX_USER_DEAD_NOTICE, OtherId, OwnId, "TERN", false, 1);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)12, false, (ushort)0, x, y, z)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)12, false, (ushort)0, x, y, z);
        Host.Run(2);
        Assert.Equal(1628, Message);
        Assert.InRange(Vector3.Distance(new Vector3(x, y, z), Plunder.Object.Transform.Position), 0, 0.5);

        SendFromLobby(KX_ROUNDSTART_NOTICE);
        SendFromLobby(KX_USER_REVIVE_NOTICE, (byte)1, OwnId, 0, (byte)0);
        Host.Run(1);
        Assert.InRange(Vector3.Distance(home, Plunder.Object.Transform.Position), 0, 0.1);
        Datagrams();
        Take();
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)12, true, OwnId, 0f, 0f, 0f);
        StandAt(Plunder.StartingPoint, 1.6f);
        Assert.Equal([Sent(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)11, true)],
            Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
    }

    [Fact]
    public void A_player_who_takes_the_case_too_late_delivers_nothing()
    {
        Take();
        SendFromMatch(NG_GAME_PROTOCOL_ALL_AROUND_ACK, (byte)12, true, OtherId, 0f, 0f, 0f);
        StandAt(Plunder.StartingPoint!, 1.6f);
        Assert.Empty(Datagrams(NG_GAME_PROTOCOL_ALL_AROUND_REQ));
        Assert.False(Panel.PlunderImg.IsShown);
    }
}
