using System.Collections;

namespace Ironveil.Client;

/// <summary>One of the shop's tabs.</summary>
public abstract class ShopTab : Component
{
    /// <summary>All that it shows. The tab itself stays active, so that its table loads while another one is chosen.</summary>
    public SceneObject page = null!;

    /// <summary>Holds the cards of the goods.</summary>
    public Transform itemViewTr = null!;

    Routine? loading;

    protected static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    protected static UIManager Screens => UIManager.instance;

    protected LobbyShopUI Shop => Owner.GetAbove<LobbyShopUI>()!;

    /// <summary>Each time the tab is chosen.</summary>
    public abstract void Init(LobbyShopUI ui);

    /// <summary>Starts a loader in place of one that still runs.</summary>
    protected void Load(IEnumerator loader)
    {
        loading?.Stop();
        loading = StartRoutine(loader);
    }

    /// <summary>Reads a long table a row a frame, or all at once where the player is led straight to its goods.</summary>
    protected static IEnumerator ReadByFrames<T>(CSVManager.CSVList table, List<T> entries, Func<CSVRow, T?> read) where T : ShopItem
    {
        entries.Clear();
        foreach (var row in ShopTable.ShownRows(table))
        {
            ShopTable.Add(entries, read(row));
            if (!Tutorial.IsTutorial() && Screens.GetUI<LobbyTopUI>(false) is not { gotoInvenShop: true })
                yield return null;
        }
    }

    /// <summary>Underlines one of the filters.</summary>
    protected static void Highlight(ShopFilter[] filters, int chosen)
    {
        for (var i = 0; i < filters.Length; i++)
            filters[i].Show(i == chosen);
    }
}
