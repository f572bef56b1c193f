using System.Collections;
using System.Globalization;
using static Ironveil.Client.Item_Inentory;

namespace Ironveil.Client;

// The tabs, and the list that shows their items. All tabs share one pool of rows, so methods that take the number of a
// pool always get TabRows.
public partial class InventoryUI
{
    const int RowsPerFrame = 10;

    /// <summary>The pool that contains the rows of all tabs.</summary>
    internal const int TabRows = 0;

    /// <summary>In the order of the buttons above the list.</summary>
    static readonly InventoryTab[] WeaponTabs =
    [
        InventoryTab.Weapons, InventoryTab.Rifles, InventoryTab.SniperRifles, InventoryTab.MachineGuns,
        InventoryTab.Secondaries,
        InventoryTab.Melee, InventoryTab.Thrown,
    ];

    static readonly InventoryTab[] GenderTabs = [InventoryTab.Characters, InventoryTab.Men, InventoryTab.Women];

    /// <summary>Worn items of these kinds come first in the list of all outfit items, in this order.</summary>
    static readonly equipType[] WornOrder =
    [
        equipType.Head, equipType.Chest, equipType.Arm, equipType.Leg, equipType.Foot, equipType.Accessory,
    ];

    /// <summary>
    /// For each pool of rows, the index of its list in <see cref="ScrollRects"/> and of its template in <see
    /// cref="ScrollItems"/>.
    /// </summary>
    static readonly Dictionary<int, intCouple> ScrollNum = new() { [TabRows] = new(0, 0) };

    public ScrollView[] ScrollRects = [];
    public GridLayout grid = null!;
    public CharacterPicture figure = null!;

    /// <summary>The templates of the rows.</summary>
    public SceneObject[] ScrollItems = [];

    /// <summary>Opens the shop. Shown instead of an empty list.</summary>
    public SceneObject OpenShopItem = null!;

    /// <summary>
    /// The pools of rows created since the page was opened: first the rows of the current tab in order, then the
    /// hidden ones.
    /// </summary>
    [NotStored] public List<List<Item_Inentory>> CreateInvenItems = [[]];

    /// <summary>Sorted by class and then by name.</summary>
    [NotStored] public List<KX_ITEM> WeaponList = [];

    /// <summary>The outfit items sorted by name.</summary>
    [NotStored] public List<KX_ITEM> EquitList = [];

    /// <summary>The last displayed <see cref="InventoryTab"/>.</summary>
    [NotStored] public int ViewScrollerNum = -1;

    /// <summary>The <see cref="ShopGoods"/> that the shop shows when it is opened from the current tab.</summary>
    [NotStored] public int openShopType = -1;

    Routine? listing;
    int rowCount;

    /// <summary>Called when the last row of the tab was added.</summary>
    EndMovieTodo? EndDo;

    /// <summary>Two related indexes for different arrays.</summary>
    public readonly record struct intCouple(int A, int B);

    /// <param name="num">The pool of the rows.</param>
    public delegate void EndMovieTodo(int num);

    /// <summary>The rows of the current tab.</summary>
    public IEnumerable<Item_Inentory> Rows => CreateInvenItems[TabRows].Take(rowCount);

    void SortItems()
    {
        var weapons = Sort_Item(ItemRules.IsWeapon, code => ItemLook.Cell(CSVManager.CSVList.Weapon, code, "NAME"));
        WeaponList =
        [
            .. weapons
                .Where(i => ItemLook.WeaponClass(i.itemcode) != weaponType.None)
                .OrderBy(i => ItemLook.WeaponClass(i.itemcode)),
        ];
        EquitList = [.. Sort_Item(ItemRules.IsCostume, Costumes.NameOf)];
    }

    /// <summary>The player's items of a kind, sorted by name. Items without a name are left out.</summary>
    public static IEnumerable<KX_ITEM> Sort_Item(Func<string, bool> isOfKind, Func<string, string?> nameOf) =>
        lobbyuserdata.kx_item.Values
        .Where(i => isOfKind(i.itemcode))
        .Select(i => (Item: i, Name: nameOf(i.itemcode)))
        .Where(i => !i.Name.IsEmpty())
        .OrderBy(i => i.Name, StringComparer.Ordinal)
        .Select(i => i.Item);

    public void TouchWeaponeTab(int a)
    {
        if (a >= 0 && a < WeaponTabs.Length)
            StartScrollerBarSet((int)WeaponTabs[a]);

        // The character may hold a weapon from the previous tab. Show the loadout again.
        ChoseType(ShowType, change: true);
    }

