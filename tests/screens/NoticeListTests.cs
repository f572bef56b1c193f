namespace Ironveil.Tests;

public class NoticeListTests : EngineFixture
{
    [Fact]
    public void Notices_are_stacked_by_the_height_of_their_text()
    {
        TLanguageManager.Instance.Init();
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        string[] lines = [string.Join(' ', Enumerable.Repeat("A long notice.", 40)), "Set in", "Short"];
        var popup = UIManager.instance.Open<Popup_Notice>(lines, new[] { false, true, false })!;
        Host.Run(0.1);

        var rows = popup.arrayscroll.Arraylist;
        Assert.True(rows[0].Height > 2 * rows[2].Height);
        Assert.All(rows, row => Assert.Equal(row.Owner.Get<Item_Notices>()!.R!.Height, row.Height, 0.01));
        Assert.All(rows.Zip(rows.Skip(1)), pair => Assert.True(pair.Second.LocalPosition.Y
            + pair.Second.MaxY <= pair.First.LocalPosition.Y + pair.First.MinY));
    }
}
