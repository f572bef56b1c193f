/*
 * Opens the notice popup with one very long line and two short ones, then checks that each row is
 * as high as its text and starts no higher than the end of the row above.
 */
namespace Ironveil.Tests;

/// <summary>The popup with all notices of the server.</summary>
public class NoticeListTests : EngineFixture
{
    [Fact]
    public void Notices_are_stacked_by_the_height_of_their_text()
    {
        TLanguageManager.Instance.Init();
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        string[] lines = [string.Join(' ', Enumerable.Repeat("A long notice.", 40)), "Indented", "Short"];
        bool[] isIndented = [false, true, false];
        var popup = UIManager.instance.Open<Popup_Notice>(lines, isIndented)!;
        Host.Run(0.1);

        var rows = popup.arrayscroll.Arraylist;
        Assert.True(rows[0].Height > 2 * rows[2].Height);
        Assert.All(rows, row => Assert.Equal(row.Owner.Get<Item_Notices>()!.R!.Height, row.Height, 0.01));
        for (var i = 1; i < rows.Count; i++)
        {
            // Y grows upwards, so MinY leads to the lower edge of a row and MaxY to its upper
            // edge.
            var bottomOfPrevious = rows[i - 1].LocalPosition.Y + rows[i - 1].MinY;
            var top = rows[i].LocalPosition.Y + rows[i].MaxY;
            Assert.True(top <= bottomOfPrevious);
        }
    }
}
