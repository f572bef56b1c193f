namespace Ironveil.Client;

/// <summary>A map in the selection.</summary>
public class MapOption : Component
{
    public Button mapButton = null!;
    public Image picture = null!;
    public Text nameText = null!;

    // Shown if the map isn't available in the current mode.
    public SceneObject blockImage = null!;
    public SceneObject blockText = null!;

    public void Init(UIBase screen, MAP_INDEX map, bool isBlocked)
    {
        picture.Sprite = screen.GetImage((int)map, "MapImage", size: 0);
        nameText.Value = MapNames.Of((byte)map);
        blockImage.SetActive(isBlocked);
        blockText.SetActive(isBlocked);
        mapButton.Interactable = !isBlocked;
    }
}
