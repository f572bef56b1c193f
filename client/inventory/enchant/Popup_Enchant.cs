using System.Globalization;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>
/// Uses an upgrade kit on a permanent weapon. The server decides whether its grade rises, stays or falls.
/// </summary>
public sealed partial class Popup_Enchant : UIBase
{
    const int NoWeaponText = 5330;

    public Text WeaponName = null!;

    /// <summary>The number of kits left.</summary>
    public Text WeaponKitPics = null!;

    /// <summary>The picture of the kit.</summary>
    public Image kitPicture = null!;

    /// <summary>Panel n shows the weapon n grades higher.</summary>
    public InchantInfo[] WeaponInfo = [];

    /// <summary>Shown instead of the panels if no weapon fits the kit.</summary>
    public SceneObject nothing = null!;

    /// <summary>The list in which the player selects a kit.</summary>
    public DropDown Drop = null!;
    public Button[] arrows = [];
    public Button enchantButton = null!;

    /// <summary>The class of the listed weapons.</summary>
    [NotStored, Unused] public weaponType m_W;
    [NotStored] public List<KX_ITEM> UseWeaponList = [];

    /// <summary>The index of the displayed weapon.</summary>
    [NotStored] public int ShowNum;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    /// <summary>The current data of the weapon, because the list contains copies.</summary>
    KX_ITEM? ShownWeapon
    {
        get
        {
            if (ShowNum >= UseWeaponList.Count)
                return null;

            return User.kx_item.TryGetValue(UseWeaponList[ShowNum].iasn, out var weapon) ? weapon : null;
        }
    }

    /// <param name="args">A <see cref="weaponType"/>, and optionally the serial number of the first weapon.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        DoEnchantEvent.SetActive(false);
        TurnOffResult();
        turnOnEnchantEffect();
        var kind = args.Length > 0 ? (weaponType)args[0] : weaponType.AssaultRifle;
        var kit = Array.IndexOf(Popup_Enchant_Choice.UpgradeKitwebItemCid, ItemRules.KitFor(kind));
        if (kit >= 0)
            Drop.SetWithoutNotify(kit);

        SetWeaponList(kind);
        if (UseWeaponList.Count == 0)
        {
            OnClose();
            UIManager.instance.Open<Popup_Enchant_Choice>();
            InventoryTexts.ShowMessage(InventoryTexts.Enchant, NoWeaponText);
            return;
        }

        ShowNum = args is [_, int serial, ..] ? Math.Max(0, UseWeaponList.FindIndex(w => w.iasn == serial)) : 0;
        ChangeWeapone();
    }

    /// <summary>The back key closes the result first.</summary>
    public override void OnBackKey()
    {
        if (EnchantResult.Active)
            TurnOffResult();
        else
            base.OnBackKey();
    }

    public override void OnClose()
    {
        // The server's decision also counts if the player doesn't wait for the animation.
        if (DoEnchantEvent.IsShown)
            ShowGradeElsewhere();

        InventoryUI.CoverEffects(false);
        base.OnClose();
    }

    /// <summary>Rifles include sniper rifles.</summary>
    public void SetWeaponList(weaponType kind)
    {
        bool IsOffered(string code)
        {
            if (!ItemRules.IsWeapon(code))
                return false;

            var weaponKind = ItemLook.WeaponClass(code);
            return weaponKind == kind || (kind == weaponType.AssaultRifle && weaponKind == weaponType.SniperRifle);
        }

        m_W = kind;
        ShowNum = 0;
        var weapons = InventoryUI.Sort_Item(IsOffered, code => ItemLook.Cell(CSVManager.CSVList.Weapon, code, "NAME"));
        UseWeaponList =
            [.. weapons.Where(w => ItemLook.IsPermanent(w.timeleft) && w.enchant_grade < EnchantLook.TopGrade)];
        ShowKit();
    }

    void ShowKit()
    {
        WeaponKitPics.Value = "Upgrade Kit : "
            + Popup_Enchant_Choice.CountOfKit(Drop.Value).ToString(CultureInfo.InvariantCulture);
        kitPicture.Sprite = ItemLook.Consumable(Popup_Enchant_Choice.UpgradeKitwebItemCid[Drop.Value]).Picture;
    }

    public void ChangeDraopDownValue()
    {
        SetWeaponList(Popup_Enchant_Choice.ClassOfKit(Drop.Value));
        ChangeWeapone();
    }

    /// <summary>Shows the next or the previous weapon.</summary>
    public void Touch_Arrow(bool add)
    {
        if (UseWeaponList.Count == 0)
            return;

        var steps = add ? 1 : UseWeaponList.Count - 1;
        ShowNum = (ShowNum + steps) % UseWeaponList.Count;
        ChangeWeapone();
    }

    void ChangeWeapone()
    {
        var shown = ShownWeapon;
        nothing.SetActive(shown is null);
        enchantButton.Interactable = shown is not null;
        foreach (var arrow in arrows)
            arrow.Interactable = UseWeaponList.Count > 1;

        foreach (var panel in WeaponInfo)
            panel.Owner.SetActive(shown is not null);

        if (shown is not { } weapon)
        {
            WeaponName.Value = "";
            return;
        }

        var look = ItemLook.Weapon(weapon.itemcode);
        WeaponName.Value = weapon.enchant_grade > 0
            ? string.Create(CultureInfo.InvariantCulture, $"+{weapon.enchant_grade} {look.Caption}")
            : look.Caption;
        WeaponName.Color = EnchantLook.ColorOf(weapon.enchant_grade);
        for (var i = 0; i < WeaponInfo.Length; i++)
            WeaponInfo[i].EnchantShow(User, weapon.iasn, weapon.itemcode, look.Picture, i);
    }

    public void DoEnchant()
    {
        var isBusy = DoEnchantEvent.Active || EnchantResult.Active || UIManager.instance.IsWaiting;
        if (isBusy || ShownWeapon is not { } weapon)
            return;

        if (Popup_Enchant_Choice.CountOfKit(Drop.Value) == 0)
        {
            InventoryTexts.ShowMessage(InventoryTexts.Enchant, InventoryTexts.NoKit);
            return;
        }

        if (weapon.enchant_grade >= EnchantLook.TopGrade)
        {
            InventoryTexts.ShowMessage(InventoryTexts.Enchant, InventoryTexts.AtTopGrade);
            return;
        }

        if (!UIManager.instance.WaitFor(RequestKind.Enchantment))
            return;

        turnOffEnchantEffect();
        GameNet.TCP?.Send(KX_ENCHANT_REQ, p =>
        {
            const byte unused = 0;
            p.Write(weapon.iasn);
            p.Write((ushort)Popup_Enchant_Choice.UpgradeKitwebItemCid[Drop.Value]);
            p.Write(unused);
        });
    }

    public void turnOffEnchantEffect() => ShowEffects(false);

    public void turnOnEnchantEffect() => ShowEffects(true);

    void ShowEffects(bool isShown)
    {
        foreach (var panel in WeaponInfo)
            panel.EnchanEffectPoint.SetActive(isShown);
    }
}
