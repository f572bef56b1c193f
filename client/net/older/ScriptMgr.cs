namespace Ironveil.Client;

/// <summary>Stores one component of each class.</summary>
[Unused]
public sealed class ScriptMgr : Singleton<ScriptMgr>
{
    readonly Dictionary<Type, Component?> _scrpitDic = [];

    /// <summary>
    /// Registers the object's component, unless one of its type is registered already. Returns the registered one.
    /// </summary>
    public T? Add<T>(SceneObject holder) where T : Component
    {
        _scrpitDic.TryAdd(typeof(T), holder.Get<T>());
        return Get<T>();
    }

    public T? Get<T>() where T : Component => _scrpitDic.GetValueOrDefault(typeof(T)) as T;

    public void Remove<T>() where T : Component => _scrpitDic.Remove(typeof(T));
}
