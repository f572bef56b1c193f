using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A rectangle with the computed light of one face. Bevels and other small details use the chart of the face they
/// belong to.
/// </summary>
sealed class LightChart
{
    /// <summary>In metres.</summary>
    public float Width, Height;

    /// <summary>The plane of the chart: its corner and its two directions.</summary>
    public Vector3 Origin, U, V;

    /// <summary>
    /// Returns point and normal for a position on the chart, moved slightly inwards from the edges of the face.
    /// </summary>
    public Func<float, float, (Vector3 Point, Vector3 Normal)> PointAt = null!;

    /// <summary>The number of texels per metre, relative to the default.</summary>
    public float Density = 1;

    /// <summary>The linear colour that the face reflects.</summary>
    public Vector3 Albedo;

    public float Glow;

    /// <summary>The width in metres of a dark line along the edges.</summary>
    public float Dirt;

    /// <summary>Its rectangle in the light texture, in texels. Set when the charts are packed.</summary>
    public int TexelX, TexelY, TexelWidth, TexelHeight;

    /// <summary>Converts a position on the chart to texels of the light texture.</summary>
    public Vector2 TexelOf(Vector2 chartPosition) => new(
        TexelX + 0.5f + chartPosition.X / Width * (TexelWidth - 1),
        TexelY + 0.5f + chartPosition.Y / Height * (TexelHeight - 1));

    /// <summary>The position on the chart that is nearest to a point.</summary>
    public Vector2 Project(Vector3 point) => new(
        Math.Clamp(Vector3.Dot(point - Origin, U), 0, Width),
        Math.Clamp(Vector3.Dot(point - Origin, V), 0, Height));
}
