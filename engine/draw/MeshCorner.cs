using System.Numerics;
using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>A corner of a triangle in the layout of the graphics card: 36 bytes.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
struct MeshCorner
{
    public const int Bytes = 36;

    /// <summary>On a map, the slot of leaves that a camera can look through.</summary>
    public const byte FoliageSlot = 1;

    public Vector3 Point;

    /// <summary>From -127 to 127.</summary>
    public sbyte NormalX, NormalY, NormalZ;

    /// <summary>
    /// For figures near a <see cref="Weld"/>: how strongly the corner also follows a second bone, from 0 to 127.
    /// <see cref="JoinedModel"/> sets it.
    /// </summary>
    public sbyte LinkWeight;

    public byte Red, Green, Blue, Gloss;

    /// <summary>
    /// Position in the light texture of the map, from 0 to 65535. For figures, the first is the index of that second
    /// bone in <see cref="DrawnModel.Links"/>.
    /// </summary>
    public ushort LightX, LightY;

    /// <summary>Position in the grain pattern, in metres.</summary>
    public Vector2 GrainPosition;

    /// <summary>The <see cref="Grain"/> in the lower four bits, the colour slot in the upper four.</summary>
    public byte GrainAndSlot;

    public byte Bone;

    /// <summary>How much of its surroundings the corner sees.</summary>
    public byte Openness;

    /// <summary>Emitted light, in units of 1/32.</summary>
    public byte Glow;

    /// <summary>Packs a corner of a map.</summary>
    /// <param name="lightTexels">
    /// The width of the map's light texture. The corner's chart must already have its place there.
    /// </param>
    public static MeshCorner From(in Corner corner, int lightTexels = 1)
    {
        var normal = corner.Normal * 127;
        var color = Vector3.Clamp(corner.Color, Vector3.Zero, Vector3.One) * 255;
        var light = corner.Chart is { TexelWidth: > 0 } chart
            ? chart.TexelOf(corner.ChartPosition) / lightTexels * ushort.MaxValue
            : Vector2.Zero;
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
            GrainPosition = corner.GrainPosition,
            GrainAndSlot = (byte)((int)corner.Grain | corner.Slot << 4),
            Bone = corner.Bone,
            Openness = (byte)(corner.Openness * 255),
            Glow = (byte)MathF.Min(255, corner.Glow * 32),
        };
    }
}
