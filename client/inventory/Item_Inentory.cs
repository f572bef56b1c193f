using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>A row in the inventory: a weapon, an outfit item, a character or a consumable.</summary>
public sealed partial class Item_Inentory : ScrollerItem, IPointerEnter, IPointerExit
{
    public enum ItemType
    {
        Non = 0,
        All = 1,
        Weapon = 2,
        Equipitems = 3,
        Chatacter = 4,
        WebItem = 5,
        end = 6,
    }

    const int DaysText = 1425, ExpiredText = 1449;

    /// <summary>The size of a consumable's picture, which leaves space for the button.</summary>
    const float ConsumableScale = 0.72f;

    static readonly Color LastDay = new(1, 0, 0), MoreDays = new(0.69f, 1, 0.33f);

    /// <summary>The plate of the row.</summary>
    public Button Back = null!;
    public Text ItemName = null!;
    public Image ItemImage = null!;

    /// <summary>Shows one of the pictures below while the item's picture is missing.</summary>
    public Image DefaultImage = null!;
    public Sprite DefaultWeapone = null!;
    public Sprite DefaultPistol = null!;
    public Sprite DefaultMille = null!;
    public Sprite DefaultGrenade = null!;
    public Sprite DefaultEquipitems = null!;
    public Sprite DefaultCharacter = null!;
    public Sprite DefaultWebItem = null!;
    public SceneObject Enchant_Effect = null!;
    public SceneObject ViewButton = null!;
    public SceneObject UseButton = null!;

    /// <summary>Shortcut buttons, shown while the pointer is over the row.</summary>
    public SceneObject SellButton = null!;
    public SceneObject DestoryButton = null!;

    /// <summary>Contains the letter of the loadout.</summary>
    public SceneObject EquitShow = null!;
    public Text TypeText = null!;
    public SceneObject TimeTextBack = null!;
    public Text TimeLeft = null!;
    public Text ItemCount = null!;

    /// <summary>Marks a broken weapon.</summary>
    public SceneObject RepairImage = null!;

    /// <summary>The colour of the name while the item is equipped.</summary>
    public Color EquitColor;

    /// <summary>The colour of the name while it is not.</summary>
    public Color NonEquitColor;

    /// <summary>The code of the item. For a consumable its number, for a character the number of its army.</summary>
    [NotStored] public string itemCode = "";

    /// <summary>The serial number; for a consumable the remaining days.</summary>
    [NotStored] public int iasn;

    /// <summary>The kind of item in this row.</summary>
    [NotStored] public ItemType T;

    /// <summary>The inventory that contains this row.</summary>
    [NotStored] public InventoryUI I = null!;

    /// <summary>The loadout that contains the weapon; -1 for none.</summary>
    [NotStored] public int eqitNum = -1;

    /// <summary>Whether the item is in a loadout, worn, or the selected character.</summary>
    public bool isEquip { get; private set; }

    static LobbyUserData lobbyuserdata => UserInfo.instance.myStats.lobbyuserData;

    uint Cid => uint.Parse(itemCode, CultureInfo.InvariantCulture);

    /// <summary>The CID if the row shows a consumable, otherwise 0.</summary>
    public uint Consumable => T == ItemType.WebItem ? Cid : 0;

    /// <summary>Fills the row with an item.</summary>
    /// <param name="args">Serial number, code as text, the screen, and the <see cref="ItemType"/>.</param>
    public override void GetmyInfo(object[] args)
    {
        iasn = (int)args[0];
        itemCode = (string)args[1];
        I = (InventoryUI)args[2];
        T = (ItemType)args[3];
        eqitNum = -1;
        ShowEquipped(false);
        ShowBroken(false);
        EquitShow.SetActive(false);
        TimeTextBack.SetActive(false);
        ItemCount.Owner.SetActive(false);
        ShowShortcuts(false);
        var isWeapon = T == ItemType.Weapon;
        Enchant_Effect_Set(isWeapon ? lobbyuserdata.kx_item.GetValueOrDefault(iasn).enchant_grade : (byte)0);
        switch (T)
        {
            case ItemType.Weapon:
                FillWeapon();
                break;
            case ItemType.Equipitems:
                FillCostume();
                break;
            case ItemType.Chatacter:
                Show(ItemLook.Character(int.Parse(itemCode, CultureInfo.InvariantCulture)), DefaultCharacter);
                showTurnOn(lobbyuserdata.fg_usn);
                break;
            case ItemType.WebItem:
                Show(ItemLook.Consumable(Cid), DefaultWebItem);
                SetTimeText(unchecked((ushort)iasn));
                ShowCount();
                break;
        }

        SetButton(T);
    }

    void Show(ItemLook look, Sprite fallback)
    {
        ItemName.Value = look.Caption;
        ItemImage.Sprite = look.Picture;
        DefaultImage.Sprite = fallback;
        DefaultImage.Owner.SetActive(look.Picture is null);
    }

    void FillWeapon()
    {
        // The menus: primary weapons, pistols, melee weapons, grenades.
        var fallback = InventoryUI.WeaponMenu(ItemLook.WeaponClass(itemCode)) switch
        {
            1 => DefaultWeapone,
            2 => DefaultPistol,
            3 => DefaultMille,
            _ => DefaultGrenade,
        };
        Show(ItemLook.Weapon(itemCode), fallback);
        if (!lobbyuserdata.kx_item.TryGetValue(iasn, out var weapon))
            return;

        CheckEquit();
        SetTimeText(weapon.timeleft);
        ShowBroken(weapon.duration <= 0);
    }

