using System.Reflection;
using System.Runtime.CompilerServices;

namespace Ironveil.Server;

/// <summary>
/// Compiles the server's methods before they are needed. Otherwise the loop does it on first use, while all players
/// wait: for the first match of a mode up to 60 ms.
/// </summary>
static class CompileAhead
{
    const BindingFlags Declared =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public
            | BindingFlags.NonPublic;

    /// <summary>Takes about half a second, so it runs on its own thread.</summary>
    public static void Start() => new Thread(Run) { Name = "compiling ahead", IsBackground = true }.Start();

    internal static void Run()
    {
        foreach (var type in typeof(CompileAhead).Assembly.GetTypes())
        {
            // Generic code is compiled for each type that it is used with.
            if (type.ContainsGenericParameters)
                continue;

            foreach (var method in type.GetMembers(Declared).OfType<MethodBase>())
            {
                if (!method.IsAbstract && !method.ContainsGenericParameters)
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
        }
    }
}
