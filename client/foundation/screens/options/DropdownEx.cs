using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ironveil.Client;

/// <summary>
/// A drop-down whose entries have a value. In the template, the text of an entry is a JSON object such as {"index":
/// 1866, "args": [], "extraValue": 9}: a text number, a prefix, and the value.
/// </summary>
public class DropdownEx : DropDown
{
    static readonly JsonSerializerOptions WithFields = new() { IncludeFields = true };

    public class OptionDataEx : DropDownOption
    {
        [NotStored] public JsonNode? ExtraValue;

        internal DropdownExJson? Source;
    }

    public class DropdownExJson : TextCsvJson
    {
        public JsonNode? extraValue;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Options = Options.ConvertAll(Read);
    }

    /// <summary>The language may have changed since it was last shown.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        foreach (var option in Options)
        {
            if (option is OptionDataEx { Source: { } source })
                option.Text = Write(source);
        }

        RefreshShownValue();
    }

    /// <summary>The value of the selected entry, or null.</summary>
    public JsonNode? GetSelectedExtraValue() =>
        Value < Options.Count ? (Options[Value] as OptionDataEx)?.ExtraValue : null;

    /// <summary>Selects the first entry with that value. Does nothing if no entry has it.</summary>
    public void Select_byExtraValue(JsonNode? extraValue, bool bNotify)
    {
        var index = Options.FindIndex(o => o is OptionDataEx { ExtraValue: { } value }
            && JsonNode.DeepEquals(value, extraValue));
        if (index < 0)
            return;

        if (bNotify)
            Value = index;
        else
            SetWithoutNotify(index);
    }

    DropDownOption Read(DropDownOption given)
    {
        try
        {
            var source = JsonSerializer.Deserialize<DropdownExJson>(given.Text, WithFields)!;
            return new OptionDataEx { Text = Write(source), ExtraValue = source.extraValue, Source = source };
        }
        catch (JsonException e)
        {
            Log.Error(e, $"entry of {Name}");
            return given;
        }
    }

    static string Write(DropdownExJson source)
    {
        // The prefix would also fill a placeholder, but none of the texts with a prefix has one.
        var text = UIUtil.GetLanguageText(source.index, source.args);
        return source.args is { Length: > 0 } args ? args[0] + " " + text : text;
    }
}
