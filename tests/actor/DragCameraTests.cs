using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A figure that is moved by a stick, with a camera that is dragged around it.</summary>
public class DragCameraTests : MatchFixture
{
    [Fact]
    public void A_stick_moves_the_character_and_dragging_turns_the_camera_around_it()
    {
        Provide("Ground.xml", """<Object at="0 -0.5 0"><Component class="BoxCollider" Size="100 1 100"/></Object>""");
        Provide("Show.xml", """
            <Screen>
              <Panel at="960 0" size="960 1080" class="CameraController"/>
              <Panel at="0 540" size="540 540" class="PlayerController">
                <Panel at="100 100" size="100 100" field="background"><Panel size="50 50" field="pointer"/></Panel>
              </Panel>
            </Screen>
            """);
        SceneObject.Copy(Assets.Load<SceneObject>("Ground")!);
        var camera = SceneObject.Create("Camera");
        camera.Tag = "MainCamera";
        camera.Add<Camera>();
        var figure = SceneObject.Create("Figure").Transform;

        // The character is part of the scene, so a template can't refer to it. Three fields remain empty when the
        // template is loaded, and are filled here.
        var template = Assets.Load<SceneObject>("Show")!;
        ExpectError("is not filled", times: 3);
        var circling = template.GetBelow<CameraController>(includeHidden: true)!;
        var stick = template.GetBelow<PlayerController>(includeHidden: true)!;
        circling.player = figure;
        stick.player = figure;
        stick.cameraController = circling;
        SceneObject.Copy(template, Screens.MainCanvas.Transform);
        Host.Run(2);
        // The default of CameraController.distance.
        Assert.Equal(5, Vector3.Distance(camera.Transform.Position, figure.Position), 0.3f);

        // The stick is pushed forwards for a second. The pointer's position is measured from the bottom, unlike places
        // in templates, so a larger y is forwards. The figure walks 4 metres per second (PlayerController.moveSpeed),
        // and stays where it is when the stick is released.
        Player.PointAt(new Vector2(200, 200));
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.PointAt(new Vector2(200, 300));
        Host.Step();
        Player.PointAt(new Vector2(200, 400));
        Host.Run(1);
        Assert.Equal(4, figure.Position.Z, 0.3f);
        Player.Release(Key.MouseLeft);
        Host.Run(1);
        Assert.Equal(4, figure.Position.Z, 0.3f);

        // Each unit of sideways movement turns the camera by 0.3 degrees (CameraController.xSpeed), so 300 by 90.
        var before = camera.Transform.Euler.Y;
        Player.PointAt(new Vector2(1200, 500));
        Player.Press(Key.MouseLeft);
        Host.Step();
        Player.PointAt(new Vector2(1500, 500));
        Host.Run(2);
        Assert.Equal(90, Angles.Difference(before, camera.Transform.Euler.Y), 1f);
    }
}
