/*
 * Turns the elements of screen templates into scene objects. Register ties each element name to a
 * builder and has to run before templates that use them are read. A builder creates an object with
 * a rectangle, adds the component that gives it its behaviour, copies the attributes into it and
 * returns it. The helpers further down read what several elements share: position, size, style,
 * text, pointer calls and fitting to content. Mistakes in a template are reported through the
 * node, and building goes on with a fallback or the value as written.
 */
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The elements of screen templates that display something or contain others.</summary>
static partial class ScreenElements
{
    public static void Register()
    {
        TemplateReader.AddElement("Canvas", BuildCanvas);
        TemplateReader.AddElement("Screen", BuildScreen);
        TemplateReader.AddElement("Panel", BuildPanel);
        TemplateReader.AddElement("Image", BuildImage);
        TemplateReader.AddElement("Icon", BuildIcon);
        TemplateReader.AddElement("Spinner", BuildSpinner);
        TemplateReader.AddElement("Backdrop", BuildBackdrop);
        TemplateReader.AddElement("Text", BuildText);
        TemplateReader.AddElement("List", BuildList);
        TemplateReader.AddElement("Grid", BuildGrid);
        TemplateReader.AddElement("ScrollView", BuildScrollView);
        // Adds the controls too, so this one call makes all elements of the class known.
        RegisterControls();
    }

    static SceneObject BuildCanvas(TemplateNode node)
    {
        var created = new SceneObject("Canvas", new UiRect());
        node.Add<Canvas>(created).Layer = node.Read("order", 0);
        return created;
    }

    /// <summary>
    /// A screen has the fixed design size and reads no position of its own. It only gets a Motion
    /// when the template asks for one; without it there is no animation when it is shown or hidden.
    /// </summary>
    static SceneObject BuildScreen(TemplateNode node)
    {
        var created = new SceneObject("Screen", new UiRect());
        ((UiRect)created.Transform).Size = new Vector2(DesignView.Width, DesignView.Height);
        if (node.Has("motion"))
            node.Add<Motion>(created).Kind = node.Read("motion", MotionKind.Page);

        return created;
    }

    static SceneObject BuildPanel(TemplateNode node)
    {
        // No default size is passed, so a panel without "size" extends to the right and bottom
        // ends of its parent. The same holds for images, backdrops, lists, grids and scroll views.
        var created = CreateObject(node);
        ReadGraphic(node, node.Add<Panel>(created), "Panel");
        return created;
    }

    static SceneObject BuildImage(TemplateNode node)
    {
        var created = CreateObject(node);
        var image = node.Add<Image>(created);
        // A picture that can't be loaded is replaced by a visible sign that it is missing.
        image.Sprite = node.Read("picture", node.Has("picture") ? Assets.Load<Sprite>("missing") : null);
        // The current value is passed as the default, so an attribute that is left out keeps what
        // the component starts with.
        image.Fit = node.Read("fit", image.Fit);
        image.FillFrom = node.Read("fillFrom", image.FillFrom);
        image.FillAmount = node.Number("amount", 1);
        ReadGraphic(node, image, "Image");
        return created;
    }

    static SceneObject BuildIcon(TemplateNode node)
    {
        var created = CreateObject(node, new Vector2(32));
        var icon = node.Add<Icon>(created);
        icon.Symbol = ReadIcon(node);
        ReadGraphic(node, icon, "Icon");
        return created;
    }

    static SceneObject BuildBackdrop(TemplateNode node)
    {
        var created = CreateObject(node);
        node.Add<Backdrop>(created);
        return created;
    }

    static SceneObject BuildSpinner(TemplateNode node)
    {
        var created = CreateObject(node, new Vector2(64));
        ReadGraphic(node, node.Add<Spinner>(created), "Spinner");
        return created;
    }

