using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Draws the static part of the scene: the map, the sky and the water.</summary>
sealed class WorldPainter
{
    /// <summary>
    /// Tiny details beyond this distance in metres are left out. A scope shows them from farther away.
    /// </summary>
    const float MaxSpeckDistance = 36;

    static readonly string FigureTexels = $"FIGURES {FigureShadows.Texels}.";

    // The map's shaders: without shadows of characters, with soft ones, and with hard ones.
    readonly ShaderProgram sunlit = new("Map", "Map");
    readonly ShaderProgram soft = new("Map", "Map", FigureTexels);
    readonly ShaderProgram hard = new("Map", "Map", FigureTexels, "HARD");
    readonly ShaderProgram water = new("Map", "Water");
    readonly ShaderProgram sky = new("Sky", "Sky");
    readonly DrawMesh dome = MakeDome();
    readonly uint clouds = GrainPictures.LoadClouds();
    readonly List<(float Distance, MapCell Cell)> visible = [];
    uint grain;

    /// <summary>How many of the largest sizes of the grain are left out; -1 before it is loaded.</summary>
    int grainHalvings = -1;

    /// <summary>
    /// Whether to let the driver start on the near cells before the far ones are submitted. With software rendering,
    /// the pixel threads would otherwise be idle until the last cell. A graphics card starts by itself.
    /// </summary>
    public static bool FlushesEarly { get; set; } = DriverCalls.DrawsInSoftware();

    /// <summary>Draws the visible cells of the map. Returns the number of triangles.</summary>
    public int DrawMap(MapPicture map, in Eye eye, FigureShadows? shadows, ShadowKind kind)
    {
        if (grainHalvings != Quality.TextureLimit)
        {
            if (grain == 0)
                grain = GrainPictures.LoadSurfaces();

            grainHalvings = Quality.TextureLimit;
            DriverCalls.SkipSizes(grain, grainHalvings);
        }

        Rlgl.EnableBackfaceCulling();
        Prepare(sunlit, map, eye);
        var shaded = kind == ShadowKind.Hard ? hard : soft;
        if (shadows is not null)
        {
            Prepare(shaded, map, eye);
            shaded.SetTexture("figures", 2, shadows.Texture);
            shaded.Set("shadowProjection", shadows.Projection);
        }

        // Near to far, so that hidden pixels are skipped.
        visible.Clear();
        foreach (var cell in map.Cells)
        {
            var distance = cell.DistanceTo(eye.Position);
            var isTooSmall = cell.IsSpecks && distance * eye.Width >= MaxSpeckDistance;
            if (map.Shows(cell) && !isTooSmall && eye.Sees(cell.Low, cell.High))
                visible.Add((distance, cell));
        }

        visible.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        var triangles = 0;
        var drawnCells = 0;
        // Each flush has a cost, so there are few. Near cells fill many pixels each, far ones few.
        var nextFlush = 4;
        ShaderProgram? current = null;
        // The shader clips the foliage near the camera.
        DriverCalls.SetClipping(eye.FoliageGap > 0);
        foreach (var (_, cell) in visible)
        {
            var program = shadows?.Touches(cell.Low, cell.High) == true ? shaded : sunlit;
            if (program != current)
            {
                program.Use();
                current = program;
            }

            foreach (var mesh in cell.MeshesFor(eye.Position))
            {
                mesh.Draw();
                triangles += mesh.TriangleCount;
            }

            drawnCells++;
            if (FlushesEarly && drawnCells == nextFlush)
            {
                DriverCalls.Flush();
                nextFlush *= 4;
            }
        }

        DriverCalls.SetClipping(false);
        return triangles;
    }

    void Prepare(ShaderProgram program, MapPicture map, in Eye eye)
    {
        program.Use();
        program.Set("viewProjection", eye.ViewProjection);
        AirValues.Set(program, eye, map.Light.Day);
        program.Set("foliageGap", eye.FoliageGap);
        program.SetTexture("light", 0, map.LightTexture);
        program.SetLayers("grain", 1, grain);
    }

    public void DrawSky(in Eye eye, Daylight day)
    {
        Rlgl.DisableBackfaceCulling();
        sky.Use();
        AirValues.Set(sky, eye, day);
        sky.Set("viewProjection", eye.ViewProjection);
        sky.SetTexture("clouds", 1, clouds);
        // The clouds move by their own width in about an hour.
        sky.Set("drift", new Vector2(0.2f + (float)(Clock.Now * 0.0003), 0.37f));
        dome.Draw();
    }

    public void DrawWater(MapPicture map, in Eye eye)
    {
        if (map.Water is null)
            return;

        Rlgl.DisableBackfaceCulling();
        Blending.Begin();
        Rlgl.DisableDepthMask();
        water.Use();
        water.Set("viewProjection", eye.ViewProjection);
        AirValues.Set(water, eye, map.Light.Day);
        water.SetTexture("light", 0, map.LightTexture);
        water.Set("time", (float)(Clock.Now % 3600));
        map.Water.Draw();
        Rlgl.EnableDepthMask();
        Blending.End();
    }

    /// <summary>The sky: a dome through rings at these angles above the horizon.</summary>
    static DrawMesh MakeDome()
    {
        const int around = 28;
        ReadOnlySpan<float> heights = [-8, -1, 2, 5, 9, 14, 20, 28, 38, 52, 70, 90];
        var corners = new List<MeshCorner>();
        var triangles = new List<ushort>();
        for (var ring = 0; ring < heights.Length; ring++)
        {
            var (up, flat) = MathF.SinCos(Angles.Radians(heights[ring]));
            for (var i = 0; i <= around; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / around);
                corners.Add(new MeshCorner { Point = new Vector3(cos * flat, up, sin * flat) });
                if (i == 0 || ring == 0)
                    continue;

                var index = ring * (around + 1) + i;
                var below = index - around - 1;
                triangles.AddRange([(ushort)(below - 1), (ushort)below, (ushort)index, (ushort)(below - 1),
                    (ushort)index, (ushort)(index - 1)]);
            }
        }

        return new DrawMesh(corners.ToArray(), triangles.ToArray());
    }
}
