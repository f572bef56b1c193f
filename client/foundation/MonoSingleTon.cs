namespace Ironveil.Client;

/// <summary>
/// A service that is a component. It is created by <see cref="Load"/> or on first use, and survives scene changes.
/// Classes that override <see cref="WhenDestroyed"/> must call the base method.
/// </summary>
public abstract class MonoSingleTon<T> : Component where T : Component, new()
{
    static readonly Lock Creation = new();
    static T? s_instance;
    static bool m_isQuit;

    static MonoSingleTon() => Host.Resetting += () =>
    {
        s_instance = null;
        m_isQuit = false;
    };

    /// <summary>
    /// Null only after it was destroyed. That happens when the game ends, so no new one is created then.
    /// </summary>
    public static T Instance
    {
        get
        {
            if (s_instance != null)
                return s_instance;

            lock (Creation)
            {
                if (s_instance != null)
                    return s_instance;

                s_instance = SceneObject.FindOne<T>();
                if (s_instance is null && !m_isQuit)
                {
                    // Keep the object across scenes before the component's created hook can use it.
                    var holder = SceneObject.Create(typeof(T).Name);
                    holder.KeepAcrossScenes();
                    s_instance = holder.Add<T>();
                }

                return s_instance!;
            }
        }
    }

    /// <summary>Creates the service from a template before its first use, unless it already exists.</summary>
    public static void Load(string path)
    {
        if (SceneObject.FindOne<T>() is not null)
            return;

        if (ResourceManager.Instance.Load<T>(path) is { } template)
            SceneObject.Copy(template).Owner.KeepAcrossScenes();
        else
            Log.Error($"the template {path} has no {typeof(T).Name}");
    }

    protected override void WhenDestroyed() => m_isQuit = true;
}
