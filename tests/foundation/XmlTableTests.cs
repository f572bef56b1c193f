using static Ironveil.Client.XmlParser;

namespace Ironveil.Tests;

/// <summary>Tables in XML files. The content has none at the moment.</summary>
public class XmlTableTests : EngineFixture
{
    /// <summary>
    /// A list is only read as numbers if all its entries are. Everything except an empty text and "false" is true.
    /// </summary>
    /// <param name="texts">The length of the value when it is read as a list of texts.</param>
    /// <param name="numbers">Its length as a list of numbers.</param>
    [Theory]
    [InlineData("1.5;2;x", 0, 0, true, 3, 0)]
    [InlineData("-2.7;4", -2.7f, -2, true, 2, 2)]
    [InlineData("FALSE", 0, 0, false, 1, 0)]
    [InlineData("0", 0, 0, true, 1, 1)]
    [InlineData("", 0, 0, false, 0, 0)]
    public void A_value_can_be_read_as_every_type(string text, float number, int whole, bool flag,
        int texts, int numbers)
    {
        var value = new XmlElement(text);
        Assert.Equal((number, whole, flag), (value.GetFloat, value.GetInt, value.GetBool));
        Assert.Equal((texts, numbers), (value.GetStringValues.Count, value.GetFloatValues.Count));
    }

    /// <summary>
    /// Rows without a positive number as their id are left out. At an id that is used twice, reading stops and fails.
    /// </summary>
    [Theory]
    [InlineData("<T><G><Node><ID>2</ID></Node></G><Node><a>1</a><ID>0</ID></Node><Node><ID>x</ID></Node><Node/></T>",
        true, new[] { 2 })]
    [InlineData("<T><Node><ID>2</ID></Node><Node><ID>2</ID></Node><Node><ID>3</ID></Node></T>", false, new[] { 2 })]
    [InlineData("<T><Node><ID>2</ID></T>", false, new int[0])]
    [InlineData("<!DOCTYPE T [<!ENTITY x SYSTEM 'file:///etc/hostname'>]><T><Node><ID>2</ID><a>&x;</a></Node></T>",
        false, new int[0])]
    public void Rows_with_an_id_are_read_up_to_the_first_error(string text, bool isRead, int[] ids)
    {
        var table = new XmlDocument();
        Assert.Equal(isRead, table.Process_Parse(text));
        Assert.Equal(ids, table.GetList.Keys);
    }

    [Fact]
    public void All_tables_load_in_parallel_and_missing_ones_are_empty()
    {
        var content = Assets.BuiltIn;
        Directory.CreateDirectory(Path.Combine(Data, "XML"));
        File.WriteAllText(Path.Combine(Data, "XML/WeaponTable.xml"), """
            <T>
              <Node><ID>7</ID><name>Wren</name><damage>31.5</damage><maxBulletAmount>90</maxBulletAmount></Node>
            </T>
            """);
        File.WriteAllText(Path.Combine(Data, "XML/EmblemTable.xml"),
            "<T><Node><ID>4</ID><ItemTitle>Star</ItemTitle></Node></T>");
        Assets.BuiltIn = new AssetSource(Data);
        try
        {
            XmlManager.instance.Initialize(MainThreadDispatcher.Instance);
            PlayUntil(() => XmlManager.instance.IsComplete);
        }
        finally
        {
            Assets.BuiltIn = content;
        }

        // Both calls add to the same list.
        var loader = new LoadFromXMLTable();
        loader.LoadEmblemFromXMLTable();
        Assert.Equal([(4, "Star", 0, 0), (7, "Wren", 31.5f, 90)],
            loader.LoadWeaponFromXMLTable().Select(i => (i.itemCode, i.itemName, i.damage, i.maxBulletAmount)));

        // A table that is missing, and a row that is missing.
        Assert.Equal("", XML.GetString(eType.PartsTable, 7, "name"));
        Assert.Equal(0, XML.GetInt(eType.WeaponTable, 8, "damage"));
    }
}
