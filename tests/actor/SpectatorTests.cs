using System.Numerics;
using static Ironveil.Client.ObserverMove;

namespace Ironveil.Tests;

/// <summary>The player spectates three targets in the practice map.</summary>
public class SpectatorTests : PracticeFixture
{
    readonly ObserverMove flight;

    public SpectatorTests() : base(dummies: 3)
    {
        Own.Remove();
        Character.CreateObserverCahracter(new KX_GAMEROOM_USERINFO { id = 20, nickname = "Eye" },
            Match.IndividualSpawnPosition[0], _isMine: true, eTEAMFLAG.INDIVIDUAL);
        flight = Own._observerMove!;
        Host.Run(0.2);
    }

    static Ingame Match => Ingame.Instance!;

    static Vector3 CameraPosition => View.Transform.Position;

    /// <summary>Presses a key of the game, and lets the camera follow.</summary>
    void Tap(KeyEvent key)
    {
        InputManager.GetDown[(int)key] = true;
        Host.Step();
        Host.Step();
    }

    static int MarkerCount => SceneObject.FindAll<ObserverTopViewNum>().Count;

    [Fact]
    public void The_free_camera_flies_level_up_and_down()
    {
        const float eyeHeight = 1.7f;
        var start = Place;
        Assert.Equal(Match.IndividualSpawnPosition[0].Position + new Vector3(0, eyeHeight, 0), start);

        // Looking down and to the east, the camera still flies level.
        View.RotateValue(x: 60, y: 90);
        Player.Press(Key.W);
        Host.Run(1);
        Player.Release(Key.W);
        Host.Run(0.5);
        Assert.InRange(Place.X - start.X, 4, 6);
        Assert.Equal(start.Y, Place.Y, 0.001f);
        Assert.InRange(Vector3.Distance(CameraPosition, Place), 0, 0.01f);

        Player.Press(Key.Space);
        Host.Run(1);
        Player.Release(Key.Space);
        Assert.InRange(Place.Y - start.Y, 4, 6);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_spectator_can_switch_between_the_map_s_cameras()
    {
        var views = SceneObject.FindOne<MapCameras>()!.Cameras;
        // After the last camera comes the first one again.
        foreach (var camera in views.Append(views[0]))
        {
            Tap(KeyEvent.TypeChange);
            Assert.Equal(ObserverStatus.mapcamera, flight.observerStatus);
            Assert.Equal(camera.Transform.Position, CameraPosition);
            Assert.InRange(Vector3.Dot(camera.Transform.Forward, View.Transform.Forward), 0.999f, 1.001f);
        }
    }

    [Fact]
    public void The_view_from_above_numbers_the_players_and_can_be_left()
    {
        var start = Place;
        var top = SceneObject.FindOne<MapCameras>()!.Top.Transform;
        var direction = View.Transform.Forward;
        // For spectators, this key opens the view from above. Once it is open, the key changes nothing.
        Tap(KeyEvent.Reload);
        Tap(KeyEvent.Reload);
        Assert.Equal(ObserverStatus.top, flight.observerStatus);
        Assert.Equal(3, MarkerCount);
        Assert.Equal(top.Position, CameraPosition);
        Assert.InRange(View.Transform.Forward.Y, -1, -0.999f);

        // One dummy dies and is back after 5 seconds, and another one leaves. The camera goes down as far as it can.
        const float range = 20;
        var dummy = InGameReceive.Find(Training.FirstId)!;
        dummy.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        // The last character in the list is the spectator.
        PoolingManager.Character.GetList()[^2].Remove();
        Player.Press(Key.C);
        Host.Run(10);
        Player.Release(Key.C);
        Assert.Equal(top.Position.Y - range, Place.Y, 0.001f);
        Assert.Equal(2, MarkerCount);

        flight.DoFaleTop();
        Host.Run(0.1);
        Assert.Equal(ObserverStatus.free, flight.observerStatus);
        Assert.Equal(0, MarkerCount);
        Assert.Equal(start, Place);
        Assert.InRange(Vector3.Dot(direction, View.Transform.Forward), 0.999f, 1.001f);
        Assert.False(View.BlockRotate);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(8, 9)]
    [InlineData(15, 16)]
    [InlineData(23, 24)]
    public void Markers_show_slot_numbers_starting_at_one(byte slot, int number)
    {
        var marker = SceneObject.Copy(flight.ObseverTopviewItem).Get<ObserverTopViewNum>()!;
        marker.SetNumber(slot);
        var digits = new[] { marker.num, marker.num2 }.Where(n => n.Owner.Active).Select(n => n.Sprite!.Name[^1]);
        Assert.Equal(number.ToString(), string.Concat(digits));
    }
}

/// <summary>A spectator on a map whose fog would hide the ground from above.</summary>
public class FoggyMapTests()
    : ServerMatchFixture(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_SHANGHAI, slot: 12)
{
    [Fact]
    public void Leaving_the_match_from_the_view_from_above_brings_back_the_fog()
    {
        Start();
        InputManager.GetDown[(int)KeyEvent.Reload] = true;
        Host.Step();
        Assert.False(Quality.Fog);
        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
        Assert.True(Host.RunUntil(() => Scenes.Active.Name == nameof(eSceneType.Lobby), seconds: 5));
        Assert.True(Quality.Fog);
    }
}
