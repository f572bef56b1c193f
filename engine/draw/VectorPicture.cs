/*
 * Turns an SVG element tree into a flat list of paths with paints, which Draw replays on a canvas.
 * Read hands out one lazy picture per drawing in a file, and the constructor then walks that
 * drawing's elements once through Add. Style and matrix are passed down as values, so a change
 * made by an element reaches only itself and what lies below it. ReadShape supplies the outline
 * and MakePaint the colour or gradient. Transforms are applied to the paths while reading, so Draw
 * only has to map Box onto its target.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// A vector picture from an SVG file. It supports what our drawings use: shapes, groups, "use", transforms, linear
/// gradients and short texts in the theme's fonts. A full SVG library would need a quarter of a second before its
/// first picture.
/// </summary>
sealed partial class VectorPicture
{
    /// <summary>The values that a shape inherits from the elements around it.</summary>
    readonly record struct Style(string Fill, string Stroke, float StrokeWidth, SKStrokeCap Cap, SKStrokeJoin Join,
        float Opacity, bool EvenOdd)
    {
        /// <summary>
        /// A shape without attributes is therefore filled in black and has no outline, as SVG
        /// prescribes.
        /// </summary>
        public static readonly Style Default = new(
            Fill: "black", Stroke: "none", StrokeWidth: 1, SKStrokeCap.Butt, SKStrokeJoin.Miter, Opacity: 1,
            EvenOdd: false);
    }

    /// <summary>
    /// The fill and the stroke of an element share one path object, so a path must not change once
    /// it is in the list.
    /// </summary>
    sealed record Shape(SKPath Path, SKPaint Paint);

    /// <summary>
    /// In painting order: later shapes cover earlier ones.
    /// </summary>
    readonly List<Shape> shapes = [];
    /// <summary>
    /// The topmost element of the file, even for an inner picture, so that ids outside that picture
    /// can be found.
    /// </summary>
    readonly XElement root;

    VectorPicture(XElement picture)
    {
        root = picture.AncestorsAndSelf().Last();
        var box = ParseNumbers(picture.Attribute("viewBox")?.Value ?? "");
        // A viewBox counts only with exactly four numbers. Without it, the area starts at 0, 0 and
        // takes its size from width and height.
        Box = box.Length == 4
            ? SKRect.Create(box[0], box[1], box[2], box[3])
            : SKRect.Create(0, 0, NumberOf(picture, "width"), NumberOf(picture, "height"));
        // With a viewBox of "0 0 24 24" and no width, the width is 24. The same goes for "100%",
        // which does not parse as a number.
        Size = new Vector2(NumberOf(picture, "width", Box.Width), NumberOf(picture, "height", Box.Height));

        var style = Style.Default;
        // Ancestors come nearest first. They are reversed so that the nearer one has the last
        // word. Only their styles are taken over, not their transforms.
        foreach (var ancestor in picture.Ancestors().Reverse())
            style = Inherit(style, ancestor);

        style = Inherit(style, picture);
        foreach (var child in picture.Elements())
            Add(child, style, SKMatrix.Identity);
    }

    /// <summary>The visible area of the drawing.</summary>
    SKRect Box { get; }

    public Vector2 Size { get; }

    /// <summary>The pictures of a file: the whole one under "", and each picture inside it that has an id.</summary>
    public static Dictionary<string, Lazy<VectorPicture>> Read(AssetFile file)
    {
        var root = Load(file, LoadOptions.None);
        var pictures = new Dictionary<string, Lazy<VectorPicture>>(StringComparer.OrdinalIgnoreCase)
        {
            [""] = new(() => new VectorPicture(root)),
        };
        // A later duplicate replaces an earlier one, and ids that differ only in case are
        // duplicates here. The drawing is built at the first access to the value, so a malformed
        // number throws there and not in Read.
        foreach (var inner in root.Descendants().Where(e => e.Name.LocalName == "svg" && e.Attribute("id") is not null))
            pictures[inner.Attribute("id")!.Value] = new(() => new VectorPicture(inner));

        return pictures;
    }

    static XElement Load(AssetFile file, LoadOptions options)
    {
        // A file with a DOCTYPE makes the reader throw.
        using var reader = XmlReader.Create(file.FullName,
            new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
        return XDocument.Load(reader, options).Root!;
    }

    /// <param name="oneColor">Draws all lines and surfaces in white, for a mask.</param>
    public void Draw(SKCanvas canvas, SKRect target, bool oneColor)
    {
        canvas.Save();
        // The calls act on a point in reverse order. With a Box from 4 to 28 and a target 48 wide
        // at 10, x = 16 becomes 12, then 24, then 34. Each axis has its own scale, so a target
        // with other proportions stretches the drawing.
        canvas.Translate(target.Left, target.Top);
        canvas.Scale(target.Width / Box.Width, target.Height / Box.Height);
        canvas.Translate(-Box.Left, -Box.Top);
        foreach (var (path, paint) in shapes)
        {
            if (!oneColor)
            {
                canvas.DrawPath(path, paint);
                continue;
            }

            // A copy, because the stored paint is needed again for drawing in colour. A shader
            // would take precedence over the colour, so it has to go; a gradient becomes plain
            // white with the opacity of its shape.
            using var white = paint.Clone();
            white.Shader = null;
            white.Color = SKColors.White.WithAlpha(paint.Color.Alpha);
            canvas.DrawPath(path, white);
        }

        canvas.Restore();
    }

    /// <summary>
    /// Only "g" and "use" lead further down. Shapes inside other elements, such as "defs" or an
    /// inner "svg", appear only when a "use" names them.
    /// </summary>
    void Add(XElement element, Style style, SKMatrix matrix)
    {
        style = Inherit(style, element);
        if (element.Attribute("transform") is { } transform)
            matrix = matrix.PreConcat(ReadTransform(transform.Value));

        switch (element.Name.LocalName)
        {
            case "g":
                foreach (var child in element.Elements())
                    Add(child, style, matrix);

                return;
            case "use":
                var link = element.Attribute("href")
                    ?? element.Attribute(XName.Get("href", "http://www.w3.org/1999/xlink"));
                var id = (link?.Value ?? "").TrimStart('#');
                if (FindById(id) is { } used)
                {
                    // The offset comes before the transform of the used element in the product, so
                    // it moves the element after that transform. The element inherits its style
                    // from the "use", not from the place where it is defined.
                    var offset = SKMatrix.CreateTranslation(NumberOf(element, "x"), NumberOf(element, "y"));
                    Add(used, style, matrix.PreConcat(offset));
                }

                return;
        }

        if (ReadShape(element) is not { } path)
            return;

        path.FillType = style.EvenOdd ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
        path.Transform(matrix);
        // The path is already transformed, but the stroke width is not. The root of the area's
        // growth gives one factor for both axes: scale(2 8) yields 4, so a width of 1.5 becomes 6.
        // A pure rotation yields 1, and the absolute value allows for mirroring.
        var scale = MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
        // The bounds are read after the transform, because gradients are laid out in the final
        // coordinates. The fill is added before the stroke, which has to lie on top.
        if (MakePaint(style.Fill, style.Opacity, path.Bounds) is { } fill)
            shapes.Add(new Shape(path, fill));

        if (MakePaint(style.Stroke, style.Opacity, path.Bounds) is { } stroke)
        {
            stroke.IsStroke = true;
            stroke.StrokeWidth = style.StrokeWidth * scale;
            stroke.StrokeCap = style.Cap;
            stroke.StrokeJoin = style.Join;
            shapes.Add(new Shape(path, stroke));
        }
    }

    /// <summary>
    /// Searches the whole file at each call and takes the first match. Unlike the keys in Read, ids
    /// are case-sensitive here.
    /// </summary>
    XElement? FindById(string id) => root.Descendants().FirstOrDefault(e => e.Attribute("id")?.Value == id);

    /// <summary>
    /// Returns null for an element that is not a supported shape, and Add then skips it.
    /// </summary>
    static SKPath? ReadShape(XElement element)
    {
        float Get(string name, float fallback = 0) => NumberOf(element, name, fallback);

        using var path = new SKPathBuilder();
        switch (element.Name.LocalName)
        {
            case "path":
                return SKPath.ParseSvgPathData(element.Attribute("d")?.Value ?? "");
            case "polygon" or "polyline":
                var numbers = ParseNumbers(element.Attribute("points")?.Value ?? "");
                // An odd number at the end is dropped: 7 numbers make 3 points.
                var points = new SKPoint[numbers.Length / 2];
                for (var i = 0; i < points.Length; i++)
                    points[i] = new SKPoint(numbers[i * 2], numbers[i * 2 + 1]);

                path.AddPoly(points, element.Name.LocalName == "polygon");
                return path.Detach();
            case "rect":
                // Either radius stands in for the other: with only ry = 3, both are 3. With
                // neither, the corners are square.
                var corner = Get("rx", Get("ry"));
                path.AddRoundRect(SKRect.Create(Get("x"), Get("y"), Get("width"), Get("height")),
                    corner, Get("ry", corner));
                return path.Detach();
            case "circle":
                path.AddCircle(Get("cx"), Get("cy"), Get("r"));
                return path.Detach();
            case "ellipse":
                path.AddOval(SKRect.Create(Get("cx") - Get("rx"), Get("cy") - Get("ry"), Get("rx") * 2, Get("ry") * 2));
                return path.Detach();
            case "line":
                path.MoveTo(Get("x1"), Get("y1"));
                path.LineTo(Get("x2"), Get("y2"));
                return path.Detach();
            case "text":
                return ReadText(element, Get("x"), Get("y"));
            default:
                return null;
        }
    }

    /// <summary>
    /// Reads a text in the theme style named by "class". "text-anchor" sets which point of the text x refers to.
    /// </summary>
    static SKPath ReadText(XElement element, float x, float y)
    {
        var style = Theme.Text(element.Attribute("class")?.Value ?? "body");
        using var layout = new TextLayout(new TextRequest(element.Value, style, NumberOf(element, "font-size"),
            float.PositiveInfinity, Shortens: false, Tags: false));
        // With x = 50 and a text 30 wide, "middle" starts at 35 and "end" at 20.
        x -= element.Attribute("text-anchor")?.Value switch
        {
            "middle" => layout.Size.X / 2,
            "end" => layout.Size.X,
            _ => 0,
        };
        return layout.Outline(x, y);
    }

    /// <summary>
    /// Null means that nothing is drawn for this fill or stroke.
    /// </summary>
    SKPaint? MakePaint(string color, float opacity, SKRect bounds)
    {
        if (color == "none")
            return null;

        var paint = new SKPaint { IsAntialias = true };
        // "url(#sky)" gives the id "sky". If no element has it, the shader stays null and the
        // paint keeps its default black.
        if (color.StartsWith("url(#", StringComparison.Ordinal))
            paint.Shader = ReadGradient(color[5..].TrimEnd(')'), bounds);
        else
            paint.Color = ReadColor(color);

        // The alpha of the paint also fades a shader, so this works for gradients too.
        paint.Color = paint.Color.WithAlpha((byte)MathF.Round(paint.Color.Alpha * opacity));
        return paint;
    }

    SKShader? ReadGradient(string id, SKRect bounds)
    {
        if (FindById(id) is not { } gradient)
            return null;

        // Each child element counts as a stop, so a gradient must not contain anything else.
        var stops = gradient.Elements().ToArray();
        // Coordinates are fractions of the shape's bounds: with a left edge of 10 and a width of
        // 40, 0.5 lies at 30. Without attributes, the gradient runs from left to right along the
        // top edge.
        SKPoint Point(string x, string y, float defaultX) => new(
            bounds.Left + bounds.Width * NumberOf(gradient, x, defaultX),
            bounds.Top + bounds.Height * NumberOf(gradient, y));

        var colors = Array.ConvertAll(stops, StopColor);
        var offsets = Array.ConvertAll(stops, s => NumberOf(s, "offset"));
        return SKShader.CreateLinearGradient(Point("x1", "y1", 0), Point("x2", "y2", 1), colors, offsets,
            SKShaderTileMode.Clamp);
    }

    static SKColor StopColor(XElement stop)
    {
        var color = ReadColor(stop.Attribute("stop-color")?.Value ?? "black");
        // Replaces any alpha in the colour itself. The cast cuts off the fraction, so 0.5 gives
        // 127.
        return color.WithAlpha((byte)(255 * NumberOf(stop, "stop-opacity", 1)));
    }

    /// <summary>
    /// An attribute replaces the inherited value, except for opacity, which multiplies: 0.5 inside
    /// 0.5 gives 0.25. It must therefore run just once per element on the way down. CSS in a
    /// "style" attribute has no effect.
    /// </summary>
    static Style Inherit(Style style, XElement element)
    {
        string Get(string name, string fallback) => element.Attribute(name)?.Value ?? fallback;

        return new Style(
            Get("fill", style.Fill),
            Get("stroke", style.Stroke),
            NumberOf(element, "stroke-width", style.StrokeWidth),
            element.Attribute("stroke-linecap")?.Value switch
            {
                "round" => SKStrokeCap.Round,
                "square" => SKStrokeCap.Square,
                "butt" => SKStrokeCap.Butt,
                _ => style.Cap,
            },
            element.Attribute("stroke-linejoin")?.Value switch
            {
                "round" => SKStrokeJoin.Round,
                "bevel" => SKStrokeJoin.Bevel,
                "miter" => SKStrokeJoin.Miter,
                _ => style.Join,
            },
            style.Opacity * NumberOf(element, "opacity", 1),
            element.Attribute("fill-rule") is { } rule ? rule.Value == "evenodd" : style.EvenOdd);
    }

    /// <summary>
    /// The first parser that accepts the text decides. A name that neither knows becomes black,
    /// apart from "white".
    /// </summary>
    static SKColor ReadColor(string text)
    {
        if (Color.TryParse(text, out var color))
            return color.ToSkia();

        if (SKColor.TryParse(text, out var hexColor))
            return hexColor;

        return text == "white" ? SKColors.White : SKColors.Black;
    }

    /// <summary>
    /// The last step acts on a point first: "translate(10 5) scale(2)" takes (3, 1) to (6, 2) and
    /// then to (16, 7).
    /// </summary>
    static SKMatrix ReadTransform(string text)
    {
        var matrix = SKMatrix.Identity;
        foreach (var step in Steps(text))
        {
            var open = step.IndexOf('(');
            var values = ParseNumbers(step[(open + 1)..]);
            // A separator before the name is trimmed, and an unknown name changes nothing. SVG
            // lists a "matrix" column by column but SKMatrix takes rows, hence the order 0, 2, 4,
            // 1, 3, 5.
            matrix = matrix.PreConcat(step[..open].Trim(' ', ',') switch
            {
                "translate" => SKMatrix.CreateTranslation(values[0], values.Length > 1 ? values[1] : 0),
                "scale" => SKMatrix.CreateScale(values[0], values.Length > 1 ? values[1] : values[0]),
                "rotate" => values.Length > 2
                    ? SKMatrix.CreateRotationDegrees(values[0], values[1], values[2])
                    : SKMatrix.CreateRotationDegrees(values[0]),
                "matrix" => new SKMatrix(values[0], values[2], values[4], values[1], values[3], values[5], 0, 0, 1),
                _ => SKMatrix.Identity,
            });
        }

        return matrix;
    }

    /// <summary>
    /// "translate(10 5) scale(2)" becomes "translate(10 5" and "scale(2"; ReadTransform relies on
    /// the bracket that is left.
    /// </summary>
    static string[] Steps(string transform) =>
        transform.Split(')', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// <summary>The value of a numeric attribute.</summary>
    static float NumberOf(XElement element, string name, float fallback = 0) =>
        element.Attribute(name) is { } given && float.TryParse(given.Value.TrimEnd('p', 'x'), NumberStyles.Float,
            CultureInfo.InvariantCulture, out var value)
            ? value
            : fallback;

    /// <summary>
    /// Empty text gives an empty array. Unlike NumberOf, this throws on anything that is not a
    /// number, including a unit such as "px".
    /// </summary>
    static float[] ParseNumbers(string text) =>
        text.Split([' ', ',', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries)
            .Select(n => float.Parse(n, CultureInfo.InvariantCulture))
            .ToArray();
}
