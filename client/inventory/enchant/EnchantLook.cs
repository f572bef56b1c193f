using System.Globalization;

namespace Ironveil.Client;

/// <summary>How a weapon's enchant level shows on the screens: in its name, and as sparks on its picture.</summary>
public static class EnchantLook
{
    public const int TopGrade = 10;

    /// <summary>Secondary weapons have no sparks at this level.</summary>
    const int BareSecondaryGrade = 5;

    /// <summary>A column of the table EnchantInfomation.</summary>
    public static string? Cell(int grade, string column) =>
        CSVManager.instance.GetStringItem(CSVManager.CSVList.EnchantInfomation, "ENCHANT_LEVEL", grade, column);

    /// <summary>The same as a number; 0 where there is none.</summary>
    public static int Bonus(int grade, string column) => Math.Max(0, CSVManager.ToInt(Cell(grade, column)));

    /// <summary>How many more rounds a weapon's magazine holds at a level.</summary>
    public static int ExtraRounds(string code, int grade) => Weapon.ExtraRounds((Weapon.Group)ItemLook.WeaponNumber(code, "GROUP"), grade);

    public static Color ColorOf(int grade) => grade > 0 && Cell(grade, "FONT_COLOR") is { } digits ? UIBase.GetColorToHexadecima(digits) : Color.White;

    /// <summary>Writes a weapon's name, behind its level and in that one's colour.</summary>
    public static void ShowName(Text text, string name, int grade)
    {
        text.Value = grade > 0 ? string.Create(CultureInfo.InvariantCulture, $" + {grade} {name}") : name;
        text.Color = ColorOf(grade);
    }

    /// <summary>Gives a holder, an empty object as large as a weapon's picture, the sparks of a level and nothing else.</summary>
    /// <param name="place">Else as in a list.</param>
    public static void ShowEffect(SceneObject holder, string code, int grade, EnchantPlace? place = null)
    {
        var kind = grade > 0 ? ItemLook.WeaponClass(code) : weaponType.None;
        var name = grade <= 0 || kind == weaponType.SecondaryWeapon && grade == BareSecondaryGrade
            ? null
            : string.Create(CultureInfo.InvariantCulture, $"eff_ui_enchant_{Math.Min(grade, TopGrade):00}{(kind == weaponType.MeleeWeapon ? "_melee" : "")}");

        var effect = KeepOnly(holder.Transform, name + "(Clone)");
        effect ??= name is null ? null : PoolingManager.Effect.EnchantEffect("ui_enchant/" + name);
        if (effect is null)
            return;

        effect.Transform.SetParent(holder.Transform, keepWorld: false);
        (place ?? InRow(code)).Put((UiRect)effect.Transform, (UiRect)holder.Transform);
    }

    /// <summary>Where the sparks lie in a list of weapons.</summary>
    public static EnchantPlace InRow(string code) => For(code, new(0, 0, 35, 40), new(-12, -7, 20, 40));

    /// <summary>Where they lie in a button or a popup.</summary>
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

    /// <summary>A name of a weapon in the table Weapon, in capitals.</summary>
    public static string NameIn(string code, string column) => ItemLook.Cell(CSVManager.CSVList.Weapon, code, column)?.ToUpperInvariant() ?? "";

    static SceneObject? KeepOnly(Transform holder, string name)
    {
        SceneObject? kept = null;
        for (var i = holder.ChildCount - 1; i >= 0; i--)
        {
            var child = holder.Child(i).Owner;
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
