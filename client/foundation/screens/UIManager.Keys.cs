namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>Runs before all screens, so that none of them reacts to a key that answers a message.</summary>
    protected override int Order => -100;

    protected override void EveryFrame()
    {
        if (GetUI<TextUI>(false) is { Owner.IsShown: true } message)
            AnswerByEscape(message.ButtonType[1].Active ? message.Onclick_Cancel : message.Onclick_OK);
        else if (GetUI<Popup_ReadyTextUI>(false) is { Owner.IsShown: true } question)
            AnswerByEscape(question.ButtonType[1].Active ? question.Onclick_Cancel : question.Onclick_OK);
    }

    static void AnswerByEscape(Action cancel)
    {
        if (Input.Take(Key.Escape))
            cancel();
    }

    /// <summary>
    /// The popup that the back key closes: the topmost visible one. The lobby's top bar, short messages and the
    /// blocker of a capsule draw are skipped.
    /// </summary>
    public UIBase? TopPopup()
    {
        static bool CanClose(UIBase ui) =>
            ui.Name is not (nameof(eUItype.LobbyTopUI) or nameof(eUItype.Popup_NoticeText) or nameof(eUItype.StopWnd));

        return GetUIGroupList(eUIGroup.PopUp)
            .Where(ui => ui.Owner.IsShown && CanClose(ui))
            .MaxBy(ui => ui.Transform.SiblingIndex);
    }
}
