using Raylib_cs;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>The window's own frame buffer as a surface for the screens, on the OpenGL context that draws the scene.</summary>
sealed class ScreenSurface : IDisposable
{
    GRContext? context;
    GRBackendRenderTarget? target;
    SKSurface? surface;
    (int, int) size;

    /// <summary>Draws the canvases over what is in the window, and gives the scene's drawing its state back.</summary>
    public void Draw(int width, int height)
    {
        Rlgl.DrawRenderBatchActive();
        Prepare(width, height);
        context!.ResetContext();
        ScreenPainter.Draw(surface!.Canvas, context, width, height);
        Flush();
    }

    public SKCanvas Canvas => surface!.Canvas;

    public GRContext Context => context!;

    /// <summary>Sends what was drawn to the GPU.</summary>
    public void Flush()
    {
        surface!.Flush();
        context!.Submit();
        Rlgl.DisableShader();
        Rlgl.DisableVertexArray();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableScissorTest();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableDepthMask();
    }

    /// <summary>Waits until the GPU is done; for measuring.</summary>
    public void Finish() => context?.Submit(true);

    void Prepare(int width, int height)
    {
        context ??= GRContext.CreateGl(GRGlInterface.Create());
        if (size == (width, height))
            return;

        size = (width, height);
        surface?.Dispose();
        target?.Dispose();
        const uint rgba8 = 0x8058;
        target = new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, rgba8));
        surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    public void Dispose()
    {
        ScreenPainter.Reset();
        surface?.Dispose();
        target?.Dispose();
        context?.Dispose();
    }
}
