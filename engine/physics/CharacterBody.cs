using System.Numerics;

namespace Ironveil.Engine;

/// <summary>An upright capsule that is moved by code, slides along walls and steps up stairs.</summary>
public sealed class CharacterBody : Collider
{
    public float Height = 2;
    public float Radius = 0.3f;
    public float Skin = 0.05f;
    public float StepHeight = 0.3f;

    /// <summary>Steepest ground to stand on, in degrees.</summary>
    public float SlopeLimit = 45;

    /// <summary>Whether the last move ended on the ground.</summary>
    [NotStored] public bool IsGrounded;

    /// <summary>The way the last move really went, per second.</summary>
    [NotStored] public Vector3 Velocity;

    public void Move(Vector3 way)
    {
    }
}
