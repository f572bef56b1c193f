using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>
/// The drawing library of the screens leaves its samplers bound to the texture units. There they overrule how each
/// texture of the scene wants to be filtered and repeated, and the window library has no call to take them away.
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

    /// <summary>On Linux and Windows newer functions are asked for by name, on macOS the system's library has them all.</summary>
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
