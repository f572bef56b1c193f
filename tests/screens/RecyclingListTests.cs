using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A cell of the test's list.</summary>
public class ListCell : ScrollerItem
{
    public int Filled;

    public override void GetmyInfo(object[] args) => Filled++;
}

public class TestList : recycleScrollView
{
    public override void GetItemInfo(SceneObject Item, int infoNum)
    {
        base.GetItemInfo(Item, infoNum);
        Item.Get<ListCell>()!.GetmyInfo([]);
    }
}

/// <summary>A long list that only has cells for the visible entries and moves them while it scrolls.</summary>
public class RecyclingListTests : ScreenFixture
{
    /// <summary>
    /// Two columns of 100 × 50 with gaps of 10, in a view of 240. Four rows are visible, and there are cells for six.
    /// </summary>
    TestList Make(int entries)
    {
        var height = (entries + 1) / 2 * 60;
        var list = Open<TestList>($"""
            <Screen>
              <Panel size="240 240" class="TestList" name="list" SellSize="100 50" Spzcing="10 10"
                FixedColumnCount="2" StartPosition="-55 -25" Item="#cell" UseScrollerView="#scroll"/>
              <ScrollView name="scroll" size="240 240" change="list.UpdateToDo">
                <Panel name="content" size="240 {height}"/>
              </ScrollView>
              <Panel name="cell" size="1 1" active="false" class="recycleCcrollItem ListCell"/>
            </Screen>
            """);
        list.FirstSet(entries);
        return list;
    }

    /// <summary>The entries that are visible, starting at the top left.</summary>
    static int[] VisibleEntries(TestList list)
    {
        var view = list.UseScrollerView.Viewport;
        Vector2 PositionInView(Transform cell) => view.FromScreen(((UiRect)cell).ToScreen(Vector2.Zero));

        var visibleCells = list.UseScrollerView.Content.Children
            .Where(cell => cell.Owner.Active)
            .Where(cell => PositionInView(cell).Y > view.MinY && PositionInView(cell).Y < view.MaxY)
            .OrderByDescending(cell => MathF.Round(PositionInView(cell).Y))
            .ThenBy(cell => PositionInView(cell).X);
        return [.. visibleCells.Select(cell => cell.Owner.Get<recycleCcrollItem>()!.MyInfoNum)];
    }

    /// <param name="position">1 is the top of the list and 0 its end.</param>
    void ScrollTo(TestList list, float position)
    {
        list.UseScrollerView.VerticalPosition = position;
        Host.Step();
        Host.Step();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(12)]
    public void With_few_entries_the_other_cells_are_hidden(int entries)
    {
        var list = Make(entries);
        Assert.Equal(12, list.itemCount);
        Assert.Equal(Enumerable.Range(0, Math.Min(entries, 8)), VisibleEntries(list));
        Assert.Equal(entries, list.UseScrollerView.Content.Children.Count(c => c.Owner.Active));
    }

    [Fact]
    public void A_jump_to_the_end_and_back_shows_the_right_entries_without_new_cells()
    {
        var list = Make(301);
        Assert.Equal(Enumerable.Range(0, 8), VisibleEntries(list));
        ScrollTo(list, 0);
        Assert.Equal(Enumerable.Range(294, 7), VisibleEntries(list));
        ScrollTo(list, 0.5f);
        var middle = VisibleEntries(list);
        Assert.Equal(Enumerable.Range(middle[0], middle.Length), middle);
        Assert.InRange(middle[0], 140, 150);
        ScrollTo(list, 1);
        Assert.Equal(Enumerable.Range(0, 8), VisibleEntries(list));
        Assert.Equal(12, list.UseScrollerView.Content.ChildCount);
    }

    [Fact]
    public void Each_call_moves_one_row()
    {
        var list = Make(300);
        // Setting the position doesn't call UpdateToDo before the next frame. The other rows are moved by AfterFrame.
        list.UseScrollerView.VerticalPosition = 0.5f;
        var before = list.GroundSet!.PresentPosition;
        list.UpdateToDo();
        Assert.Equal(before + 1, list.GroundSet.PresentPosition);
    }

    [Fact]
    public void Entries_that_are_moved_to_the_front_keep_their_order_every_time()
    {
        var list = Make(40);
        foreach (var owned in new[] { 5, 9, 30 })
            list.MoveFirstNum(owned);

        list.ResetShowItem();
        Assert.Equal([5, 9, 30, 0, 1, 2, 3, 4], VisibleEntries(list));

        // The argument is a position, where entry 6 is by now.
        list.MoveFirstNum(8);
        list.ResetShowItem();
        Assert.Equal([5, 9, 30, 6, 0, 1, 2, 3], VisibleEntries(list));
    }

    [Fact]
    public void Replaced_entries_are_refreshed_where_they_are_visible()
    {
        var list = Make(40);
        list.ChangeEachAther(0, 3);
        Assert.Equal([3, 1, 2, 0, 4, 5, 6, 7], VisibleEntries(list));
        list.ChangeEachAther(1, 39);
        Assert.Equal(39, list.ItemArrayNumList[1]);
        // The last entry is 39, so this changes nothing.
        list.ChangeEachAther(1, 40);
        Assert.Equal(39, list.ItemArrayNumList[1]);
    }
}
