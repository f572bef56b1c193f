namespace Ironveil.Client;

/// <summary>Music that plays from the title until the lobby starts its own.</summary>
static class TitleMusic
{
    public const string ObjectName = "BGMTitle(Clone)";

    /// <summary>Returns the object that plays the music; null if it was already playing.</summary>
    public static SceneObject? Start()
    {
        if (SceneObject.Find(ObjectName) is not null
            || ResourceManager.Instance.Load<SceneObject>("NoBundle/BGMTitle") is not { } template)
            return null;

        var music = SceneObject.Copy(template);
        music.KeepAcrossScenes();
        return music;
    }
}