    static SceneObject BuildText(TemplateNode node)
    {
        var style = node.Text("style", "body");
        // The style is read first because the default height is that of one line in this style.
        // The width of 0 lets the text extend to the end of its parent.
        var created = CreateObject(node, new Vector2(0, TextMeasure.Size("X", style).Y));
        var text = node.Add<Text>(created);
        text.Style = style;
        text.Align = node.Read("align", text.Align);
        text.Place = node.Read("place", text.Place);
        text.Wraps = node.Flag("wrap");
        text.Shortens = node.Flag("shorten");
        text.ReadsTags = node.Flag("tags", true);
        text.FontSize = node.Number("fontSize", 0);
        text.BestFit = node.Flag("bestFit");
        ReadText(node, "text", text);
        // Reads "style" a second time, now as the look of the graphic, and reports a name that the
        // theme doesn't have for a text.
        ReadGraphic(node, text, "Text");
        ReadFit(node, created);
        return created;
    }

    static SceneObject BuildList(TemplateNode node)
    {
        var created = CreateObject(node);
        var list = node.Add<ListLayout>(created);
        list.Horizontal = node.Flag("horizontal");
        list.Stretches = node.Flag("stretch");
        list.Spacing = node.Number("spacing", 0);
        list.Padding = ReadPadding(node);
        list.Align = node.Read("align", list.Align);
        AddPanel(node, created);
        // This comes after CreateObject has placed the rectangle, because it may replace a
        // stretched side with one that follows the content.
        ReadFit(node, created);
        return created;
    }

    static SceneObject BuildGrid(TemplateNode node)
    {
        var created = CreateObject(node);
        var grid = node.Add<GridLayout>(created);
        grid.Cell = node.Read("cell", grid.Cell);
        // One number counts for both directions and two are taken separately: "8" gives 8 and 8,
        // "8 12" gives 8 across and 12 down. Without the attribute there is no spacing.
        grid.Spacing = node.Text("spacing", "0").Contains(' ')
            ? node.Read("spacing", grid.Spacing)
            : new Vector2(node.Number("spacing", 0));
        grid.Padding = ReadPadding(node);
        grid.Columns = node.Read("columns", 0);
        AddPanel(node, created);
        ReadFit(node, created);
        return created;
    }

    /// <summary>
    /// The single element inside is what scrolls. If it is a list or a grid, it grows with its entries.
    /// </summary>
    static SceneObject BuildScrollView(TemplateNode node)
    {
        var created = CreateObject(node);
        var scroll = node.Add<ScrollView>(created);
        scroll.Horizontal = node.Flag("horizontal");
        // Vertical is the default only while "horizontal" isn't set. A view that scrolls both ways
        // has to set both flags.
        scroll.Vertical = node.Flag("vertical", !scroll.Horizontal);
        scroll.Elastic = node.Flag("elastic", true);
        scroll.Inertia = node.Flag("inertia", true);
        scroll.Viewport = AddPart(created, "Viewport");
        scroll.Viewport.Fill();
        scroll.Viewport.Clips = true;
        // Elements inside the template go into the viewport, where they are clipped. The bars are
        // attached to the outer object instead, because they lie outside the viewport and would be
        // cut off in it.
        node.ChildHolder = scroll.Viewport.Owner;
        node.Connect("change", scroll.Changed.Add, typeof(Vector2));
        AddPanel(node, created);
        if (node.Flag("bar", true))
            AddBars(scroll);

        // The children don't exist yet while this method runs, so the search for the content waits
        // until the element is finished.
        node.Finished = () => FindContent(node, scroll);
        return created;
    }

    /// <summary>
    /// Places the scroll bars beside the view, so that they cover nothing. Offsets are measured inwards, so negative
    /// ones are outside the view.
    /// </summary>
    static void AddBars(ScrollView scroll)
    {
        // Each bar starts 4 + 16 = 20 units outside the edge and is 16 thick, so it covers the
        // strip from 4 to 20 units beside the view.
        const float gap = 4;
        const float width = 16;
        if (scroll.Vertical)
        {
            scroll.VerticalBar = AddPart(scroll.Owner, "Scrollbar Vertical").Owner.Add<ScrollBar>();
            scroll.VerticalBar.View = scroll;
            // Fill stretches the bar in both directions; PlaceAxis then fixes only its thickness,
            // so its length keeps following the view. The horizontal bar below works the same way,
            // at the lower edge.
            scroll.VerticalBar.Rect.Fill();
            scroll.VerticalBar.Rect.PlaceAxis(axis: 0, edge: 1, -gap - width, width);
        }

        if (scroll.Horizontal)
        {
            scroll.HorizontalBar = AddPart(scroll.Owner, "Scrollbar Horizontal").Owner.Add<ScrollBar>();
            scroll.HorizontalBar.Horizontal = true;
            scroll.HorizontalBar.View = scroll;
            scroll.HorizontalBar.Rect.Fill();
            scroll.HorizontalBar.Rect.PlaceAxis(axis: 1, edge: 0, -gap - width, width);
        }
    }

