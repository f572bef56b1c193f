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
    const long UnusedMilliseconds = 20_000;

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
        context.PurgeUnusedResources(UnusedMilliseconds);
    }

    /// <summary>Frees the pictures that Skia keeps on the GPU, which can reach hundreds of megabytes.</summary>
    public void DropUnused() => context?.PurgeUnlockedResources(scratchResourcesOnly: false);

    /// <summary>Waits until the GPU is done, for measurements.</summary>
    public void Finish() => context?.Submit(synchronous: true);

    public override SKImage? CaptureScene()
    {
        const uint rgba8 = 0x8058;
        const int samples = 0;
        const int stencilBits = 8;
        const uint windowFramebuffer = 0;
        using var target = new GRBackendRenderTarget(Width, Height, samples, stencilBits,
            new GRGlFramebufferInfo(windowFramebuffer, rgba8));
        using var window = SKSurface.Create(Context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        return window?.Snapshot();
    }

    public override ScreenSheet MakeSheet(int width, int height) => new Sheet(Context, width, height);

    public override void BeginDrawingSheets()
    {
        Context.Flush(submit: true);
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

    public override void DrawSheet(ScreenSheet sheet, SKRect part, in SKMatrix matrix, float opacity) =>
        ((Sheet)sheet).Draw(part, matrix, opacity);

    public override void EndDrawingSheets()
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
            backend = new GRBackendTexture(width, height, mipmapped: false,
                new GRGlTextureInfo(texture2D, texture, rgba8));
            context.ResetContext();
            surface = SKSurface.Create(context, backend, GRSurfaceOrigin.TopLeft, SKColorType.Rgba8888);
        }

        public override SKCanvas Canvas => surface.Canvas;

        public void Draw(SKRect part, in SKMatrix matrix, float opacity)
        {
            var isTransformed = matrix is not { ScaleX: 1, ScaleY: 1, SkewX: 0, SkewY: 0 };
            SetSmooth(isTransformed);
            Rlgl.SetTexture(texture);
            Rlgl.Begin(DrawMode.Quads);
            Rlgl.Color4f(1, 1, 1, opacity);
            AddCorner(matrix, part.Left, part.Top);
            AddCorner(matrix, part.Left, part.Bottom);
            AddCorner(matrix, part.Right, part.Bottom);
            AddCorner(matrix, part.Right, part.Top);
            Rlgl.End();
            Rlgl.SetTexture(0);
        }

        void AddCorner(in SKMatrix matrix, float x, float y)
        {
            var position = matrix.MapPoint(x, y);
            Rlgl.TexCoord2f(x / width, y / height);
            Rlgl.Vertex2f(position.X, position.Y);
        }

        /// <summary>
        /// Turns smooth filtering on or off. It is needed only when the picture is rotated or scaled; otherwise it
        /// would blur it.
        /// </summary>
        void SetSmooth(bool smooth)
        {
            if (smooth == isSmooth)
                return;

            const int mag = 0x2800;
            const int min = 0x2801;
            const int nearest = 0x2600;
            const int linear = 0x2601;
            isSmooth = smooth;
            var filter = smooth ? linear : nearest;
            Rlgl.TextureParameters(texture, mag, filter);
            Rlgl.TextureParameters(texture, min, filter);
        }

        public override void Dispose()
        {
            surface.Dispose();
            backend.Dispose();
            Rlgl.UnloadTexture(texture);
        }
    }
}
