using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// Converts positions in a survival map to positions on its picture, which are relative to the centre of the picture,
/// y up.
/// </summary>
/// <param name="Scale_X_Fix">Units of the picture for each metre along the world's x axis.</param>
/// <param name="Position_X_Fix">Where x = 0 is on the picture.</param>
/// <param name="changeXZ">Whether the world's z axis is horizontal on the picture and the x axis vertical.</param>
/// <param name="isX_Minus">Whether the picture is mirrored horizontally.</param>
/// <param name="Teleports">The spawn points that can be reached by teleport.</param>
public sealed record MapProjection(
    string Picture, float Scale_X_Fix, float Scale_Z_Fix, float Position_X_Fix, float Position_Z_Fix, bool changeXZ,
    bool isX_Minus, int[] Teleports)
{
    /// <summary>The width and height of the picture in units.</summary>
    public const float PictureSize = 1024;

    /// <summary>The height of the part that is visible on the big map.</summary>
    public float VisibleHeight { get; init; } = PictureSize;

    /// <summary>Units per metre, horizontally and vertically.</summary>
    public Vector2 UnitsOfMetre =>
        Vector2.Abs(changeXZ ? new(Scale_Z_Fix, Scale_X_Fix) : new(Scale_X_Fix, Scale_Z_Fix));

    /// <summary>Null for scenes that are not survival maps.</summary>
    public static MapProjection? Of(string scene) => scene switch
    {
        nameof(eSceneType.survivor_desert) =>
            new("MiniMap_desert_camp", -3.3f, 3.3f, 3, -130, changeXZ: true, isX_Minus: false, [2, 7, 22, 5, 11, 27]),
        nameof(eSceneType.survivor_missile_gas) =>
            new("MiniMap_misile_gas", 2.9f, -3.4f, -90, -210, changeXZ: true, isX_Minus: false, [0, 6, 24, 7, 17, 31]),
        nameof(eSceneType.survivor_shanghai) =>
            new("MiniMap_shanghai", 3.3f, 2.5f, -135, -35, changeXZ: false, isX_Minus: false, [13, 31, 2, 14, 22]),
        nameof(eSceneType.survivor_island) =>
            new("MInimap_island", 0.916f, 0.916f, 70, 0.5f, changeXZ: true, isX_Minus: true, [1, 7, 15, 28, 31])
            {
                VisibleHeight = 540,
            },
        _ => null,
    };

    public Vector2 ToMap(Vector3 world)
    {
        var x = world.X * Scale_X_Fix + Position_X_Fix;
        var z = world.Z * Scale_Z_Fix + Position_Z_Fix;
        return Mirror(changeXZ ? new Vector2(z, x) : new Vector2(x, z));
    }

    /// <summary>The position in the world at height 0.</summary>
    public Vector3 ToWorld(Vector2 map)
    {
        map = Mirror(map);
        var x = changeXZ ? map.Y : map.X;
        var z = changeXZ ? map.X : map.Y;
        return new Vector3((x - Position_X_Fix) / Scale_X_Fix, 0, (z - Position_Z_Fix) / Scale_Z_Fix);
    }

    Vector2 Mirror(Vector2 map) => isX_Minus ? map with { X = -map.X } : map;
}
