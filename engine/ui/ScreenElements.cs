using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The elements that screen templates are written with.</summary>
static class ScreenElements
{
    public static void Register()
    {
        TemplateReader.AddElement("Canvas", BuildCanvas);
        TemplateReader.AddElement("Screen", BuildScreen);
        TemplateReader.AddElement("Panel", BuildPanel);
        TemplateReader.AddElement("Image", BuildImage);
        TemplateReader.AddElement("Icon", BuildIcon);
        TemplateReader.AddElement("Text", BuildText);
        TemplateReader.AddElement("Button", BuildButton);
    }

    static SceneObject BuildCanvas(TemplateNode node)
    {
        var made = new SceneObject("Canvas", new UiRect());
        var canvas = node.Add<Canvas>(made);
        canvas.Layer = node.Read("order", 0);
        return made;
    }

    static SceneObject BuildScreen(TemplateNode node)
    {
        var made = new SceneObject("Screen", new UiRect());
        ((UiRect)made.Transform).Size = new Vector2(DesignView.Width, DesignView.Height);
        return made;
    }

    static SceneObject BuildPanel(TemplateNode node)
    {
        var made = Make(node);
        ReadGraphic(node, node.Add<Panel>(made));
        return made;
    }

    static SceneObject BuildImage(TemplateNode node)
    {
        var made = Make(node);
        var image = node.Add<Image>(made);
        image.Sprite = node.Read<Sprite?>("picture", null);
        image.Fit = node.Read("fit", image.Fit);
        image.FillFrom = node.Read("fillFrom", image.FillFrom);
        image.FillAmount = node.Number("amount", 1);
        ReadGraphic(node, image);
        return made;
    }

    static SceneObject BuildIcon(TemplateNode node)
    {
        var made = Make(node, new Vector2(32));
        var icon = node.Add<Icon>(made);
        icon.Symbol = node.Text("icon", "");
        if (!Theme.HasIcon(icon.Symbol))
            node.Report($"there is no icon {icon.Symbol}");

        ReadGraphic(node, icon);
        return made;
    }

    static SceneObject BuildText(TemplateNode node)
    {
        var style = node.Text("style", "body");
        var made = Make(node, new Vector2(0, TextMeasure.Size("X", style).Y));
        var text = node.Add<Text>(made);
        text.Align = node.Read("align", text.Align);
        text.Place = node.Read("place", text.Place);
        text.Wraps = node.Flag("wrap");
        text.Shortens = node.Flag("shorten");
        text.FontSize = node.Number("fontSize", 0);
        text.BestFit = node.Flag("bestFit");
        ReadText(node, "text", text);
        ReadGraphic(node, text);
        text.Style = style;
        return made;
    }

    static SceneObject BuildButton(TemplateNode node)
    {
        var look = node.Text("style", "plain");
        var made = Make(node, new Vector2(0, Theme.FindLook("Button", look)?.Height ?? 64));
        var button = node.Add<Button>(made);
        button.Look = ReadLook(node, "Button", "plain");
        button.Interactable = node.Flag("enabled", true);
        AddLabel(node, button, TextAlign.Centre);
        node.Connect("call", button.Clicked.Add);
        ReadPointer(node, made);
        return made;
    }

    /// <summary>The text inside a control, and an icon before it.</summary>
    static void AddLabel(TemplateNode node, Control control, TextAlign align)
    {
        if (!node.Has("text"))
            return;

        var look = Theme.FindLook(control.GetType().Name, control.Look);
        var text = AddPart<Text>(control.Owner, "Text");
        text.Style = look?.TextStyle ?? "button";
        text.Align = node.Read("align", align);
        ReadText(node, "text", text);
        var padding = look?.Padding ?? Vector4.Zero;
        text.Rect.Fill(padding.X, padding.Y, padding.Z, padding.W);
    }

    static T AddPart<T>(SceneObject parent, string name) where T : Component, new()
    {
        var made = new SceneObject(name, new UiRect());
        made.Transform.AttachTo(parent.Transform);
        made.Transform.Settle();
        return made.Add<T>();
    }

    /// <summary>A number is a text of the game's language table; anything else stands for itself.</summary>
    static void ReadText(TemplateNode node, string attribute, Text text)
    {
        var given = node.Text(attribute, "");
        text.Value = given;
        if (given is [>= '1' and <= '9', ..] && int.TryParse(given, NumberStyles.None, CultureInfo.InvariantCulture, out var id))
            Text.IdGiven?.Invoke(text, id);
    }

    static void ReadGraphic(TemplateNode node, Graphic graphic)
    {
        var kind = graphic is Text ? "Text" : graphic is Icon ? "Icon" : graphic is Image ? "Image" : "Panel";
        graphic.Look = ReadLook(node, kind, "");
        if (node.Has("color"))
            graphic.Color = node.Read("color", Color.White);

        graphic.FillsWindow = node.Flag("fill");
        graphic.TakesPointer = node.Flag("hit", graphic.TakesPointer);
        ReadPointer(node, graphic.Owner);
    }

    static string ReadLook(TemplateNode node, string kind, string usual)
    {
        var name = node.Text("style", usual);
        if (name != "" && !Theme.HasLook(kind, name))
            node.Report($"the theme has no style {name} for a {kind}");

        return name;
    }

    static void ReadPointer(TemplateNode node, SceneObject made)
    {
        if (!node.Has("down") && !node.Has("up") && !node.Has("enter") && !node.Has("exit"))
            return;

        var calls = made.Add<PointerCalls>();
        node.Connect("down", calls.Down.Add);
        node.Connect("up", calls.Up.Add);
        node.Connect("enter", calls.Enter.Add);
        node.Connect("exit", calls.Exit.Add);
    }

    static SceneObject Make(TemplateNode node, Vector2 usual = default)
    {
        var rect = new UiRect();
        ReadPlace(node, rect, usual);
        return new SceneObject(node.Element.Name.LocalName, rect);
    }

    /// <summary>
    /// "at" and "size" in design units, from the parent's top left corner, or inwards from the corner, edge or centre
    /// that "from" names. A side without a size reaches to the parent's other end.
    /// </summary>
    public static void ReadPlace(TemplateNode node, UiRect rect, Vector2 usual)
    {
        rect.Opacity = node.Number("opacity", 1);
        var at = node.Read("at", Vector2.Zero);
        var size = ReadSize(node, usual);
        var corner = ReadCorner(node);
        if (corner is null && size.X * size.Y == 0)
        {
            rect.Fill(at.X, at.Y);
            if (size.X != 0)
                rect.Hold(0, at.X, size.X);

            if (size.Y != 0)
                rect.Hold(1, at.Y, size.Y);

            return;
        }

        rect.PlaceFrom(corner ?? new Vector2(0, 1), at, size);
    }

    static Vector2 ReadSize(TemplateNode node, Vector2 usual)
    {
        var given = node.Text("size", "");
        if (given == "")
            return usual;

        return given.Contains(' ') ? node.Read("size", usual) : new Vector2(node.Number("size", usual.X), usual.Y);
    }

    static Vector2? ReadCorner(TemplateNode node)
    {
        if (!node.Has("from"))
            return null;

        var corner = new Vector2(0.5f);
        foreach (var word in node.Text("from", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left":
                    corner.X = 0;
                    break;
                case "right":
                    corner.X = 1;
                    break;
                case "top":
                    corner.Y = 1;
                    break;
                case "bottom":
                    corner.Y = 0;
                    break;
                case "centre":
                    break;
                default:
                    node.Report($"from=\"{word}\": left, right, top, bottom or centre");
                    break;
            }
        }

        return corner;
    }
}
