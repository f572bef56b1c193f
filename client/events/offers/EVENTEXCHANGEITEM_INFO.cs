namespace Ironveil.Client;

/// <summary>
/// The card of an item sold for event coins, which are called socks in the code. The server keeps the same ids and
/// prices in its own table.
/// </summary>
public sealed class EVENTEXCHANGEITEM_INFO : Component
{
    public int itemID;

    /// <summary>The price in event coins.</summary>
    public int socksBuyAmount;
    public string itemName = "";

    /// <summary>The name of a picture from the shop.</summary>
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
            text.Value = Numbers.Whole(socksBuyAmount);
    }
}
