namespace Ironveil.Client;

/// <summary>The list of all emblems or all titles.</summary>
public abstract class EmblemListView : recycleScrollView
{
    /// <summary>Shows the name of a row.</summary>
    public EmblemTip tip = null!;

    [NotStored] public EmbleUI eu = null!;

    /// <summary>Whether the rows have been created.</summary>
    [NotStored] public bool endFirstSet;

    /// <summary>In the order of the table.</summary>
    [NotStored] public int[] Ids = [];

    public abstract EmblemType Type { get; }

    /// <summary>Creates the rows on first use.</summary>
    public void SetUp(EmbleUI screen)
    {
        if (endFirstSet)
            return;

        eu = screen;
        endFirstSet = true;
        Ids = [.. CSVManager.instance
            .GetCSV(Type.Table())
            .OrEmptyIfNull()
            .Where(row => !row.IsBlank)
            .Select(row => row.GetInt("ID"))];
        var lineCount = (Ids.Length + FixedColumnCount - 1) / FixedColumnCount;
        var height = lineCount * (SellSize.Y + Spzcing.Y) - Spzcing.Y;
        var content = UseScrollerView.Content;
        content.Grow(content.Size with { Y = Math.Max(height, UseScrollerView.Viewport.Height) });
        FirstSet(Ids.Length);
    }

    public override void GetItemInfo(SceneObject Item, int infoNum)
    {
        base.GetItemInfo(Item, infoNum);
        var row = Item.Get<Item_Emblem>()!;
        row.isEmblem = Type == EmblemType.Emblem;
        row.GetmyInfo([infoNum, Ids[ItemArrayNumList[infoNum]], eu]);
    }

    /// <summary>
    /// Moves the entries that the player owns to the front. Called again when the player gets a new one, which is then
    /// put behind the <see cref="recycleScrollView.sibling"/> entries that were moved before.
    /// </summary>
    protected void HasCheck()
    {
        for (var slot = sibling; slot < ItemArrayNumList.Count; slot++)
        {
            if (Type.IsOwned(Ids[ItemArrayNumList[slot]]))
                MoveFirstNum(slot);
        }

        ResetShowItem();
    }

    /// <summary>Shows the name for an id, or nothing if its row isn't visible.</summary>
    public void TurnOnNameBox(int id)
    {
        tip.Owner.SetActive(false);
        var row = ItemBunch.SelectMany(line => line.ItemSet)
            .FirstOrDefault(cell => cell.Active && cell.Get<Item_Emblem>()!.itemCode == id);
        if (row?.Transform is not UiRect rect)
            return;

        var view = UseScrollerView.Viewport;
        var height = view.FromScreen(rect.ToScreen(default)).Y;
        if (height > view.MinY && height < view.MaxY)
            tip.ShowMiniItems(Type, id, rect);
    }

    /// <summary>Moves the box with the name together with its row.</summary>
    public override void UpdateTodoSomething()
    {
        if (tip.Owner.Active)
            TurnOnNameBox(tip.id);
    }
}

public sealed class Emblem_RecycleScrollView : EmblemListView
{
    public override EmblemType Type => EmblemType.Emblem;

    /// <summary>Puts the player's own emblems first.</summary>
    public void HasCheckEmblem() => HasCheck();
}

public sealed class Title_RecycleScrollView : EmblemListView
{
    public override EmblemType Type => EmblemType.Title;

    /// <summary>Puts the player's own titles first.</summary>
    public void HasCheckTitle() => HasCheck();
}
