using System.Collections;

namespace Ironveil.Client;

/// <summary>The cameras of a map for spectators.</summary>
public class MapCameras : Component
{
    /// <summary>Additional work when the view from above opens (true) or closes (false).</summary>
    public delegate void TopViewTodo(bool v);

    /// <summary>Seconds between two checks whether the local player exists.</summary>
    const float CheckInterval = 0.1f;

    /// <summary>Looks down on the whole map.</summary>
    public SceneObject Top = null!;
    public List<SceneObject> Cameras = [];

    /// <summary>Hidden while the view from above is open.</summary>
    public List<SceneObject> hideObject = [];
    public List<SceneObject> OcclusionAreas = [];
    public List<SceneObject> MapObject = [];

    TopViewTodo? ViewTodo;

    protected override void WhenStarted()
    {
        // The haze of these maps would hide the ground.
        if (Util.IsScene(nameof(eSceneType.ffa_shanghai)) || Util.IsScene(nameof(eSceneType.Snipe_ValleySniper)))
            ViewTodo = static v => Quality.Fog = !v;

        Game_Optione.instance.DoOptimaze();
        StartRoutine(OpenForSpectator());
    }

    /// <summary>A flying spectator sees parts of the map that are hidden from players.</summary>
    IEnumerator OpenForSpectator()
    {
        while (Character.MyPlayer == null)
            yield return Wait.Seconds(CheckInterval);

        if (Character.MyPlayer!.isObserver)
            OcclusionAreas.ForEach(a => a.SetActive(false));
    }

    /// <summary>Hides or shows everything that blocks the view from above.</summary>
    public void ShowFromAbove(bool value)
    {
        hideObject.ForEach(o => o.SetActive(!value));
        ViewTodo?.Invoke(value);
    }
}
