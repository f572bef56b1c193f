namespace Ironveil.Client;

/// <summary>What a message box with a callback is.</summary>
public enum TextUIType
{
    /// <summary>Calls back when it is confirmed.</summary>
    Netwrok = 10,

    /// <summary>Only informs; the callback is dropped.</summary>
    None = 11,
}

/// <summary>The one message box. A new message takes the place of the one that is showing.</summary>
public sealed class TextUI : UIBase
{
    /// <param name="isOK">True for confirm, false for cancel.</param>
    public delegate void ButtonCallback(bool isOK);

    [NotStored] public ButtonCallback? callback;
    public Text title = null!;
    public Text text = null!;

    /// <summary>The layout with one button, and that with two.</summary>
    public SceneObject[] ButtonType = [];

    /// <summary>Captions of the two buttons: confirm, cancel.</summary>
    public Text[] buttonsTwo = [];
}
