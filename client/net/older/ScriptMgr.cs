namespace Ironveil.Client;

/// <summary>Remembers one component of each class.</summary>
public sealed class ScriptMgr : Singleton<ScriptMgr>
{
    readonly Dictionary<Type, Component?> _scrpitDic = [];

    /// <summary>The one that is registered, or else the object's, which is registered then, even if it has none.</summary>
    public T? Add<T>(SceneObject holder) where T : Component
    {
        _scrpitDic.TryAdd(typeof(T), holder.Get<T>());
        return Get<T>();
    }

    public T? Get<T>() where T : Component => _scrpitDic.GetValueOrDefault(typeof(T)) as T;

    public void Remove<T>() where T : Component => _scrpitDic.Remove(typeof(T));
}
