using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A long list that has only as many rows of cells as can be seen, and two more: a row that leaves the view at one end
/// comes back at the other with the data of its new place. Slots are places in the list, entries are data; the display
/// order says which entry a slot shows.
/// </summary>
public class recycleScrollView : Component
{
    /// <summary>One row of cells.</summary>
    public sealed class RecycleItemsSet
    {
        /// <summary>From left to right.</summary>
        public readonly List<SceneObject> ItemSet = [];

        /// <summary>The row's place in the whole list.</summary>
        public int PresentPosition;

        internal float Height => ItemSet[0].Transform.LocalPosition.Y;
    }

    public ScrollView UseScrollerView = null!;

    /// <summary>Size of a cell.</summary>
    public Vector2 SellSize = new(100);

    /// <summary>Gaps between cells.</summary>
    public Vector2 Spzcing;

    /// <summary>Place of the first cell, from the middle of the content's top edge.</summary>
    public Vector2 StartPosition;

    /// <summary>Cells a row.</summary>
    public int FixedColumnCount = 1;

    /// <summary>Template of a cell.</summary>
    public SceneObject Item = null!;

    /// <summary>Number of cells.</summary>
    [NotStored] public int itemCount;

    /// <summary>Number of entries.</summary>
    [NotStored] public int InfoMax;

    // Top and bottom of the view in the content: at the top of the list, and now.
    [NotStored] public float PostStart;
    [NotStored] public float PostEnd;
    [NotStored] public float usePostStart;
    [NotStored] public float usePostEnd;

    /// <summary>Height of the view.</summary>
    [NotStored] public float showSize;

    /// <summary>How far the content can move.</summary>
    [NotStored] public float maxSize;

    /// <summary>Half the distance between rows.</summary>
    [NotStored] public float SellRange;
    [NotStored] public List<RecycleItemsSet> ItemBunch = [];

    /// <summary>The highest row.</summary>
    [NotStored] public RecycleItemsSet? TopBounch;

    /// <summary>The lowest row.</summary>
    [NotStored] public RecycleItemsSet? GroundSet;

    /// <summary>The entry that each slot shows.</summary>
    [NotStored] public List<int> ItemArrayNumList = [];
    [NotStored] public float verticalNormalizedPositionPresent;

    /// <summary>How many entries were moved to the front.</summary>
    [NotStored] public int sibling;

    /// <summary>Rows still have to move: 1 to the end, -1 to the start of the list.</summary>
    int behind;

    Vector2 Pitch => SellSize + Spzcing;

    float ContentHeight => UseScrollerView.Content.Height;

    /// <summary>Builds the list, once. The content must have its full height.</summary>
    public virtual void FirstSet(int infoMax)
    {
        SetItemMax(infoMax);
        verticalNormalizedPositionPresent = UseScrollerView.VerticalPosition;
        showSize = ((UiRect)Transform).Height;
        maxSize = ContentHeight - showSize;
        PostStart = usePostStart = ContentHeight / 2;
        PostEnd = usePostEnd = PostStart - showSize;
        SellRange = Pitch.Y / 2;

        var rows = (int)(showSize / Pitch.Y) + 2;
        itemCount = FixedColumnCount * rows;
        for (var i = 0; i < rows; i++)
            ItemBunch.Add(new RecycleItemsSet { PresentPosition = i });

        if (Item == null)
            return;

        foreach (var row in ItemBunch)
        {
            for (var column = 0; column < FixedColumnCount; column++)
            {
                var cell = SceneObject.Copy(Item, UseScrollerView.Content);
                cell.Transform.LocalScale = Vector3.One;
                ((UiRect)cell.Transform).Size = SellSize;
                row.ItemSet.Add(cell);
            }

            Fill(row);
        }

        TopBounch = ItemBunch[0];
        GroundSet = ItemBunch[^1];
    }

    /// <summary>Fills a cell for a slot.</summary>
    public virtual void GetItemInfo(SceneObject Item, int infoNum)
    {
        if (Item.Get<recycleCcrollItem>() is not { } mark)
            return;

        mark.Slot = infoNum;
        mark.MyInfoNum = ItemArrayNumList[infoNum];
    }

