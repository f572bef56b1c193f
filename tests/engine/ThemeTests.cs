/*
 * Writes small themes to a file, reads them with ThemeFile and checks the resulting looks and the
 * reported faults. Read swaps the shared Assets.BuiltIn and listens to a static event, and Dispose
 * undoes both, so that later tests get the shipped theme again.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>The file that defines how controls look.</summary>
public class ThemeTests : EngineFixture
{
    /// <summary>
    /// Taken when the test object is created, before Read replaces the source.
    /// </summary>
    readonly AssetSource shipped = Assets.BuiltIn;
    readonly List<string> faults = [];

    /// <summary>Reads a theme with these elements. The first one is in line 2.</summary>
    ThemeFile Read(string inside)
    {
        File.WriteAllText(Path.Combine(Data, "look.xml"), $"<Theme>\n{inside}\n</Theme>");
        Assets.BuiltIn = new AssetSource(Data);
        // Dispose removes one subscription, so a test should call Read only once.
        TemplateReader.ErrorFound += Collect;
        return ThemeFile.Read("look");
    }

    void Collect(string file, int line, string what) => faults.Add($"{line}: {what}");

    public override void Dispose()
    {
        TemplateReader.ErrorFound -= Collect;
        Assets.BuiltIn = shipped;
        base.Dispose();
    }

    [Fact]
    public void A_style_inherits_what_it_does_not_define()
    {
        // "big" takes its fill, padding and states from "plain", but sets its own height, ink and
        // Pressed state. "dark .5" is a named colour followed by its opacity.
        var theme = Read("""
            <Color name="dark" value="102030"/>
            <Button name="plain" height="64" padding="32" fill="dark" ink="FFFFFF">
              <Hover fill="dark .5"/><Disabled ink="000000"/>
            </Button>
            <Button name="big" like="plain" height="80" ink="FF0000"><Pressed fill="0000FF"/></Button>
            """);
        Assert.Empty(faults);
        var look = theme.Looks[("Button", "big")];
        Assert.Equal(80, look.Height);
        // In a theme, a single number is the padding on the left and right.
        Assert.Equal(new Vector4(32, 0, 32, 0), look.Padding);
        var normal = look.States[(int)LookState.Normal];
        var hover = look.States[(int)LookState.Hover];
        var red = new Color(1, 0, 0);
        var blue = new Color(0, 0, 1);
        Assert.Equal(red, normal.Ink);
        // The style "plain" doesn't set a text colour for hovering, so the text stays red.
        Assert.Equal(red, hover.Ink!.Value);
        Assert.Equal(normal.Fill.WithAlpha(0.5f), hover.Fill);
        // A state's own ink wins over the normal one: "plain" sets black for Disabled, and the red
        // of "big" does not replace it.
        Assert.Equal(Color.Black, look.States[(int)LookState.Disabled].Ink);
        Assert.Equal(blue, look.States[(int)LookState.Pressed].Fill);
    }

    [Fact]
    public void Errors_are_reported_with_their_line_and_the_rest_is_loaded()
    {
        var theme = Read("""
            <Color name="bad" value="nothing"/>
            <Text name="odd" font="missing" size="20" colour="bad"/>
            <Panel name="plate" fill="102030" like="other"><Hovered/></Panel>
            <Panel name="edge" padding="wide"/>
            <Panel name="good" fill="102030"/>
            """);
        // These faults are in the order in which they were reported. They are not sorted within a
        // line.
        Assert.Equal(
            [
                "2: value=\"nothing\" is not a colour",
                "3: unknown font missing",
                "3: <Text> has no attribute colour",
                "4: unknown style other above",
                "4: unknown state Hovered",
                "5: padding: \"wide\" is not a number",
            ], faults);
        // "good" comes after all the mistakes, so its presence shows that none of them stopped the
        // reading.
        Assert.True(theme.Looks.ContainsKey(("Panel", "good")));
        ExpectError("look.xml(", times: faults.Count);
    }
}
