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
    public sbyte NormalX, NormalY, NormalZ, Unused;

    public byte Red, Green, Blue, Gloss;

    /// <summary>Place in the light texture of the map, 0 to 65535.</summary>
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
}
