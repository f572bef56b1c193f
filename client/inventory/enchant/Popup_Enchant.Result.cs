/*
 * Applies the answer to an enchant request to the player's stored items at once, then presents it
 * on screen. The three public Show methods lead to ApplyResult, which starts ShowEnchanting; after
 * the animation that routine calls ShowResult, which starts HideResult. The field enchanted
 * carries the weapon through these steps, and the routine fields let a newer result stop an older
 * presentation. If the popup isn't shown, only the other screens are refreshed.
 */
using System.Collections;

namespace Ironveil.Client;

// The result of enchanting, after a short animation.
public sealed partial class Popup_Enchant
{
    /// <summary>In the order of their titles and texts.</summary>
    enum Outcome
    {
        Success,
        Failure,
        Downgrade,
    }

    /// <summary>
    /// The outcome is added to both numbers, so Downgrade (2) uses title 3614 and text 3617. A
    /// fourth outcome would run into the first text, 3615.
    /// </summary>
    const int FirstTitle = 3612, FirstText = 3615;

    // In seconds.
    const double AnimationTime = 3, PictureTime = 0.5, ResultTime = 10;

    /// <summary>Covers the popup during the animation, with pictures that are shown in turn.</summary>
    public SceneObject DoEnchantEvent = null!;
    public SceneObject[] Enchanting_Images = [];
    public Image enchantingWeapon = null!;

    public SceneObject EnchantResult = null!;
    public Image EnchantResultBackImage = null!;

    /// <summary>The pictures for a success and for the other outcomes.</summary>
    public Sprite[] EnchantResultBack = [];
    public Image EnchantResultImage = null!;
    public SceneObject resultEffect = null!;
    public SceneObject DownGradeEffect = null!;
    public Text EnchantrexultTitle = null!;
    public Text EnchantrexultText = null!;
    public Text resultName = null!;

    /// <summary>The weapon with its new grade.</summary>
    KX_ITEM enchanted;

    // The animation, its pictures, and the time until the result is hidden.
    Routine? TurnOffEffect;
    Routine? Blank;
    Routine? TurnOFfResultShow;

    public void EnchantSuccessShow(byte grade, int serial) => ApplyResult(Outcome.Success, grade, serial);

    public void EnchantFaileShow(byte grade, int serial) => ApplyResult(Outcome.Failure, grade, serial);

    public void EnchantRelegationShow(byte grade, int serial) => ApplyResult(Outcome.Downgrade, grade, serial);

    /// <summary>
    /// An unknown serial number changes nothing, so no kit is deducted either.
    /// </summary>
    void ApplyResult(Outcome outcome, byte grade, int serial)
    {
        if (!User.kx_item.TryGetValue(serial, out var weapon))
            return;

        enchanted = weapon;
        // A failure keeps the stored grade and ignores the one passed in.
        if (outcome != Outcome.Failure)
            enchanted.enchant_grade = grade;

        // The local weapon is a copy, so the new grade only counts once it is written back.
        User.kx_item[serial] = enchanted;
        var kit = ItemRules.KitFor(ItemLook.WeaponClass(enchanted.itemcode));
        User.SpendWebItem(kit);
        // Loops over a copy of the rows, so the list may change while a row handles its new count.
        foreach (var row in UIManager.instance.GetOpen<InventoryUI>()?.Rows.ToArray() ?? [])
            row.CountChanged(kit);

        if (!Owner.IsShown)
        {
            ShowGradeElsewhere();
            return;
        }

        ShowKit();
        TurnOffResult();
        // Both routines must stop before the restart: the old one would still call ShowResult, and
        // the pictures run in a routine of their own.
        TurnOffEffect?.Stop();
        Blank?.Stop();
        TurnOffEffect = StartRoutine(ShowEnchanting(outcome));
    }

    IEnumerator ShowEnchanting(Outcome outcome)
    {
        enchantingWeapon.Sprite = ItemLook.Weapon(enchanted.itemcode).Picture;
        DoEnchantEvent.SetActive(true);
        Blank = StartRoutine(ShowInTurn());
        yield return Wait.Seconds(AnimationTime);
        // ShowInTurn never ends by itself.
        Blank?.Stop();
        DoEnchantEvent.SetActive(false);
        ShowResult(outcome);
    }

    IEnumerator ShowInTurn()
    {
        for (var step = 0; ; step++)
        {
            // With three pictures, step 4 shows index 1. Without pictures the loop body is
            // skipped, so there is no division by zero.
            for (var i = 0; i < Enchanting_Images.Length; i++)
                Enchanting_Images[i].SetActive(i == step % Enchanting_Images.Length);

            yield return Wait.Seconds(PictureTime);
        }
    }

    IEnumerator HideResult()
    {
        yield return Wait.Seconds(ResultTime);
        EnchantResult.SetActive(false);
    }

    void ShowResult(Outcome outcome)
    {
        var look = ItemLook.Weapon(enchanted.itemcode);
        EnchantResultImage.Sprite = look.Picture;
        var isSuccess = outcome == Outcome.Success;
        EnchantResultBackImage.Sprite = EnchantResultBack[isSuccess ? 0 : 1];
        EnchantResultBackImage.Color = isSuccess
            ? EnchantLook.ColorOf(enchanted.enchant_grade)
            : Theme.Color("text3");
        EnchantrexultTitle.Value = GetLanguageText(FirstTitle + (int)outcome);
        EnchantrexultText.Value = GetLanguageText(FirstText + (int)outcome);
        DownGradeEffect.SetActive(outcome == Outcome.Downgrade);
        EnchantLook.ShowName(resultName, look.Caption, enchanted.enchant_grade);
        // Passes grade 0 unless the enchantment succeeded, even if the weapon still has a grade.
        EnchantLook.ShowEffect(resultEffect, enchanted.itemcode, isSuccess ? enchanted.enchant_grade : 0);
        // Undoes turnOffEnchantEffect, which DoEnchant called before sending the request.
        turnOnEnchantEffect();
        // Reads the weapon from the stored items again, so the panels change to the new grade only
        // after the animation.
        ChangeWeapone();
        ShowGradeElsewhere();
        EnchantResult.SetActive(true);
        TurnOFfResultShow = StartRoutine(HideResult());
    }

    /// <summary>Shows the new grade on the weapon in the lobby, in the inventory and in the item's details.</summary>
    void ShowGradeElsewhere()
    {
        var weaponInHand = EquipManager.GetLobbyCharacter()?.Get<Equip3>()?._Weapon.OrNull();
        // Without a weapon in hand the left side is null, which equals no serial number.
        if (weaponInHand?.My_ASN == enchanted.iasn)
            weaponInHand.OnEffectSet_1(enchanted.enchant_grade);

        UIManager.instance.GetOpen<InventoryUI>()?.ChangeWeaponEnchant(enchanted.iasn, enchanted.enchant_grade);
        UIManager.instance.GetOpen<Popup_Info>()?.SetUI();
    }

    public void TurnOffResult()
    {
        // Otherwise the old timer could hide a later result too early.
        TurnOFfResultShow?.Stop();
        EnchantResult.SetActive(false);
    }
}
