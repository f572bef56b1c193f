using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The fine pattern on a surface.</summary>
public enum Grain : byte
{
    Concrete,
    Wood,
    Metal,
    Soil,
    Plain,
}

/// <summary>
/// What a solid is painted with. Gloss goes from 0 to 1, glow is light given off. The slot says whose colour the
/// surface takes when the model is drawn: 0 its own, others as the drawer sees fit (team colours, finishes). What others run into
/// lies on the layer.
/// </summary>
public readonly record struct Surface(
    Color Color, Grain Grain = Grain.Plain, float Gloss = 0, float Glow = 0, byte Slot = 0, string Layer = "Default")
{
    public Vector3 Rgb => new(Color.R, Color.G, Color.B);
}
