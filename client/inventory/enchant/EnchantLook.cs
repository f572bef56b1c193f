using System.Globalization;

namespace Ironveil.Client;

/// <summary>How the enchantment of a weapon is displayed: in its name, and as sparks on its picture.</summary>
public static class EnchantLook
{
    public const int TopGrade = ItemRules.TopGrade;

    /// <summary>The only grade at which secondary weapons have no sparks.</summary>
    const int BareSecondaryGrade = 5;

    /// <summary>A value from the table EnchantInfomation.</summary>
    public static string? Cell(int grade, string column) =>
        CSVManager.instance.GetStringItem(CSVManager.CSVList.EnchantInfomation, "ENCHANT_LEVEL", grade, column);

    /// <summary>The same as a number, or 0.</summary>
    public static int Bonus(int grade, string column) => Math.Max(0, CSVManager.ToInt(Cell(grade, column)));

    /// <summary>The additional rounds of a weapon's magazine at a grade.</summary>
    public static int ExtraRounds(string code, int grade) =>
        Weapon.ExtraRounds((Weapon.Group)ItemLook.WeaponNumber(code, "GROUP"), grade);

    public static Color ColorOf(int grade) =>
        grade > 0 && Cell(grade, "FONT_COLOR") is { } digits ? UIBase.GetColorToHexadecima(digits) : Color.White;

    /// <summary>Shows the name of a weapon, with the grade in front of it and in the colour of the grade.</summary>
    public static void ShowName(Text text, string name, int grade)
    {
        text.Value = grade > 0 ? string.Create(CultureInfo.InvariantCulture, $" + {grade} {name}") : name;
        text.Color = ColorOf(grade);
    }

    /// <summary>
    /// Shows the sparks of a grade on a holder, which is an empty object with the size of the weapon's picture.
    /// </summary>
    /// <param name="place">If null, the position for lists.</param>
    public static void ShowEffect(SceneObject holder, string code, int grade, EnchantPlace? place = null)
    {
        var name = EffectName(code, grade);
        var effect = KeepOnly(holder.Transform, name + "(Clone)");
        if (effect is null && name is not null)
            effect = PoolingManager.Effect.EnchantEffect("ui_enchant/" + name);

        if (effect is null)
            return;

        effect.Transform.SetParent(holder.Transform, keepWorld: false);
        (place ?? InRow(code)).Put((UiRect)effect.Transform, (UiRect)holder.Transform);
    }

    static string? EffectName(string code, int grade)
    {
        if (grade <= 0)
            return null;

        var kind = ItemLook.WeaponClass(code);
        if (kind == weaponType.SecondaryWeapon && grade == BareSecondaryGrade)
            return null;

        var suffix = kind == weaponType.MeleeWeapon ? "_melee" : "";
        return string.Create(CultureInfo.InvariantCulture,
            $"eff_ui_enchant_{Math.Min(grade, TopGrade):00}{suffix}");
    }

    /// <summary>The position of the sparks in a list of weapons.</summary>
    public static EnchantPlace InRow(string code) => For(code, new(0, 0, 35, 40), new(-12, -7, 20, 40));

    /// <summary>The position of the sparks in a button or popup.</summary>
    public static EnchantPlace InSlot(string code) => For(code, new(0, 0, 30, 40), new(0, 12, 20, 40));

    static EnchantPlace For(string code, EnchantPlace main, EnchantPlace second)
    {
        var melee = new EnchantPlace(7, -15, 30, 40);
        switch (ItemLook.WeaponClass(code))
        {
            case weaponType.SecondaryWeapon:
                InventoryUI.SecondEnchant(NameIn(code, "NAME"), ref second);
                return second;
            case weaponType.MeleeWeapon:
                InventoryUI.MelleEnchant(NameIn(code, "BASE"), ref melee);
                return melee;
            default:
                InventoryUI.MainEnchant(NameIn(code, "NAME"), ref main);
                return main;
        }
    }

    /// <summary>A name of a weapon from the table Weapon, in capitals.</summary>
    public static string NameIn(string code, string column) =>
        ItemLook.Cell(CSVManager.CSVList.Weapon, code, column)?.ToUpperInvariant() ?? "";

    /// <summary>Removes everything from a holder except an object with that name, and returns that one.</summary>
    static SceneObject? KeepOnly(Transform holder, string name)
    {
        SceneObject? kept = null;
        for (var i = holder.ChildCount - 1; i >= 0; i--)
        {
            var child = holder.Child(i).Owner;
            // Objects that were removed earlier in this frame still exist, but are hidden.
            if (kept is null && child is { Active: true } && child.Name == name)
            {
                kept = child;
                continue;
            }

            child.SetActive(false);
            SceneObject.Destroy(child);
        }

        return kept;
    }
}
