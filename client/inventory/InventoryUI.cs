using System.Globalization;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>
/// The inventory with the player's characters, loadouts and items. Changes are applied to the player's data at once,
/// and sent to the server when the page closes.
/// </summary>
public partial class InventoryUI : UIBase
{
    const int NoSlot = -1;

    /// <summary>Whether the player is in a sniper room, which only allows sniper rifles as primary weapons.</summary>
    public static bool inSniperMode =>
        UserInfo.instance.myStats.gameRoomData is { room_id: not 0 } room
        && ((EGameModeType)room.room_type).Info().IsForSnipers;

    /// <summary>Switches between the weapon side and the character side.</summary>
    public OptionButtons changeWeaponOrCharacter = null!;
    public OptionButtons WeaponTab = null!;
    public OptionButtons CostumeSubTab = null!;
    public OptionButtons CharaxterSubTab = null!;

    /// <summary>The parts of the weapon side and of the character side.</summary>
    public SceneObject LeftBox = null!;
    public SceneObject RightBox = null!;
    public SceneObject coustumeTab = null!;
    public SceneObject CharacterTab = null!;

    /// <summary>The buttons of the character side: characters, outfits, items.</summary>
    public Button[] RightImage = [];

    /// <summary>The texts of these buttons.</summary>
    public Text[] RightButtonText = [];
    public SceneObject RepairButton = null!;
    public SceneObject EquitStatusButton = null!;

    /// <summary>Panels with their own close button.</summary>
    public SceneObject[] SubTabMenu = [];

    /// <summary>
    /// Active while some popups are open. It is empty and has no effect, because popups already cover the items.
    /// </summary>
    public SceneObject EffectEraser = null!;

    /// <summary>The row of the consumable that is being used. Setting it also sets <see cref="usedItem"/>.</summary>
    public SceneObject? webitem
    {
        get;
        set
        {
            field = value;
            usedItem = value.OrNull()?.Get<Item_Inentory>()?.Consumable ?? 0;
        }
    }

    /// <summary>
    /// The CID of that consumable; 0 for none. When the server answers, the row may show something else.
    /// </summary>
    uint usedItem;

    public bool IsUsingItem => usedItem != 0;

    static LobbyUserData lobbyuserdata => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    public override void OnCreate()
    {
        base.OnCreate();
        changeWeaponOrCharacter.GetValueTodo = TouchChangeWeaponCharacterButton;
        WeaponTab.GetValueTodo = TouchWeaponeTab;
        CostumeSubTab.GetValueTodo = TouchCustumeTab;
        CharaxterSubTab.GetValueTodo = TouchGenderTab;
        HideUnusedCostumeTabs();
    }

    /// <summary>Doesn't list anything yet. <see cref="OpenMenu"/> must follow.</summary>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        CheckBalance();
        DestroyRows();
        OpenShopItem.SetActive(false);
        SortItems();

        ShowType = lobbyuserdata.weaponType;
        FixLoadouts();
        // Broken weapons, which have 0, stay in their slots. A weapon can fall below 0 if two loadouts contain it and
        // both were used in a match: InGameSend.SAVEEquipResultToGameServer then lowers its durability twice.
        Loadouts.Clean(mayStay: weapon => weapon.duration >= 0);
        ChoseType(ShowType, change: true);
        ShowCharecter(lobbyuserdata.fg_usn);

