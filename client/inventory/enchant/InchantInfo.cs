using System.Globalization;

namespace Ironveil.Client;

/// <summary>The panel that shows a weapon at one enchantment grade, with the effects of that grade.</summary>
public sealed partial class InchantInfo : Component
{
    public Image WeaponImage = null!;
    public SceneObject EnchanEffectPoint = null!;

    /// <summary>This and <see cref="bar"/> have the colour of the grade.</summary>
    public Image ground = null!;
    public Panel bar = null!;
    public Text EnchantLV = null!;
    public Text EnchantEffectLV = null!;
    public Text Bullet = null!;
    public Text EXP = null!;
    public Text SP = null!;
    public Text AddReCellPrice = null!;

    /// <summary>The colour of the values.</summary>
    public Color ink = Color.White;

    /// <param name="add">How many grades above the weapon's current one.</param>
    public void EnchantShow(LobbyUserData data, int serial, string itemCode, Sprite? picture, int add)
    {
        var level = Math.Min(data.kx_item.GetValueOrDefault(serial).enchant_grade + add, EnchantLook.TopGrade);
        WeaponImage.Sprite = picture;
        ground.Color = bar.Color = level > 0 ? EnchantLook.ColorOf(level) : Theme.Color("text3");
        EnchantLV.Value = EnchantEffectLV.Value = level.ToString(CultureInfo.InvariantCulture);
        var getsRounds = EnchantLook.ExtraRounds(itemCode, EnchantLook.TopGrade) > 0;
        Bullet.Value = getsRounds ? Numbers.Whole(EnchantLook.ExtraRounds(itemCode, level)) : "-";
        EXP.Value = EnchantLook.Cell(level, "EXP") + "%";
        SP.Value = EnchantLook.Cell(level, "SP") + "%";
        AddReCellPrice.Value = EnchantLook.Cell(level, "ADD_RESELLPRICE") + "%";
        Bullet.Color = EXP.Color = SP.Color = AddReCellPrice.Color = EnchantEffectLV.Color = ink;
        EnchantLook.ShowEffect(EnchanEffectPoint, itemCode, level, PlaceFor(itemCode));
    }
}
