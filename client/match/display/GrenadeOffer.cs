using System.Globalization;

namespace Ironveil.Client;

/// <summary>A row in the shop of the event mode.</summary>
public class GrenadeOffer : Component
{
    /// <summary>
    /// The text numbers for the name and description of the first grenade. Those of the others follow.
    /// </summary>
    const int FirstText = 5032;

    public Button button = null!;
    public SceneObject key = null!;
    public Image picture = null!;
    public Text title = null!;
    public Text about = null!;
    public Text price = null!;
    public SceneObject owned = null!;

    /// <param name="kind">A <see cref="GrenadeType"/>, starting at 1.</param>
    public void Show(int kind, EventGrenade purse, Sprite? look)
    {
        var cost = purse.GrenadeInfos[kind].Price;
        key.GetBelow<Text>(hiddenToo: true)!.Value = (kind + 1).ToString(CultureInfo.InvariantCulture);
        picture.Sprite = look;
        title.Value = UIBase.GetLanguageText(FirstText + (kind - 1) * 2);
        about.Value = UIBase.GetLanguageText(FirstText + (kind - 1) * 2 + 1);
        price.Value = purse.buys[kind] ? "" : cost.ToString(CultureInfo.InvariantCulture);
        price.Color = Theme.Color(purse.Point >= cost ? "signal" : "off");
        owned.SetActive(purse.buys[kind]);
        button.Interactable = !purse.buys[kind] && purse.Point >= cost;
    }
}
