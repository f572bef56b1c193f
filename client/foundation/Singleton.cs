namespace Ironveil.Client;

/// <summary>
/// A service that exists once per process and is created on first use. The first use must not come from two threads
/// at once.
/// </summary>
public abstract class Singleton<T> where T : class, new()
{
    static T? _instance;

    static Singleton() => Host.Resetting += () => _instance = null;

    public static T instance => _instance ??= new T();
}

/// <summary>Like <see cref="Singleton{T}"/>, but created under a lock. The constructor may be private.</summary>
public abstract class SingleTon<T> where T : class
{
    static readonly Lock Creation = new();
    static T? s_instance;

    static SingleTon() => Host.Resetting += () => s_instance = null;

    public static T Instance
    {
        get
        {
            if (s_instance is { } known)
                return known;

            lock (Creation)
                return s_instance ??= (T)Activator.CreateInstance(typeof(T), true)!;
        }
    }
}