    public void TouchCustumeTab(int a) => StartScrollerBarSet((int)InventoryTab.Costumes + a);

    public void TouchGenderTab(int a) => StartScrollerBarSet((int)GenderTabs[a]);

    /// <summary>Shows a tab. Stops filling the previous one.</summary>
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

    /// <summary>Adds a few rows per frame, and shows them when all have been added.</summary>
    IEnumerator SetScroller(InventoryTab tab)
    {
        foreach (var row in Rows)
            row.Owner.SetActive(false);

        rowCount = 0;
        Screens.Wait();
        openShopType = (int)GoodsOf(tab);
        var added = 0;
        var equipped = 0;
        foreach (var entry in EntriesOf(tab).ToArray())
        {
            AddItem(TabRows, entry, ref equipped);
            added++;
            // The first frame also hides the old rows, so it adds one row less.
            var isFrameFull = added % RowsPerFrame == RowsPerFrame - 1;
            if (!isFrameFull)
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

    /// <summary>The slot for a class of weapons, starting at 1; 0 for none.</summary>
    public static int WeaponMenu(weaponType T) => T switch
    {
        weaponType.AssaultRifle or weaponType.SniperRifle or weaponType.MachineGun => 1,
        weaponType.SecondaryWeapon => 2,
        weaponType.MeleeWeapon => 3,
        weaponType.ThrowingWeapon => 4,
        _ => 0,
    };

    static bool ListsWeapons(InventoryTab tab) => tab == InventoryTab.Primaries || WeaponTabs.Contains(tab);

    /// <summary>The arguments of <see cref="Item_Inentory.GetmyInfo"/> for each row of a tab.</summary>
    IEnumerable<object[]> EntriesOf(InventoryTab tab)
    {
        object[] Entry(long number, IConvertible code, ItemType kind) =>
            [unchecked((int)number), code.ToString(CultureInfo.InvariantCulture), this, kind];

        if (ListsWeapons(tab))
        {
            return WeaponList
                .Where(i => IsInWeaponTab(i.itemcode, tab))
                .Select(i => Entry(i.iasn, i.itemcode, ItemType.Weapon));
        }

        return tab switch
        {
            >= InventoryTab.Costumes and <= InventoryTab.Mask => EquitList
                .Where(i => IsInCostumeTab(i.itemcode, tab))
                .Select(i => Entry(i.iasn, i.itemcode, ItemType.Equipitems)),
            InventoryTab.Characters or InventoryTab.Men or InventoryTab.Women => lobbyuserdata.kx_character
                .Where(c => tab == InventoryTab.Characters || GirlColumnOf(c) == tab - InventoryTab.Men)
                .Select(c => Entry(c.ig_usn, c.army, ItemType.Chatacter)),
            InventoryTab.Consumables =>
                lobbyuserdata.kx_webitem.Values.Select(i => Entry(i.item_timeleft, i.item_code, ItemType.WebItem)),
            _ => [],
        };
    }

    static bool IsInWeaponTab(string code, InventoryTab tab) => tab switch
    {
        InventoryTab.Weapons => true,
        InventoryTab.Primaries => Loadouts.SlotFor(code) == LoadoutRules.Primary,
        // The buttons are in the order of the classes.
        _ => ItemLook.WeaponClass(code) == (weaponType)Array.IndexOf(WeaponTabs, tab),
    };

    static bool IsInCostumeTab(string code, InventoryTab tab) =>
        tab == InventoryTab.Costumes || ItemLook.CostumeKind(code) == equipType.Head + (tab - InventoryTab.Head);

    /// <summary>0 for men, 1 for women.</summary>
    static int GirlColumnOf(KX_CHARACTER character) =>
        CSVManager.instance.GetIntItem(CSVManager.CSVList.Force, "DEFINEID", character.army, "GIRL");

    static ShopGoods GoodsOf(InventoryTab tab) => tab switch
    {
        InventoryTab.SniperRifles => ShopGoods.SniperRifles,
        InventoryTab.Secondaries => ShopGoods.Secondaries,
        InventoryTab.Melee => ShopGoods.Melee,
        InventoryTab.Thrown => ShopGoods.Thrown,
        InventoryTab.Characters or InventoryTab.Men or InventoryTab.Women => ShopGoods.Characters,
        InventoryTab.Costumes or InventoryTab.Suit or InventoryTab.Mask => ShopGoods.Head,
        >= InventoryTab.Head and <= InventoryTab.Accessory => ShopGoods.Head + (tab - InventoryTab.Head),
        InventoryTab.Consumables => ShopGoods.Consumables,
        _ => ShopGoods.Weapons,
    };

    /// <summary>Fills the next hidden row of a pool, or a new one.</summary>
    /// <param name="ECont">The number of equipped rows so far, which come first.</param>
    public void AddItem(int num, object[] args, ref int ECont)
    {
        var pool = CreateInvenItems[num];
        if (rowCount == pool.Count)
            pool.Add(SceneObject.Copy(ScrollItems[ScrollNum[num].B], grid.Transform).Get<Item_Inentory>()!);

        var row = pool[rowCount++];
        // Not drawn yet. ShowRowsInView calls this with true for the visible rows.
        row.VoidItem(false);
        row.Owner.SetActive(true);
        row.GetmyInfo(args);
        if (row.isEquip)
            MoveRow(num, row, ECont++);
    }

    void MoveRow(int num, Item_Inentory row, int index)
    {
        CreateInvenItems[num].Remove(row);
        CreateInvenItems[num].Insert(index, row);
        row.Transform.SiblingIndex = index;
    }

    /// <summary>Shows the button that repairs all weapons.</summary>
    /// <param name="i">The pool of the rows. 1 would hide the button, but there is only <see cref="TabRows"/>.</param>
    public void OpenRepair(int i) => RepairButton.SetActive(i != 1);

    /// <summary>
    /// Sorts equipped weapons by loadout. Grenades come last: their rows never show the letter of a loadout.
    /// </summary>
    public void sort_weaphoneItem(int num) =>
        SortEquipped(num, row => row.EquitShow.Active ? row.eqitNum : int.MaxValue);

    /// <summary>Sorts worn items by slot.</summary>
    public void sore_EquitItem(int num) => SortEquipped(num, row =>
    {
        var index = Array.IndexOf(WornOrder, ItemLook.CostumeKind(row.itemCode));
        return index >= 0 ? index : int.MaxValue;
    });

    void SortEquipped(int num, Func<Item_Inentory, int> rankOf)
    {
        var position = 0;
        foreach (var row in Rows.Where(r => r.isEquip).OrderBy(rankOf).ToArray())
            MoveRow(num, row, position++);
    }

    /// <summary>
    /// Called when the list was scrolled, and when rows were added or removed. While it scrolls, the character beside it
    /// holds still. At the top it has usually not been scrolled.
    /// </summary>
    public void ListMoved()
    {
        ShowRowsInView();
        if (ScrollRects[ScrollNum[TabRows].A].VerticalPosition < 1)
            figure.HoldStill();
    }

    /// <summary>Rows far outside the view are not drawn, so that a long list isn't slower than a short one.</summary>
    void ShowRowsInView()
    {
        if (listing is { IsRunning: true })
            return;

        var list = ScrollRects[ScrollNum[TabRows].A];
        var rowHeight = grid.Cell.Y + grid.Spacing.Y;
        var top = (1 - list.VerticalPosition) * Math.Max(0, list.Content.Height - list.Viewport.Height);
        var first = (int)(top / rowHeight) * grid.Columns;
        var end = (int)((top + list.Viewport.Height) / rowHeight + 1) * grid.Columns;
        for (var i = 0; i < rowCount; i++)
            CreateInvenItems[TabRows][i].VoidItem(i >= first && i < end);
    }

    /// <summary>Removes a weapon or outfit item that the player no longer has.</summary>
    public void removeWeaponeInvenItem(SceneObject? row, int isnl)
    {
        WeaponList.RemoveAll(i => i.iasn == isnl);
        removeEquitInvenItem(row, isnl);
        // A list that is just being filled would still add it.
        if (listing is { IsRunning: true })
            StartScrollerBarSet(ViewScrollerNum);
    }

    public void removeEquitInvenItem(SceneObject? row, int isnl)
    {
        EquitList.RemoveAll(i => i.iasn == isnl);
        // If the list was filled again since, the row is hidden or shows another item, and this one is in another row.
        if (!Rows.Any(r => r.Owner == row && r.iasn == isnl))
            row = Rows.FirstOrDefault(r => r.T is ItemType.Weapon or ItemType.Equipitems && r.iasn == isnl)?.Owner;

        if (row is not null)
            RemoveRow(row);
    }

    /// <summary>Removes a consumable from the list and from the player's data.</summary>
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
        // Move it to the end until it is destroyed.
        row.Transform.SetAsLastSibling();
        SceneObject.Destroy(row);
        ShowRowsInView();
        if (Owner.IsShown)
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
    }
}
