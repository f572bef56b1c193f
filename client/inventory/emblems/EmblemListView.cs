namespace Ironveil.Client;

/// <summary>The list of all emblems, or of all titles.</summary>
public abstract class EmblemListView : recycleScrollView
{
    /// <summary>Names one row.</summary>
    public EmblemTip tip = null!;

    [NotStored] public EmbleUI eu = null!;
    [NotStored] public bool endFirstSet;

    /// <summary>In the order of the table.</summary>
    [NotStored] public int[] Ids = [];

    public abstract EmblemType Type { get; }

    /// <summary>Makes the rows, the first time.</summary>
    public void SetUp(EmbleUI screen)
    {
        if (endFirstSet)
            return;

        (eu, endFirstSet) = (screen, true);
        Ids = [.. CSVManager.instance.GetCSV(Type.Table()).OrEmptyIfNull().Where(row => !row.IsBlank).Select(row => row.GetInt("ID"))];
        var height = (Ids.Length + FixedColumnCount - 1) / FixedColumnCount * (SellSize.Y + Spzcing.Y) - Spzcing.Y;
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

    protected void HasCheck()
    {
        for (var slot = sibling; slot < ItemArrayNumList.Count; slot++)
        {
            if (Type.IsOwned(Ids[ItemArrayNumList[slot]]))
                MoveFirstNum(slot);
        }

        ResetShowItem();
    }

    /// <summary>Names the row of an id, or none when it is out of view.</summary>
    public void TurnOnNameBox(int id)
    {
        tip.Owner.SetActive(false);
        var row = ItemBunch.SelectMany(line => line.ItemSet).FirstOrDefault(cell => cell.Active && cell.Get<Item_Emblem>()!.itemCode == id);
        if (row?.Transform is not UiRect place)
            return;

        var view = UseScrollerView.Viewport;
        if (view.FromScreen(place.ToScreen(default)).Y is var height && height > view.MinY && height < view.MaxY)
            tip.ShowMiniItems(Type, id, place);
    }

    /// <summary>The boxes move with their row.</summary>
    public override void UpdateTodoSomething()
    {
        if (tip.Owner.Active)
            TurnOnNameBox(tip.id);
    }
}

public sealed class Emblem_RecycleScrollView : EmblemListView
{
    public override EmblemType Type => EmblemType.Emblem;

    /// <summary>Puts the emblems that the player owns first.</summary>
    public void HasCheckEmblem() => HasCheck();
}

public sealed class Title_RecycleScrollView : EmblemListView
{
    public override EmblemType Type => EmblemType.Title;

    /// <summary>Puts the titles that the player owns first.</summary>
    public void HasCheckTitle() => HasCheck();
}
