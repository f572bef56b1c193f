/*
 * Checks an SVG file against the elements, attributes and values that the reader supports, and
 * reports the rest through TemplateReader with their line numbers. Check flattens the document
 * into a list, gathers its ids, and then asks IsRead about each attribute of the known elements. A
 * file that is not valid XML gives a single report and no further checks.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;

namespace Ironveil.Engine;

// The reader ignores what it doesn't know, so the picture would silently look wrong. This check reports it.
sealed partial class VectorPicture
{
    static readonly HashSet<string> KnownElements =
        ["svg", "defs", "g", "use", "path", "polygon", "polyline", "rect", "circle", "ellipse", "line", "text",
            "linearGradient", "stop", "title", "desc"];

    /// <summary>Reports every element, attribute and value of a file that is not drawn as written.</summary>
    public static void Check(AssetFile file)
    {
        XElement[] elements;
        try
        {
            elements = [.. Load(file, LoadOptions.SetLineInfo).DescendantsAndSelf()];
        }
        catch (XmlException e)
        {
            TemplateReader.Report(file.FullName, e.LineNumber, e.Message);
            return;
        }

        // The ids are gathered before the loop, so that a reference to an element further down the
        // file is accepted.
        var ids = elements.Select(e => e.Attribute("id")?.Value).OfType<string>().ToHashSet();
        foreach (var element in elements)
        {
            void Report(string what) => TemplateReader.Report(file.FullName, ((IXmlLineInfo)element).LineNumber, what);

            if (!KnownElements.Contains(element.Name.LocalName))
            {
                Report($"<{element.Name.LocalName}> is not drawn");
                // The attributes of an unknown element are skipped, but its children are still
                // checked, since they have their own entries in elements.
                continue;
            }

            foreach (var attribute in element.Attributes()
                .Where(a => !a.IsNamespaceDeclaration && !IsRead(a.Name.LocalName, a.Value, ids)))
                Report($"{attribute} is not read");
        }
    }

    /// <summary>
    /// Arms are tried in order, so a fill of "url(#sky)" is looked up as the id "sky" before the
    /// colour arm could reject it. Numbers may end in px: "12px" passes as 12, while "50%" is
    /// reported. Names not listed, such as style, end in the last arm and are reported.
    /// </summary>
    static bool IsRead(string attribute, string value, HashSet<string> ids) => attribute switch
    {
        "id" or "class" or "version" or "viewBox" or "points" or "text-anchor" or "fill-rule" or "stroke-linecap"
            or "stroke-linejoin" => true,
        "x" or "y" or "width" or "height" or "x1" or "y1" or "x2" or "y2" or "cx" or "cy" or "r" or "rx" or "ry"
            or "stroke-width" or "opacity" or "offset" or "stop-opacity" or "font-size" =>
            float.TryParse(value.TrimEnd('p', 'x'), NumberStyles.Float, CultureInfo.InvariantCulture, out _),
        "fill" or "stroke" when value.StartsWith("url(#", StringComparison.Ordinal) =>
            ids.Contains(value[5..].TrimEnd(')')),
        "fill" or "stroke" or "stop-color" => value is "none" or "white" or "black" or "currentColor"
            || Color.TryParse(value, out _) || SKColor.TryParse(value, out _),
        "href" => ids.Contains(value.TrimStart('#')),
        "transform" =>
            Steps(value).All(step =>
                step.Split('(')[0].Trim(' ', ',') is "translate" or "scale" or "rotate" or "matrix"),
        "d" => SKPath.ParseSvgPathData(value) is not null,
        _ => false,
    };
}
