using System.Collections;

namespace Ironveil.Client;

/// <summary>A tab of the shop.</summary>
public abstract class ShopTab : Component
{
    /// <summary>
    /// Everything that the tab shows. The tab itself stays active, so that its table continues to load while another
    /// tab is open.
    /// </summary>
    public SceneObject page = null!;

    /// <summary>Contains the cards of the goods.</summary>
    public Transform itemViewTr = null!;

    Routine? loading;

    protected static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    protected static UIManager Screens => UIManager.instance;

    protected LobbyShopUI Shop => Owner.GetAbove<LobbyShopUI>()!;

    /// <summary>Called each time the tab is selected.</summary>
    public abstract void Init(LobbyShopUI ui);

    /// <summary>Starts to load, and stops a loader that is still running.</summary>
    protected void Load(IEnumerator loader)
    {
        loading?.Stop();
        loading = StartRoutine(loader);
    }

    /// <summary>
    /// Reads a long table one row per frame. During the tutorial, or if another screen has opened a certain tab, it
    /// reads all rows at once.
    /// </summary>
    protected static IEnumerator ReadByFrames<T>(CSVManager.CSVList table, List<T> entries,
        Func<CSVRow, T?> read) where T : ShopItem
    {
        entries.Clear();
        foreach (var row in ShopTable.ShownRows(table))
        {
            ShopTable.Add(entries, read(row));
            if (!Tutorial.IsTutorial() && Screens.GetUI<LobbyTopUI>(false) is not { gotoInvenShop: true })
                yield return null;
        }
    }

    /// <summary>Underlines the selected filter.</summary>
    protected static void Highlight(ShopFilter[] filters, int selected)
    {
        for (var i = 0; i < filters.Length; i++)
            filters[i].Show(i == selected);
    }
}
