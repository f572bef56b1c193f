/*
 * Shows one machine in the capsule tab's list, and on a click passes its number to CapsuleShopUI,
 * which then updates the selection marks of the cards.
 */
namespace Ironveil.Client;

/// <summary>The card of a capsule machine.</summary>
public sealed class CapsuleListObj : Component
{
    [NotStored] public ushort machineNo;
    public Text uiText = null!;
    public Image uiImage = null!;
    public SceneObject objSelect = null!;
    public SceneObject cashIcon = null!;
    public SceneObject spIcon = null!;

    public void SetData(ushort machine)
    {
        machineNo = machine;
        var name = CSVManager.instance.GetStringItem(CSVManager.CSVList.CapsuleShopList, "MACHIN_NO", machine, "NAME");
        uiText.Value = name?.ToUpperInvariant() ?? "NoName";
        // The unchanged table name is also the key of the picture, looked up among the weapons if
        // there is no capsule picture.
        uiImage.Sprite = ItemLook.Load("Capsule", name) ?? ItemLook.Load("Shop/Weapon", name);
        Price.ShowCoin([cashIcon, spIcon], CapsuleRules.TakesCash(machine));
    }

    public void ShowSelected(bool isSelected)
    {
        objSelect.SetActive(isSelected);
        uiText.Color = isSelected ? Color.Black : Color.White;
    }

    public void Onclick_Item() => Owner.GetAbove<CapsuleShopUI>()!.Choose(machineNo);
}
