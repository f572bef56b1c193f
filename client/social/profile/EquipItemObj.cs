/*
 * Shows one outfit item, using ItemLook.Costume to turn its code into a caption and a picture.
 */
namespace Ironveil.Client;

/// <summary>An outfit item in a profile.</summary>
public sealed class EquipItemObj : Component
{
    public Text itemName = null!;
    public Image picture = null!;

    public void Show(string code)
    {
        var piece = ItemLook.Costume(code);
        itemName.Value = piece.Caption;
        picture.Sprite = piece.Picture;
    }
}
