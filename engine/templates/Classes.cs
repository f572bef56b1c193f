namespace Ironveil.Engine;

/// <summary>Component classes by name, over all assemblies that use the engine.</summary>
public static class Classes
{
    static readonly Dictionary<string, Type> Known = [];
    static int assembliesRead;

    public static Type? Find(string name)
    {
        lock (Known)
        {
            var assemblies = AppDomain.CurrentDomain.GetAssemblies();
            if (assemblies.Length != assembliesRead)
            {
                assembliesRead = assemblies.Length;
                foreach (var assembly in assemblies.Where(a => a.GetName().Name?.StartsWith("Ironveil.", StringComparison.Ordinal) == true))
                {
                    foreach (var type in assembly.GetTypes())
                    {
                        if (!type.IsAbstract && !type.IsGenericType && typeof(Component).IsAssignableFrom(type))
                            Known[type.Name] = type;
                    }
                }
            }

            return Known.GetValueOrDefault(name);
        }
    }
}
