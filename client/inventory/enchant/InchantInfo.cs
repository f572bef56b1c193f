using System.Globalization;

namespace Ironveil.Client;

/// <summary>The panel that shows a weapon at one enchant level, and what that level brings.</summary>
public sealed partial class InchantInfo : Component
{
    public Image WeaponImage = null!;
    public SceneObject EnchanEffectPoint = null!;

    /// <summary>They take the level's colour.</summary>
    public Image ground = null!;
    public Panel bar = null!;
    public Text EnchantLV = null!;
    public Text EnchantEffectLV = null!;
    public Text Bullet = null!;
    public Text EXP = null!;
    public Text SP = null!;
    public Text AddReCellPrice = null!;

    /// <summary>Colour of the figures.</summary>
    public Color ink = Color.White;

    /// <param name="add">Levels above the weapon's own.</param>
    public void EnchantShow(LobbyUserData data, int serial, string itemCode, Sprite? picture, int add)
    {
        var level = Math.Min(data.kx_item.GetValueOrDefault(serial).enchant_grade + add, EnchantLook.TopGrade);
        WeaponImage.Sprite = picture;
        ground.Color = bar.Color = level > 0 ? EnchantLook.ColorOf(level) : Theme.Color("text3");
        EnchantLV.Value = EnchantEffectLV.Value = level.ToString(CultureInfo.InvariantCulture);
        var getsRounds = EnchantLook.ExtraRounds(itemCode, EnchantLook.TopGrade) > 0;
        Bullet.Value = getsRounds ? Figures.Whole(EnchantLook.ExtraRounds(itemCode, level)) : "-";
        EXP.Value = EnchantLook.Cell(level, "EXP") + "%";
        SP.Value = EnchantLook.Cell(level, "SP") + "%";
        AddReCellPrice.Value = EnchantLook.Cell(level, "ADD_RESELLPRICE") + "%";
        Bullet.Color = EXP.Color = SP.Color = AddReCellPrice.Color = EnchantEffectLV.Color = ink;
        EnchantLook.ShowEffect(EnchanEffectPoint, itemCode, level, PlaceFor(itemCode));
    }
}
