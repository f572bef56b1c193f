namespace Ironveil.Client;

/// <summary>The card of something that event coins buy. The server has the same ids and prices in its own table.</summary>
public sealed class EVENTEXCHANGEITEM_INFO : Component
{
    public int itemID;

    /// <summary>In event coins.</summary>
    public int socksBuyAmount;
    public string itemName = "";

    /// <summary>Of the shop's pictures.</summary>
    public string picture = "";
    public Rarity rarity;

    public RewardCard card = null!;
    public Text nameText = null!;
    public Text[] priceTexts = [];
    public Button socksBtns = null!;

    /// <summary>Covers the button while the player has too few coins.</summary>
    public SceneObject socksBtnDisable = null!;
    public SceneObject itemBuyComplete = null!;

    protected override void WhenStarted()
    {
        RewardLook.Named(picture, "Item", "Weapon").ShowOn(card, rarity);
        nameText.Value = RewardLook.Coloured(itemName, rarity);
        foreach (var text in priceTexts)
            text.Value = Figures.Whole(socksBuyAmount);
    }
}