        ShowSide(isWeapons: true);
        MarkSlot(NoSlot);
        MarkCharacterMenu(0);
        // Create the lobby's main screen if it doesn't exist yet. It shows the character.
        Screens.GetUI<Lobby_MainUI>(true);
        EquipInfo.SetActive(false);
        EquitStatusButton.SetActive(true);
        EffectEraser.SetActive(false);
    }

    public override void OnClose()
    {
        // Closing all screens of a kind also affects one that was created but never opened. It has nothing to save.
        if (!Owner.Active)
            return;

        if (listing is { IsRunning: true })
            Screens.StopWaiting();

        base.OnClose();
        DestroyRows();
        // The player may have looked at another weapon in the character's hand.
        SetWeapon();
        WeaponList.Clear();
        EquitList.Clear();
    }

    protected override void SaveChanges()
    {
        SaveCharacterInfoInDB();
        SaveWareInfoInDB();
        SaveMainCharacterInfoInDB();
        lobbyuserdata.weaponType = lobbyuserdata.nowViewWeaponType = ShowType;
        GameNet.TCP?.Send(KX_CHANGEWARETYPE_REQ, p => p.Write((byte)ShowType));
    }

    public void SaveCharacterInfoInDB() => Loadouts.SaveCharacters();

    public void SaveWareInfoInDB() => Loadouts.Save();

    public void SaveMainCharacterInfoInDB() => Loadouts.SaveMainCharacter();

    /// <summary>Reads the player's items again.</summary>
    public void InventoryRenew()
    {
        if (!Owner.IsShown)
            return;

        SortItems();
        FixLoadouts();
        ChoseType(ShowType, change: false);
        StartScrollerBarSet(ViewScrollerNum);
    }

    /// <param name="a">0 weapons, 1 characters, 2 outfits, 3 items.</param>
    public void OpenMenu(int a)
    {
        if (a is < 0 or > 3)
            return;

        changeWeaponOrCharacter.TouchButton(Math.Min(a, 1));
        if (a == 2)
            TouchCostume();
        else if (a == 3)
            TouchItem();
    }

    /// <param name="isWwapon">0 for the weapon side, 1 for the character side.</param>
    public void TouchChangeWeaponCharacterButton(int isWwapon)
    {
        if (isWwapon == 0)
            TouchWeapons();
        else if (isWwapon == 1)
            TouchCharacter();
    }

    void TouchWeapons()
    {
        MarkSlot(NoSlot);
        // It would cover the loadout.
        EquipInfo.SetActive(false);
        ShowSide(isWeapons: true);
        WeaponTab.TouchButton(0);
    }

    public void TouchCharacter()
    {
        ShowSide(isWeapons: false);
        RepairButton.SetActive(false);
        MarkCharacterMenu(0);
        CharacterTab.SetActive(true);
        CharaxterSubTab.TouchButton(0);
    }

    public void TouchCostume()
    {
        ShowSide(isWeapons: false);
        MarkCharacterMenu(1);
        coustumeTab.SetActive(true);
        CostumeSubTab.TouchButton(0);
    }

    public void TouchItem()
    {
        ShowSide(isWeapons: false);
        MarkCharacterMenu(2);
        StartScrollerBarSet((int)InventoryTab.Consumables);
    }

    void ShowSide(bool isWeapons)
    {
        LeftBox.SetActive(isWeapons);
        RightBox.SetActive(!isWeapons);
        coustumeTab.SetActive(false);
        CharacterTab.SetActive(false);
    }

    void MarkCharacterMenu(int selected)
    {
        for (var i = 0; i < RightImage.Length; i++)
        {
            RightImage[i].IsSelected = i == selected;
            RightButtonText[i].Color = Theme.Color(i == selected ? "text1" : "text3");
        }
    }

    public void CloseScroller(int a) => SubTabMenu[a].SetActive(false);

    public void OnOff_RepairStateButton(bool OnOff)
    {
        // The panel of this button would stay open below the shop.
        EquipInfo.SetActive(false);
        RepairButton.SetActive(OnOff && LeftBox.Active);
        EquitStatusButton.SetActive(OnOff);
    }

    /// <summary>Shows or hides <see cref="EffectEraser"/> if the inventory is open.</summary>
    public static void CoverEffects(bool isCovered) =>
        Screens.GetOpen<InventoryUI>()?.EffectEraser.SetActive(isCovered);

    /// <summary>Opens the shop page for the empty tab.</summary>
    public void OpenShop()
    {
        if (Screens.GetUI<LobbyTopUI>(true) is not { } bar)
            return;

        bar.gotoInvenShop = true;
        bar.curInvenType = openShopType;
        bar.OnClick_Shop();
    }

    /// <summary>Shows the details of an item.</summary>
    /// <param name="isan">Its serial number; for a consumable its code.</param>
    /// <param name="Call">Its row.</param>
    /// <param name="eqit">The loadout that contains the weapon, or -1.</param>
    public void OpenView(int isan, SceneObject Call, int eqit, Item_Inentory.ItemType T)
    {
        if (Screens.Open<Popup_Info>() is not { } info)
            return;

        var code = lobbyuserdata.kx_item.GetValueOrDefault(isan).itemcode ?? "";
        switch (T)
        {
            case Item_Inentory.ItemType.Weapon:
                var isDurable = ItemLook.WeaponClass(code)
                    is not (weaponType.MeleeWeapon or weaponType.ThrowingWeapon);
                var type = isDurable ? InfoType.DurableWeapon : InfoType.NormalWeapon;
                info.SetData(code, type, isBuy: false, isan, Call, this, eqit);
                break;
            case Item_Inentory.ItemType.Equipitems:
                info.SetData(code, InfoType.Equipment, isBuy: false, isan, Call, this, equiNum: -1);
                break;
            case Item_Inentory.ItemType.Chatacter:
                var army = lobbyuserdata.kx_character.FindLast(c => c.ig_usn == isan).army;
                var armyCode = army.ToString(CultureInfo.InvariantCulture);
                info.SetData(armyCode, InfoType.Character, isBuy: false, isan, Caller: null, U: null, equiNum: -1);
                break;
            case Item_Inentory.ItemType.WebItem:
                var cid = isan.ToString(CultureInfo.InvariantCulture);
                info.SetData(cid, InfoType.Item, isBuy: false, iswn: 0, Caller: null, U: null, equiNum: -1);
                break;
        }
    }
}
