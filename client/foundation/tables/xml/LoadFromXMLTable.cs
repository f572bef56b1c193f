/*
 * Builds LobbyItemInfo records from the emblem and weapon tables. Each public method gives Append
 * a table kind and a function that fills one record, and Append runs that function once per row
 * with a lookup from column label to value. The tables come from XmlManager through XML.Get, so a
 * call made before a table has loaded adds nothing.
 */
using static Ironveil.Client.XmlParser;

namespace Ironveil.Client;

/// <summary>An emblem or a weapon as described by the XML tables.</summary>
public sealed class LobbyItemInfo
{
    [Unused] public int itemCode, maxMagazineAmount, maxBulletAmount;
    [Unused]
    public string itemName = "", itemCategory = "", itemSubCategory = "", itemDesciption = "", explanation = "",
        spritePath = "", have = "";
    [Unused] public float damage, fireAngle, fireRebound, disfireRebound, weight, fireVelocity;
}

/// <summary>
/// Converts XML tables to item records. Each call adds to the same list. The content has no such tables at the moment.
/// </summary>
[Unused]
public sealed class LoadFromXMLTable
{
    public readonly List<LobbyItemInfo> ItemList = [];

    public List<LobbyItemInfo> LoadEmblemFromXMLTable() => Append(eType.EmblemTable, value => new LobbyItemInfo
    {
        itemCode = value("ID").GetInt,
        itemName = value("ItemTitle").GetString,
        spritePath = value("SpritePath").GetString,
        itemCategory = value("itemCategory").GetString,
        itemSubCategory = value("subCategory").GetString,
        have = value("have").GetString,
    });

    /// <summary>
    /// Labels are case-sensitive, so "ItemCategory" here and "itemCategory" in the emblem table are
    /// different columns. A missing column reads as 0 or as empty text.
    /// </summary>
    public List<LobbyItemInfo> LoadWeaponFromXMLTable() => Append(eType.WeaponTable, value => new LobbyItemInfo
    {
        itemCode = value("ID").GetInt,
        itemName = value("name").GetString,
        itemCategory = value("ItemCategory").GetString,
        itemSubCategory = value("usetype").GetString,
        itemDesciption = value("explanation").GetString,
        spritePath = "Graphic/UI/image/" + value("name").GetString,
        damage = value("damage").GetFloat,
        fireAngle = value("fireAngle").GetFloat,
        fireRebound = value("fireRebound").GetFloat,
        disfireRebound = value("disFireRebound").GetFloat,
        weight = value("weight").GetFloat,
        // The table has no separate value for it.
        fireVelocity = value("fireAngle").GetFloat,
        maxMagazineAmount = value("maxMagazineAmount").GetInt,
        maxBulletAmount = value("maxBulletAmount").GetInt,
        explanation = value("explanation").GetString,
    });

    List<LobbyItemInfo> Append(eType kind, Func<Func<string, XmlElement>, LobbyItemInfo> read)
    {
        var table = XML.Get(kind);
        // AddRange runs the lazy Select at once, in the order of the table's rows.
        ItemList.AddRange(table.GetList.Keys.Select(id => read(label => table.GetXmlElement(id, label))));
        // This is the shared list, not a copy: after loading emblems and then weapons, both
        // results hold both kinds.
        return ItemList;
    }
}
