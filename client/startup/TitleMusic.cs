namespace Ironveil.Client;

/// <summary>Plays from the title until the lobby has music of its own.</summary>
static class TitleMusic
{
    public const string ObjectName = "BGMTitle(Clone)";

    /// <summary>The music's object; null when it plays already.</summary>
    public static SceneObject? Start()
    {
        if (SceneObject.Find(ObjectName) is not null || ResourceManager.Instance.Load<SceneObject>("NoBundle/BGMTitle") is not { } template)
            return null;

        var music = SceneObject.Copy(template);
        music.KeepAcrossScenes();
        return music;
    }
}
