using System.Numerics;

namespace Ironveil.Client;

// The effect that shows a weapon's enchantment.
public partial class Weapon
{
    /// <summary>Whether enchantment effects are on in the options; -1 if not checked yet.</summary>
    public static int isEncantEffectOn = -1;

    [NotStored] public SceneObject? EnchantEffect;
    [NotStored] public byte enchantGrade;

    static Weapon() => Host.Resetting += () => isEncantEffectOn = -1;

    /// <summary>Adds the effect of a grade to the model. Grade 0 has none.</summary>
    public virtual void OnEffectSet_1(byte grade)
    {
        enchantGrade = grade;
        SetEnchant(WeaponBody, ref EnchantEffect, grade);
    }

    /// <summary>Sets the grade that the weapon has in a loadout.</summary>
    public void RestoreGrade(byte grade)
    {
        Enchat_Change(grade);
        if (IsOwn || enchantGrade == grade)
            return;

        OnEffectSet_1(grade);
        ShowEnchant();
    }

    protected void SetEnchant(SceneObject? body, ref SceneObject? effect, byte grade)
    {
        if (WeaponType == PlayerAnimator.ThirdType.Grenade)
            return;

        SceneObject.Destroy(effect);
        effect = null;
        if (grade == 0 || body == null)
            return;

        if (isEncantEffectOn < 0)
            isEncantEffectOn = Game_Optione.instance.EnchantEffectValue;

        if (isEncantEffectOn == 0 || EnchantColumn(WeaponType) is not { } column)
            return;

        var name = Tables.GetStringItem(CSVManager.CSVList.EnchantInfomation, "ENCHANT_LEVEL", grade, column);
        effect = string.IsNullOrEmpty(name) ? null : PoolingManager.Effect.EnchantEffect(name);
        if (effect is null)
            return;

        var transform = effect.Transform;
        var isKnife = WeaponType == PlayerAnimator.ThirdType.Knife;
        transform.SetParent(body.Transform, keepWorld: false);
        transform.LocalPosition = isKnife ? new Vector3(0, 0, 0.64f) : default;
        transform.LocalRotation = Quaternion.Identity;
        transform.LocalScale = new Vector3(isKnife ? 0.5f : 1);
        Correct(transform, CheckConversion(Name));
    }

    /// <summary>The column with the effects for a kind of weapon; null if it has none.</summary>
    static string? EnchantColumn(PlayerAnimator.ThirdType hold) => hold switch
    {
        PlayerAnimator.ThirdType.Rifle or PlayerAnimator.ThirdType.Famas => "RIPLE_EFFECT",
        PlayerAnimator.ThirdType.Knife or PlayerAnimator.ThirdType.BaseballBat or PlayerAnimator.ThirdType.Hatchet
            or PlayerAnimator.ThirdType.Katana => "KNIFE_EFFECT",
        PlayerAnimator.ThirdType.Sniper or PlayerAnimator.ThirdType.Boltaction or PlayerAnimator.ThirdType.Ots48k =>
            "SNIPER_EFFECT",
        // All other guns.
        >= PlayerAnimator.ThirdType.Rifle and <= PlayerAnimator.ThirdType.DualPistol => "PISTOL_EFFECT",
        _ => null,
    };

    /// <summary>On some models the effect has another position.</summary>
    static void Correct(Transform effect, int row)
    {
        if (row == 0)
            return;

        Vector3? Read(string column)
        {
            var text = Tables.GetStringItem(CSVManager.CSVList.EnchantCorrection, "Num", row, column);
            if (text is null || UIBase.colorCodeConversion(text) is not [var x, var y, var z, ..])
                return null;

            return float.IsFinite(x + y + z) ? new Vector3(x, y, z) : null;
        }

        effect.LocalPosition = Read("Position") ?? effect.LocalPosition;
        effect.LocalEuler = Read("Rotation") ?? effect.LocalEuler;
        effect.LocalScale = Read("Scale") ?? effect.LocalScale;
    }

    /// <summary>
    /// The row of the table EnchantCorrection for a model; 0 for none. Rows list fragments of names. The first row with
    /// a fragment that occurs in the model's name counts. If one of its exceptions occurs there too, the result is 0.
    /// </summary>
    public static int CheckConversion(string name)
    {
        var model = name.ToUpperInvariant();
        bool ContainsModel(string? fragments) =>
            fragments is not null
                && Array.Exists(fragments.Split('_', StringSplitOptions.RemoveEmptyEntries), model.Contains);

        foreach (var row in Tables.GetCSV(CSVManager.CSVList.EnchantCorrection) ?? [])
        {
            if (!ContainsModel(row["CheckWeapone"]))
                continue;

            var isException = ContainsModel(row["IsException"]);
            return isException ? 0 : Math.Max(0, CSVManager.ToInt(row["Num"]));
        }

        return 0;
    }

    public virtual void ShowEnchant()
    {
        if (EnchantEffect is not null)
            ShowWeaponeEnchantEffect(EnchantEffect);
    }

    /// <summary>
    /// Hides the effect. This is called for the local player's <see cref="Third"/>, which is only visible after their
    /// death, and for the weapons of other players during stealth.
    /// </summary>
    public virtual void HideEnchant(Character player) => HideEnchant(player, EnchantEffect);

    protected void HideEnchant(Character player, SceneObject? effect)
    {
        if (effect is null)
            return;

        // The player keeps a list of these effects, to hide them again after each respawn.
        player.GetEnchantEffect(effect);
        NotShowEnchantEffect(effect);
    }
}
