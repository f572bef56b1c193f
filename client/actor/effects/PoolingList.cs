namespace Ironveil.Client;

/// <summary>
/// An object pool. It reuses hidden instances of a template before creating new ones. Its templates are in the folder
/// named after the class.
/// </summary>
public class PoolingList<T> where T : Pooling
{
    /// <summary>All instances in order of creation, including hidden ones.</summary>
    readonly List<T> m_list = [];
    readonly List<T> m_activeList = [];
    Transform? m_owner;

    /// <summary>Creates the parent for the pool's objects.</summary>
    public void SetTransform(Transform parent) => m_owner = SceneObject.Create(typeof(T).Name, parent).Transform;

    /// <summary>Provides an instance below the pool's holder. Returns null if there is no such template.</summary>
    /// <param name="search">Whether to reuse a hidden instance if there is one.</param>
    public T? Create(string? templateName, bool search) => Create(templateName, m_owner, search);

    /// <summary>Provides an instance below a given parent.</summary>
    public T? Create(string? templateName, Transform? parent, bool search)
    {
        if (templateName is null || parent == null)
            return null;

        if (search && SearchList(templateName, parent) is { } idle)
            return idle;

        if (LoadResource(templateName) is not { } template)
            return null;

        var instance = SceneObject.Copy(template);
        instance.Transform.Owner.SetActive(true);
        instance.Transform.SetParent(parent, keepWorld: false);
        instance.name = instance.Name.Replace("(Clone)", "");
        m_list.Add(instance);
        return instance;
    }

    public T? LoadResource(string templateName) => ResourceManager.Instance.Load<T>($"{typeof(T).Name}/{templateName}");

    /// <summary>Shows a hidden instance with that name and parent.</summary>
    public T? SearchList(string templateName, Transform parent)
    {
        foreach (var pooled in m_list)
        {
            if (pooled == null || pooled.IsActive || pooled.name != templateName || pooled.Transform.Parent != parent)
                continue;

            pooled.Transform.Owner.SetActive(true);
            return pooled;
        }

        return null;
    }

    /// <summary>
    /// The visible instances. All callers share this list, so copy it before a loop that may call this again.
    /// </summary>
    public List<T> GetList()
    {
        m_activeList.Clear();
        foreach (var pooled in m_list)
        {
            if (pooled != null && pooled.IsActive)
                m_activeList.Add(pooled);
        }

        return m_activeList;
    }

    /// <summary>A new list of the visible instances of a template.</summary>
    public List<T> GetList(string templateName) =>
        m_list.FindAll(p => p != null && p.IsActive && p.name == templateName);

    /// <summary>A new list of the visible instances of a class.</summary>
    public List<U> GetList<U>() where U : class => [.. m_list.Where(p => p != null && p.IsActive).OfType<U>()];

    /// <summary>Destroys all instances except those that must survive, and removes all of them from the pool.</summary>
    public void Clear()
    {
        foreach (var pooled in m_list)
        {
            if (pooled != null && !pooled.NoDestroyLoadScene)
                SceneObject.Destroy(pooled.Transform.Owner);
        }

        m_list.Clear();
    }
}
