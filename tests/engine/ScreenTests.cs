using System.Numerics;

namespace Ironveil.Tests;

public sealed class ProbeScreen : Component
{
    public readonly List<string> Calls = [];
    [Optional] public Button? Accept;
    [Optional] public Text? Title;

    void OnClick_OK() => Calls.Add("ok");

    void OnClick_Item(int number) => Calls.Add("item " + number);
}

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
        // Templates measure down from the top of the screen, and the pointer up from its bottom.
        Assert.Equal(new Vector2(560 + 408 + 176, 1080 - 360 - 240 - 40), Middle(screen.Accept!));

        // The OK button, the upper left corner of the third button, and a place beside the panel.
        Click(screen.Accept!);
        Click(new Vector2(600 + 10, 1080 - 600 - 10));
        Click(new Vector2(10, 10));
        Assert.Equal(["ok", "item 3"], screen.Calls);
    }
}