    static void FindContent(TemplateNode node, ScrollView scroll)
    {
        // Only reported: the first child becomes the content, and the others stay in the viewport
        // without being the scrolled element.
        if (scroll.Viewport.ChildCount > 1)
            node.Report("a <ScrollView> holds one element: what scrolls");

        var isEmpty = scroll.Viewport.ChildCount == 0;
        // An empty view gets an empty object, so that Content is set in either case and the game
        // can fill it later.
        scroll.Content = isEmpty ? AddPart(scroll.Viewport.Owner, "Content") : (UiRect)scroll.Viewport.Child(0);
        var content = scroll.Content.Owner;
        // An element that the template has not named gets a name that says what it is.
        if (content.Name is "List" or "Grid" or "Object")
            content.Name = "Content";

        // Anything but a list or a grid keeps the place and size from the template.
        if (content.Get<Layout>() is null)
            return;

        // A fitter that came from "fit" is kept. Otherwise the content grows only in the
        // directions that scroll; across them it keeps the size from its placing, so in a vertical
        // view a list can still be as wide as the viewport.
        if (content.Get<ContentFitter>() is null)
        {
            var fitter = content.Add<ContentFitter>();
            fitter.FitWidth = scroll.Horizontal;
            fitter.FitHeight = scroll.Vertical;
        }

        // Start at the top or on the left. The fitter sets the length.
        if (scroll.Vertical)
            scroll.Content.PlaceAxis(axis: 1, edge: 1, offset: 0, length: 0);

        if (scroll.Horizontal)
            scroll.Content.PlaceAxis(axis: 0, edge: 0, offset: 0, length: 0);
    }

    /// <summary>
    /// Includes another template. The attributes place it, and can replace its first text, its first icon and the call
    /// of its first button.
    /// </summary>
    public static void ReadInclude(TemplateNode node, SceneObject created)
    {
        var rect = (UiRect)created.Transform;
        // The present size is the default, so without "size" the included object keeps it, and
        // size="200" changes only the width. The position isn't kept: without "at" and "from" it
        // goes to the top left corner.
        ReadPosition(node, rect, rect.Size);
        if (node.Has("text"))
        {
            // Hidden objects are searched too, so a text that the included template hides at first
            // can be replaced as well.
            if (created.GetBelow<Text>(includeHidden: true) is { } text)
                ReadText(node, "text", text);
            else
                node.Report("there is no text inside");
        }

        if (node.Has("icon"))
        {
            if (created.GetBelow<Icon>(includeHidden: true) is { } icon)
                icon.Symbol = ReadIcon(node);
            else
                node.Report("there is no icon inside");
        }

        if (node.Has("call"))
        {
            if (created.GetBelow<Button>(includeHidden: true) is { } button)
                node.Connect("call", button.Clicked.Add);
            else
                node.Report("there is no button inside");
        }
    }

    /// <summary>
    /// Creates a child that has no element of its own in the template, such as a viewport, a bar or
    /// a label. Its place and size are left to the caller.
    /// </summary>
    static UiRect AddPart(SceneObject parent, string name)
    {
        var created = new SceneObject(name, new UiRect());
        created.Transform.AttachTo(parent.Transform);
        created.Transform.Settle();
        return (UiRect)created.Transform;
    }

    static void ReadGraphic(TemplateNode node, Graphic graphic, string kind)
    {
        graphic.Look = ReadLook(node, kind, "");
        // Read only when present, so that the graphic otherwise keeps its own colour.
        if (node.Has("color"))
            graphic.Color = node.Read("color", Color.White);

        // Motion leaves graphics marked like this out when the content of a popup grows, since a
        // plate over the whole window would otherwise show its edges.
        graphic.FillsWindow = node.Flag("fill");
        ReadPointer(node, graphic.Owner);
        // This must follow ReadPointer, which may have added the PointerCalls. An image with
        // "enter" thus takes the pointer without further settings, but hit="false" still turns
        // that off.
        graphic.TakesPointer = node.Flag("hit", graphic.TakesPointer || graphic.Get<PointerCalls>() is not null);
    }

