using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The pattern on the surfaces of a map, in the order of <see cref="SurfacePatterns.All"/>. Plain surfaces have none.
/// </summary>
public enum Grain : byte
{
    Concrete,
    Wood,
    Metal,
    Soil,
    Plaster,
    Brick,
    Blocks,
    Grass,
    Plain,
}

/// <summary>
/// The paint of a solid. Gloss goes from 0 to 1; glow is emitted light. The slot decides which colour is used when
/// the model is drawn: 0 is this one, others are set by the renderer (team colours, finishes). The layer is used for
/// collisions.
/// </summary>
public readonly record struct Surface(
    Color Color, Grain Grain = Grain.Plain, float Gloss = 0, float Glow = 0, byte Slot = 0, string Layer = "Default")
{
    public Vector3 Rgb => new(Color.R, Color.G, Color.B);
}
