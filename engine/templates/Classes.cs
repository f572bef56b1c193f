using System.Reflection;

namespace Ironveil.Engine;

/// <summary>Finds component classes by name in all assemblies that use the engine.</summary>
public static class Classes
{
    const string AssemblyPrefix = "Ironveil.";

    static readonly Dictionary<string, Type> Known = [];
    static int assembliesRead;

    public static Type? Find(string name)
    {
        lock (Known)
        {
            if (AppDomain.CurrentDomain.GetAssemblies().Length != assembliesRead)
            {
                ReadAll();
                assembliesRead = AppDomain.CurrentDomain.GetAssemblies().Length;
            }

            return Known.GetValueOrDefault(name);
        }
    }

    /// <summary>.NET loads an assembly only when its first class is used, and that may happen in a template.</summary>
    static void ReadAll()
    {
        var read = new HashSet<string>();
        var waiting = new Queue<Assembly>(AppDomain.CurrentDomain.GetAssemblies().Where(a => IsOurs(a.GetName())));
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
