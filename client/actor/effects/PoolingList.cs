namespace Ironveil.Client;

/// <summary>
/// A pool: hands out hidden instances of a template before it makes new ones. Its templates lie in the folder named
/// after the class.
/// </summary>
public class PoolingList<T> where T : Pooling
{
    /// <summary>All instances in the order of making, shown or not.</summary>
    readonly List<T> m_list = [];
    readonly List<T> m_activeList = [];
    Transform? m_owner;

    /// <summary>Makes the holder for the pool's objects.</summary>
    public void SetTransform(Transform parent) => m_owner = SceneObject.Create(typeof(T).Name, parent).Transform;

    /// <summary>An instance of a template below the pool's holder; null when there is no such template.</summary>
    /// <param name="search">Take a hidden instance where there is one.</param>
    public T? Create(string? templateName, bool search) => Create(templateName, m_owner, search);

    /// <summary>The same below a given parent.</summary>
    public T? Create(string? templateName, Transform? parent, bool search)
    {
        if (templateName is null || parent == null)
            return null;

        if (search && SearchList(templateName, parent) is { } idle)
            return idle;

        if (LoadResource(templateName) is not { } template)
            return null;

        var made = SceneObject.Copy(template);
        made.Transform.Owner.SetActive(true);
        made.Transform.SetParent(parent, keepWorld: false);
        made.name = made.Name.Replace("(Clone)", "");
        m_list.Add(made);
        return made;
    }

    public T? LoadResource(string templateName) => ResourceManager.Instance.Load<T>($"{typeof(T).Name}/{templateName}");

    /// <summary>Shows a hidden instance of that name that hangs below that parent.</summary>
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

    /// <summary>The shown instances. One list for all callers: copy it before a loop that may ask again.</summary>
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

    /// <summary>The shown instances of a template, in a list of their own.</summary>
    public List<T> GetList(string templateName) => m_list.FindAll(p => p != null && p.IsActive && p.name == templateName);

    /// <summary>The shown instances of a class, in a list of their own.</summary>
    public List<U> GetList<U>() where U : class => [.. m_list.Where(p => p != null && p.IsActive).OfType<U>()];

    /// <summary>Destroys all instances but those that are to stay; the pool forgets these too.</summary>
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
