namespace Ironveil.Client;

/// <summary>
/// A service that is a component: the one that a scene brings, or one made on first use, which survives scene changes.
/// Who overrides <see cref="WhenDestroyed"/> calls this one too.
/// </summary>
public abstract class MonoSingleTon<T> : Component where T : Component, new()
{
    static readonly Lock Creation = new();
    static T? s_instance;
    static bool m_isQuit;

    static MonoSingleTon() => Host.Forgetting += () =>
    {
        s_instance = null;
        m_isQuit = false;
    };

    /// <summary>Null only when one was destroyed and no scene holds another: then the game is about to end.</summary>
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
                    // The object must outlive its scene before the component's created hook can use it.
                    var holder = SceneObject.Create(typeof(T).Name);
                    holder.KeepAcrossScenes();
                    s_instance = holder.Add<T>();
                }

                return s_instance!;
            }
        }
    }

    /// <summary>Makes the service from a template before its first use, unless there is one.</summary>
    public static void Load(string path)
    {
        if (SceneObject.FindOne<T>() is not null)
            return;

        if (ResourceManager.Instance.Load<T>(path) is { } template)
            SceneObject.Copy(template).Owner.KeepAcrossScenes();
        else
            Log.Error($"there is no {typeof(T).Name} in the template {path}");
    }

    protected override void WhenDestroyed() => m_isQuit = true;
}
