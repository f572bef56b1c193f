using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// Draws the 3D picture of the active scene. For each camera it draws the shadows of moving models, then the scene.
/// Anti-aliasing and character outlines are added while the picture is copied to the window or the texture.
/// </summary>
static class SceneRenderer
{
    static Painters? painters;
    static MapPicture? warmedUpMap;

    /// <summary>All visible models.</summary>
    public static readonly List<DrawnModel> Models = [];

    /// <summary>The visible map.</summary>
    public static MapPicture? Map { get; set; }

    /// <summary>The light of the visible map, or the default light without one.</summary>
    public static SceneLight Light => Map?.Light ?? SceneLight.Default;

    /// <summary>The number of triangles in the last frame.</summary>
    public static int Triangles { get; private set; }

    /// <summary>True if the last frame drew a scene into the window.</summary>
    public static bool FillsWindow { get; private set; }

    /// <summary>The shadows that both the player's options and the scene's sun allow.</summary>
    static ShadowKind EffectiveShadows =>
        (ShadowKind)Math.Min((int)Quality.Shadows, (int)(Engine.Light.Sun?.Shadows ?? ShadowKind.Soft));

    /// <summary>Frees the graphics memory of objects that were garbage collected.</summary>
    public static void FreeUnused()
    {
        DrawMesh.FreeUnused();
        PictureBuffer.FreeUnused();
    }

