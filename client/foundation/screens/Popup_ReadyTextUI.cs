namespace Ironveil.Client;

/// <summary>The question box of the start-up, there before any asset pack is. Cancelling ends the game.</summary>
public sealed class Popup_ReadyTextUI : UIBase
{
    /// <param name="isOK">True for confirm.</param>
    public delegate void ButtonCallback(bool isOK);

    public Text Title = null!;
    public Text text = null!;

    /// <summary>The layout with one button, and that with two.</summary>
    public SceneObject[] ButtonType = [];

    /// <summary>Set before each opening: closing forgets it.</summary>
    [NotStored] public ButtonCallback? callback;
}
