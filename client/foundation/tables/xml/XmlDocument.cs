using System.Collections;
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using static Ironveil.Client.XmlParser;

namespace Ironveil.Client;

/// <summary>
/// An XML table. Each element "Node" is a row, its children are the values, and the child "ID" is the key.
/// </summary>
[Unused]
public sealed class XmlDocument
{
    static readonly XmlElement emptyElement = new("");

    /// <summary>Prevents a table from including other files or expanding without limit.</summary>
    static readonly XmlReaderSettings Plain = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    public OrderedDictionary<int, Dictionary<string, XmlElement>> GetList { get; } = [];

    /// <summary>Parses on another thread. Don't read the table before it has finished.</summary>
    public IEnumerator LoadAsync(string filename, Action<bool> onComplete)
    {
        var text = Begin(filename);
        var isRead = false;
        yield return null;
        if (text is not null)
            yield return new WaitForThreadedTask(_ => isRead = Process_Parse(text));

        onComplete(isRead);
    }

    public IEnumerator Load(string filename, Action<bool> onComplete)
    {
        onComplete(Begin(filename) is { } text && Process_Parse(text));
        yield return null;
    }

    /// <summary>
    /// Returns false if the text is not valid XML, which adds no rows, or if an id is used twice. Then the rows before
    /// the second use are kept.
    /// </summary>
    public bool Process_Parse(string text)
    {
        try
        {
            using var reader = XmlReader.Create(new StringReader(text), Plain);
            return XDocument.Load(reader).Descendants(XML.NODE_TAG).All(AddRow);
        }
        catch (XmlException)
        {
            return false;
        }
    }

    public XmlElement GetXmlElement(int id, string label) =>
        GetList.GetValueOrDefault(id)?.GetValueOrDefault(label) ?? emptyElement;

    public int GetInt(int id, string label) => GetXmlElement(id, label).GetInt;

    public float GetFloat(int id, string label) => GetXmlElement(id, label).GetFloat;

    public bool GetBool(int id, string label) => GetXmlElement(id, label).GetBool;

    public string GetString(int id, string label) => GetXmlElement(id, label).GetString;

    public IReadOnlyList<float> GetFloatValues(int id, string label) => GetXmlElement(id, label).GetFloatValues;

    public IReadOnlyList<string> GetStringValues(int id, string label) => GetXmlElement(id, label).GetStringValues;

    public bool Unload()
    {
        GetList.Clear();
        return true;
    }

    string? Begin(string filename)
    {
        Unload();
        return Assets.Load<TextAsset>("XML/" + filename)?.Text;
    }

    /// <summary>Returns false if another row has the same id. A row without a valid id is skipped.</summary>
    bool AddRow(XElement node)
    {
        var id = XML.INVALID_ID;
        var row = new Dictionary<string, XmlElement>();
        foreach (var child in node.Elements())
        {
            if (child.Name.LocalName == XML.ID_TAG
                && (!int.TryParse(child.Value, CultureInfo.InvariantCulture, out id) || id <= XML.INVALID_ID))
                break;

            row[child.Name.LocalName] = new XmlElement(child.Value);
        }

        return id <= XML.INVALID_ID || GetList.TryAdd(id, row);
    }
}
