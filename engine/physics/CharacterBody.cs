using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// An upright capsule that is moved by code, slides along walls and steps up stairs. While it is disabled its object
/// can be put anywhere.
/// </summary>
public sealed class CharacterBody : Collider
{
    [Stored] float height = 2;
    [Stored] float radius = 0.3f;

    /// <summary>How near the ground must be to stand on it.</summary>
    public float Skin = 0.05f;
    public float StepHeight = 0.3f;

    /// <summary>Steepest ground to stand on, in degrees.</summary>
    public float SlopeLimit = 45;

    /// <summary>Whether the last move ended on the ground.</summary>
    [NotStored] public bool IsGrounded;

    /// <summary>The way the last move really went, per second.</summary>
    [NotStored] public Vector3 Velocity;

    public float Height
    {
        get => height;
        set => height = value;
    }

    public float Radius
    {
        get => radius;
        set => radius = value;
    }

    /// <summary>Goes that way in metres, as far as the world lets it.</summary>
    public void Move(Vector3 way)
    {
    }
}
