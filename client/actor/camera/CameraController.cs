using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A camera that orbits an object: one finger turns it, two fingers zoom. No scene has one; matches have their own
/// camera.
/// </summary>
public class CameraController : Component, IPointerDown, IPointerUp, IDrag
{
    /// <summary>Seconds until the camera comes to rest.</summary>
    const float EaseTime = 0.3f;

    /// <summary>The size of a finger's mark as a fraction of the screen's height.</summary>
    const float MarkSize = 0.1f;

    /// <summary>The object that the camera looks at.</summary>
    public Transform player = null!;

    /// <summary>How far above the base of that object the camera looks.</summary>
    public float piovtY;

    /// <summary>Marks a finger on the screen.</summary>
    [Optional] public Sprite? pointerTex;

    /// <summary>The distance from the object in metres.</summary>
    public float distance = 5;
    public float minDistance = 2;
    public float maxDistance = 7;
    public float zoomSpeed = 0.2f;

    /// <summary>Degrees per unit of sideways finger movement.</summary>
    public float xSpeed = 0.3f;

    /// <summary>Degrees per unit of upward finger movement.</summary>
    public float ySpeed = 0.3f;
    public float yMinLimit = -15;
    public float yMaxLimit = 90;

    const int NoPointer = int.MinValue;

    readonly int[] pointerIds = [NoPointer, NoPointer];
    readonly Vector2[] dragPositions = new Vector2[2];
    readonly Image[] marks = new Image[2];
    Transform? view;
    CharacterBody? body;
    Vector3 pivotOffset;

    /// <summary>The current yaw (x) and pitch (y) in degrees.</summary>
    float x, y;

    /// <summary>The angles and the distance to which the camera moves.</summary>
    float targetX, targetY, targetDistance;
    float xVelocity = 1, yVelocity = 1, zoomVelocity = 1;

    /// <summary>The horizontal distance between the two fingers when one of them last moved.</summary>
    float firstDragOffset;

    /// <summary>True until two fingers have moved for the first time.</summary>
    bool isFirstZoom = true;

    protected override void WhenStarted()
    {
        if (Camera.Main is not { } camera)
            return;

        view = camera.Transform;
        body = camera.Get<CharacterBody>() ?? camera.Add<CharacterBody>();
        body.Radius = 0.5f;
        body.Height = 0.5f;
        pivotOffset = new Vector3(0, piovtY, 0);
        // This swaps pitch and yaw, so the camera doesn't start in the direction that it has in the scene.
        x = targetX = view.Euler.X;
        y = targetY = Limit(view.Euler.Y);
        targetDistance = distance;
        for (var i = 0; i < marks.Length; i++)
            marks[i] = MakeMark();
    }

    Image MakeMark()
    {
        var marker = SceneObject.Create("Pointer", Owner.GetAbove<Canvas>()?.Transform ?? Transform);
        marker.SetActive(false);
        if (marker.Transform is UiRect rect)
            rect.Size = new Vector2(DesignView.Height * MarkSize);

        var mark = marker.Add<Image>();
        mark.Sprite = pointerTex;
        mark.TakesPointer = false;
        return mark;
    }

    float Limit(float degrees) => Math.Clamp(degrees % 360, yMinLimit, yMaxLimit);

    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        var slot = Array.IndexOf(pointerIds, NoPointer);
        if (slot < 0 || view == null)
            return;

        pointerIds[slot] = pointer.PointerId;
        MoveMark(slot, pointer);
        marks[slot].Owner.SetActive(true);
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer)
    {
        var slot = Array.IndexOf(pointerIds, pointer.PointerId);
        if (slot < 0)
            return;

        pointerIds[slot] = NoPointer;
        marks[slot].Owner.SetActive(false);
    }

    void IDrag.OnDrag(PointerEvent pointer)
    {
        var slot = Array.IndexOf(pointerIds, pointer.PointerId);
        if (slot < 0)
            return;

        MoveMark(slot, pointer);
        var isOneFinger = Array.IndexOf(pointerIds, NoPointer) >= 0;
        if (isOneFinger)
        {
            targetX += pointer.Delta.X * xSpeed;
            targetY = Limit(targetY - pointer.Delta.Y * ySpeed);
            return;
        }

        dragPositions[slot] = pointer.Position;
        var fingerDistance = MathF.Abs(dragPositions[0].X - dragPositions[1].X);
        if (!isFirstZoom)
        {
            var direction = MathF.Sign(fingerDistance - firstDragOffset);
            targetDistance = Math.Clamp(targetDistance - direction * zoomSpeed, minDistance, maxDistance);
        }

        isFirstZoom = false;
        firstDragOffset = fingerDistance;
    }

    void MoveMark(int slot, PointerEvent pointer) => marks[slot].Transform.Position = new Vector3(pointer.Position, 0);

    /// <summary>
    /// Turns and moves the camera. Walls stop it. <see cref="PlayerController"/> calls this in every physics step.
    /// </summary>
    public void CameraSet()
    {
        if (view == null || player == null)
            return;

        x = Approach(x, x + Angles.Difference(x, targetX), ref xVelocity);
        y = Approach(y, y + Angles.Difference(y, targetY), ref yVelocity);
        distance = Approach(distance, targetDistance, ref zoomVelocity);

        var rotation = Angles.ToRotation(new Vector3(y, x, 0));
        view.Rotation = rotation;
        var offset = Vector3.Transform(new Vector3(0, 0, -distance), rotation);
        var position = player.Position + pivotOffset + offset;
        body!.Move(position - view.Position);
    }

    /// <summary>A spring without overshoot.</summary>
    static float Approach(float from, float to, ref float velocity)
    {
        const float pull = 2 / EaseTime;
        var decay = MathF.Exp(-pull * Clock.StepDelta);
        var offset = from - to;
        var push = (velocity + pull * offset) * Clock.StepDelta;
        velocity = (velocity - pull * push) * decay;
        return to + (offset + push) * decay;
    }
}
