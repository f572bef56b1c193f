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
    public void Show(int kind, EventGrenade state, Sprite? icon)
    {
        var cost = state.GrenadeInfos[kind].Price;
        var isOwned = state.buys[kind];
        var canPay = state.Point >= cost;
        var nameText = FirstText + (kind - 1) * 2;
        // Key 1 belongs to kind 0, which is free and not in the shop.
        key.GetBelow<Text>(includeHidden: true)!.Value = (kind + 1).ToString(CultureInfo.InvariantCulture);
        picture.Sprite = icon;
        title.Value = UIBase.GetLanguageText(nameText);
        about.Value = UIBase.GetLanguageText(nameText + 1);
        price.Value = isOwned ? "" : cost.ToString(CultureInfo.InvariantCulture);
        price.Color = Theme.Color(canPay ? "signal" : "off");
        owned.SetActive(isOwned);
        button.Interactable = !isOwned && canPay;
    }
}
