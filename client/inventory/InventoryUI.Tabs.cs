using System.Collections;
using System.Globalization;
using static Ironveil.Client.Item_Inentory;

namespace Ironveil.Client;

// The tabs, and the one list that shows them all.
public partial class InventoryUI
{
    const int RowsAFrame = 10;

    /// <summary>The pool that all tabs take their rows from.</summary>
    const int TabRows = 0;

    /// <summary>By the buttons above the list.</summary>
    static readonly InventoryTab[] WeaponTabs =
    [
        InventoryTab.Weapons, InventoryTab.Rifles, InventoryTab.SniperRifles, InventoryTab.MachineGuns, InventoryTab.Secondaries,
        InventoryTab.Melee, InventoryTab.Thrown,
    ];

    static readonly InventoryTab[] GenderTabs = [InventoryTab.Characters, InventoryTab.Men, InventoryTab.Women];

    /// <summary>Worn pieces of these kinds lead the list of all costumes, in this order.</summary>
    static readonly equipType[] WornOrder = [equipType.Head, equipType.Chest, equipType.Arm, equipType.Leg, equipType.Foot, equipType.Accessory];

    /// <summary>For each pool of rows, its list among <see cref="ScrollRects"/> and its template among <see cref="ScrollItems"/>.</summary>
    static readonly Dictionary<int, intCouple> ScrollNum = new() { [TabRows] = new(0, 0) };

    public ScrollView[] ScrollRects = [];
    public GridLayout grid = null!;
    public CharacterPicture figure = null!;

    /// <summary>Templates of the rows.</summary>
    public SceneObject[] ScrollItems = [];

    /// <summary>Leads to the shop, in place of an empty list.</summary>
    public SceneObject OpenShopItem = null!;

    /// <summary>The pools of rows that were made since the screen opened: first those of the tab as they stand, then the hidden ones.</summary>
    [NotStored] public List<List<Item_Inentory>> CreateInvenItems = [[]];

    /// <summary>By class, then by name.</summary>
    [NotStored] public List<KX_ITEM> WeaponList = [];

    /// <summary>The costume pieces by name.</summary>
    [NotStored] public List<KX_ITEM> EquitList = [];

    /// <summary>The <see cref="InventoryTab"/> that was listed last.</summary>
    [NotStored] public int ViewScrollerNum = -1;

    /// <summary>The shop's page for it.</summary>
    [NotStored] public int openShopType = -1;

    Routine? listing;
    int rowCount;

    /// <summary>What is left to do when the last row of the tab is there.</summary>
    EndMovieTodo? EndDo;

    /// <summary>Two places that belong together, each in an array of its own.</summary>
    public readonly record struct intCouple(int A, int B);

    /// <param name="num">The pool of the rows.</param>
    public delegate void EndMovieTodo(int num);

    /// <summary>The rows of the tab.</summary>
    public IEnumerable<Item_Inentory> Rows => CreateInvenItems[TabRows].Take(rowCount);

    void SortItems()
    {
        WeaponList = [.. Sort_Item(ItemRules.IsWeapon, code => ItemLook.Cell(CSVManager.CSVList.Weapon, code, "NAME"))
            .Where(i => ItemLook.WeaponClass(i.itemcode) != weaponType.None)
            .OrderBy(i => ItemLook.WeaponClass(i.itemcode))];
        EquitList = [.. Sort_Item(ItemRules.IsCostume, Costumes.NameOf)];
    }

    /// <summary>The player's items of a kind that have a name, sorted by it.</summary>
    public static IEnumerable<KX_ITEM> Sort_Item(Func<string, bool> isOfKind, Func<string, string?> nameOf) => lobbyuserdata.kx_item.Values
        .Where(i => isOfKind(i.itemcode))
        .Select(i => (Item: i, Name: nameOf(i.itemcode)))
        .Where(i => !i.Name.IsEmpty())
        .OrderBy(i => i.Name, StringComparer.Ordinal)
        .Select(i => i.Item);

    public void TouchWeaponeTab(int a)
    {
        if (a >= 0 && a < WeaponTabs.Length)
            StartScrollerBarSet((int)WeaponTabs[a]);

        ChoseType(ShowType, true);
    }

    public void TouchCustumeTab(int a) => StartScrollerBarSet((int)InventoryTab.Costumes + a);

    public void TouchGenderTab(int a) => StartScrollerBarSet((int)GenderTabs[a]);

