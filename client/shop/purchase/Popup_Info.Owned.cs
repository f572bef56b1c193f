/*
 * Fills the popup with the data of something the player owns and passes its actions on. SetData
 * stores the identity of the item and calls SetUI, which resets the shared rows and calls
 * ShowOwned unless isBuyInfo is set; ShowOwned then picks one method by curInfoType. Names and
 * pictures are looked up by curInfoID, while time left, grade and durability of a single item come
 * from the player's data under MyNum. The button handlers close the popup before they open the
 * next view, so MyNum, CallItem and Inven have to keep their values after OnClose.
 */
using System.Globalization;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

// Items that the player owns.
public sealed partial class Popup_Info
{
    /// <summary>Titles that name the kind of an owned item or of a prize.</summary>
    const int OwnedCharacterTitle = 1128, OwnedCostumeTitle = 1129, OwnedWeaponTitle = 1130, OwnedItemTitle = 1131;

    const int StatusText = 1125;
    const int TimeLeftText = 1126;
    const int AmountText = 1127;
    const int InUseText = 1136;
    const int NotInUseText = 1137;

    /// <summary>
    /// SetUI hides this each time, and only SetDurability shows it again.
    /// </summary>
    public SceneObject durabilitySet = null!;
    public Image durabilityGauge = null!;
    public Text durabilityText = null!;

    /// <summary>Contains the five buttons below.</summary>
    public SceneObject buttons = null!;
    public Button ButtonRepair = null!;
    public Button ButtonSell = null!;

    /// <summary>Dismantles the weapon.</summary>
    public Button ButtonDes = null!;
    public Button ButtonEnchant = null!;
    public Button ButtonEnchantInfo = null!;

    /// <summary>Contains the sparks over an enchanted weapon.</summary>
    public SceneObject Enchant_Position = null!;

    /// <summary>The serial number of the item or character.</summary>
    [NotStored] public int MyNum;

    /// <summary>Its row in the inventory.</summary>
    [NotStored] public SceneObject? CallItem;
    [NotStored] public InventoryUI? Inven;

    /// <summary>The loadout that contains the weapon; -1 for none.</summary>
    [NotStored] public int equit = -1;

    /// <summary>
    /// Shows an item. If the serial number is 0, or the row or the inventory is missing, the last one is kept.
    /// </summary>
    /// <param name="iswn">The serial number.</param>
    /// <param name="Caller">The item's row in the inventory.</param>
    /// <param name="U">The inventory.</param>
    /// <param name="equiNum">The loadout that contains the weapon; -1 for none.</param>
    public void SetData(string id, InfoType type, bool isBuy, int iswn, SceneObject? Caller,
        InventoryUI? U, int equiNum)
    {
        curInfoID = id;
        curInfoType = type;
        isBuyInfo = isBuy;
        equit = equiNum;
        MyNum = iswn != 0 ? iswn : MyNum;
        CallItem = Caller.OrNull() ?? CallItem;
        Inven = U.OrNull() ?? Inven;
        // Comes last, because SetUI and the methods it calls read the fields set above.
        SetUI();
    }

    /// <summary>
    /// The popup's rows are reused, so those that not every kind fills are hidden first. A method
    /// that returns early, because the item is no longer in the player's data, then leaves no
    /// values or buttons of the previous item behind.
    /// </summary>
    void ShowOwned()
    {
        HideRow(uiType);
        HideRow(uiPeriod);
        buttons.SetActive(false);
        if (IsWeapon())
            ShowOwnedWeapon();
        else if (curInfoType == InfoType.Character)
            ShowOwnedCharacter();
        else if (curInfoType == InfoType.Equipment)
            ShowOwnedPiece();
        else if (curInfoType == InfoType.Item)
            ShowOwnedConsumable();
    }

    void ShowOwnedWeapon()
    {
        var look = ItemLook.Weapon(curInfoID);
        ShowHead(OwnedWeaponTitle, look.Name, look.Picture);
        ShowStats(curInfoID);
        if (!User.kx_item.TryGetValue(MyNum, out var item))
            return;

        var kind = ItemLook.WeaponClass(curInfoID);
        // A rifle in a loadout shows "Type - " and the loadout's letter, a grenade in a loadout
        // only shows that it is in use, and -1 shows that the weapon is not in use. Letter is
        // called even for -1, before its result is replaced.
        var status = $"Type - {Loadouts.Letter(equit)}";
        if (equit < 0)
            status = GetLanguageText(NotInUseText);
        else if (kind == weaponType.ThrowingWeapon)
            status = GetLanguageText(InUseText);

        // Melee weapons have no rounds, so the row for rounds shows their status.
        ShowRow(kind == weaponType.MeleeWeapon ? uiBullet : uiType, StatusText, status);
        ShowRow(uiPeriod, TimeLeftText, ItemLook.Term(item.timeleft));
        EnchantLook.ShowName(uiName, uiName.Value, item.enchant_grade);
        Enchant_Position.SetActive(true);
        EnchantLook.ShowEffect(Enchant_Position, curInfoID, item.enchant_grade, PlaceOfSparks(uiName.Value));
        if (curInfoType == InfoType.DurableWeapon)
            SetDurability();

        // The grade limits enchanting but not its information. A permanent rifle below the top
        // grade gets both buttons, and at the top grade only the information. A rifle that expires
        // gets the information only at the top grade.
        var isPermanent = ItemLook.IsPermanent(item.timeleft);
        var isTop = item.enchant_grade >= EnchantLook.TopGrade;
        var takesEnchants = isPermanent && kind != weaponType.ThrowingWeapon;
        buttons.SetActive(true);
        ButtonRepair.Interactable = kind is not (weaponType.MeleeWeapon or weaponType.ThrowingWeapon);
        ButtonSell.Interactable = isPermanent && ItemLook.ResalePrice(curInfoID) > 0;
        ButtonDes.Interactable = isPermanent;
        ButtonEnchant.Interactable = takesEnchants && !isTop;
        ButtonEnchantInfo.Interactable = takesEnchants || isTop;
    }

