using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// Draws the screens into the window. Skia draws them into textures on raylib's OpenGL context, and raylib then draws
/// these textures to the window, which is the fastest way.
/// </summary>
sealed class ScreenSurface : ScreenTarget, IDisposable
{
    /// <summary>
    /// How long an unused picture stays on the GPU. Each blurred backdrop leaves a copy of the window there.
    /// </summary>
    const long KeptMilliseconds = 20_000;

    GRContext? context;
    Raylib_cs.Shader shader;

    public override GRContext Context => context!;

    /// <summary>Draws the canvases over the contents of the window, and restores raylib's OpenGL state.</summary>
    public void Draw(int width, int height)
    {
        Width = width;
        Height = height;
        Rlgl.DrawRenderBatchActive();
        if (context is null)
        {
            context = GRContext.CreateGl(GRGlInterface.Create());
            shader = Raylib.LoadShaderFromMemory(null, ShaderFile.Read("Sheet", ".frag"));
        }

        context.ResetContext();
        ScreenPainter.Draw(this);
        context.PurgeUnusedResources(KeptMilliseconds);
    }

    /// <summary>Frees the pictures that Skia keeps on the GPU, which can reach hundreds of megabytes.</summary>
    public void DropUnused() => context?.PurgeUnlockedResources(scratchResourcesOnly: false);

    /// <summary>Waits until the GPU is done, for measurements.</summary>
    public void Finish() => context?.Submit(true);

    public override SKImage? Behind()
    {
        const uint rgba8 = 0x8058;
        using var target = new GRBackendRenderTarget(Width, Height, 0, 8, new GRGlFramebufferInfo(0, rgba8));
        using var window = SKSurface.Create(Context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        return window?.Snapshot();
    }

    public override ScreenSheet MakeSheet(int width, int height) => new Sheet(Context, width, height);

    public override void BeginLaying()
    {
        Context.Flush(true);
        DriverCalls.ReleaseSamplers();
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Width, Height);
        Rlgl.DisableVertexArray();
        Rlgl.DisableScissorTest();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Rlgl.EnableDepthMask();
        Rlgl.ActiveTextureSlot(0);

        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.PushMatrix();
        Rlgl.LoadIdentity();
        Rlgl.Ortho(0, Width, Height, 0, 0, 1);
        Rlgl.MatrixMode(MatrixMode.ModelView);
        Rlgl.PushMatrix();
        Rlgl.LoadIdentity();
        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        Raylib.BeginShaderMode(shader);
    }

    public override void Lay(ScreenSheet sheet, SKRect part, in SKMatrix place, float opacity) =>
        ((Sheet)sheet).Lay(part, place, opacity);

    public override void EndLaying()
    {
        Raylib.EndShaderMode();
        Raylib.EndBlendMode();
        Rlgl.PopMatrix();
        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.PopMatrix();
        Rlgl.MatrixMode(MatrixMode.ModelView);
        Rlgl.EnableBackfaceCulling();
    }

    public void Dispose()
    {
        ScreenPainter.Reset();
        if (context is null)
            return;

        Raylib.UnloadShader(shader);
        context.Dispose();
        context = null;
    }

    sealed unsafe class Sheet : ScreenSheet
    {
        readonly int width;
        readonly int height;
        readonly uint texture;
        readonly GRBackendTexture backend;
        readonly SKSurface surface;
        bool isSmooth;

        public Sheet(GRContext context, int width, int height)
        {
            const uint texture2D = 0x0DE1;
            const uint rgba8 = 0x8058;
            this.width = width;
            this.height = height;
            texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            backend = new GRBackendTexture(width, height, false, new GRGlTextureInfo(texture2D, texture, rgba8));
            context.ResetContext();
            surface = SKSurface.Create(context, backend, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888);
        }

        public override SKCanvas Canvas => surface.Canvas;

        public void Lay(SKRect part, in SKMatrix place, float opacity)
        {
            Filter(place is not { ScaleX: 1, ScaleY: 1, SkewX: 0, SkewY: 0 });
            Rlgl.SetTexture(texture);
            Rlgl.Begin(DrawMode.Quads);
            Rlgl.Color4f(1, 1, 1, opacity);
            Corner(place, part.Left, part.Top);
            Corner(place, part.Left, part.Bottom);
            Corner(place, part.Right, part.Bottom);
            Corner(place, part.Right, part.Top);
            Rlgl.End();
            Rlgl.SetTexture(0);
        }

        void Corner(in SKMatrix place, float x, float y)
        {
            var at = place.MapPoint(x, y);
            Rlgl.TexCoord2f(x / width, y / height);
            Rlgl.Vertex2f(at.X, at.Y);
        }

        /// <summary>Smooth only when rotated or scaled: drawn pixel by pixel, the texture stays sharp.</summary>
        void Filter(bool smooth)
        {
            if (smooth == isSmooth)
                return;

            const int mag = 0x2800;
            const int min = 0x2801;
            const int nearest = 0x2600;
            const int linear = 0x2601;
            isSmooth = smooth;
            Rlgl.TextureParameters(texture, mag, smooth ? linear : nearest);
            Rlgl.TextureParameters(texture, min, smooth ? linear : nearest);
        }

        public override void Dispose()
        {
            surface.Dispose();
            backend.Dispose();
            Rlgl.UnloadTexture(texture);
        }
    }
}
