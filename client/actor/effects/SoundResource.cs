namespace Ironveil.Client;

/// <summary>The sounds of the folder Sound by name.</summary>
public class SoundResource : SingleTon<SoundResource>
{
    readonly Dictionary<string, Sound> m_clips_list = new(StringComparer.OrdinalIgnoreCase);

    SoundResource()
    {
        foreach (var clip in ResourceManager.Instance.LoadAll<Sound>("Sound"))
            m_clips_list.TryAdd(Path.GetFileName(clip.Name), clip);
    }

    /// <summary>Does nothing itself, but the first access to the instance creates the table.</summary>
    public void Init()
    {
    }

    /// <summary>A sound by name, ignoring case, or null.</summary>
    public static Sound? Get(string? value) =>
        string.IsNullOrEmpty(value) ? null : Instance.m_clips_list.GetValueOrDefault(value);
}
