using System.Reflection;
using System.Runtime.Loader;

namespace Ironveil.Engine;

/// <summary>Finds component classes by name in all assemblies that use the engine.</summary>
public static class Classes
{
    const string AssemblyPrefix = "Ironveil.";

    static readonly Dictionary<string, Type> Known = [];
    static int assembliesRead;

    /// <summary>A process can contain several copies of the game. This is the engine's own one.</summary>
    static IEnumerable<Assembly> Loaded => AssemblyLoadContext.GetLoadContext(typeof(Classes).Assembly)!.Assemblies;

    public static Type? Find(string name)
    {
        lock (Known)
        {
            if (Loaded.Count() != assembliesRead)
            {
                ReadAll();
                assembliesRead = Loaded.Count();
            }

            return Known.GetValueOrDefault(name);
        }
    }

    /// <summary>.NET loads an assembly only when its first class is used, and that may happen in a template.</summary>
    static void ReadAll()
    {
        var read = new HashSet<string>();
        var waiting = new Queue<Assembly>(Loaded.Where(a => IsOurs(a.GetName())));
        while (waiting.TryDequeue(out var assembly))
        {
            if (!read.Add(assembly.GetName().Name!))
                continue;

            foreach (var type in assembly.GetTypes())
            {
                if (!type.IsAbstract && !type.IsGenericType && typeof(Component).IsAssignableFrom(type))
                    Known[type.Name] = type;
            }

            foreach (var other in assembly.GetReferencedAssemblies().Where(IsOurs))
                waiting.Enqueue(Assembly.Load(other));
        }
    }

    static bool IsOurs(AssemblyName name) => name.Name?.StartsWith(AssemblyPrefix, StringComparison.Ordinal) == true;
}