    /// <summary>Lists an <see cref="InventoryTab"/>, in place of one that is still being listed.</summary>
    public void StartScrollerBarSet(int a)
    {
        listing?.Stop();
        OpenShopItem.SetActive(false);
        ViewScrollerNum = a;
        EndDo = null;
        if (ListsWeapons((InventoryTab)a))
        {
            EndDo += OpenRepair;
            EndDo += sort_weaphoneItem;
        }
        else if (a == (int)InventoryTab.Costumes)
        {
            EndDo += sore_EquitItem;
        }

        OpenScroll(TabRows);
        listing = StartRoutine(SetScroller((InventoryTab)a));
    }

    public void OpenScroll(int a)
    {
        var list = ScrollRects[ScrollNum[a].A];
        list.Owner.SetActive(true);
        list.VerticalPosition = 1;
    }

    /// <summary>The rows come a few in a frame, and stay unseen until all are there.</summary>
    IEnumerator SetScroller(InventoryTab tab)
    {
        foreach (var row in Rows)
            row.Owner.SetActive(false);

        rowCount = 0;
        Screens.Wait();
        openShopType = ShopPageOf(tab);
        var added = 0;
        var equipped = 0;
        foreach (var entry in EntriesOf(tab).ToArray())
        {
            AddItem(TabRows, entry, ref equipped);
            if (++added % RowsAFrame != RowsAFrame - 1)
                continue;

            figure.HoldStill();
            yield return null;
        }

        EndDo?.Invoke(TabRows);
        OpenShopItem.SetActive(rowCount == 0);
        listing = null;
        ShowRowsInView();
        Screens.StopWaiting();
    }

    /// <summary>The slot that a class of weapons goes to, counted from 1; 0 for none.</summary>
    public static int WeaponMenu(weaponType T) => T switch
    {
        weaponType.AssaultRifle or weaponType.SniperRifle or weaponType.MachineGun => 1,
        weaponType.SecondaryWeapon => 2,
        weaponType.MeleeWeapon => 3,
        weaponType.ThrowingWeapon => 4,
        _ => 0,
    };

    static bool ListsWeapons(InventoryTab tab) => tab == InventoryTab.Primaries || WeaponTabs.Contains(tab);

    /// <summary>What <see cref="Item_Inentory.GetmyInfo"/> takes, for each row of a tab.</summary>
    IEnumerable<object[]> EntriesOf(InventoryTab tab)
    {
        object[] Entry(long number, IConvertible code, ItemType kind) => [unchecked((int)number), code.ToString(CultureInfo.InvariantCulture), this, kind];

        if (ListsWeapons(tab))
            return WeaponList.Where(i => IsInWeaponTab(i.itemcode, tab)).Select(i => Entry(i.iasn, i.itemcode, ItemType.Weapon));

        return tab switch
        {
            >= InventoryTab.Costumes and <= InventoryTab.Mask => EquitList
                .Where(i => tab == InventoryTab.Costumes || ItemLook.CostumeKind(i.itemcode) == equipType.Head + (tab - InventoryTab.Head))
                .Select(i => Entry(i.iasn, i.itemcode, ItemType.Equipitems)),
            InventoryTab.Characters or InventoryTab.Men or InventoryTab.Women => lobbyuserdata.kx_character
                .Where(c => tab == InventoryTab.Characters || GirlColumnOf(c) == tab - InventoryTab.Men)
                .Select(c => Entry(c.ig_usn, c.army, ItemType.Chatacter)),
            InventoryTab.Consumables => lobbyuserdata.kx_webitem.Values.Select(i => Entry(i.item_timeleft, i.item_code, ItemType.WebItem)),
            _ => [],
        };
    }

    static bool IsInWeaponTab(string code, InventoryTab tab) => tab switch
    {
        InventoryTab.Weapons => true,
        InventoryTab.Primaries => Loadouts.SlotFor(code) == LoadoutRules.Primary,
        // The buttons stand in the order of the classes.
        _ => ItemLook.WeaponClass(code) == (weaponType)Array.IndexOf(WeaponTabs, tab),
    };

    static int GirlColumnOf(KX_CHARACTER character) =>
        CSVManager.instance.GetIntItem(CSVManager.CSVList.Force, "DEFINEID", character.army, "GIRL");

    /// <summary>What the top bar's <see cref="LobbyTopUI.curInvenType"/> takes.</summary>
    static int ShopPageOf(InventoryTab tab) => tab switch
    {
        InventoryTab.SniperRifles => 2,
        InventoryTab.Secondaries => 3,
        InventoryTab.Melee => 4,
        InventoryTab.Thrown => 5,
        InventoryTab.Characters or InventoryTab.Men or InventoryTab.Women => 6,
        InventoryTab.Costumes or InventoryTab.Suit or InventoryTab.Mask => 7,
        >= InventoryTab.Head and <= InventoryTab.Accessory => (int)tab,
        InventoryTab.Consumables => 14,
        _ => 1,
    };

