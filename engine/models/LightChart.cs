using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A rectangle that carries the computed light of one face: from metres on the face to a place in space. Bevels and
/// other small detail borrow the chart of the face they belong to.
/// </summary>
sealed class LightChart
{
    /// <summary>Size in metres.</summary>
    public float Width, Height;

    /// <summary>Plane of the chart: its corner and its two directions.</summary>
    public Vector3 Origin, U, V;

    /// <summary>Point and normal for a place on the chart, kept a little inside the edges of the face.</summary>
    public Func<float, float, (Vector3 Point, Vector3 Normal)> Place = null!;

    /// <summary>Share of the usual texels for a metre.</summary>
    public float Density = 1;

    /// <summary>Colour that the face throws back, linear.</summary>
    public Vector3 Albedo;

    public float Glow;

    /// <summary>Width in metres of a dark line along the edges.</summary>
    public float Dirt;

    /// <summary>Where it lies in the light texture, in texels; set when the charts are packed.</summary>
    public int TexelX, TexelY, TexelWidth, TexelHeight;

    /// <summary>The place in the light texture, in texels, of a place on the chart.</summary>
    public Vector2 TexelOf(Vector2 onChart) => new(
        TexelX + 0.5f + onChart.X / Width * (TexelWidth - 1),
        TexelY + 0.5f + onChart.Y / Height * (TexelHeight - 1));

    public Vector2 Project(Vector3 point) => new(
        Math.Clamp(Vector3.Dot(point - Origin, U), 0, Width),
        Math.Clamp(Vector3.Dot(point - Origin, V), 0, Height));
}
