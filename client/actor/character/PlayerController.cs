using System.Numerics;

namespace Ironveil.Client;

/// <summary>A stick that moves a figure, used with a <see cref="CameraController"/>.</summary>
public class PlayerController : Component, IBeginDrag, IDrag, IEndDrag
{
    const float MinWay = 10;

    /// <summary>In metres per second.</summary>
    const float Sink = 10;

    public Transform player = null!;
    public CameraController cameraController = null!;
    public UiRect background = null!;
    public UiRect pointer = null!;

    /// <summary>In metres per second.</summary>
    public float moveSpeed = 4;

    Vector2 centerPos;
    Vector2 beginPos;
    Vector2 dragPos;
    float r;
    CharacterBody body = null!;
    Animator? anim;
    string shown = "";

    protected override void WhenStarted()
    {
        if (Transform is UiRect own)
            own.Size = new Vector2(DesignView.Height * 0.5f);

        background.Size = new Vector2(DesignView.Height * 0.25f);
        pointer.Size = background.Size * 0.45f;
        body = player.Owner.Get<CharacterBody>() ?? player.Owner.Add<CharacterBody>();
        body.Radius = 0.5f;
        body.Height = 2;
        body.Centre = Vector3.UnitY;
        centerPos = new Vector2(pointer.Position.X, pointer.Position.Y);
        r = background.Width / 2;
        anim = player.Owner.Get<Animator>();
    }

    void IBeginDrag.OnBeginDrag(PointerEvent moved) => beginPos = moved.Position;

    void IDrag.OnDrag(PointerEvent moved)
    {
        dragPos = moved.Position;
        var way = dragPos - beginPos;
        Put(way.Length() > r ? Vector2.Normalize(way) * r : way);
    }

    void IEndDrag.OnEndDrag(PointerEvent moved)
    {
        dragPos = beginPos = default;
        Put(default);
    }

    void Put(Vector2 offCentre) => pointer.Position = new Vector3(centerPos + offCentre, 0);

    protected override void EveryStep()
    {
        if (body is null)
            return;

        var way = dragPos - beginPos;
        var isWalking = way.Length() > MinWay;
        if (isWalking)
        {
            var turn = Angles.Degrees(MathF.Atan2(way.X, way.Y));
            player.Euler = player.Euler with
            {
                Y = (turn < 0 ? turn + 360 : turn)
                + (Camera.Main?.Transform.Euler.Y ?? 0)
            };
            body.Move(player.Forward * (moveSpeed * Clock.StepDelta));
        }

        Show(isWalking ? "forward" : "standing");
        if (!body.IsGrounded)
            body.Move(new Vector3(0, -Sink * Clock.StepDelta, 0));

        cameraController.CameraSet();
    }

    void Show(string animation)
    {
        if (shown == animation)
            return;

        shown = animation;
        anim?.Play(animation);
    }
}
