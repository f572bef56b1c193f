namespace Ironveil.Client;

/// <summary>A row of buttons of which exactly one is marked.</summary>
public class OptionButtons : Component
{
    /// <summary>The mark of each button.</summary>
    public List<SceneObject> ButtonOn = [];

    /// <summary>The marked one.</summary>
    public int choose;

    /// <summary>Tells the choice again each time the row is shown.</summary>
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

    /// <summary>Marks a button without telling anybody.</summary>
    public void Show(int a)
    {
        for (var i = 0; i < ButtonOn.Count; i++)
            Mark(ButtonOn[i], i == a);

        choose = a;
    }

    /// <summary>Shows or hides a mark. The button that it lies on looks chosen with it.</summary>
    internal static void Mark(SceneObject mark, bool isOn)
    {
        mark.SetActive(isOn);
        if (mark.Parent?.Get<Button>() is { } button)
            button.IsSelected = isOn;
    }
}
