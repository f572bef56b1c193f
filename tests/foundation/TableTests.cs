namespace Ironveil.Tests;

/// <summary>How the tables of the game are read and searched.</summary>
public class TableTests : EngineFixture
{
    /// <summary>The table as which the tests' texts are read.</summary>
    const CSVManager.CSVList Table = CSVManager.CSVList.Recoil;

    static List<CSVRow> Parse(string text)
    {
        var rows = CSVReader.instance.Parse(text, Table, false);
        // In spite of its name, GetList stores the rows. The lookups search in them.
        if (CSVManager.instance.GetEntry(Table) is { } header)
            CSVManager.instance.GetList(Table, header, rows);

        return rows;
    }

    [Fact]
    public void A_final_line_break_adds_an_empty_row()
    {
        var rows = Parse("ID,NAME\r\n1,A\r\n");
        Assert.Equal(2, rows.Count);
        Assert.Equal("A", rows[0]["NAME"]);
        Assert.True(rows[1].IsBlank);
        Assert.Null(rows[1]["NAME"]);
        Assert.Equal("", CSVManager.instance.GetStringItem(Table, "ID", "", "ID"));
    }

    /// <summary>
    /// A quote begins or ends a quoted part, in which commas become spaces. The quote is removed, but the character
    /// after it always stays. If that is another quote, it doesn't begin or end a part. Cells without a column are
    /// left out.
    /// </summary>
    [Theory]
    [InlineData("x,\"a,b\",y", "x|a b|y")]
    [InlineData("x,\"\"\"hi\"\"\",y", "x|\"hi\"|y")]
    [InlineData("\"\",a", "\" a")]
    [InlineData("1,2,3,4,5", "1|2|3|4")]
    [InlineData("1", "1")]
    public void A_line_is_split_into_these_fields(string line, string fields)
    {
        var row = Parse("a,b,c,d\n" + line)[0];
        var expected = fields.Split('|');
        for (var i = 0; i < 4; i++)
            Assert.Equal(i < expected.Length ? expected[i] : null, row["abcd"[i].ToString()]);
    }

    [Fact]
    public void Lookups_compare_as_text_and_return_a_marker_for_missing_values()
    {
        Parse("""
            KEY,KEY_A,NAME,N,F
            05,1,five, 7 ,1.5
            5,A_1,other,1.5,abc
            5,,last
            A_1,x,joined


            """);
        var tables = CSVManager.instance;
        Assert.Equal("other", tables.GetStringItem(Table, "KEY", "5", "NAME"));
        Assert.Equal("five", tables.GetStringItem(Table, "KEY", "05", "NAME"));
        // "KEY" + "A_1" and "KEY_A" + "1" are different lookups.
        Assert.Equal("joined", tables.GetStringItem(Table, "KEY", "A_1", "NAME"));
        Assert.Equal("five", tables.GetStringItem(Table, "KEY_A", "1", "NAME"));
        Assert.Null(tables.GetStringItem(Table, "KEY", "6", "NAME"));
        Assert.Null(tables.GetStringItem(Table, "KEY", "5", "name"));
        Assert.Null(tables.GetStringItem(CSVManager.CSVList.Car, "KEY", "5", "NAME"));

        Assert.Equal(7, tables.GetIntItem(Table, "KEY", "05", "N"));
        Assert.Equal(int.MinValue, tables.GetIntItem(Table, "KEY", "5", "N"));
        Assert.Equal(1.5f, tables.GetFloatItem(Table, "KEY", "05", "F"));
        Assert.Equal(float.NaN, tables.GetFloatItem(Table, "KEY", "5", "F"));

        // Rows can also be found by their index. The last one is 5, because both empty lines count.
        Assert.Equal("last", tables.GetStringItem(Table, 2, "NAME"));
        Assert.Null(tables.GetStringItem(Table, 2, "N"));
        Assert.Null(tables.GetStringItem(Table, -1, "KEY"));
        Assert.Null(tables.GetStringItem(Table, 6, "KEY"));
    }

    [Fact]
    public void If_two_columns_have_the_same_name_the_later_one_counts() =>
        Assert.Equal("2", Parse("A,A\n1,2")[0]["A"]);
}
