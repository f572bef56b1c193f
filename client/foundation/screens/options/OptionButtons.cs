namespace Ironveil.Client;

/// <summary>A row of buttons of which exactly one is selected.</summary>
public class OptionButtons : Component
{
    /// <summary>The highlight of each button.</summary>
    public List<SceneObject> ButtonOn = [];

    /// <summary>The index of the selected button.</summary>
    public int choose;

    /// <summary>Whether the selection is reported each time the row is shown.</summary>
    public bool EnableTodo = true;

    [NotStored] public Lobby_OptionUI.GetIntValueTodo? GetValueTodo;

    protected override void WhenEnabled()
    {
        if (EnableTodo)
            TouchButton(choose);
    }

    public void TouchButton(int a)
    {
        Show(a);
        GetValueTodo?.Invoke(a);
    }

    /// <summary>Selects a button without raising an event.</summary>
    public void Show(int index)
    {
        for (var i = 0; i < ButtonOn.Count; i++)
            Mark(ButtonOn[i], i == index);

        choose = index;
    }

    /// <summary>Shows or hides a highlight, and marks its button as selected.</summary>
    internal static void Mark(SceneObject mark, bool isOn)
    {
        mark.SetActive(isOn);
        if (mark.Parent?.Get<Button>() is { } button)
            button.IsSelected = isOn;
    }
}
