namespace Ironveil.Client;

/// <summary>The card of a discounted item.</summary>
public sealed class EventOffer : Component
{
    public RewardCard card = null!;
    public Text nameText = null!;
    public Text price = null!;
    public Text discount = null!;
    public Text reducedPrice = null!;

    /// <summary>The cash icon and the SP icon.</summary>
    public SceneObject[] coins = [];

    /// <summary>Covers the button if the player owns the item.</summary>
    public SceneObject owned = null!;
}
