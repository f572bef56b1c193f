/*
 * Shows one prize of the selected machine and keeps its data, so that a click can open the info
 * popup for it.
 */
namespace Ironveil.Client;

/// <summary>The card of a prize.</summary>
public sealed class CapsuleItemObj : Component
{
    [NotStored] public SUB_CAPSULE_INFO item;
    public Text uiText = null!;
    public RewardCard uiImage = null!;

    public void SetData(SUB_CAPSULE_INFO prize)
    {
        item = prize;
        var look = CapsulePrize.Of(prize);
        // A weapon for 30 days is Rare, for 0 or 31 days Top; consumables are Normal.
        var rarity = CapsulePrize.RarityOf(CapsulePrize.IsWeapon(prize.type), prize.day);
        uiText.Value = look.Caption;
        uiText.Color = RewardCard.ColorOf(rarity);
        uiImage.Show(look.Picture, rarity);
    }

    public void Onclick_Item() => Popup_Info.Open().SetData(item);
}
