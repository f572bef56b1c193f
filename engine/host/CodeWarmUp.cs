using System.Reflection;
using System.Runtime.CompilerServices;

namespace Ironveil.Engine;

/// <summary>
/// Compiles the code of the game, beginning when the first map loads, which is that of the lobby. Code is otherwise
/// compiled when it first runs, which would cause a pause in the middle of a match, such as at the first death.
/// </summary>
static class CodeWarmUp
{
    const BindingFlags All = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.Instance | BindingFlags.Static;

    static Task? warmUp;

    public static Task Prepare(SceneObject[] roots, IProgress<float> progress)
    {
        if (warmUp is not null || SceneMap.FindIn(roots).Length == 0)
            return Task.CompletedTask;

        var assemblies = roots.SelectMany(root => root.GetAllBelow<Component>(includeHidden: true))
            .Select(component => component.GetType().Assembly)
            .Distinct()
            .ToArray();
        warmUp = Task.Run(() => World.Guard(() => Compile(assemblies), "compiling ahead"));
        // The scene doesn't wait for it.
        return Task.CompletedTask;
    }

    /// <summary>This runs none of the code, not even static constructors.</summary>
    static void Compile(Assembly[] assemblies)
    {
        foreach (var type in assemblies.SelectMany(a => a.GetTypes()).Where(t => !t.ContainsGenericParameters))
        {
            foreach (var method in type.GetMethods(All))
            {
                if (!method.IsAbstract && !method.ContainsGenericParameters && method.GetMethodBody() is not null)
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
        }
    }
}
