using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The message box for start-up, which works before the asset packs are loaded. Cancelling ends the game.
/// </summary>
public sealed class Popup_ReadyTextUI : UIBase
{
    /// <param name="isOK">True if the player confirmed.</param>
    public delegate void ButtonCallback(bool isOK);

    public Text Title = null!;
    public Text text = null!;

    /// <summary>The layouts with one button and with two.</summary>
    public SceneObject[] ButtonType = [];

    /// <summary>Set it before each opening, because closing resets it.</summary>
    [NotStored] public ButtonCallback? callback;

    /// <summary>How often the message box has been opened.</summary>
    int openings;

    /// <param name="args">Nothing, or title, text and whether there is only one button.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        openings++;
        Rect.Fill();
        Rect.LocalScale = Vector3.One;
        if (args.Length == 0)
            return;

        Title.Value = args[0].ToString() ?? "";
        text.Value = args[1].ToString() ?? "";
        var hasOneButton = args[2] is true;
        ButtonType[0].SetActive(hasOneButton);
        ButtonType[1].SetActive(!hasOneButton);
    }

    public override void OnClose()
    {
        callback = null;
        base.OnClose();
    }

    public void Onclick_OK() => Answer(true);

    public void Onclick_Cancel()
    {
        Answer(false);
        App.Quit();
    }

    void Answer(bool isOK)
    {
        var openingsBefore = openings;
        callback?.Invoke(isOK);
        // The callback may have opened the next message, which must stay open.
        if (openings == openingsBefore)
            OnClose();
    }
}
