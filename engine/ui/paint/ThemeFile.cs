/*
 * Turns the theme's XML into tables of colours, text styles and looks that are found by name. The
 * static Read finds the asset and walks the children of its root in document order, and the name
 * of an element decides which table it fills. An entry can only build on fonts, colours, styles
 * and looks that stand above it, because each reference is looked up at once in the tables filled
 * so far. Each element is wrapped in a Values, through which its attributes are read, so that bad
 * values and leftover attributes are reported with their line while a fallback takes their place.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Ironveil.Engine;

/// <summary>The contents of the theme file. An error is reported with its line, and the rest is still used.</summary>
sealed class ThemeFile
{
    /// <summary>
    /// Used by a text style that neither names a known font nor inherits one, and by the built-in
    /// "body".
    /// </summary>
    static readonly FontRole PlainFont = new("Roboto", "Noto Sans Thai UI");

    /// <summary>
    /// Only needed while reading, since each TextStyle holds its FontRole itself.
    /// </summary>
    readonly Dictionary<string, FontRole> fonts = [];
    string fileName = "";

    /// <summary>
    /// Whether the file was found. Without it there is one plain text style, so that objects made without content
    /// still work.
    /// </summary>
    public bool IsFound => fileName.Length > 0;

    public Dictionary<string, Color> Colors { get; } = [];

    public Dictionary<string, TextStyle> Texts { get; } = [];

    /// <summary>
    /// The kind is part of the key, so two kinds of control can each have a look of the same name.
    /// </summary>
    public Dictionary<(string Kind, string Name), Look> Looks { get; } = [];

    public static ThemeFile Read(string path)
    {
        var theme = new ThemeFile();
        if (Assets.BuiltIn.Find(path, ".xml") is { } file)
            theme.Read(file);

        // Looks that name no text style use "body", so it must exist. TryAdd keeps the one from
        // the file if there is one.
        theme.Texts.TryAdd("body",
            new TextStyle("body") { Font = PlainFont, Size = 24, Line = 32, ThaiSize = 24, ThaiLine = 40 });
        return theme;
    }

    void Read(AssetFile file)
    {
        // Set before parsing, because reports need the name. IsFound is therefore true even for a
        // file that turns out to be malformed.
        fileName = file.FullName;
        try
        {
            using var reader = XmlReader.Create(file.FullName,
                new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
            // The whole document is parsed before the first element is handled, so malformed XML
            // leaves the tables empty. SetLineInfo keeps the line numbers that Values.Report asks
            // for.
            foreach (var element in XDocument.Load(reader, LoadOptions.SetLineInfo).Root!.Elements())
                Read(element);
        }
        catch (XmlException e)
        {
            TemplateReader.Report(fileName, e.LineNumber, e.Message);
        }
    }

    void Read(XElement element)
    {
        var values = new Values(this, element);
        switch (element.Name.LocalName)
        {
            case "Color":
                // The value may refer to a colour defined earlier. A missing or wrong value gives
                // white, and a repeated name replaces the earlier entry.
                Colors[values.Text("name")] = values.Color("value") ?? Color.White;
                break;
            case "Font":
                fonts[values.Text("name")] = new FontRole(values.Text("latin"), values.Text("thai"));
                break;
            case "Text":
                ReadText(values);
                break;
            default:
                ReadLook(element, values);
                break;
        }

        // Must come after the element was handled, as only then are all attributes that it knows
        // marked as read.
        values.ReportUnread();
    }

    void ReadText(Values values)
    {
        var baseStyle = Texts.GetValueOrDefault(values.Text("like"));
        var size = values.Number("size", baseStyle?.Size ?? 24);
        var line = values.Number("line", baseStyle?.Line ?? size * 1.3f);
        var scale = baseStyle is null ? 1 : size / baseStyle.Size;
        var fontName = values.Text("font");
        if (!fonts.TryGetValue(fontName, out var font) && baseStyle is null)
            values.Report($"unknown font {fontName}");

        var name = values.Text("name");
        Texts[name] = new TextStyle(name)
        {
            Font = font ?? baseStyle?.Font ?? PlainFont,
            Size = size,
            Line = line,
            // These two grow with the size. The line height above is inherited unchanged.
            ThaiSize = values.Number("thaiSize", baseStyle?.ThaiSize * scale ?? size),
            ThaiLine = values.Number("thaiLine", baseStyle?.ThaiLine * scale ?? line),
            Capitals = values.Flag("capitals", baseStyle?.Capitals ?? false),
            Spacing = values.Number("spacing", baseStyle?.Spacing ?? 0),
            EvenDigits = values.Flag("evenDigits", baseStyle?.EvenDigits ?? false),
            Color = values.Color("color") ?? baseStyle?.Color,
        };
    }

    /// <summary>
    /// The element's name is the kind of control. Its children are the states that differ from the normal one.
    /// </summary>
    void ReadLook(XElement element, Values values)
    {
        var kind = element.Name.LocalName;
        var name = values.Text("name");
        var baseLook = values.Text("like") is { Length: > 0 } baseName ? FindLike(values, kind, baseName) : null;
        // Gradients are inherited as a whole: a single one here replaces all those of the base
        // look.
        var ownGradients = element.Elements("Gradient").Select(ReadGradient).ToArray();
        var look = new Look
        {
            Name = name,
            Height = values.Number("height", baseLook?.Height ?? 0),
            Padding = values.Padding() ?? baseLook?.Padding ?? Vector4.Zero,
            TextStyle = values.Text("text", baseLook?.TextStyle ?? "body"),
            IconSize = values.Number("icon", baseLook?.IconSize ?? 28),
            Gap = values.Number("gap", baseLook?.Gap ?? 12),
            TakesEnter = values.Flag("default", baseLook?.TakesEnter ?? false),
            Radius = values.Number("radius", baseLook?.Radius ?? 4),
            Shadow = values.Shadow() ?? baseLook?.Shadow,
            IsLeftEdge = values.Flag("leftEdge", baseLook?.IsLeftEdge ?? false),
            Cells = (int)values.Number("cells", baseLook?.Cells ?? 0),
            Tip = values.Number("tip", baseLook?.Tip ?? 0),
            Gradients = ownGradients.Length > 0 ? ownGradients : baseLook?.Gradients ?? [],
        };

        // The first state is the normal one, whose values are attributes of the element itself.
        for (var i = 0; i < Look.StateCount; i++)
        {
            var stateValues = values;
            if (i > 0)
            {
                var stateElement = element.Element(((LookState)i).ToString());
                stateValues = stateElement is null ? null : new Values(this, stateElement);
            }

            // Changes holds only what this look or its base set for the state, without values of
            // the normal state. If the base sets a fill normally and an ink for Disabled, a look
            // that only replaces the fill gets its new fill in Disabled too, with the inherited
            // ink. Copying the base's finished States would keep the old fill there.
            look.Changes[i] = (stateValues?.Plate() ?? default).Over(baseLook?.Changes[i] ?? default);
            // A state takes the values that it doesn't set from the normal state.
            // Fixed takes them from Disabled, and only the rest from the normal state.
            var baseChange = (LookState)i == LookState.Fixed
                ? look.Changes[(int)LookState.Disabled].Over(look.Changes[0])
                : look.Changes[0];
            // Depends on the order of the states: the normal one is 0, and Disabled must have a
            // lower number than Fixed, whose values are built from the Changes of Disabled.
            look.States[i] = look.Changes[i].Over(baseChange).Settle();
            if (i > 0)
                stateValues?.ReportUnread();
        }

        // The loop above only asks for names it knows, so a misspelt state would go unnoticed
        // without this pass. Upper and lower case matter.
        foreach (var child in element.Elements())
        {
            if (child.Name.LocalName != "Gradient" && !Enum.TryParse<LookState>(child.Name.LocalName, out _))
                values.Report($"unknown state {child.Name.LocalName}");
        }

        // Stored last, so a look that is like its own name finds the earlier entry and then
        // replaces it.
        Looks[(kind, name)] = look;
    }

    /// <summary>
    /// A name without a dot is searched among looks of the same kind. "Button.big" means the look
    /// "big" of the kind "Button"; only the first dot separates.
    /// </summary>
    Look? FindLike(Values values, string kind, string baseName)
    {
        var dot = baseName.IndexOf('.');
        var key = dot < 0 ? (kind, baseName) : (baseName[..dot], baseName[(dot + 1)..]);
        if (Looks.TryGetValue(key, out var found))
            return found;

        values.Report($"unknown style {baseName} above");
        return null;
    }

    GradientLook ReadGradient(XElement element)
    {
        var values = new Values(this, element);
        var stops = values.Text("stops")
            .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var positions = new float[stops.Length];
        var colors = new Color[stops.Length];
        for (var i = 0; i < stops.Length; i++)
        {
            var separator = stops[i].IndexOf(" at ", StringComparison.Ordinal);
            var color = separator < 0 ? stops[i] : stops[i][..separator];
            if (!Color.TryParse(color, Colors, out colors[i]))
                values.Report($"\"{color}\" is not a colour");

            // A stop without a position gets its share by index among all stops: "a, b at 0.3, c"
            // gives 0, 0.3 and 1. Max avoids dividing zero by zero for a single stop, which lands
            // at 0.
            positions[i] = separator < 0
                ? (float)i / Math.Max(1, stops.Length - 1)
                : values.Parse("stops", stops[i][(separator + 4)..]) ?? 0;
        }

        var gradient = new GradientLook(values.Flag("across", false), positions, colors);
        values.ReportUnread();
        return gradient;
    }

    /// <summary>The attributes of one element. It remembers which of them were never read.</summary>
    sealed class Values(ThemeFile theme, XElement element)
    {
        readonly HashSet<string> read = [];

        public void Report(string what) =>
            TemplateReader.Report(theme.fileName, ((IXmlLineInfo)element).LineNumber, what);

        /// <summary>
        /// Every reading method ends up here, so that the name is marked as read. An attribute
        /// fetched in another way would be reported as unknown.
        /// </summary>
        public string Text(string name, string fallback = "")
        {
            read.Add(name);
            return element.Attribute(name)?.Value ?? fallback;
        }

        public float Number(string name, float fallback) => OptionalNumber(name) ?? fallback;

        /// <summary>
        /// Null means not set, so that the value can be inherited, whereas an explicit 0 counts as
        /// set.
        /// </summary>
        float? OptionalNumber(string name)
        {
            var text = Text(name);
            return text.Length == 0 ? null : Parse(name, text);
        }

        /// <summary>Reads a number in an attribute. If it isn't one, reports that and returns null.</summary>
        public float? Parse(string name, string text)
        {
            // The invariant culture makes "1.5" mean the same on every computer; "1,5" is
            // reported.
            if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value))
                return value;

            Report($"{name}: \"{text}\" is not a number");
            return null;
        }

        /// <summary>
        /// An attribute that is present decides alone, so "false" switches off an inherited true.
        /// </summary>
        public bool Flag(string name, bool fallback) =>
            Text(name) is { Length: > 0 } text ? text == "true" : fallback;

        public Color? Color(string name)
        {
            var text = Text(name);
            if (text.Length == 0)
                return null;

            // Needs the prefix, since the plain name means this method here.
            if (Engine.Color.TryParse(text, theme.Colors, out var color))
                return color;

            Report($"{name}=\"{text}\" is not a colour");
            return null;
        }

        public PlateChange Plate() =>
            new(Color("fill"), Color("line"), OptionalNumber("lineWidth"), Color("ink"), OptionalNumber("opacity"));

        /// <summary>One number for left and right, or left, top, right, bottom.</summary>
        public Vector4? Padding()
        {
            // "12" gives 12 left and right and 0 above and below. Null, for no numbers or a wrong
            // count, lets the caller inherit the padding.
            var numbers = Numbers("padding");
            return numbers.Length switch
            {
                0 => null,
                1 => new Vector4(numbers[0], 0, numbers[0], 0),
                4 => new Vector4(numbers[0], numbers[1], numbers[2], numbers[3]),
                _ => Wrong<Vector4?>("padding: one number or four"),
            };
        }

        /// <summary>Offset downwards, blur, and opacity.</summary>
        public Shadow? Shadow()
        {
            var numbers = Numbers("shadow");
            return numbers.Length switch
            {
                0 => null,
                3 => new Shadow(numbers[0], numbers[1], numbers[2]),
                _ => Wrong<Shadow?>("shadow: distance, blur, opacity"),
            };
        }

        /// <summary>
        /// A part that isn't a number becomes 0 instead of being dropped, so the others keep their
        /// places: "8 x 8 4" gives 8, 0, 8, 4.
        /// </summary>
        float[] Numbers(string name) =>
            Text(name)
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(n => Parse(name, n) ?? 0)
                .ToArray();

        /// <summary>Reports an error and returns null.</summary>
        T? Wrong<T>(string what)
        {
            // T must itself be nullable, as in Wrong<Vector4?>. With a plain Vector4 the default
            // would be zeros, which would override the inherited value.
            Report(what);
            return default;
        }

        public void ReportUnread()
        {
            foreach (var attribute in element.Attributes())
            {
                if (!read.Contains(attribute.Name.LocalName))
                    Report($"<{element.Name.LocalName}> has no attribute {attribute.Name.LocalName}");
            }
        }
    }
}
