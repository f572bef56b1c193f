using System.Numerics;

namespace Ironveil.Client;

/// <summary>An on-screen stick that moves a character, used with a <see cref="CameraController"/>.</summary>
[Unused]
public class PlayerController : Component, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Shorter drags are ignored, in units of the screen.</summary>
    const float MinDrag = 10;

    /// <summary>In metres per second.</summary>
    const float FallSpeed = 10;

    public Transform player = null!;
    public CameraController cameraController = null!;
    public UiRect background = null!;
    public UiRect pointer = null!;

    /// <summary>In metres per second.</summary>
    public float moveSpeed = 4;

    /// <summary>The position of the knob at rest.</summary>
    Vector2 centerPos;

    /// <summary>The position at which the drag began.</summary>
    Vector2 beginPos;

    /// <summary>The current position of the drag.</summary>
    Vector2 dragPos;

    /// <summary>The maximum distance of the knob from its position at rest.</summary>
    float r;
    CharacterBody body = null!;
    Animator? anim;
    string playingAnimation = "";

    protected override void WhenStarted()
    {
        if (Transform is UiRect rect)
            rect.Size = new Vector2(DesignView.Height * 0.5f);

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

    void IBeginDrag.OnBeginDrag(PointerEvent drag) => beginPos = drag.Position;

    void IDrag.OnDrag(PointerEvent drag)
    {
        dragPos = drag.Position;
        var offset = dragPos - beginPos;
        MovePointer(offset.Length() > r ? Vector2.Normalize(offset) * r : offset);
    }

    void IEndDrag.OnEndDrag(PointerEvent drag)
    {
        dragPos = beginPos = default;
        MovePointer(default);
    }

    void MovePointer(Vector2 offset) => pointer.Position = new Vector3(centerPos + offset, 0);

    protected override void EveryStep()
    {
        if (body is null)
            return;

        var drag = dragPos - beginPos;
        var isWalking = drag.Length() > MinDrag;
        if (isWalking)
        {
            var dragYaw = Angles.Degrees(MathF.Atan2(drag.X, drag.Y));
            if (dragYaw < 0)
                dragYaw += 360;

            var cameraYaw = Camera.Main?.Transform.Euler.Y ?? 0;
            player.Euler = player.Euler with { Y = dragYaw + cameraYaw };
            body.Move(player.Forward * (moveSpeed * Clock.StepDelta));
        }

        PlayAnimation(isWalking ? "forward" : "standing");
        if (!body.IsGrounded)
            body.Move(new Vector3(0, -FallSpeed * Clock.StepDelta, 0));

        cameraController.CameraSet();
    }

    void PlayAnimation(string animation)
    {
        if (playingAnimation == animation)
            return;

        playingAnimation = animation;
        anim?.Play(animation);
    }
}
