using System.Numerics;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>
/// The zone in which players are safe, and the map. These tests use the map whose picture has different scales
/// horizontally and vertically.
/// </summary>
public class ZoneTests() : SurvivalFixture(MAP_INDEX.MAP_SURVIVAL_SHANGHA)
{
    /// <summary>The radius of the wall that is shown around the zone.</summary>
    static float WallRadius => Match.MagSize!.LocalScale.X * Match.MagSize.Owner.Get<Curtain>()!.Radius;

    /// <summary>The number of the spawn point to which the map's place 2 leads.</summary>
    const int SecondGoal = 31;

    static void ZoneAt(Vector3 middle, float radius) =>
        SendFromMatch(NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE, radius, middle.X, middle.Z);

    [Fact]
    public void The_wall_shrinks_within_a_second_at_any_frame_rate_and_grows_at_once()
    {
        // After half a second, half of the way from 100 to 60 metres is done, even if half of that time is one frame.
        Assert.Equal(100, WallRadius, 0.01f);
        ZoneAt(default, 60);
        Host.Run(0.25);
        Host.Step(0.25f);
        Host.Step();
        Assert.InRange(WallRadius, 77, 83);
        Host.Run(1);

        // The next change begins from there, and its first step comes with the next frame.
        ZoneAt(default, 0);
        Assert.Equal(60, WallRadius, 0.01f);

        // A larger zone ends the shrinking that is still going on.
        ZoneAt(default, 30);
        Host.Run(0.2);
        ZoneAt(default, 90);
        Host.Run(1);
        Assert.Equal(90, WallRadius, 0.01f);
    }

    [Fact]
    public void The_clock_warns_three_times_and_then_shows_that_the_zone_does_damage()
    {
        const int threeMinutesLeft = 7604, twoMinutesLeft = 7605, oneMinuteLeft = 7606, zoneDoesDamage = 7616;

        // The zone is to the right of the player, so the arrow is at the right edge of the screen.
        const int halfWidth = 960, margin = 56;
        ZoneAt(Own.Transform.Position + Own.Transform.Right * 50, 10);
        foreach (var (minutes, warning) in new[] { (3, threeMinutesLeft), (2, twoMinutesLeft), (1, oneMinuteLeft) })
        {
            Assert.False(Display.MessageBox.Owner.IsShown);
            // The answer about the latency also has the seconds that are left.
            SendFromMatch(NG_PLAY_LATENCY_ACK, minutes * 60f + 1);
            Host.Run(0.5);
            Assert.Equal($"{minutes}:00", Display.uiTime.Value);
            Assert.Equal(TLanguageManager.GetText(warning), Display.Message.Value);
            Assert.False(Display.Arrow.MagDamage.IsShown);
            Host.Run(4.5, delta: 0.1f);
            // After an outage, the server sends the time again. The warning doesn't return.
            SendFromMatch(NG_TIMER_ACK, minutes * 60f - 4);
            Host.Run(0.1);
        }

        var rightEdge = new Vector3(halfWidth - margin, 0, 0);
        Assert.InRange(Vector3.Distance(rightEdge, Display.Arrow.Arrow.LocalPosition), 0, 1);

        // The clock doesn't start again.
        SendFromMatch(NG_PLAY_LATENCY_ACK, 0f);
        Host.Run(0.1);
        SendFromMatch(NG_PLAY_LATENCY_ACK, 100f);
        Host.Run(0.1);
        Assert.Equal("0:00", Display.uiTime.Value);
        Assert.Equal(TLanguageManager.GetText(zoneDoesDamage), Display.TimeCaption.m_text!.Value);
        Assert.True(Display.Arrow.MagDamage.IsShown);

        // Straight ahead, the arrow stays below the clock and its warnings: at most 308 above the centre.
        ZoneAt(Own.Transform.Position + Own.Transform.Forward * 50, 10);
        Host.Step();
        Assert.InRange(Display.Arrow.Arrow.LocalPosition.Y, 250, 308.1f);

        // Inside the zone, there is neither damage nor an arrow.
        ZoneAt(Own.Transform.Position, 40);
        Host.Step();
        Assert.False(Display.Arrow.MagDamage.IsShown || Display.Arrow.Arrow.Owner.IsShown);
    }

