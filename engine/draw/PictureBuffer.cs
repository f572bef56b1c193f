using System.Collections.Concurrent;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>
/// A colour and a depth texture to draw into. Its memory on the graphics card is freed after it was garbage
/// collected.
/// </summary>
sealed unsafe class PictureBuffer
{
    /// <summary>Only the drawing thread may free them.</summary>
    static readonly ConcurrentQueue<PictureBuffer> Unused = [];

    readonly bool hasColor;
    uint framebuffer;

    public PictureBuffer(int width, int height, bool hasColor = true)
    {
        this.hasColor = hasColor;
        Resize(width, height);
    }

    ~PictureBuffer() => Unused.Enqueue(this);

    public int Width { get; private set; }

    public int Height { get; private set; }

    public uint Color { get; private set; }

    public uint Depth { get; private set; }

    public void Resize(int width, int height)
    {
        if ((Width, Height) == (width, height))
            return;

        Free();
        Width = width;
        Height = height;
        framebuffer = Rlgl.LoadFramebuffer();
        Depth = Rlgl.LoadTextureDepth(width, height, useRenderBuffer: false);
        Rlgl.FramebufferAttach(framebuffer, Depth, FramebufferAttachType.Depth,
            FramebufferAttachTextureType.Texture2D, 0);
        if (hasColor)
        {
            Color = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            TextureSampling.Smooth(Color, repeats: false);
            Rlgl.FramebufferAttach(framebuffer, Color, FramebufferAttachType.ColorChannel0,
                FramebufferAttachTextureType.Texture2D, 0);
        }

        if (!Rlgl.FramebufferComplete(framebuffer))
            Log.Error($"the graphics driver can't create a picture of {width} x {height}");
    }

    /// <summary>Clears the buffer. From now on, everything is drawn into it.</summary>
    public void Begin()
    {
        Rlgl.EnableFramebuffer(framebuffer);
        Rlgl.Viewport(0, 0, Width, Height);
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
    }

    public static void FreeUnused()
    {
        while (Unused.TryDequeue(out var buffer))
            buffer.Free();
    }

    public void Free()
    {
        if (framebuffer == 0)
            return;

        // This also frees the depth texture.
        Rlgl.UnloadFramebuffer(framebuffer);
        if (hasColor)
            Rlgl.UnloadTexture(Color);

        framebuffer = 0;
    }
}
