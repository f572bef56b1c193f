using System.Collections;

namespace Ironveil.Client;

/// <summary>What a map brings for spectators.</summary>
public class MapCameras : Component
{
    /// <summary>What else a map does when the view from above opens, for true, or closes.</summary>
    public delegate void TopViewTodo(bool v);

    const float LookPause = 0.1f;

    /// <summary>Looks down on the whole map.</summary>
    public SceneObject Top = null!;
    public List<SceneObject> Cameras = [];

    /// <summary>Hidden in the view from above.</summary>
    public List<SceneObject> hideObject = [];
    public List<SceneObject> OcclusionAreas = [];
    public List<SceneObject> MapObject = [];

    TopViewTodo? ViewTodo;

    protected override void WhenStarted()
    {
        // Their haze would hide the ground.
        if (Util.IsScene(nameof(eSceneType.ffa_shanghai)) || Util.IsScene(nameof(eSceneType.Snipe_ValleySniper)))
            ViewTodo = static v => Quality.Fog = !v;

        Game_Optione.instance.DoOptimaze();
        StartRoutine(OpenForSpectator());
    }

    /// <summary>Who flies sees places that players never see.</summary>
    IEnumerator OpenForSpectator()
    {
        while (Character.MyPlayer == null)
            yield return Wait.Seconds(LookPause);

        if (Character.MyPlayer!.isObserver)
            OcclusionAreas.ForEach(a => a.SetActive(false));
    }

    /// <summary>Takes away what hides the map from above, or brings it back.</summary>
    public void ShowFromAbove(bool value)
    {
        hideObject.ForEach(o => o.SetActive(!value));
        ViewTodo?.Invoke(value);
    }
}
