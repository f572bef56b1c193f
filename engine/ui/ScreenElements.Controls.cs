/*
 * Builds the controls a player operates, such as buttons, toggles, sliders and text fields, from
 * template elements. RegisterControls ties each element name to its builder and is run by
 * Register. Apart from the toggle group, a builder gets its control from MakeControl, which
 * settles style, size and pointer calls; it then adds inner texts or icons as parts, sets the
 * starting state and connects the methods named in the template. Starting values are set before
 * the change calls are connected, so they don't reach those methods.
 */
using System.Numerics;

namespace Ironveil.Engine;

// The elements for controls that the player uses.
static partial class ScreenElements
{
    static void RegisterControls()
    {
        TemplateReader.AddElement("Button", BuildButton);
        TemplateReader.AddElement("Toggle", BuildToggle);
        TemplateReader.AddElement("ToggleGroup", BuildToggleGroup);
        TemplateReader.AddElement("Slider", BuildSlider);
        TemplateReader.AddElement("DropDown", BuildDropDown);
        TemplateReader.AddElement("InputField", BuildInputField);
    }

    /// <summary>
    /// Without a size in the template, the width of 0 makes the button extend to the far end of its
    /// parent, and 64 is the height unless the style brings its own.
    /// </summary>
    static SceneObject BuildButton(TemplateNode node)
    {
        var button = MakeControl<Button>(node, "Button", "plain", new Vector2(0, 64), out var look);
        AddLabel(node, button, look);
        button.IsSelected = node.Flag("selected");
        // An explicit "default" wins over the style; without either it is false.
        button.TakesEnter = node.Flag("default", look?.TakesEnter ?? false);
        button.ClicksOnce = node.Flag("once");
        node.Connect("call", button.Clicked.Add);
        node.Connect("double", button.DoubleClicked.Add);
        return button.Owner;
    }

    static SceneObject BuildToggle(TemplateNode node)
    {
        var toggle = MakeControl<Toggle>(node, "Toggle", "switch", new Vector2(72, 40), out var look);
        AddLabel(node, toggle, look);
        if (node.Flag("on"))
            toggle.SetWithoutNotify(true);

        // Searches upwards from the direct parent and stops at the nearest group, so in nested
        // groups the inner one wins. This needs the outer elements to have their components
        // already. Without a group around it, the toggle stays on its own.
        for (var parent = node.Parent; parent is not null && toggle.Group is null; parent = parent.Parent)
            toggle.Group = parent.Object.Get<ToggleGroup>();

        node.Connect("call", toggle.Clicked.Add);
        node.Connect("change", toggle.Changed.Add, typeof(bool));
        return toggle.Owner;
    }

    /// <summary>All toggles inside this element belong to the group.</summary>
    static SceneObject BuildToggleGroup(TemplateNode node)
    {
        var created = CreateObject(node);
        node.Add<ToggleGroup>(created).AllowNone = node.Flag("none");
        AddPanel(node, created);
        return created;
    }

    static SceneObject BuildSlider(TemplateNode node)
    {
        var slider = MakeControl<Slider>(node, "Slider", "", new Vector2(0, 40), out _);
        // The range comes before the value, because a missing "value" falls back to the minimum
        // just read.
        slider.Min = node.Number("min", 0);
        slider.Max = node.Number("max", 1);
        slider.SetWithoutNotify(node.Number("value", slider.Min));
        node.Connect("change", slider.Changed.Add, typeof(float));
        return slider.Owner;
    }

    static SceneObject BuildDropDown(TemplateNode node)
    {
        var drop = MakeControl<DropDown>(node, "DropDown", "", new Vector2(0, 56), out var look);
        // The options are data, not elements with a builder of their own, so they are read from
        // the XML here. An option without a text still gets an entry, which keeps the indices in
        // step with the template.
        node.OwnChildren.Add("Option");
        foreach (var option in node.Element.Elements("Option"))
            drop.Options.Add(new DropDownOption { Text = option.Attribute("text")?.Value ?? "" });

        var label = AddText(drop.Owner, "Label", look);
        label.Shortens = true;
        // "value" is an index into the options, so they have to be filled in first. The first one
        // is selected by default.
        drop.SetWithoutNotify(node.Read("value", 0));
        // With chooses="false", a click on an entry calls "pick", but the selected entry stays.
        drop.Chooses = node.Flag("chooses", true);
        node.Connect("change", drop.Changed.Add, typeof(int));
        node.Connect("pick", drop.Picked.Add, typeof(SceneObject));
        return drop.Owner;
    }