    /// <summary>Adds a plate behind a container, in one of the panel styles.</summary>
    static void AddPanel(TemplateNode node, SceneObject created)
    {
        // Just one of the two branches reads the pointer attributes, because ReadGraphic does it
        // itself. Reading them twice would add a second tooltip and call the methods twice.
        if (node.Has("style"))
            ReadGraphic(node, created.Add<Panel>(), "Panel");
        else
            ReadPointer(node, created);
    }

    static string ReadLook(TemplateNode node, string kind, string defaultName)
    {
        var name = node.Text("style", defaultName);
        // An empty name means that no style was chosen and isn't an error. An unknown name is
        // reported but still returned.
        if (name != "" && !Theme.HasLook(kind, name))
            node.Report($"the theme has no style {name} for a {kind}");

        return name;
    }

    static string ReadIcon(TemplateNode node)
    {
        var name = node.Text("icon", "");
        // Unlike a style, an icon name is checked even when it is empty, so callers for which the
        // icon is optional test for the attribute first.
        if (!Theme.HasIcon(name))
            node.Report($"unknown icon {name}");

        return name;
    }

    static void ReadText(TemplateNode node, string attribute, Text text)
    {
        var value = node.Text(attribute, "");
        // The value is set even if the check afterwards reports it, so a wrong id doesn't stop the
        // screen from being built.
        text.SetFromTemplate(value);
        CheckText(node, value);
    }

    static void CheckText(TemplateNode node, string value)
    {
        // Only values that parse to a positive id are looked up; other text passes unchecked. When
        // IdIsKnown isn't set, the result is null, which isn't equal to false, so nothing is
        // reported.
        var id = Text.ParseId(value);
        if (id > 0 && Text.IdIsKnown?.Invoke(id) == false)
            node.Report($"unknown text {value}");
    }

    /// <summary>Reads what every element can have: calls for pointer down, up, enter and exit, and a tooltip.</summary>
    static void ReadPointer(TemplateNode node, SceneObject created)
    {
        if (node.Text("tip", "") is { Length: > 0 } tip)
        {
            created.Add<Tooltip>().Value = tip;
            CheckText(node, tip);
        }

        // The component is added only when it is needed, because its presence alone makes the
        // object stop the pointer.
        if (!node.Has("down") && !node.Has("up") && !node.Has("enter") && !node.Has("exit"))
            return;

        var calls = created.Add<PointerCalls>();
        node.Connect("down", calls.Down.Add);
        node.Connect("up", calls.Up.Add);
        node.Connect("enter", calls.Enter.Add);
        node.Connect("exit", calls.Exit.Add);
    }

    /// <summary>Lets an object grow with its content in width, height or both.</summary>
    static void ReadFit(TemplateNode node, SceneObject created)
    {
        if (!node.Has("fit"))
            return;

        var fit = node.Text("fit", "");
        // A wrong value is reported and then works like "both", since it differs from "height" as
        // well as from "width".
        if (fit is not ("width" or "height" or "both"))
            node.Report($"fit=\"{fit}\": width, height or both");

        var fitter = created.Add<ContentFitter>();
        fitter.FitWidth = fit != "height";
        fitter.FitHeight = fit != "width";
        fitter.MaxWidth = node.Number("maxWidth", fitter.MaxWidth);

        // A width or height that fits the content must not follow the size of the parent.
        var rect = (UiRect)created.Transform;
        // ReadPosition has stretched each side without a size, which shows in its two different
        // anchors. Such a side is now pinned to the corner from "from" at the distance from "at",
        // with a length of 0 that the fitter replaces. With fit="width", from="right top" and
        // at="10 5", the right edge stays 10 units inside the parent while the width grows to the
        // left.
        var position = node.Read("at", Vector2.Zero);
        var corner = ReadCorner(node);
        for (var axis = 0; axis < 2; axis++)
        {
            // Equal anchors mean that the side already has a fixed place, so it is left alone.
            if ((axis == 0 ? fitter.FitWidth : fitter.FitHeight) && rect.AnchorMin[axis] != rect.AnchorMax[axis])
                rect.PlaceAxis(axis, corner[axis], position[axis], length: 0);
        }
    }

