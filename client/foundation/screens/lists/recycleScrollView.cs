using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A long list that only has the visible rows of cells and two more. A row that leaves the view at one end is reused
/// at the other end. A slot is a position in the list; the display order says which entry each slot shows.
/// </summary>
public class recycleScrollView : Component
{
    /// <summary>One row of cells.</summary>
    public sealed class RecycleItemsSet
    {
        /// <summary>From left to right.</summary>
        public readonly List<SceneObject> ItemSet = [];

        /// <summary>The row's position in the whole list.</summary>
        public int PresentPosition;

        /// <summary>Not the row's size, but its distance upwards from the middle of the content.</summary>
        internal float Height => ItemSet[0].Transform.LocalPosition.Y;
    }

    public ScrollView UseScrollerView = null!;

    /// <summary>The size of a cell.</summary>
    public Vector2 SellSize = new(100);

    /// <summary>The gaps between cells.</summary>
    public Vector2 Spzcing;

    /// <summary>The position of the first cell, from the middle of the content's top edge.</summary>
    public Vector2 StartPosition;

    /// <summary>Cells per row.</summary>
    public int FixedColumnCount = 1;

    /// <summary>The template of a cell.</summary>
    public SceneObject Item = null!;

    /// <summary>The number of cells.</summary>
    [NotStored, Unused] public int itemCount;

    /// <summary>The number of entries.</summary>
    [NotStored] public int InfoMax;

    // The top and the bottom of the visible area when the list is scrolled to its start.
    [NotStored] public float PostStart;
    [NotStored] public float PostEnd;
    // The top and the bottom of the visible area now.
    [NotStored] public float usePostStart;
    [NotStored] public float usePostEnd;

    /// <summary>Height of the view.</summary>
    [NotStored] public float showSize;

    /// <summary>The maximum scroll distance.</summary>
    [NotStored] public float maxSize;

    /// <summary>Half the distance between two rows.</summary>
    [NotStored] public float SellRange;
    [NotStored] public List<RecycleItemsSet> ItemBunch = [];

    /// <summary>The topmost row.</summary>
    [NotStored] public RecycleItemsSet? TopBounch;

    /// <summary>The lowest row.</summary>
    [NotStored] public RecycleItemsSet? GroundSet;

    /// <summary>The entry shown by each slot.</summary>
    [NotStored] public List<int> ItemArrayNumList = [];
    [NotStored] public float verticalNormalizedPositionPresent;

    /// <summary>The number of entries that were moved to the front.</summary>
    [NotStored] public int sibling;

    /// <summary>
    /// Where rows still have to move: 1 towards the end of the list, -1 towards its start, 0 if none has to.
    /// </summary>
    int direction;

    Vector2 Pitch => SellSize + Spzcing;

    float ContentHeight => UseScrollerView.Content.Height;

    /// <summary>Builds the list once. The content must already have its full height.</summary>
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

    /// <summary>
    /// Swaps the entries of two slots and updates their cells. If slot b has no cell now, none is updated.
    /// </summary>
    [Unused]
    public virtual void ChangeEachAther(int a, int b)
    {
        if (!IsSlot(a) || !IsSlot(b))
            return;

        changeNum(a, b);
        // The cells still show the old entries: the cell of slot b has the entry that is now in slot a.
        if (FindCell(ItemArrayNumList[a]) is not { } cellOfB)
            return;

        var cellOfA = FindCell(ItemArrayNumList[b]);
        GetItemInfo(cellOfB, b);
        if (cellOfA is not null)
            GetItemInfo(cellOfA, a);
    }

    /// <summary>Called after every movement of the content.</summary>
    public virtual void UpdateTodoSomething()
    {
    }

    /// <summary>
    /// Called when the content has moved. Moves at most one row to the other end. After a long movement,
    /// <see cref="AfterFrame"/> moves the others.
    /// </summary>
    public void UpdateToDo()
    {
        var position = UseScrollerView.VerticalPosition;
        var scrolled = (1 - position) * maxSize;
        usePostStart = PostStart - scrolled;
        usePostEnd = PostEnd - scrolled;
        // The position falls from 1 at the start of the list to 0 at its end.
        direction = verticalNormalizedPositionPresent.CompareTo(position);
        Recycle();
        verticalNormalizedPositionPresent = position;
        UpdateTodoSomething();
    }

    protected override void AfterFrame()
    {
        while (direction != 0)
            Recycle();
    }

    /// <summary>Moves a row that has left the view to the other end.</summary>
    void Recycle()
    {
        if (direction > 0 && TopBounch?.Height > usePostStart + SellRange)
        {
            var row = TopBounch;
            row.PresentPosition = GroundSet!.PresentPosition + 1;
            Fill(row);
            GroundSet = row;
            TopBounch = ItemBunch.MaxBy(r => r.Height);
        }
        else if (direction < 0 && GroundSet?.Height < usePostEnd - SellRange && TopBounch!.PresentPosition > 0)
        {
            var row = GroundSet;
            row.PresentPosition = TopBounch.PresentPosition - 1;
            Fill(row);
            TopBounch = row;
            GroundSet = ItemBunch.MinBy(r => r.Height);
        }
        else
        {
            direction = 0;
        }
    }

    /// <summary>Positions and fills the cells of a row. Cells after the last entry are hidden.</summary>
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
    /// Moves the entry of a slot to the front, after those that were moved there earlier. The others keep their
    /// order.
    /// </summary>
    public void MoveFirstNum(int Mynum)
    {
        // The first slot is already at the front. Because sibling doesn't count it, the next entry gets before it.
        if (Mynum <= 0 || !IsSlot(Mynum))
            return;

        var entry = ItemArrayNumList[Mynum];
        ItemArrayNumList.RemoveAt(Mynum);
        ItemArrayNumList.Insert(sibling, entry);
        sibling++;
    }

    /// <summary>Swaps the entries of two slots without updating their cells.</summary>
    public void changeNum(int a, int b) =>
        (ItemArrayNumList[a], ItemArrayNumList[b]) = (ItemArrayNumList[b], ItemArrayNumList[a]);

    /// <summary>Fills all cells again after the order was changed.</summary>
    public void ResetShowItem()
    {
        foreach (var row in ItemBunch)
            Fill(row);
    }

    [Unused]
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