    public static void Draw(int width, int height)
    {
        FillsWindow = false;
        // A minimised window has no size.
        if (width < 1 || height < 1)
            return;

        FreeUnused();
        EffectPainter.Update();
        Rlgl.DrawRenderBatchActive();
        Triangles = 0;
        var cameras = Camera.Active.OrderBy(c => c.Depth).ToArray();
        if (cameras.Length > 0)
            painters ??= new Painters();

        if (Map is not null && Map != warmedUpMap)
        {
            warmedUpMap = Map;
            WarmUp(Map);
        }

        foreach (var camera in cameras)
        {
            if (camera.Target is { IsStill: false } target && !camera.IsOverlay)
                DrawInto(target, camera, cameras);
        }

        var main = cameras.LastOrDefault(c => c.Target is null && !c.IsOverlay);
        ToWindow(width, height);
        if (main is null || Backdrop.Covers(width, height))
        {
            // The colour "ink0" of the theme.
            Raylib.ClearBackground(new Raylib_cs.Color(10, 15, 17, 255));
        }
        else
        {
            DrawToWindow(main, cameras, width, height);
            painters!.Billboards.DrawLabels(main.ToEye(width / (float)height), main.Mask, new Vector2(width, height));
        }

        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>
    /// Draws everything once that a match can show. The driver finishes compiling a shader when it is first used,
    /// which takes up to 0.1 s. Behind the loading screen nobody notices.
    /// </summary>
    static void WarmUp(MapPicture map)
    {
        painters ??= new Painters();
        foreach (var cell in map.Cells)
            cell.Prepare();

        var speck = new DrawMesh([new MeshCorner(), new MeshCorner(), new MeshCorner()], [0, 1, 2]);
        DrawnModel Sample() => new() { Near = speck, Far = speck, Shadow = speck };
        var solid = Sample();
        var ghost = Sample();
        var marked = Sample();
        ghost.Opacity = 0.5f;
        marked.ThroughWalls = new(Color: Vector3.One, Pattern: null, Ground: 1);
        var models = new List<DrawnModel> { solid, ghost, marked };
        var eye = new Eye(new Vector3(0, 1, -5), Quaternion.Identity, fieldOfView: 60, aspect: 1, near: 0.1f, far: 100);
        var picture = new PictureBuffer(16, 16);
        DrawWorld(picture, eye, map, models, mask: -1, overlays: []);
        painters.Effects.DrawSample(eye, map.Light);
        painters.Billboards.DrawSample();
        picture.Free();
    }

    static void DrawToWindow(Camera camera, IReadOnlyList<Camera> cameras, int width, int height)
    {
        var scale = Math.Clamp(Quality.RenderScale, 0.25f, 1);
        var sceneWidth = (int)(width * scale);
        var sceneHeight = (int)(height * scale);
        var picture = painters!.Window ??= new PictureBuffer(sceneWidth, sceneHeight);
        picture.Resize(sceneWidth, sceneHeight);
        DrawScene(picture, camera, cameras);
        FillsWindow = true;
        var glow = camera.Owner.GetBelow<Bloom>() is { IsActive: true } bloom ? painters.Glow(picture, bloom) : 0;
        if (scale >= 1)
        {
            ToWindow(width, height);
            painters.Finish(picture, isCutOut: false, glow);
            return;
        }

        var finished = painters.Finished ??= new PictureBuffer(sceneWidth, sceneHeight);
        finished.Resize(sceneWidth, sceneHeight);
        finished.Begin();
        painters.Finish(picture, isCutOut: false, glow);
        ToWindow(width, height);
        painters.Stretch(finished, width, height);
    }

    static void ToWindow(int width, int height)
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, width, height);
    }

    static void DrawInto(ViewTexture target, Camera camera, IReadOnlyList<Camera> cameras)
    {
        var picture = target.Scene ??= new PictureBuffer(target.Width, target.Height);
        target.Finished ??= new PictureBuffer(target.Width, target.Height);
        DrawScene(picture, camera, cameras);
        target.Finished.Begin();
        target.IsCutOut = !camera.ShowsWorld;
        target.IsComplete = target.IsCutOut && ShownModels.AreReady;
        painters!.Finish(picture, target.IsCutOut);
        target.Version++;
    }

    static void DrawScene(PictureBuffer picture, Camera camera, IReadOnlyList<Camera> cameras)
    {
        var map = camera.ShowsWorld ? Map : null;
        var eye = camera.ToEye(picture.Width / (float)picture.Height, map?.Scenery ?? 0);
        var overlays = cameras.Where(c => c.IsOverlay && c.Target == camera.Target).ToArray();
        DrawWorld(picture, eye, map, Models, camera.Mask, overlays, camera.ShowsWorld);
        painters!.Curtains.Draw(eye, camera.Mask);
        painters.Effects.Draw(eye, camera.Mask, Light, map, isOverlay: false);
        // For the window, Draw adds the labels at the end, in its full resolution.
        painters.Billboards.Draw(eye, camera.Mask, withLabels: camera.Target is not null);
        foreach (var overlay in overlays)
        {
            var overlayEye = overlay.ToEye(picture.Width / (float)picture.Height);
            painters.Models.DrawSpecial(Models, overlayEye, overlay.Mask, Light, isOverlay: true);
            painters.Effects.Draw(overlayEye, overlay.Mask, Light, map: null, isOverlay: true);
        }

        Rlgl.DisableDepthTest();
    }

    static void DrawWorld(PictureBuffer picture, in Eye eye, MapPicture? map, List<DrawnModel> models, int mask,
        Camera[] overlays, bool hasSky = true)
    {
        var world = painters!.World;
        var figures = painters.Models;
        var shadows = map is not null && EffectiveShadows != ShadowKind.None ? painters.Shadows : null;
        shadows?.Draw(models, eye, mask, Light.Day.ToSun);

        picture.Begin();
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        // Draw the hands and the weapon first, so that the pixels of the map behind them are skipped.
        foreach (var overlay in overlays)
            Triangles += figures.Draw(models, overlay.ToEye(picture.Width / (float)picture.Height), overlay.Mask,
                Light, isOverlay: true);

        if (map is not null)
            Triangles += world.DrawMap(map, eye, shadows, EffectiveShadows);

        Triangles += figures.Draw(models, eye, mask, Light, isOverlay: false);
        if (hasSky)
            world.DrawSky(eye, Light.Day);

        figures.DrawSpecial(models, eye, mask, Light, isOverlay: false);
        if (map is not null)
            world.DrawWater(map, eye);
    }

    /// <summary>The graphics resources that are kept as long as the window exists.</summary>
    sealed class Painters
    {
        readonly ShaderProgram smooth = new("Screen", "Finish");
        readonly ShaderProgram rough = new("Screen", "Finish", "ROUGH");
        readonly ShaderProgram smoothGlowing = new("Screen", "Finish", "GLOW");
        readonly ShaderProgram roughGlowing = new("Screen", "Finish", "ROUGH", "GLOW");
        readonly ShaderProgram cutOut = new("Screen", "Finish", "CUTOUT");
        readonly ShaderProgram stretch = new("Screen", "Stretch");

        readonly BloomPainter bloom = new();

        /// <summary>A single triangle that covers the whole picture.</summary>
        readonly DrawMesh cover = new([Corner(-1, -1), Corner(3, -1), Corner(-1, 3)], [0, 1, 2]);

        public WorldPainter World { get; } = new();

        public ModelPainter Models { get; } = new();

        public CurtainPainter Curtains { get; } = new();

        public BillboardPainter Billboards { get; } = new();

        public EffectPainter Effects { get; } = new();

        public FigureShadows Shadows { get; } = new();

        /// <summary>The scene for the window, before outlines and anti-aliasing.</summary>
        public PictureBuffer? Window { get; set; }

        /// <summary>The finished picture, if it must still be enlarged to the size of the window.</summary>
        public PictureBuffer? Finished { get; set; }

        static MeshCorner Corner(float x, float y) => new() { Point = new Vector3(x, y, 0) };

        public uint Glow(PictureBuffer picture, Bloom settings) => bloom.Draw(picture, settings, cover);

        /// <summary>Copies a picture to the current target, and adds outlines and anti-aliasing.</summary>
        /// <param name="glow">The texture of a glow effect to add, or 0.</param>
        public void Finish(PictureBuffer picture, bool isCutOut, uint glow = 0)
        {
            Rlgl.DisableDepthTest();
            Rlgl.DisableColorBlend();
            Rlgl.DisableBackfaceCulling();
            var program = ProgramFor(isCutOut, glow != 0);
            program.Use();
            if (glow != 0)
                program.SetTexture("glow", 2, glow);

            program.SetTexture("scene", 0, picture.Color);
            program.SetTexture("depth", 1, picture.Depth);
            cover.Draw();
        }

        ShaderProgram ProgramFor(bool isCutOut, bool hasGlow)
        {
            if (isCutOut)
                return cutOut;

            if (Quality.AntiAliasing == 0)
                return hasGlow ? roughGlowing : rough;

            return hasGlow ? smoothGlowing : smooth;
        }

        public void Stretch(PictureBuffer picture, int width, int height)
        {
            stretch.Use();
            stretch.SetTexture("scene", 0, picture.Color);
            stretch.Set("size", new Vector2(width, height));
            cover.Draw();
        }
    }
}