    /// <summary>Left, top, right, bottom; or horizontal and vertical; or one value for all sides.</summary>
    static Vector4 ReadPadding(TemplateNode node)
    {
        // The number of spaces decides which form is meant, so values are separated by single
        // spaces. "8" gives 8 on all sides, and "8 16" gives 8 left and right and 16 at the top
        // and bottom.
        var spaces = node.Text("padding", "0").Count(c => c == ' ');
        if (spaces == 0)
            return new Vector4(node.Number("padding", 0));

        if (spaces > 1)
            return node.Read("padding", Vector4.Zero);

        var padding = node.Read("padding", Vector2.Zero);
        return new Vector4(padding.X, padding.Y, padding.X, padding.Y);
    }

    static SceneObject CreateObject(TemplateNode node, Vector2 defaultSize = default)
    {
        var rect = new UiRect();
        ReadPosition(node, rect, defaultSize);
        // The tag serves as the name at first. FindContent relies on this to recognise a list or
        // grid that the template hasn't named.
        return new SceneObject(node.Element.Name.LocalName, rect);
    }

    /// <summary>
    /// Reads "at" and "size" in design units, from the parent's top left corner or inwards from the corner, edge or
    /// centre named by "from". A side without a size extends to the other end of the parent.
    /// </summary>
    public static void ReadPosition(TemplateNode node, UiRect rect, Vector2 defaultSize)
    {
        // An included template keeps what the including element doesn't set.
        rect.Opacity = node.Number("opacity", rect.Opacity);
        rect.Clips = node.Flag("clip", rect.Clips);
        rect.Pivot = node.Read("pivot", rect.Pivot);
        rect.LocalScale = new Vector3(node.Number("scale", rect.LocalScale.X));
        var position = node.Read("at", Vector2.Zero);
        // A size of 0 stands for a side that extends to the end of the parent, both in the
        // attribute and in the default.
        var size = ReadSize(node, defaultSize);
        var corner = ReadCorner(node);
        // Fill the parent first, and then give each side with a length its place.
        if (size.X == 0 || size.Y == 0)
            rect.Fill(position.X, position.Y);

        // Each side is handled by its own length. With a size of 0 by 64 at "10 20" from the top
        // left, Fill sets the left distance to 10, and PlaceAxis then puts the top at 20 with a
        // height of 64. The corner matters only for sides with a length; the others start at the
        // left or top.
        if (size.X != 0 && size.Y != 0)
            rect.PlaceFrom(corner, position, size);
        else if (size.X != 0)
            rect.PlaceAxis(axis: 0, corner.X, position.X, size.X);
        else if (size.Y != 0)
            rect.PlaceAxis(axis: 1, corner.Y, position.Y, size.Y);
    }

    static Vector2 ReadSize(TemplateNode node, Vector2 defaultSize)
    {
        var value = node.Text("size", "");
        if (value == "")
            return defaultSize;

        // A single number is the width, and the height stays at the default: with a default of 0
        // by 64, "200" gives 200 by 64.
        return value.Contains(' ')
            ? node.Read("size", defaultSize)
            : new Vector2(node.Number("size", defaultSize.X), defaultSize.Y);
    }

    /// <summary>A corner or edge as a fraction of the parent, from its bottom left.</summary>
    static Vector2 ReadCorner(TemplateNode node)
    {
        // Both axes start in the middle and each word moves only one of them, so "right" alone is
        // the middle of the right edge, (1, 0.5). Y counts upwards, which makes the default "left
        // top" (0, 1). If two words set the same axis, the later one wins.
        var corner = new Vector2(0.5f);
        foreach (var word in node.Text("from", "left top").Split(' ', StringSplitOptions.RemoveEmptyEntries))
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
                    // The unknown word is reported and changes nothing, so its axis stays in the
                    // middle unless another word sets it.
                    node.Report($"from=\"{word}\": left, right, top, bottom or centre");
                    break;
            }
        }

        return corner;
    }
}
