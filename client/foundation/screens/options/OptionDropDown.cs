namespace Ironveil.Client;

/// <summary>A drop-down that tells the chosen entry.</summary>
public class OptionDropDown : Component
{
    /// <summary>Entries that are added to those of the drop-down when it is first shown.</summary>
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

    /// <summary>The player chose.</summary>
    public void ChangeValueToDo() => GetValue(drop.Value);

    /// <summary>Shows a choice.</summary>
    public void GetValue(int input)
    {
        choose = input;
        drop.SetWithoutNotify(input);
        GetValueTodo?.Invoke(choose);
    }
}
