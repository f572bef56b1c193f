using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A running round with a mission, as one client plays it.</summary>
public abstract class MissionFixture : ServerMatchFixture
{
    protected const byte Red = 2, Blue = 3;

    protected MissionFixture(MAP_INDEX map, byte slot) : base(EGameModeType.MODETYPE_TEAM, map, slot) => Start();

    protected static MissionManager Missions => MissionManager.Instance;

    protected static MissionUI Panel => InGameUI.instance!.missionUI;

    protected static int Message => Panel.ResultMessage.Shown
        ? Enumerable.Range(1621, 14).Single(text => UIBase.GetLanguageText(text) == Panel.ResultMessage.GetBelow<Text>()!.Value)
        : 0;

    /// <summary>South of a marker, looking north and so many degrees down.</summary>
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
    public void Five_unbroken_seconds_at_an_area_plant_the_bomb()
    {
        Assert.False(Panel.BombInstall.Shown);
        StandAt(Bomb.BombArea2!, 1.3f);
        Assert.True(Panel.BombInstall.Shown);
        Hold(4);
        Player.Press(Key.F);
        Host.Run(4);
        StandAt(Bomb.BombArea2!, 1.3f, pitch: -70);
        StandAt(Bomb.BombArea2!, 1.3f);
        Host.Run(4);
        Assert.Empty(Datagrams(710));

        Host.Run(1.2);
        Assert.Equal([Sent(710, OwnId, 2)], Datagrams(710));
        Say(810, OwnId, 2);
        Assert.Equal((1622, false, true), (Message, Bomb.BombArea1!.Active, Bomb.BombArea2!.Active));
        Assert.Same(Bomb.BombInstall, Bomb.BombArea2.Get<ModelRenderer>()!.Materials[0]);
    }

    [Fact]
    public void A_report_that_is_lost_is_repeated_and_without_an_answer_the_player_can_try_again()
    {
        StandAt(Bomb.BombArea1!, 1.3f);
        Hold(5.2);
        Assert.Single(Datagrams(710));
        Assert.False(Panel.BombInstall.Shown);
        Host.Run(0.5);
        Assert.Equal([Sent(710, OwnId, 1)], Datagrams(710));
        Host.Run(2);
        Assert.True(Panel.BombInstall.Shown);
    }

    [Fact]
    public void The_captain_lets_it_go_off_and_only_its_planter_is_credited()
    {
        StandAt(Bomb.BombArea1!, 1.3f);
        Hold(5.2);
        Say(810, OwnId, 1);
        Host.Run(36.5, 0.07f);
        Assert.Equal(("09", new Color(1, 0, 0)), (Panel.T_sec.Value, Panel.BombTimerBg.Color));
        Host.Run(9.2, 0.07f);
        Assert.Empty(Datagrams(712));
        Host.Run(0.5);
        Assert.Equal((1, 1), (Datagrams(712).Count, Own.PlayData.MissionCount));

        Say(812);
        Assert.Equal(1625, Message);
        Tell(604, (byte)eTEAMFLAG.REDTEAM);
        Tell(629);
        Assert.True(Bomb.BombArea2!.Active && !Panel.BlastingMissionTimer.Shown);
        Say(810, (ushort)99, 2);
        Host.Run(47, 0.07f);
        Assert.Equal(1, Own.PlayData.MissionCount);
    }
}

public class DefusingTests() : MissionFixture(MAP_INDEX.MAP_REPAIRCENTER, Blue)
{
    [Fact]
    public void Blue_has_work_only_while_a_bomb_ticks()
    {
        StandAt(Missions._BlastingMission.BombArea1!, 1.3f);
        Hold(5.2);
        Assert.DoesNotContain(Datagrams(), d => d.StartsWith("71"));

        Say(810, OtherId, 1);
        Hold(5.2);
        Assert.Equal([Sent(711, OwnId)], Datagrams(711));
        Say(811, OwnId);
        Assert.Equal((1624, 1), (Message, Own.PlayData.MissionCount));
        Host.Run(47, 0.07f);
        Assert.Empty(Datagrams(712));
    }

