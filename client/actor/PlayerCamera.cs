using System.Numerics;

namespace Ironveil.Client;

/// <summary>The match as the own player sees it.</summary>
[Later]
public partial class PlayerCamera : Component
{
    /// <summary>Degrees that the view goes up and down.</summary>
    public const float MaxRotate = 75;

    /// <summary>Radius in metres within which a near miss of the best weapon counts.</summary>
    public const float radiousBagic = 0.05f;

    /// <summary>The camera of the scope.</summary>
    public Camera Zoom = null!;

    /// <summary>Sensitivities, set by the options.</summary>
    [NotStored] public float ScreenSpeed = 0.4f;
    [NotStored] public float GyroSpeed = 1;
    [NotStored] public float ScreenSpeedZoom = 1;
    [NotStored] public float GyroScreenSpeedZoom = 1;
    [NotStored] public float AimAssistCompensation = 1;

    [NotStored] public Recoil _Recoil = null!;

    /// <summary>The own player only watches.</summary>
    [NotStored] public bool isObserver;

    /// <summary>The view is held.</summary>
    [NotStored] public bool fixing;

    /// <summary>The scope is open.</summary>
    [NotStored] public bool isZoom;

    /// <summary>Look input does nothing.</summary>
    public bool BlockRotate { get; set; }

    /// <summary>Not bound to the own player.</summary>
    public bool Free { get; set; }

    /// <summary>Radius in metres within which a near miss counts.</summary>
    public float radious { get; set; } = radiousBagic;

    /// <summary>The view is drawn to the target.</summary>
    public bool DoAimAssistMove { get; set; }

    /// <summary>Pitch, 0 to 360.</summary>
    public float GetAimAngle => Transform.Euler.X;

    public Ray GetRay() => new(Transform.Position, Transform.Forward);

    /// <summary>Turns and places the view; also runs every frame by itself.</summary>
    public void UpdateView()
    {
    }

    public void Shake(float value)
    {
    }

    /// <summary>Turns around.</summary>
    public void Reverse()
    {
    }

    public void SniperRecoilStart()
    {
    }

    public void SetZoomFOV(float value)
    {
    }

    public void RotateValue(float x, float y)
    {
    }

    public void RotateValue(Transform t) => RotateValue(t.Euler.X, t.Euler.Y);

    public void fixingShow(Vector3 f, Transform? t)
    {
    }

    public void freeFixingshow()
    {
    }

    public void ResterSee(Transform t)
    {
    }

    public void OffRotated(Transform t)
    {
    }

    public void OnRotated()
    {
    }

    public void OnCarRideSet()
    {
    }

    public void OffCarRideSet()
    {
    }
}
