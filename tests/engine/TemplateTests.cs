/*
 * Opens screens from small XML templates and checks what they build: filled fields, converted
 * constants, replaced controls, positions and included templates. The probe classes are the
 * targets whose members these templates fill or call. The last two tests open no screen but run
 * TemplateCheck over a whole source: first a folder with deliberate mistakes, whose complete list
 * of faults is compared, then the shipped templates, which must have none.
 */
using System.Numerics;

namespace Ironveil.Tests;

/// <summary>An entry of a list that templates fill.</summary>
[TemplateData]
public sealed class ProbePair
{
    public Button? First;
    public Text? Second;
}

/// <summary>A screen whose fields are filled by templates.</summary>
public sealed class ProbeFields : Component
{
    public Button Accept = null!;
    public Button[] Row = null!;
    /// <summary>
    /// Starts empty and grows by the indices that a template uses. An empty list is not reported as
    /// unfilled, unlike Accept or Whole.
    /// </summary>
    public List<ProbePair> Pairs = [];
    /// <summary>
    /// The question mark does not make the field optional: the check below still reports Whole as
    /// not filled. Only the attributes on Free and Later keep those two out of the list.
    /// </summary>
    public SceneObject? Whole;
    public float Speed;
    [Optional] public Text? Free;
    [NotStored] public Text? Later;
    public readonly List<object?> Values = [];

    /// <summary>
    /// Templates find this private method by its name. The broken template below names it for a
    /// Button, which must be refused although the parameter is an object.
    /// </summary>
    void Hear(object? value) => Values.Add(value);
}

/// <summary>A control of a screen's own that a template can use instead of the usual one.</summary>
public sealed class ProbeDropDown : DropDown;

/// <summary>What screen templates can contain, and the errors that are found in them.</summary>
public class TemplateTests : ScreenFixture
{
    [Fact]
    public void Fields_are_assigned_what_their_type_needs()
    {
        // One element can fill several fields, separated by spaces, and index 1 is filled before
        // index 0. Each field gets the part that its type asks for: Whole the panel's object,
        // First the button and Second the text on it.
        var screen = Open<ProbeFields>("""
            <Screen class="ProbeFields" Speed="2.5">
              <Panel name="box" field="Whole" class="ProbeControls" Enabled="false">
                <Button text="A" field="Accept Row[1] Pairs[1].First"/>
                <Button text="B" field="Row[0] Pairs[0].First Pairs[0].Second"/>
              </Panel>
            </Screen>
            """);
        // Checked first, because a field that was not filled is null and would otherwise end the
        // test with a less helpful exception.
        Assert.Empty(Faults);
        Assert.Equal("box", screen.Whole!.Name);
        Assert.False(screen.Whole.Get<ProbeControls>()!.Enabled);
        Assert.Same(screen.Accept, screen.Row[1]);
        Assert.Same(screen.Accept, screen.Pairs[1].First);
        Assert.Same(screen.Row[0], screen.Pairs[0].First);
        Assert.Equal("B", screen.Pairs[0].Second!.Value);
        Assert.Equal(2.5f, screen.Speed);
        Assert.True(screen.Accept.Owner.IsWithin(screen.Owner));
    }

    [Fact]
    public void Constants_in_calls_are_converted_to_the_parameter_s_type()
    {
        // The constants true, 3 and "some words" each have to reach another Told, while #c refers
        // to the element with the name c.
        var screen = Open<ProbeControls>("""
            <Screen class="ProbeControls">
              <Button name="a" size="99 99" call="Told(true)"/><Button name="b" size="99 99" call="Told(3)"/>
              <Button name="c" size="99 99" call="Told(some words)"/><Button name="d" size="99 99" call="Chosen(#c)"/>
            </Screen>
            """);
        Assert.Empty(Faults);
        foreach (var name in "abcd")
            Part<Button>(name.ToString()).Clicked.Raise();

        // ProbeControls has a method Told for each type, and each one records another text.
        Assert.Equal(["on", "entry 3", "some words", "c"], screen.Calls);
    }

    [Fact]
    public void Derived_controls_replace_their_element()
    {
        var drop = Open<ProbeDropDown>("""
            <Screen>
              <DropDown class="ProbeDropDown" value="1"><Option text="x"/><Option text="y"/></DropDown>
            </Screen>
            """);
        Assert.Empty(Faults);
        // ProbeDropDown is itself a DropDown, so a single match shows that the usual control was
        // not added beside it.
        Assert.Single(drop.Owner.GetAll<DropDown>());
        // The value counts from 0, so 1 selects the second option, "y".
        Assert.Equal("y", drop.Transform.Find("Label")!.Owner.Get<Text>()!.Value);
    }

    [Fact]
    public void Positions_are_measured_from_the_given_corner()
    {
        // Offsets point inwards from the corner that "from" names. For "corner", x is 100 + 400 -
        // 10 - 50 = 440 and y is 200 + 300 - 20 - 40 = 440. For "middle", the centre of the box is
        // 10 below the centre of the panel, so y is 200 + 150 + 10 - 20 = 340.
        Open("""
            <Screen>
              <Panel at="100 200" size="400 300">
                <Panel name="filling" at="10 20"/>
                <Panel name="corner" from="bottom right" at="10 20" size="50 40"/>
                <Panel name="middle" from="centre" at="0 10" size="50 40"/>
                <Panel name="wide" at="10 20" size="0 40"/>
              </Panel>
            </Screen>
            """);
        Assert.Empty(Faults);
        // An element without a size fills the rest of the panel.
        AssertBox("filling", 110, 220, 390, 280);
        AssertBox("corner", 440, 440, 50, 40);
        AssertBox("middle", 275, 340, 50, 40);
        // A size of 0 fills only its own direction: the width is 400 - 10 = 390, but the height
        // stays 40.
        AssertBox("wide", 110, 220, 390, 40);
    }