    public void SetDurability()
    {
        // The cast keeps the division from dropping the fraction: half of FullDurability gives
        // 0.5, which fills half the gauge and shows "50%".
        var fraction = User.kx_item.GetValueOrDefault(MyNum).duration / (float)ItemRules.FullDurability;
        durabilitySet.SetActive(true);
        durabilityGauge.FillAmount = fraction;
        durabilityText.Value = (fraction * 100).ToString("F0", CultureInfo.InvariantCulture) + "%";
    }

    void ShowOwnedCharacter()
    {
        string? ShopCell(string column) =>
            CSVManager.instance.GetStringItem(CSVList.CharacterShopList, "CID", curInfoID, column);

        // The picture is found by the name in the shop's table, which is separate from the name
        // shown in the title.
        var picture = GetShopImage("Shop_Character", ShopCell("NAME") ?? "", false);
        ShowHead(OwnedCharacterTitle, ItemLook.Character(ToInt(curInfoID)).Name, picture);
        Introduce(curInfoID, ToInt(ShopCell("INFO")));
        // For a character, MyNum is compared with the number of the one in use, not looked up in
        // kx_item.
        ShowUse(MyNum == User.fg_usn);
        ShowRow(uiPeriod, TimeLeftText, ItemLook.Term(ItemRules.Permanent));
    }

    void ShowOwnedPiece()
    {
        var look = ItemLook.Costume(curInfoID);
        ShowHead(OwnedCostumeTitle, look.Name, look.Picture);
        ShowEffects(curInfoID);
        // Only the outfit of the character in use counts, so a piece worn by another character is
        // shown as not in use. The unchecked cast lets large serial numbers wrap to the negative
        // form an int has, such as 4294967295 to -1.
        var isWorn = User.kx_character.Exists(c =>
            c.ig_usn == User.fg_usn && c.equip_status.Any(worn => unchecked((int)worn) == MyNum));
        ShowUse(isWorn);
        if (!User.kx_item.TryGetValue(MyNum, out var item))
            return;

        ShowRow(uiPeriod, TimeLeftText, ItemLook.Term(item.timeleft));
        buttons.SetActive(true);
        ButtonDes.Interactable = ItemLook.IsPermanent(item.timeleft);
        // Switched off explicitly, because the same buttons may still be enabled from a weapon
        // shown before.
        foreach (var button in (Button[])[ButtonRepair, ButtonSell, ButtonEnchant, ButtonEnchantInfo])
            button.Interactable = false;
    }

    void ShowUse(bool isInUse) => ShowRow(uiBullet, StatusText, GetLanguageText(isInUse ? InUseText : NotInUseText));

    void ShowOwnedConsumable()
    {
        var cid = (uint)ToInt(curInfoID);
        var look = ItemLook.Consumable(cid);
        var held = User.kx_webitem.GetValueOrDefault(cid);
        ShowHead(OwnedItemTitle, look.Name, look.Picture);
        ShowRow(uiBullet, AmountText, held.item_count + GetLanguageText(PiecesText, true));
        ShowRow(uiPeriod, TimeLeftText, ItemLook.Term(held.item_timeleft));

        // The table of consumables contains either the number of a text or the text itself.
        var information = ItemLook.ConsumableCell(cid, "INFORMATION") ?? "";
        var shopText = CSVManager.instance.GetIntItem(CSVList.ItemShopList, "CID", curInfoID, "INFO");
        int[] texts = [shopText, ToInt(information)];
        // The shop's text wins over the one from the table of consumables. If neither number is
        // positive and has a text, Find returns 0, and the cell's content is shown as it is.
        var text = Array.Find(texts, number => number > 0 && TLanguageManager.HasText(number));
        uiDesc.Value = text > 0 ? GetLanguageText(text) : information;
    }

    public void TouchRepair() => OpenInInventory(inventory => inventory.OpenReapir(MyNum, CallItem));

    public void TouchSell() => OpenInInventory(inventory => inventory.OpenSell(MyNum, CallItem));

    public void TouchDecomposition() => OpenInInventory(inventory => inventory.OpenDestory(MyNum, CallItem));

    /// <summary>
    /// Closes first, because OnClose switches off the inventory's EffectEraser and would otherwise
    /// do so after the action had opened its view. Without a stored inventory, the popup just
    /// closes.
    /// </summary>
    void OpenInInventory(Action<InventoryUI> open)
    {
        OnClose();
        if (Inven.OrNull() is { } inventory)
            open(inventory);
    }

    public void OnClick_Enchant()
    {
        OnClose();
        Screens.Open<Popup_Enchant>(ItemLook.WeaponClass(curInfoID), MyNum);
    }

    public void OpenEnchantWeaponInfo()
    {
        // Checked before closing, so the popup stays open if the item is gone or is no weapon.
        if (!User.kx_item.TryGetValue(MyNum, out var item) || !ItemRules.IsWeapon(item.itemcode))
            return;

        OnClose();
        Screens.Open<Popup_EnchantWrapnoeInfo>(MyNum);
    }
}
