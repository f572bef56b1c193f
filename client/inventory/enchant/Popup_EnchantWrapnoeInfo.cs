namespace Ironveil.Client;

/// <summary>Shows the values of a weapon, and what its enchantment adds.</summary>
public sealed class Popup_EnchantWrapnoeInfo : UIBase
{
    public Image MainImage = null!;
    public SceneObject Enchant_Effect = null!;
    public Text WeaponeName = null!;

    /// <summary>Five for the weapon, then rounds, experience, SP and resale value.</summary>
    public ShowGauageInfo[] Infos = [];

    // The labels of the first five, each in a row with its bar.
    public Text DamegeText = null!;
    public Text AccuracyText = null!;
    public Text ReactionText = null!;
    public Text Weigh = null!;
    public Text FireRate = null!;

    public ShowGauageInfo EnchantGrade = new();
    public ShowGauageInfo DurationGrade = new();

    /// <param name="args">The serial number of the weapon.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        if (args is not [int serial, ..]
            || !UserInfo.instance.myStats.lobbyuserData.kx_item.TryGetValue(serial, out var weapon)
            || !ItemRules.IsWeapon(weapon.itemcode))
        {
            OnClose();
            return;
        }

        var code = weapon.itemcode;
        var grade = weapon.enchant_grade;
        var look = ItemLook.Weapon(code);
        MainImage.Sprite = look.Picture;
        EnchantLook.ShowName(WeaponeName, look.Caption, grade);
        EnchantLook.ShowEffect(Enchant_Effect, code, grade, EnchantLook.InSlot(code));
        EnchantGrade.Show((float)grade / EnchantLook.TopGrade);
        DurationGrade.Show((float)weapon.duration / ItemRules.FullDurability);

        Text[] labels = [DamegeText, AccuracyText, ReactionText, Weigh, FireRate];
        var stats = WeaponStats.Of(code);
        for (var i = 0; i < labels.Length; i++)
        {
            labels[i].Owner.Parent!.SetActive(i < stats.Length);
            if (i >= stats.Length)
                continue;

            labels[i].Value = GetLanguageText(stats[i].Label, true);
            Infos[i].Show(stats[i].Value / WeaponStats.MaxValue);
        }

        // First the weapon's own rounds, then the effects that the grade has on every weapon.
        var maxRounds = EnchantLook.ExtraRounds(code, EnchantLook.TopGrade);
        Infos[labels.Length].Show(maxRounds == 0 ? 0 : (float)EnchantLook.ExtraRounds(code, grade) / maxRounds);
        string[] columns = ["EXP", "SP", "ADD_RESELLPRICE"];
        for (var i = 0; i < columns.Length; i++)
        {
            float bonus = EnchantLook.Bonus(grade, columns[i]);
            var maxBonus = EnchantLook.Bonus(EnchantLook.TopGrade, columns[i]);
            Infos[labels.Length + 1 + i].Show(bonus / maxBonus);
        }
    }

    public override void OnClose()
    {
        // The cover is already off, because Popup_Info turns it off before it opens this.
        InventoryUI.CoverEffects(false);
        base.OnClose();
    }
}