    [Fact]
    public void An_included_template_still_clips_its_content_after_it_was_placed()
    {
        // The first template that a test opens is called "Screen1".
        Open("""<Panel size="400 300" clip="true" opacity="0.5"/>""");
        // The Include gives only a position. Clipping and opacity can come only from the root of
        // the included template, so they show whether placing it kept the root's other settings.
        var screen = Open("""<Screen><Include template="Screen1" at="100 200"/></Screen>""");
        Assert.Empty(Faults);
        var included = (UiRect)screen.GetBelow<Panel>()!.Transform;
        Assert.True(included.Clips);
        Assert.Equal(0.5f, included.Opacity);
    }

    /// <summary>The position is measured from the top left corner of the screen.</summary>
    void AssertBox(string name, float x, float y, float width, float height)
    {
        var rect = Part<Panel>(name).Rect;
        // The y axis points up here, so the top edge is MaxY.
        var corner = rect.ToScreen(new Vector2(rect.MinX, rect.MaxY));
        const float screenHeight = 1080;
        // Subtracting from the screen's height turns y around: a corner at 860 is 220 below the
        // top. The name is compared too, so that a failure shows which box is wrong.
        AssertParts.Equal((name, x, y, width, height),
            (name, corner.X, screenHeight - corner.Y, rect.Width, rect.Height));
    }

    [Fact]
    public void Every_error_is_reported_with_file_and_line()
    {
        Client.ClientSetup.Prepare();
        var folder = Path.Combine(Data, "broken");
        Directory.CreateDirectory(Path.Combine(folder, "UI"));
        // Each element stands on its own line, because the expected faults contain line numbers.
        // Adding or moving a line here shifts all the numbers after it.
        File.WriteAllText(Path.Combine(folder, "UI", "Bad.xml"), """
            <Screen class="ProbeFields Missing" Speed="fast">
              <Buton text="A"/>
              <Button text="B" field="Acept"/>
              <Button text="C" call="Nothing"/>
              <Button text="D" call="Hear"/>
              <Image picture="UI/none"/>
              <Text text="E" colour="red"/>
              <Button text="F" field="Row[2]"/>
              <Panel from="somewhere" size="a b"/>
              <Include template="UI/none" at="1 2" call="Hear"/>
              <Text text="999999"/>
              <Button style="shiny" icon="mial"/>
            </Screen>
            """);
        // The end tag of Panel is missing, so this file gives a single fault with the message of
        // the XML parser.
        File.WriteAllText(Path.Combine(folder, "Torn.xml"), "<Screen>\n  <Panel>\n</Screen>");
        File.WriteAllText(Path.Combine(folder, "Drawing.svg"), """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8">
              <radialGradient id="glow"/>
              <rect width="50%" height="8" fill="url(#glwo)" fill-opacity="0.5" transform="skewX(9)"/>
            </svg>
            """);
        var faults = TemplateCheck.Run(new AssetSource(folder)).Select(f => f.ToString()).ToArray();
        // The order matters: by file, then by line as a number (9 before 10), then by the
        // characters of the text, which puts "fill-opacity" before "fill=". Row[2] leaves two gaps
        // in Row, but only the first, Row[0], is listed.
        Assert.Equal(
        [
            "Drawing.svg(2): <radialGradient> is not drawn",
            "Drawing.svg(3): fill-opacity=\"0.5\" is not read",
            "Drawing.svg(3): fill=\"url(#glwo)\" is not read",
            "Drawing.svg(3): transform=\"skewX(9)\" is not read",
            "Drawing.svg(3): width=\"50%\" is not read",
            "Torn.xml(3): The 'Panel' start tag on line 2 position 4 does not match the end tag of 'Screen'."
                + " Line 3, position 3.",
            "UI/Bad.xml(1): ProbeFields.Accept is not filled",
            "UI/Bad.xml(1): ProbeFields.Row[0] is not filled",
            "UI/Bad.xml(1): ProbeFields.Whole is not filled",
            "UI/Bad.xml(1): Speed=\"fast\" is not a Single",
            "UI/Bad.xml(1): unknown component class Missing",
            "UI/Bad.xml(2): unknown element <Buton>",
            "UI/Bad.xml(3): no class above has a field Acept",
            "UI/Bad.xml(4): no class above has a method Nothing",
            "UI/Bad.xml(5): Hear does not take the value of this control",
            "UI/Bad.xml(6): unknown picture UI/none",
            "UI/Bad.xml(7): <Text> has no attribute colour",
            "UI/Bad.xml(9): from=\"somewhere\": left, right, top, bottom or centre",
            "UI/Bad.xml(9): size=\"a b\" is not a Vector2",
            "UI/Bad.xml(10): unknown template UI/none",
            "UI/Bad.xml(11): unknown text 999999",
            "UI/Bad.xml(12): the theme has no style shiny for a Button",
            "UI/Bad.xml(12): unknown icon mial",
        ], faults);
        ExpectError(folder, times: faults.Length);
    }

    [Fact]
    public void The_shipped_templates_have_no_errors()
    {
        Client.ClientSetup.Prepare();
        // All faults are joined into one text, which is also the failure message, so one run shows
        // everything that has to be corrected.
        var report = string.Join('\n', TemplateCheck.Run(Assets.BuiltIn));
        Assert.True(report == "", report);
    }
}
