namespace Ironveil.Client;

/// <summary>
/// Development tool: turns off parts of a match. Nothing opens it, but sounds and effects check its two flags.
/// </summary>
public class TurnOff_UI : UIBase
{
    /// <summary>Whether the sounds of matches are played.</summary>
    public static bool SoundOn = true;

    /// <summary>Whether the effects of matches are shown.</summary>
    public static bool EffectOn = true;

    /// <summary>Whether the map, the characters and the screens are turned off.</summary>
    public static bool MapTurnOff;
    public static bool CharacterTurnOff;
    public static bool GameUITurnOff;

    /// <summary>The labels of the buttons: map, characters, sound, effects, screens.</summary>
    public Text[] labels = [];

    static TurnOff_UI() => Host.Resetting += () =>
    {
        SoundOn = EffectOn = true;
        MapTurnOff = CharacterTurnOff = GameUITurnOff = false;
    };

    /// <summary>The parts of the map.</summary>
    List<SceneObject> MapObjects = [];

    /// <summary>The canvases of pages and popups.</summary>
    SceneObject? inGameUI, inGameUI2;

    protected override void WhenEnabled() => ShowLabels();

    protected override void WhenStarted()
    {
        MapObjects = SceneObject.Find("CameraPosition")?.Get<MapCameras>()?.MapObject ?? [];
        inGameUI = UIManager.instance.MainCanvas;
        inGameUI2 = UIManager.instance.DynamicCanvas;
        // Move it to its own canvas, so that it stays visible when the others are hidden.
        Transform.SetParent(Canvas.Create("Loader Menu", 9).Transform, keepWorld: false);
    }

    void ShowLabels()
    {
        labels[0].Value = MapTurnOff ? "TurnOnMapMeshText" : "TurnOffMapMeshText";
        labels[1].Value = CharacterTurnOff ? "TurnOnCharacterMesh" : "TurnOffCharacterMesh";
        labels[2].Value = SoundOn ? "TurnOffSoundText" : "TurnOnSoundText";
        labels[3].Value = EffectOn ? "TurnOffEffectText" : "TurnOnEffectText";
        labels[4].Value = GameUITurnOff ? "TurnOnGameUIText" : "TurnOffGameUIText";
    }

    public void TurnOffMapMesh()
    {
        // The flag still has its old value here: what was turned off is turned on again.
        foreach (var part in PartsOf(MapObjects))
            part.Enabled = MapTurnOff;

        MapTurnOff = !MapTurnOff;
        ShowLabels();
    }

    public void TurnOffCharacterMesh()
    {
        foreach (var character in PoolingManager.Character.GetList())
        {
            foreach (var renderer in character.Transform.Owner.GetAllBelow<ModelRenderer>())
                renderer.Enabled = CharacterTurnOff;
        }

        CharacterTurnOff = !CharacterTurnOff;
        ShowLabels();
    }

    public void TurnOffSound()
    {
        SoundOn = !SoundOn;
        ShowLabels();
    }

    public void TurnOffEffect()
    {
        EffectOn = !EffectOn;
        ShowLabels();
    }

    public void TurnOffGameUI()
    {
        inGameUI?.SetActive(GameUITurnOff);
        inGameUI2?.SetActive(GameUITurnOff);
        GameUITurnOff = !GameUITurnOff;
        ShowLabels();
    }

    /// <summary>Everything that draws the map: its own picture, and objects on it.</summary>
    public static IEnumerable<Component> PartsOf(List<SceneObject> map)
    {
        foreach (var part in map)
        {
            foreach (var component in part.GetAllBelow<Component>())
            {
                if (component is SceneMap or ModelRenderer)
                    yield return component;
            }
        }
    }
}
