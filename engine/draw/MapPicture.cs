using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A map that is ready to be drawn: its cells, its water and its light. It can be created on any thread.
/// </summary>
sealed class MapPicture(MapCell[] cells, DrawMesh? water, byte[] lightPixels, int lightTexels,
    SceneLight light, Vector3[] lamps)
{
    byte[]? pixels = lightPixels;
    uint texture;

    public MapCell[] Cells { get; } = cells;

    public DrawMesh? Water { get; } = water;

    public SceneLight Light { get; } = light;

    /// <summary>
    /// The distance up to which all cameras draw this map, in metres, because it has scenery far away. Cameras that see
    /// further keep their own distance.
    /// </summary>
    public float Scenery { get; init; }

    public bool ShowsRoofs { get; set; } = true;

    /// <summary>Positions of lamps that visibly glow in the dark.</summary>
    public Vector3[] Lamps { get; } = lamps;

    /// <summary>Whether a cell is drawn if it is in view. Roofs and small plants can be turned off.</summary>
    public bool Shows(MapCell cell) => (ShowsRoofs || !cell.IsRoof) && (Quality.Grass || !cell.IsGrass);

    /// <summary>The light texture. It is uploaded to the graphics card at the first call.</summary>
    public unsafe uint LightTexture
    {
        get
        {
            if (pixels is null)
                return texture;

            fixed (byte* first = pixels)
                texture = Raylib_cs.Rlgl.LoadTexture(first, lightTexels, lightTexels,
                    Raylib_cs.PixelFormat.UncompressedR8G8B8A8, 1);

            TextureSampling.Smooth(texture, repeats: false);
            pixels = null;
            return texture;
        }
    }

    /// <summary>Frees the light texture. The meshes free themselves.</summary>
    public void Release()
    {
        if (texture != 0)
            Raylib_cs.Rlgl.UnloadTexture(texture);

        texture = 0;
    }
}
