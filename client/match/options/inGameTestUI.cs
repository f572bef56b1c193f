namespace Ironveil.Client;

/// <summary>Development tool: hides parts of a match to measure their cost. Nothing in the game opens it.</summary>
public class inGameTestUI : UIBase
{
    /// <summary>The panel with the switches.</summary>
    public SceneObject RemoveUI = null!;

    [NotStored] public MapCameras? m_Map;

    /// <summary>The parent of all characters.</summary>
    SceneObject? Character;

    /// <summary>The parent of all effects.</summary>
    SceneObject? Effect;
    InGameUI? inGame;

    /// <summary>The components that draw the map.</summary>
    Component[] MapMesh = [];

    bool Show_Map = true;
    bool Show_Characte = true;
    bool Show_Effect = true;
    bool Show_UI = true;

    protected override void WhenStarted()
    {
        m_Map ??= SceneObject.Find("CameraPosition")?.Get<MapCameras>();
        var pools = SceneObject.Find("PoolingManager")?.Transform;
        Character = pools?.Find("Character")?.Owner;
        Effect = pools?.Find("Effect")?.Owner;
        inGame = UIManager.instance.GetUI<InGameUI>(true);
        MapMesh = [.. TurnOff_UI.PartsOf(m_Map?.MapObject ?? []).Where(p => p.Enabled)];
        RemoveUI.SetActive(false);
    }

    public void OpenRemoveIUI() => RemoveUI.SetActive(!RemoveUI.Active);

    public void Remove_Map()
    {
        Show_Map = !Show_Map;
        foreach (var part in MapMesh)
            part.Enabled = Show_Map;
    }

    public void Remove_Characte()
    {
        Show_Characte = !Show_Characte;
        foreach (var renderer in Character?.GetAllBelow<ModelRenderer>() ?? [])
            renderer.Enabled = Show_Characte;
    }

    public void Remove_Effect()
    {
        Show_Effect = !Show_Effect;
        Effect?.SetActive(Show_Effect);
    }

    public void Remove_UI()
    {
        Show_UI = !Show_UI;
        inGame.OrNull()?.Owner.SetActive(Show_UI);
    }
}