    void FillCostume()
    {
        var look = ItemLook.Costume(itemCode);
        // The table doesn't have this item.
        if (look.Name.Length == 0)
        {
            I.removeEquitInvenItem(Owner, iasn);
            return;
        }

        Show(look, DefaultEquipitems);
        if (lobbyuserdata.kx_item.TryGetValue(iasn, out var piece))
            SetTimeText(piece.timeleft);

        nonEquit();
    }

    /// <summary>Removes the row when no piece of the consumable is left.</summary>
    void ShowCount()
    {
        var count = lobbyuserdata.kx_webitem.GetValueOrDefault(Cid).item_count;
        if (count == 0)
        {
            I.removeWebItem(Owner, Cid);
            return;
        }

        ItemCount.Owner.SetActive(true);
        ItemCount.Value = "X " + count.ToString(CultureInfo.InvariantCulture);
    }

    public void SetButton(ItemType kind)
    {
        ViewButton.SetActive(true);
        UseButton.SetActive(kind == ItemType.WebItem && IsUsable);
        ItemImage.Transform.LocalScale = new Vector3(kind == ItemType.WebItem ? ConsumableScale : 1);
    }

    public void SetTimeText(ushort days)
    {
        TimeTextBack.SetActive(!ItemLook.IsPermanent(days));
        if (!TimeTextBack.Active)
            return;

        TimeLeft.Value = days == 0 ? UIBase.GetLanguageText(ExpiredText, true) : UIUtil.GetLanguageText(DaysText, days);
        TimeLeft.Color = days <= 1 ? LastDay : MoreDays;
        TimeTextBack.GetBelow<Icon>(includeHidden: true)!.Color = TimeLeft.Color;
    }

    void ShowEquipped(bool isOn)
    {
        isEquip = isOn;
        Back.Look = isOn ? "wornCard" : "card";
        ItemName.Color = isOn ? EquitColor : NonEquitColor;
    }

    void ShowBroken(bool isBroken)
    {
        RepairImage.SetActive(isBroken);
        ItemImage.Rect.Opacity = isBroken ? 0.4f : 1;
    }

    /// <summary>Finds the loadout that contains the weapon.</summary>
    public void CheckEquit()
    {
        if (T != ItemType.Weapon)
            return;

        eqitNum = lobbyuserdata.kx_ware.FindLastIndex(loadout => loadout.iware.Contains(iasn));
        EquitShow.SetActive(eqitNum >= 0 && ItemLook.WeaponClass(itemCode) != weaponType.ThrowingWeapon);
        if (EquitShow.Active)
            TypeText.Value = Loadouts.Letter(eqitNum);

        ShowWeaponName(lobbyuserdata.kx_item.GetValueOrDefault(iasn).enchant_grade);
    }

    void ShowWeaponName(byte grade)
    {
        EnchantLook.ShowName(ItemName, ItemLook.Weapon(itemCode).Caption, grade);
        ShowEquipped(eqitNum >= 0);
        // The colours of these two grades are unreadable on the plate of equipped items.
        if (grade > 0 && !(isEquip && grade is 5 or 6))
            ItemName.Color = EnchantLook.ColorOf(grade);
    }

    public void Enchant_Effect_Set(byte grade) => EnchantLook.ShowEffect(Enchant_Effect, itemCode, grade);

    public void changeEnchant(int asn, byte grade)
    {
        if (T != ItemType.Weapon || iasn != asn)
            return;

        Enchant_Effect_Set(grade);
        ShowWeaponName(grade);
    }

    /// <summary>Checks whether the selected character wears the item.</summary>
    public void nonEquit()
    {
        if (T == ItemType.Equipitems)
            ShowEquipped(lobbyuserdata.MainCharacter is { } main && Costumes.Wears(main, iasn));
    }

    /// <param name="serial">The serial number of the selected character.</param>
    public void showTurnOn(int serial)
    {
        if (T == ItemType.Chatacter)
            ShowEquipped(serial == iasn);
    }

    /// <summary>Removes the mark if the weapon has full durability again, and returns whether it has.</summary>
    public bool TurnOffRepair()
    {
        var durability = lobbyuserdata.kx_item.GetValueOrDefault(iasn).duration;
        var hasFullDurability = T == ItemType.Weapon && durability >= ItemRules.FullDurability;
        if (hasFullDurability)
            ShowBroken(false);

        return hasFullDurability;
    }

    /// <summary>A hidden row keeps its space, but nothing of it is drawn.</summary>
    public void VoidItem(bool show) => Back.Rect.Opacity = show ? 1 : 0;

    void IPointerEnter.OnPointerEnter(PointerEvent pointer) => ShowShortcuts(!Util.IsMobile);

    void IPointerExit.OnPointerExit(PointerEvent pointer) => ShowShortcuts(false);

    void ShowShortcuts(bool isShown)
    {
        SellButton.SetActive(isShown && T == ItemType.Weapon);
        DestoryButton.SetActive(isShown && T is ItemType.Weapon or ItemType.Equipitems);
    }
}
