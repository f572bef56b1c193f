namespace Ironveil.Client;

/// <summary>The kinds of message boxes with a callback.</summary>
public enum TextUIType
{
    /// <summary>Calls back when the player confirms.</summary>
    Netwrok = 10,

    /// <summary>Ignores the callback.</summary>
    None = 11,
}

/// <summary>The message box. There is only one, so a new message replaces the current one.</summary>
public sealed class TextUI : UIBase
{
    /// <param name="isOK">True if the player confirmed, false if they cancelled.</param>
    public delegate void ButtonCallback(bool isOK);

    [NotStored] public ButtonCallback? callback;
    public Text title = null!;
    public Text text = null!;

    /// <summary>The layouts with one button and with two.</summary>
    public SceneObject[] ButtonType = [];

    /// <summary>The captions of the two buttons: confirm, cancel.</summary>
    public Text[] buttonsTwo = [];

    /// <summary>How often the message box has been opened.</summary>
    int openings;

    /// <param name="args">
    /// Without arguments, the last message is shown again. Otherwise the first two are title and text, and there are
    /// three forms: only these two; with a <see cref="TextUIType"/> and a callback; or with six arguments, which add
    /// whether there is only one button, the captions of both, and a callback. Each text can also be the number of a
    /// language text.
    /// </param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen([]);
        openings++;
        callback = null;
        // Keep a short message at the top of the screen visible.
        UIManager.instance.GetUI<Popup_NoticeText>(false)?.Transform.SetAsLastSibling();
        CoverItems();
        if (args.Length == 0)
        {
            ResetTextLanguage(Owner);
            return;
        }

        title.Value = ReadText(args[0]).ToUpperInvariant();
        text.Value = ReadText(args[1]);
        var hasCaptions = args.Length == 6;
        var hasOneButton = !hasCaptions || args[2] is true;
        ButtonType[0].SetActive(hasOneButton);
        ButtonType[1].SetActive(!hasOneButton);
        if (hasCaptions)
        {
            buttonsTwo[0].Value = ReadText(args[3]).ToUpperInvariant();
            buttonsTwo[1].Value = ReadText(args[4]).ToUpperInvariant();
            callback = args[5] as ButtonCallback;
            return;
        }

        var hasCallback = args.Length > 3 && args[2] is TextUIType.Netwrok;
        if (hasCallback)
        {
            callback = args[3] as ButtonCallback;
            return;
        }

        // The caption of the button may still be in the previous language. Messages with a callback don't update it.
        ResetTextLanguage(Owner);
    }

    public override void OnClose()
    {
        var manager = UIManager.instance;
        // The inventory below an open enchanting popup stays covered until that popup closes.
        if (manager.IsOpen<Popup_Enchant>())
            manager.GetUI<Popup_Enchant>(false)?.turnOnEnchantEffect();
        else if (manager.IsOpen<InventoryUI>())
            manager.GetUI<InventoryUI>(false)?.EffectEraser.OrNull()?.SetActive(false);

        base.OnClose();
    }

    public void Onclick_OK() => Answer(true);

    public void Onclick_Cancel() => Answer(false);

    void Answer(bool isOK)
    {
        var openingsBefore = openings;
        try
        {
            callback?.Invoke(isOK);
        }
        finally
        {
            // The callback may have opened the next message, which must stay open.
            if (openings == openingsBefore)
                OnClose();
        }
    }

    /// <summary>Item effects would be visible through the message.</summary>
    static void CoverItems()
    {
        var manager = UIManager.instance;
        if (manager.IsOpen<InventoryUI>())
            manager.GetUI<InventoryUI>(false)?.EffectEraser.OrNull()?.SetActive(true);

        if (manager.IsOpen<Popup_Enchant>())
            manager.GetUI<Popup_Enchant>(false)?.turnOffEnchantEffect();
    }
}
