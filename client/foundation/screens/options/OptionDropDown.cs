namespace Ironveil.Client;

/// <summary>A drop-down that reports the selected entry.</summary>
public class OptionDropDown : Component
{
    /// <summary>Entries that are added when the drop-down is first shown.</summary>
    public List<string> Items = [];

    /// <summary>Called with the index of the selected entry.</summary>
    [NotStored] public Lobby_OptionUI.GetIntValueTodo? GetValueTodo;

    /// <summary>The index of the selected entry.</summary>
    [NotStored] public int choose;
    public DropDown drop = null!;
    [Optional, Unused] public Text? ShowText;

    protected override void WhenStarted()
    {
        foreach (var item in Items)
            drop.Options.Add(new DropDownOption { Text = item });
    }

    /// <summary>Called when the player selected an entry.</summary>
    public void ChangeValueToDo() => GetValue(drop.Value);

    /// <summary>Selects an entry and reports it. In spite of the name, it returns nothing.</summary>
    public void GetValue(int input)
    {
        choose = input;
        drop.SetWithoutNotify(input);
        GetValueTodo?.Invoke(choose);
    }
}
