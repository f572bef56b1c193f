namespace Ironveil.Client;

/// <summary>A pool: hands out hidden instances of a template before it makes new ones.</summary>
public class PoolingList<T> where T : Pooling
{
    /// <summary>Makes the holder for the pool's objects.</summary>
    public void SetTransform(Transform parent)
    {
    }

    /// <summary>An instance of a template below the pool's holder; null when there is no such template.</summary>
    /// <param name="search">Take a hidden instance where there is one.</param>
    public T? Create(string templateName, bool search) => null;

    /// <summary>The same below a given parent.</summary>
    public T? Create(string templateName, Transform parent, bool search) => null;

    /// <summary>A new instance.</summary>
    public T? LoadResource(string templateName) => null;

    /// <summary>A hidden instance of that name below that parent.</summary>
    public T? SearchList(string templateName, Transform parent) => null;

    /// <summary>The shown instances. One list for all callers: copy it before a loop that may ask again.</summary>
    public List<T> GetList() => [];

    /// <summary>The shown instances of a template, in a list of their own.</summary>
    public List<T> GetList(string templateName) => [];

    /// <summary>The shown instances of a class, in a list of their own.</summary>
    public List<U> GetList<U>() where U : class => [];

    /// <summary>Destroys all instances.</summary>
    public void Clear()
    {
    }
}
