namespace Ironveil.Client;

/// <summary>
/// The XML tables, and functions to read their values. The content has no such tables at the moment, and only tests
/// load them. The game's data is in the CSV tables.
/// </summary>
public static class XmlParser
{
    /// <summary>
    /// The possible tables. Each file is named after its member. <see cref="XmlManager"/> loads those between
    /// COMMON_BEGIN and COMMON_END.
    /// </summary>
    public enum eType
    {
        COMMON_BEGIN = 0,
        XmlReadTestData = 1,
        EmblemTable = 2,
        WeaponTable = 3,
        CharacterTable = 4,
        CharacterPartsTable = 5,
        CharacterShopTable = 6,
        ItemShopTable = 7,
        WeaponProbabilityTable = 8,
        MaxAbilityProbabilityTable = 9,
        AbilityProbabilityTable = 10,
        AbilityTable = 11,
        PartsTable = 12,
        PartsProbabilityTable = 13,
        PartsMaxAbilityProbabilityTable = 14,
        COMMON_END = 15,
        LanguageTable = 10000,
    }

    /// <summary>Reads values of the XML tables.</summary>
    [Unused]
    public static class XML
    {
        public const int INVALID_ID = 0, INVALID_VALUE = 0;
        public const string NODE_TAG = "Node", ID_TAG = "ID";
        public const char SPLIT_SEPARATOR = ';';

        public static XmlDocument Get(eType xmlType) => XmlManager.instance.GetXmlDoc(xmlType);

        public static int GetInt(eType xmlType, int id, string label) => Get(xmlType).GetInt(id, label);

        public static float GetFloat(eType xmlType, int id, string label) => Get(xmlType).GetFloat(id, label);

        public static bool GetBool(eType xmlType, int id, string label) => Get(xmlType).GetBool(id, label);

        public static string GetString(eType xmlType, int id, string label) => Get(xmlType).GetString(id, label);

        [Unused]
        public static IReadOnlyList<float> GetFloatValues(eType xmlType, int id, string label) =>
            Get(xmlType).GetFloatValues(id, label);

        [Unused]
        public static IReadOnlyList<string> GetStringValues(eType xmlType, int id, string label) =>
            Get(xmlType).GetStringValues(id, label);
    }
}
