using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A screen that records clicks.</summary>
public sealed class ProbeScreen : Component
{
    public readonly List<string> Calls = [];
    [Optional] public Button? Accept;
    [Optional] public Text? Title;

    void OnClick_OK() => Calls.Add("ok");

    void OnClick_Item(int number) => Calls.Add("item " + number);
}

/// <summary>A whole screen: the fields and methods that its template names, and clicks.</summary>
public class ScreenTests : ScreenFixture
{
    [Fact]
    public void A_click_calls_the_method_named_in_the_template()
    {
        var screen = Open<ProbeScreen>("""
            <Screen class="ProbeScreen">
              <Panel at="560 360" size="800 360">
                <Text text="Leave?" style="title" at="40 12" field="Title"/>
                <Button text="OK" at="408 240" size="352 80" field="Accept" call="OnClick_OK"/>
                <Button text="Third" at="40 240" size="352 80" name="third" call="OnClick_Item(3)"/>
              </Panel>
            </Screen>
            """);
        Assert.Empty(Faults);
        Assert.Equal("Leave?", screen.Title!.Value);

        // The places of the panel and the button, and half of the button's size. The screen measures from the bottom.
        const int screenHeight = 1080;
        Assert.Equal(new Vector2(560 + 408 + 352 / 2, screenHeight - (360 + 240 + 80 / 2)), Middle(screen.Accept!));

        var cornerOfThird = new Vector2(560 + 40 + 10, screenHeight - (360 + 240 + 10));
        var outside = new Vector2(10, 10);
        Click(screen.Accept!);
        Click(cornerOfThird);
        Click(outside);
        Assert.Equal(["ok", "item 3"], screen.Calls);
    }
}
