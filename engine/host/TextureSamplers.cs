using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>
/// Unbinds the texture samplers that Skia leaves behind. They would override how the scene's textures are filtered
/// and repeated, and raylib has no function for this.
/// </summary>
static unsafe class TextureSamplers
{
    const uint Units = 16;

    static readonly delegate* unmanaged<uint, uint, void> Bind = (delegate* unmanaged<uint, uint, void>)Find("glBindSampler");

    public static void Release()
    {
        if (Bind is null)
            return;

        for (var unit = 0u; unit < Units; unit++)
            Bind(unit, 0);
    }

    /// <summary>
    /// Linux and Windows load newer OpenGL functions by name. On macOS the system library exports all of them.
    /// </summary>
    static IntPtr Find(string name)
    {
        var (file, finder) = OperatingSystem.IsWindows() ? ("opengl32.dll", "wglGetProcAddress")
            : OperatingSystem.IsMacOS() ? ("/System/Library/Frameworks/OpenGL.framework/OpenGL", "")
            : ("libGL.so.1", "glXGetProcAddressARB");
        if (!NativeLibrary.TryLoad(file, out var library))
            return 0;

        if (finder == "")
            return NativeLibrary.TryGetExport(library, name, out var found) ? found : 0;

        if (!NativeLibrary.TryGetExport(library, finder, out var find))
            return 0;

        var text = Marshal.StringToCoTaskMemUTF8(name);
        try
        {
            return ((delegate* unmanaged<IntPtr, IntPtr>)find)(text);
        }
        finally
        {
            Marshal.FreeCoTaskMem(text);
        }
    }
}