    /// <summary>Fills the next hidden row of a pool, or a new one.</summary>
    /// <param name="ECont">The equipped rows so far: they lead the list.</param>
    public void AddItem(int num, object[] args, ref int ECont)
    {
        var pool = CreateInvenItems[num];
        if (rowCount == pool.Count)
            pool.Add(SceneObject.Copy(ScrollItems[ScrollNum[num].B], grid.Transform).Get<Item_Inentory>()!);

        var row = pool[rowCount++];
        row.VoidItem(false);
        row.Owner.SetActive(true);
        row.GetmyInfo(args);
        if (row.isEquip)
            MoveRow(num, row, ECont++);
    }

    void MoveRow(int num, Item_Inentory row, int place)
    {
        CreateInvenItems[num].Remove(row);
        CreateInvenItems[num].Insert(place, row);
        row.Transform.SiblingIndex = place;
    }

    /// <param name="i">1 hides the button that repairs all weapons.</param>
    public void OpenRepair(int i) => RepairButton.SetActive(i != 1);

    /// <summary>Equipped weapons go by their loadout, with thrown ones last.</summary>
    public void sort_weaphoneItem(int num) => SortEquipped(num, row => row.EquitShow.Active ? row.eqitNum : int.MaxValue);

    /// <summary>Worn pieces go by where they are worn.</summary>
    public void sore_EquitItem(int num) => SortEquipped(num, row =>
        Array.IndexOf(WornOrder, ItemLook.CostumeKind(row.itemCode)) is var place and >= 0 ? place : int.MaxValue);

    void SortEquipped(int num, Func<Item_Inentory, int> rankOf)
    {
        var front = 0;
        foreach (var row in Rows.Where(r => r.isEquip).OrderBy(rankOf).ToArray())
            MoveRow(num, row, front++);
    }

    /// <summary>Also told when the list only grows, at its top.</summary>
    public void ListMoved()
    {
        ShowRowsInView();
        if (ScrollRects[ScrollNum[TabRows].A].VerticalPosition < 1)
            figure.HoldStill();
    }

    /// <summary>Rows far outside the view stay void: a long list then costs no more than a short one.</summary>
    void ShowRowsInView()
    {
        if (listing is { IsRunning: true })
            return;

        var list = ScrollRects[ScrollNum[TabRows].A];
        var pitch = grid.Cell.Y + grid.Spacing.Y;
        var top = (1 - list.VerticalPosition) * Math.Max(0, list.Content.Height - list.Viewport.Height);
        var first = (int)(top / pitch) * grid.Columns;
        var end = (int)((top + list.Viewport.Height) / pitch + 1) * grid.Columns;
        for (var i = 0; i < rowCount; i++)
            CreateInvenItems[TabRows][i].VoidItem(i >= first && i < end);
    }

    /// <summary>Takes out a weapon or a costume piece that the player no longer has.</summary>
    public void removeWeaponeInvenItem(SceneObject? row, int isnl)
    {
        WeaponList.RemoveAll(i => i.iasn == isnl);
        removeEquitInvenItem(row, isnl);
    }

    public void removeEquitInvenItem(SceneObject? row, int isnl)
    {
        EquitList.RemoveAll(i => i.iasn == isnl);
        RemoveRow(row);
    }

    /// <summary>Takes a consumable out of the list, and out of the player's record.</summary>
    public void removeWebItem(SceneObject? row, uint itemCode)
    {
        lobbyuserdata.kx_webitem.Remove(itemCode);
        RemoveRow(row);
    }

    void RemoveRow(SceneObject? row)
    {
        var index = CreateInvenItems[TabRows].FindIndex(0, rowCount, r => r.Owner == row);
        if (index < 0)
            return;

        CreateInvenItems[TabRows].RemoveAt(index);
        rowCount--;
        row!.SetActive(false);
        // At the end it is in nobody's way until it is gone.
        row.Transform.SetAsLastSibling();
        SceneObject.Destroy(row);
        ShowRowsInView();
        if (Owner.Shown)
            StartRoutine(DeleteCheck());
    }

    IEnumerator DeleteCheck()
    {
        yield return null;
        if (listing is not { IsRunning: true })
            OpenShopItem.SetActive(rowCount == 0);
    }

    void DestroyRows()
    {
        listing?.Stop();
        foreach (var pool in CreateInvenItems)
        {
            foreach (var row in pool)
            {
                row.Owner.SetActive(false);
                SceneObject.Destroy(row.Owner);
            }

            pool.Clear();
        }

        rowCount = 0;
        webitem = null;
    }
}