    [Fact]
    public void Who_comes_late_sees_what_is_left_of_the_fuse()
    {
        Say(816, 20.5f);
        Tell(623, (byte)0);
        Host.Run(0.2);
        Say(810, OtherId, 1);
        Assert.Equal(("20", true), (Panel.T_sec.Value, Panel.BlastingMissionTimer.Shown));
    }
}

public class EscapeTests() : MissionFixture(MAP_INDEX.MAP_CLASSICSHANGHAI, Red)
{
    [Fact]
    public void The_way_to_the_exit_stands_over_it()
    {
        string Way(float distance)
        {
            StandAt(Missions._EscapeMission.SafeZone!, distance);
            return Missions._EscapeMission.SafeZone!.GetBelow<WorldText>()!.Text;
        }

        Assert.Equal(("18M", "0M"), (Way(20.5f), Way(1)));
    }

    [Fact]
    public void Red_reports_the_exit_once_a_round_from_wherever_he_looks_at_it()
    {
        Host.Run(3);
        StandAt(Missions._EscapeMission.SafeZone!, 0.1f);
        Host.Run(0.3);
        Assert.Equal([Sent(715, (byte)10, true)], Datagrams(715));
        Say(815, (byte)10, true);
        Assert.Equal((1631, 1), (Message, Own.PlayData.MissionCount));

        // He still stands there when the next round begins.
        Tell(604, (byte)eTEAMFLAG.REDTEAM);
        Tell(629);
        Host.Run(2.5);
        Assert.Empty(Datagrams(715));
        Host.Run(0.8);
        Assert.Single(Datagrams(715));
    }

    [Fact]
    public void Who_is_at_the_exit_from_the_first_second_escapes_once()
    {
        StandAt(Missions._EscapeMission.SafeZone!, 0.1f);
        for (var i = 0; i < 40 && Own.PlayData.MissionCount == 0; i++)
            Host.Run(0.1);

        Say(815, (byte)10, true);
        Tell(604, (byte)eTEAMFLAG.REDTEAM);
        Host.Run(5);
        Tell(629);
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
        Assert.Equal([Sent(715, (byte)12, true, OwnId, 0f, 0f, 0f)], Datagrams(715));
    }

    [Fact]
    public void The_case_is_taken_dropped_by_the_dead_and_delivered()
    {
        var home = Plunder.Object!.Transform.Position;
        Take();
        Say(815, (byte)12, true, OwnId, 0f, 0f, 0f);
        Assert.Equal((1626, false, true, true), (Message, Plunder.Object.Active, Plunder.StartingPoint!.Active, Panel.PlunderImg.Shown));

        var (x, y, z) = (Own.Transform.Position.X, Own.Transform.Position.Y, Own.Transform.Position.Z);
        Tell(627, OtherId, OwnId, "TERN", false, 1);
        Assert.Equal([Sent(715, (byte)12, false, (ushort)0, x, y, z)], Datagrams(715));
        Say(815, (byte)12, false, (ushort)0, x, y, z);
        Host.Run(2);
        Assert.Equal(1628, Message);
        Assert.InRange(Vector3.Distance(new Vector3(x, y, z), Plunder.Object.Transform.Position), 0, 0.5);

        Tell(629);
        Tell(628, (byte)1, OwnId, 0, (byte)0);
        Host.Run(1);
        Assert.InRange(Vector3.Distance(home, Plunder.Object.Transform.Position), 0, 0.1);
        Datagrams();
        Take();
        Say(815, (byte)12, true, OwnId, 0f, 0f, 0f);
        StandAt(Plunder.StartingPoint, 1.6f);
        Assert.Equal([Sent(715, (byte)11, true)], Datagrams(715));
    }

    [Fact]
    public void Who_reached_for_it_too_late_delivers_nothing()
    {
        Take();
        Say(815, (byte)12, true, OtherId, 0f, 0f, 0f);
        StandAt(Plunder.StartingPoint!, 1.6f);
        Assert.Empty(Datagrams(715));
        Assert.False(Panel.PlunderImg.Shown);
    }
}
