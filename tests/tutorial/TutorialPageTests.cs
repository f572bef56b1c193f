namespace Ironveil.Tests;

/// <summary>The pages of the tutorial match.</summary>
public class TutorialPageTests : GameScreensFixture
{
    SceneObject OpenPage(int page)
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
        // The pages 6 to 10 are about the controls.
        Assert.All(Enumerable.Range(6, 5).Select(OpenPage), page =>
            Assert.Equal((hasKeys, !hasKeys), (page.GetBelow<KeyCap>() != null, page.GetBelow<TouchHint>() != null)));
    }

    [Fact]
    public void Keys_have_the_letters_of_a_French_keyboard()
    {
        var keyboard = new ScriptedInput();
        (keyboard.Layout[Key.W], keyboard.Layout[Key.A], keyboard.Layout[Key.Z]) = ('Z', 'Q', 'W');
        var keys = OpenPage(6).GetAllBelow<KeyLabel>().Select(label => label.Get<Text>()!.Value);
        Assert.Equal("Enter Z Q S D Z Q S D Space", string.Join(' ', keys));
    }

    [Theory]
    [InlineData(20)]
    [InlineData(240)]
    public void Pictures_slide_equally_fast_at_any_frame_rate(int framesPerSecond)
    {
        var mouse = OpenPage(6).GetBelow<Tuto_PosMove>()!;
        var enemy = OpenPage(7).GetBelow<Tuto_IngameInfo3>()!;
        var gauge = OpenPage(8).GetBelow<Slider>()!;
        for (var frame = 0; frame < framesPerSecond; frame++)
            Host.Step(1f / framesPerSecond);

        // Where they are after one second. By Tutorial_Manager.xml, the mouse starts at -70 and passes 0 after 0.75
        // seconds, the enemy starts at -220 and reaches 0 after 1.5 seconds, and the gauge is full after 2 seconds.
        Assert.InRange(mouse.Transform.LocalPosition.X, 15, 30);
        Assert.InRange(enemy.img_enemy.LocalPosition.X, -85, -60);
        Assert.InRange(gauge.Value / gauge.Max, 0.45, 0.55);
    }
}