    static SceneObject BuildInputField(TemplateNode node)
    {
        var field = MakeControl<InputField>(node, "InputField", "", new Vector2(0, 72), out var look);
        field.Limit = node.Read("limit", 0);
        field.IsPassword = node.Flag("password");
        field.DigitsOnly = node.Flag("digits");

        // Clip the text slightly outside its start, so that the caret is visible.
        var padding = look?.Padding ?? new Vector4(20, 0, 20, 0);
        // The area begins this much before the padding and the text is inset by the same amount,
        // so the text still starts at the padding: with 20 on the left, the area starts at 16 and
        // the text at 16 + 4 = 20.
        const float room = 4;
        var area = AddPart(field.Owner, "Area");
        area.Fill(padding.X - room, 0, padding.Z - room);
        area.Clips = true;
        field.HintPart = AddFieldText(area, "Hint", look, room);
        ReadText(node, "hint", field.HintPart);
        field.HintPart.Color = Theme.Color("text3");
        field.TextPart = AddFieldText(area, "Text", look, room);
        // What the player types is shown as it is, even if it looks like a tag.
        field.TextPart.ReadsTags = false;
        field.Text = node.Text("text", "");
        node.Connect("change", field.Changed.Add, typeof(string));
        node.Connect("submit", field.Submitted.Add, typeof(string));
        return field.Owner;
    }

    static Text AddFieldText(UiRect area, string name, Look? look, float room)
    {
        var rect = AddPart(area.Owner, name);
        rect.Fill(room, 0, room);
        var text = rect.Owner.Add<Text>();
        text.Style = look?.TextStyle ?? "body";
        return text;
    }

    /// <summary>
    /// Finds the style before it creates the object, because the height of the style replaces the
    /// default height. The default only counts where the template is silent: with a style 48 high,
    /// size="200" gives 200 by 48, and size="200 60" ignores the 48. The look can be null, so
    /// callers need fallbacks for what they take from it.
    /// </summary>
    static T MakeControl<T>(TemplateNode node, string kind, string defaultLook, Vector2 defaultSize,
        out Look? look) where T : Interactive, new()
    {
        var name = ReadLook(node, kind, defaultLook);
        look = Theme.FindLook(kind, name);
        if (look is { Height: > 0 })
            defaultSize.Y = look.Height;

        var control = node.Add<T>(CreateObject(node, defaultSize));
        control.Look = name;
        control.Interactable = node.Flag("enabled", true);
        ReadPointer(node, control.Owner);
        return control;
    }

    /// <summary>Adds the text inside a control, an icon, or both side by side: centred or from the left.</summary>
    static void AddLabel(TemplateNode node, Control control, Look? look)
    {
        var align = node.Read("align", TextAlign.Centre);
        var padding = look?.Padding ?? Vector4.Zero;
        var iconSize = look?.IconSize ?? 28;
        if (!node.Has("icon"))
        {
            if (node.Has("text"))
                AddLabelText(node, control.Owner, look).Align = align;

            return;
        }

        // An icon alone sits in the middle of the control, whatever "align" and the padding say.
        if (!node.Has("text"))
        {
            var centre = new Vector2(0.5f);
            AddIcon(node, control.Owner, iconSize).Rect.PlaceFrom(centre, Vector2.Zero, new Vector2(iconSize));
            return;
        }

        var gap = look?.Gap ?? 12;
        if (align == TextAlign.Left)
        {
            // The text takes all the space right of the icon. With a left padding of 16, an icon
            // of 28 and a gap of 12, it starts at 56.
            var icon = AddIcon(node, control.Owner, iconSize);
            icon.Rect.PlaceFrom(new Vector2(0, 0.5f), new Vector2(padding.X, 0), new Vector2(iconSize));
            var text = AddLabelText(node, control.Owner, look);
            text.Rect.Fill(padding.X + iconSize + gap, padding.Y, padding.Z, padding.W);
            return;
        }

        // The list moves icon and text as one block. An icon of 28, a gap of 12 and a text of 80
        // need 120; in a row of 200 that leaves 80 free, so a centred block starts at 40.
        var row = AddPart(control.Owner, "Row");
        row.Fill(padding.X, padding.Y, padding.Z, padding.W);
        var list = row.Owner.Add<ListLayout>();
        list.Horizontal = true;
        list.Spacing = gap;
        list.Align = align;
        AddIcon(node, row.Owner, iconSize);
        // The list adds up the widths of its children, so the text must be only as wide as its
        // content. Stretched over the row, it would leave no free space to align in.
        var fitter = AddLabelText(node, row.Owner, look).Owner.Add<ContentFitter>();
        fitter.FitWidth = true;
    }

    /// <summary>
    /// Sets only the size, which is enough inside a list; elsewhere the caller has to place the
    /// icon.
    /// </summary>
    static Icon AddIcon(TemplateNode node, SceneObject parent, float size)
    {
        var icon = AddPart(parent, "Icon").Owner.Add<Icon>();
        icon.Symbol = ReadIcon(node);
        icon.Rect.Size = new Vector2(size);
        return icon;
    }

    static Text AddLabelText(TemplateNode node, SceneObject parent, Look? look)
    {
        var text = AddText(parent, "Text", look);
        ReadText(node, "text", text);
        return text;
    }

    /// <summary>
    /// Fills the parent except for the padding of the style. Callers that need another place set it
    /// afterwards.
    /// </summary>
    static Text AddText(SceneObject parent, string name, Look? look)
    {
        var rect = AddPart(parent, name);
        var padding = look?.Padding ?? Vector4.Zero;
        rect.Fill(padding.X, padding.Y, padding.Z, padding.W);
        var text = rect.Owner.Add<Text>();
        text.Style = look?.TextStyle ?? "button";
        return text;
    }
}
