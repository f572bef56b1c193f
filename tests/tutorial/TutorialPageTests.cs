namespace Ironveil.Tests;

/// <summary>The pages of the tutorial match.</summary>
public class TutorialPageTests : GameScreensFixture
{
    SceneObject Lesson(int page)
    {
        CSVManager.instance.ReadAllCsv();
        var pages = Screens.GetUI<Tutorial_Manager>(true)!;
        pages.Owner.SetActive(true);
        pages.TutorialArray[page].SetActive(true);
        return pages.TutorialArray[page];
    }

    [Theory]
    [InlineData(PlatformKind.Desktop)]
    [InlineData(PlatformKind.Phone)]
    public void Each_page_teaches_either_keys_or_touch(PlatformKind platform)
    {
        App.Platform = platform;
        var hasKeys = platform == PlatformKind.Desktop;
        Assert.All(Enumerable.Range(6, 5).Select(Lesson), page =>
            Assert.Equal((hasKeys, !hasKeys), (page.GetBelow<KeyCap>() != null, page.GetBelow<TouchHint>() != null)));
    }

    [Theory]
    [InlineData(20)]
    [InlineData(240)]
    public void Pictures_slide_equally_fast_at_any_frame_rate(int frames)
    {
        var mouse = Lesson(6).GetBelow<Tuto_PosMove>()!;
        var enemy = Lesson(7).GetBelow<Tuto_IngameInfo3>()!;
        var gauge = Lesson(8).GetBelow<Slider>()!;
        for (var i = 0; i < frames; i++)
            Host.Step(1f / frames);

        Assert.InRange(mouse.Transform.LocalPosition.X, 15, 30);
        Assert.InRange(enemy.img_enemy.LocalPosition.X, -85, -60);
        Assert.InRange(gauge.Value / gauge.Max, 0.45, 0.55);
    }
}
