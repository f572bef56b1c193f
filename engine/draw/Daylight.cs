using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Sun, sky and air at a time of day. Colours are light intensities, so they can be greater than 1.</summary>
sealed record Daylight
{
    /// <summary>Direction to the sun.</summary>
    public Vector3 ToSun { get; init; } = Vector3.Normalize(new Vector3(-0.62f, 0.62f, -0.55f));

    public Vector3 Sun { get; init; } = new(3.3f, 2.62f, 1.82f);

    public Vector3 Zenith { get; init; } = new(0.14f, 0.34f, 0.72f);

    public Vector3 Horizon { get; init; } = new(0.95f, 0.92f, 0.86f);

    /// <summary>The light that the air adds around the sun.</summary>
    public Vector3 Glow { get; init; } = new(1.2f, 0.72f, 0.3f);

    /// <summary>The light from below the horizon.</summary>
    public Vector3 Ground { get; init; } = new(0.25f, 0.22f, 0.18f);

    /// <summary>Added to every surface, so that no place is too dark to play in.</summary>
    public Vector3 Fill { get; init; }

    /// <summary>The fraction of light that one metre of air absorbs.</summary>
    public float Fog { get; init; } = 0.0035f;

    public float Exposure { get; init; } = 0.82f;

    /// <summary>Multiplies the light of all lamps.</summary>
    public float Lamps { get; init; } = 6;

    /// <summary>Radius of the sun's disc. A larger one makes softer shadows.</summary>
    public float SunSize { get; init; } = 0.011f;

    /// <summary>Whether lamps visibly glow.</summary>
    public bool IsDark { get; init; }

    /// <summary>The light of the sky from a direction.</summary>
    public Vector3 Sky(Vector3 direction)
    {
        var isBelowHorizon = direction.Y < 0;
        if (isBelowHorizon)
            return Vector3.Lerp(Horizon * 0.6f, Ground, MathF.Min(1, -direction.Y * 4));

        return Vector3.Lerp(Horizon, Zenith, 1 - MathF.Exp(-3.2f * direction.Y))
            + Glow * (0.35f * MathF.Pow(MathF.Max(Vector3.Dot(direction, ToSun), 0), 6));
    }
}
