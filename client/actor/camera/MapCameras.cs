using System.Collections;

namespace Ironveil.Client;

/// <summary>The cameras of a map for spectators.</summary>
public class MapCameras : Component
{
    /// <summary>Additional work when the view from above opens (true) or closes (false).</summary>
    public delegate void TopViewTodo(bool isOpen);

    /// <summary>Seconds between two checks whether the local player exists.</summary>
    const float CheckInterval = 0.1f;

    /// <summary>Looks down on the whole map.</summary>
    public SceneObject Top = null!;

    /// <summary>The fixed cameras, in the order in which spectators switch through them.</summary>
    public List<SceneObject> Cameras = [];

    /// <summary>Hidden while the view from above is open.</summary>
    public List<SceneObject> hideObject = [];

    /// <summary>
    /// Areas that hide what players on the ground can't see. No template sets any at the moment.
    /// </summary>
    public List<SceneObject> OcclusionAreas = [];

    /// <summary>All visible parts of the map. Only development tools use this list.</summary>
    public List<SceneObject> MapObject = [];

    TopViewTodo? ViewTodo;

    protected override void WhenStarted()
    {
        // From above, the fog of these maps would hide the ground.
        if (Util.IsScene(nameof(eSceneType.ffa_shanghai)) || Util.IsScene(nameof(eSceneType.Snipe_ValleySniper)))
            ViewTodo = static isOpen => Quality.Fog = !isOpen;

        Game_Optione.instance.DoOptimaze();
        StartRoutine(DisableOcclusionForSpectator());
    }

    /// <summary>A match can end while the view from above is open. The next scene has fog again.</summary>
    protected override void WhenDestroyed() => ViewTodo?.Invoke(false);

    /// <summary>A flying spectator can see every part of the map.</summary>
    IEnumerator DisableOcclusionForSpectator()
    {
        while (Character.MyPlayer == null)
            yield return Wait.Seconds(CheckInterval);

        if (Character.MyPlayer!.isObserver)
            OcclusionAreas.ForEach(area => area.SetActive(false));
    }

    /// <summary>While the view from above is open, everything that blocks it is hidden.</summary>
    public void SetTopView(bool isOpen)
    {
        hideObject.ForEach(blocker => blocker.SetActive(!isOpen));
        ViewTodo?.Invoke(isOpen);
    }
}
