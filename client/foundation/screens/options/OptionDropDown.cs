namespace Ironveil.Client;

/// <summary>A drop-down that reports the selected entry.</summary>
public class OptionDropDown : Component
{
    /// <summary>Entries that are added when the drop-down is first shown.</summary>
    public List<string> Items = [];

    [NotStored] public Lobby_OptionUI.GetIntValueTodo? GetValueTodo;

    [NotStored] public int choose;
    public DropDown drop = null!;
    [Optional] public Text? ShowText;

    protected override void WhenStarted()
    {
        foreach (var item in Items)
            drop.Options.Add(new DropDownOption { Text = item });
    }

    /// <summary>Called when the player selected an entry.</summary>
    public void ChangeValueToDo() => GetValue(drop.Value);

    /// <summary>Selects an entry.</summary>
    public void GetValue(int input)
    {
        choose = input;
        drop.SetWithoutNotify(input);
        GetValueTodo?.Invoke(choose);
    }
}
