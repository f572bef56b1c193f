using System.Numerics;
using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>A corner of a triangle as the graphics card reads it: 36 bytes.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
struct MeshCorner
{
    public const int Bytes = 36;

    public Vector3 Point;

    /// <summary>-127 to 127.</summary>
    public sbyte NormalX, NormalY, NormalZ;

    /// <summary>How far a corner of a figure on show follows its link, 0 to 127.</summary>
    public sbyte LinkShare;

    public byte Red, Green, Blue, Gloss;

    /// <summary>Place in the light texture of the map, 0 to 65535. A figure has the number of its link in the first.</summary>
    public ushort LightX, LightY;

    /// <summary>Place for the grain, in metres.</summary>
    public Vector2 OnGrain;

    /// <summary>The <see cref="Grain"/> in the low four bits, the colour slot in the high ones.</summary>
    public byte GrainAndSlot;

    public byte Bone;

    /// <summary>Share of the surroundings that the corner sees.</summary>
    public byte Open;

    /// <summary>Light given off, in units of 1/32.</summary>
    public byte Glow;

    /// <summary>Packs a corner of solids. Its chart must have its place in a light texture of that many texels a side.</summary>
    public static MeshCorner From(in Corner corner, int lightTexels = 1)
    {
        var normal = corner.Normal * 127;
        var color = Vector3.Clamp(corner.Color, Vector3.Zero, Vector3.One) * 255;
        var light = corner.Chart is { TexelWidth: > 0 } chart ? chart.TexelOf(corner.OnChart) / lightTexels * ushort.MaxValue : Vector2.Zero;
        return new MeshCorner
        {
            Point = corner.Point,
            NormalX = (sbyte)normal.X,
            NormalY = (sbyte)normal.Y,
            NormalZ = (sbyte)normal.Z,
            Red = (byte)color.X,
            Green = (byte)color.Y,
            Blue = (byte)color.Z,
            Gloss = (byte)(corner.Gloss * 255),
            LightX = (ushort)(light.X + 0.5f),
            LightY = (ushort)(light.Y + 0.5f),
            OnGrain = corner.OnGrain,
            GrainAndSlot = (byte)((int)corner.Grain | corner.Slot << 4),
            Bone = corner.Bone,
            Open = (byte)(corner.Open * 255),
            Glow = (byte)MathF.Min(255, corner.Glow * 32),
        };
    }
}
