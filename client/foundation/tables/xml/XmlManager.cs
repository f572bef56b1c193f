using System.Collections;
using static Ironveil.Client.XmlParser;

namespace Ironveil.Client;

/// <summary>Loads all XML tables in parallel. A table that is missing or not loaded yet is empty.</summary>
[Unused]
public sealed class XmlManager : Singleton<XmlManager>
{
    static readonly XmlDocument emptyDocument = new();

    readonly Dictionary<string, XmlDocument> docList = [];

    /// <summary>Always empty. The texts are in a CSV table.</summary>
    readonly XmlDocument languageTable = new();

    [Unused]
    public bool IsComplete { get; private set; }

    public void Initialize(Component host)
    {
        docList.Clear();
        IsComplete = false;
        host.StartRoutine(LoadAllCommonFilesAsync(host));
    }

    public IEnumerator LoadAllCommonFilesAsync(Component host)
    {
        for (var kind = eType.COMMON_BEGIN + 1; kind < eType.COMMON_END; kind++)
        {
            var document = new XmlDocument();
            var name = kind.ToString();
            host.StartRoutine(document.LoadAsync(name, _ => docList[name] = document));
        }

        yield return Wait.Until(() => docList.Count >= (int)eType.COMMON_END - 1);
        IsComplete = true;
    }

    public XmlDocument GetXmlDoc(eType xmlType) =>
        xmlType == eType.LanguageTable ? languageTable : docList.GetValueOrDefault(xmlType.ToString(), emptyDocument);
}