    [Theory]
    [InlineData(30, 0)]
    [InlineData(0, -30)]
    public void A_player_at_the_wall_is_on_its_line_on_the_map(float x, float z)
    {
        ZoneAt(Own.Transform.Position - new Vector3(x, 0, z), 30);
        Host.Run(1.1);
        Press(Key.M);
        var map = Display.MiniMap;
        var zone = Display.MiniMap.Magnetic;
        var fromMiddle = (map.Player.LocalPosition - zone.LocalPosition) / zone.LocalScale;
        Assert.Equal(zone.Width / 2, fromMiddle.Length(), 0.5f);
    }

    [Fact]
    public void A_teleport_leads_to_a_numbered_place_once()
    {
        // The item opens the map, where the radar shows the enemy.
        Buff(OwnId, Rader);
        Buff(OwnId, Teleport);
        Host.Step();
        Assert.Single(Display.MiniMap.EnemyMarks.Children, mark => mark.Owner.IsShown);
        Press(Key.Digit2);
        var goal = Match.Survivor_Player_Spawn_Position[SecondGoal].Position;
        Assert.InRange(Vector3.Distance(goal, Own.Transform.Position), 0, 0.3f);
        Assert.Contains(Datagrams(NG_GAME_PROTOCOL_MOVE_REQ),
            d => d.StartsWith(Sent(NG_GAME_PROTOCOL_MOVE_REQ, OwnId, goal.X, goal.Y, goal.Z)));

        // Now the map is only a map.
        Press(Key.M);
        Press(Key.Digit1);
        Assert.True(Display.MiniMap.Owner.IsShown);
        Assert.InRange(Vector3.Distance(goal, Own.Transform.Position), 0, 0.3f);

        // The back key closes the map and doesn't open a menu on top.
        Press(Key.Escape);
        Assert.False(Display.MiniMap.Owner.IsShown || InGameUI.instance!.optionUI.exitPopup.Active);
        // Pressed again, it opens the menu, and the map can't be opened on top of it.
        Press(Key.Escape);
        Press(Key.M);
        Assert.False(Display.MiniMap.Owner.IsShown);
    }

    [Fact]
    public void A_click_on_a_place_of_the_map_teleports_there()
    {
        Buff(OwnId, Teleport);
        Host.Step();
        var place = Display.MiniMap.TeleportButtons_Parents.Owner
            .GetAllBelow<Survivor_Minimap_TeleportButton>()
            .Single(b => b is { IsActive: true, MyNaum: SecondGoal });
        Player.PointAt(((UiRect)place.Transform).ToScreen(default));
        Host.Step();
        Press(Key.MouseLeft);
        Assert.False(Display.MiniMap.Owner.IsShown);
        Assert.InRange(Vector3.Distance(Match.Survivor_Player_Spawn_Position[SecondGoal].Position,
            Own.Transform.Position), 0, 0.3f);
    }

    [Fact]
    public void The_picture_of_the_island_is_rotated_and_mirrored()
    {
        var island = MapProjection.Of("survivor_island")!;
        var place = new Vector3(10, 7, 20);
        // To the right: -(20 * 0.916 + 0.5). Up: 10 * 0.916 + 70. The numbers are those of the map in MapProjection.
        var onMap = island.ToMap(place);
        Assert.InRange(Vector2.Distance(new Vector2(-18.82f, 79.16f), onMap), 0, 0.01f);
        Assert.InRange(Vector3.Distance(place with { Y = 0 }, island.ToWorld(onMap)), 0, 0.01f);
    }
}
