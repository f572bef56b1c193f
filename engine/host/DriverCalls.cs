using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>OpenGL functions that raylib does not offer. Call them only while the window is open.</summary>
static unsafe class DriverCalls
{
    const uint TextureUnits = 16;

    // Constants of OpenGL.
    const uint RendererName = 0x1F01;
    const uint FirstClipPlane = 0x3000;
    const uint LayeredTexture = 0x8C1A;
    const uint MagnifyFilter = 0x2800, ShrinkFilter = 0x2801, Linear = 0x2601, LinearInNearestSize = 0x2701;
    const uint LargestSize = 0x813C, RowAlignment = 0x0CF5;
    const uint RedFormat = 0x1903, Red8 = 0x8229, Bytes = 0x1401;

    static readonly delegate* unmanaged<uint, uint, void> BindSampler =
        (delegate* unmanaged<uint, uint, void>)Find("glBindSampler");
    static readonly delegate* unmanaged<int, uint*, void> CreateTextures =
        (delegate* unmanaged<int, uint*, void>)Find("glGenTextures");
    static readonly delegate* unmanaged<uint, uint, void> BindTexture =
        (delegate* unmanaged<uint, uint, void>)Find("glBindTexture");
    static readonly delegate* unmanaged<uint, uint, uint, void> SetTextureValue =
        (delegate* unmanaged<uint, uint, uint, void>)Find("glTexParameteri");
    static readonly delegate* unmanaged<uint, int, void> SetPixelFormat =
        (delegate* unmanaged<uint, int, void>)Find("glPixelStorei");
    static readonly delegate* unmanaged<uint, int, uint, int, int, int, int, uint, uint, void*, void> UploadLayers =
        (delegate* unmanaged<uint, int, uint, int, int, int, int, uint, uint, void*, void>)Find("glTexImage3D");
    static readonly delegate* unmanaged<void> FlushCommands = (delegate* unmanaged<void>)Find("glFlush");
    static readonly delegate* unmanaged<uint, void> Enable = (delegate* unmanaged<uint, void>)Find("glEnable");
    static readonly delegate* unmanaged<uint, void> Disable = (delegate* unmanaged<uint, void>)Find("glDisable");
    static readonly delegate* unmanaged<uint, byte*> GetString = (delegate* unmanaged<uint, byte*>)Find("glGetString");

    /// <summary>
    /// Whether Mesa's software renderer draws, because there is no graphics card or no driver for it.
    /// </summary>
    public static bool DrawsInSoftware()
    {
        var renderer = GetString is null ? null : Marshal.PtrToStringUTF8((IntPtr)GetString(RendererName));
        return renderer is not null && renderer.Contains("llvmpipe");
    }

    /// <summary>Makes the driver start on the draw calls it has so far, instead of waiting for more.</summary>
    public static void Flush()
    {
        if (FlushCommands is not null)
            FlushCommands();
    }

    /// <summary>Turns clipping at a shader's first clip plane on or off.</summary>
    public static void SetClipping(bool isOn)
    {
        var change = isOn ? Enable : Disable;
        if (change is not null)
            change(FirstClipPlane);
    }

    /// <summary>Creates a repeating texture with several layers. Each pixel is one byte.</summary>
    /// <param name="sizes">The pixels of all layers: first in full size, then with half the width, and so on.</param>
    public static uint LoadLayers(ReadOnlySpan<byte[]> sizes, int side, int layers)
    {
        uint texture = 0;
        if (CreateTextures is null || SetPixelFormat is null || UploadLayers is null)
            return texture;

        // The smallest sizes have rows of one or two bytes.
        SetPixelFormat(RowAlignment, 1);
        CreateTextures(1, &texture);
        EnableLayers(texture);
        for (var i = 0; i < sizes.Length; i++)
        {
            fixed (byte* pixels = sizes[i])
                UploadLayers(LayeredTexture, i, Red8, side >> i, side >> i, layers, 0, RedFormat, Bytes, pixels);
        }

        SetTextureValue(LayeredTexture, MagnifyFilter, Linear);
        SetTextureValue(LayeredTexture, ShrinkFilter, LinearInNearestSize);
        return texture;
    }

    /// <summary>Makes the graphics card leave out the largest sizes of a texture with several layers.</summary>
    public static void SkipSizes(uint texture, int count)
    {
        EnableLayers(texture);
        if (SetTextureValue is not null)
            SetTextureValue(LayeredTexture, LargestSize, (uint)count);
    }

    /// <summary>Puts a texture with several layers into the current slot.</summary>
    public static void EnableLayers(uint texture)
    {
        if (BindTexture is not null)
            BindTexture(LayeredTexture, texture);
    }

    /// <summary>
    /// Unbinds the texture samplers that Skia leaves behind. They would override how the scene's textures are filtered
    /// and repeated.
    /// </summary>
    public static void ReleaseSamplers()
    {
        if (BindSampler is null)
            return;

        for (var unit = 0u; unit < TextureUnits; unit++)
            BindSampler(unit, 0);
    }

    /// <summary>
    /// The system library exports the old functions, and on macOS all of them. Linux and Windows load newer ones by
    /// name.
    /// </summary>
    static IntPtr Find(string name)
    {
        var file = "libGL.so.1";
        var loaderName = "glXGetProcAddressARB";
        if (OperatingSystem.IsWindows())
        {
            file = "opengl32.dll";
            loaderName = "wglGetProcAddress";
        }
        else if (OperatingSystem.IsMacOS())
        {
            file = "/System/Library/Frameworks/OpenGL.framework/OpenGL";
            loaderName = "";
        }

        if (!NativeLibrary.TryLoad(file, out var library))
            return 0;

        if (NativeLibrary.TryGetExport(library, name, out var exported))
            return exported;

        if (loaderName == "" || !NativeLibrary.TryGetExport(library, loaderName, out var loader))
            return 0;

        var text = Marshal.StringToCoTaskMemUTF8(name);
        try
        {
            return ((delegate* unmanaged<IntPtr, IntPtr>)loader)(text);
        }
        finally
        {
            Marshal.FreeCoTaskMem(text);
        }
    }
}