    public virtual void SetItemMax(int max)
    {
        InfoMax = max;
        ItemArrayNumList.AddRange(Enumerable.Range(0, max));
    }

    /// <summary>Exchanges the entries of two slots, and refills their cells where they are on the screen.</summary>
    public virtual void ChangeEachAther(int a, int b)
    {
        if (!IsSlot(a) || !IsSlot(b))
            return;

        changeNum(a, b);
        if (FindCell(ItemArrayNumList[a]) is not { } cellOfB)
            return;

        var cellOfA = FindCell(ItemArrayNumList[b]);
        GetItemInfo(cellOfB, b);
        if (cellOfA is not null)
            GetItemInfo(cellOfA, a);
    }

    /// <summary>Called after every move of the content.</summary>
    public virtual void UpdateTodoSomething()
    {
    }

    /// <summary>The content moved: takes at most one row to the other end. The rest follows in the same frame.</summary>
    public void UpdateToDo()
    {
        var position = UseScrollerView.VerticalPosition;
        var scrolled = (1 - position) * maxSize;
        usePostStart = PostStart - scrolled;
        usePostEnd = PostEnd - scrolled;
        behind = verticalNormalizedPositionPresent.CompareTo(position);
        Recycle();
        verticalNormalizedPositionPresent = position;
        UpdateTodoSomething();
    }

    protected override void AfterFrame()
    {
        while (behind != 0)
            Recycle();
    }

    /// <summary>Takes one row that the content's last move has left out of view to the other end.</summary>
    void Recycle()
    {
        if (behind > 0 && TopBounch?.Height > usePostStart + SellRange)
        {
            var row = TopBounch;
            row.PresentPosition = GroundSet!.PresentPosition + 1;
            Fill(row);
            GroundSet = row;
            TopBounch = ItemBunch.MaxBy(r => r.Height);
        }
        else if (behind < 0 && GroundSet?.Height < usePostEnd - SellRange && TopBounch!.PresentPosition > 0)
        {
            var row = GroundSet;
            row.PresentPosition = TopBounch.PresentPosition - 1;
            Fill(row);
            TopBounch = row;
            GroundSet = ItemBunch.MinBy(r => r.Height);
        }
        else
        {
            behind = 0;
        }
    }

    /// <summary>Puts the cells of a row in their place and fills them; those behind the last entry are hidden.</summary>
    void Fill(RecycleItemsSet row)
    {
        for (var column = 0; column < row.ItemSet.Count; column++)
        {
            var cell = row.ItemSet[column];
            var slot = row.PresentPosition * FixedColumnCount + column;
            cell.Transform.LocalPosition = new Vector3(
                StartPosition.X + column * Pitch.X,
                StartPosition.Y - row.PresentPosition * Pitch.Y + ContentHeight / 2,
                0);
            cell.SetActive(slot < InfoMax);
            if (slot < InfoMax)
                GetItemInfo(cell, slot);
        }
    }

    /// <summary>
    /// Moves the entry of a slot behind those that were moved to the front before; the others keep their order.
    /// </summary>
    public void MoveFirstNum(int Mynum)
    {
        if (Mynum <= 0 || !IsSlot(Mynum))
            return;

        var entry = ItemArrayNumList[Mynum];
        ItemArrayNumList.RemoveAt(Mynum);
        ItemArrayNumList.Insert(sibling, entry);
        sibling++;
    }

    /// <summary>Exchanges the entries of two slots, without refilling anything.</summary>
    public void changeNum(int a, int b) =>
        (ItemArrayNumList[a], ItemArrayNumList[b]) = (ItemArrayNumList[b], ItemArrayNumList[a]);

    /// <summary>Fills all cells again, after the order changed.</summary>
    public void ResetShowItem()
    {
        foreach (var row in ItemBunch)
            Fill(row);
    }

    public object[] returnObjectArray(params object[] material) => [.. material];

    bool IsSlot(int number) => number >= 0 && number < ItemArrayNumList.Count;

    SceneObject? FindCell(int entry)
    {
        foreach (var row in ItemBunch)
        {
            foreach (var cell in row.ItemSet)
            {
                if (cell.Active && cell.Get<recycleCcrollItem>()?.MyInfoNum == entry)
                    return cell;
            }
        }

        return null;
    }
}
