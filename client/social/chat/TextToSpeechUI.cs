using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// The quick messages of a match. It opens their list, sends them, and shows received ones for a moment.
/// </summary>
public sealed class TextToSpeechUI : Component
{
    const KeyEvent OpenKey = KeyEvent.Skill1;

    /// <summary>How long the banner is shown, in seconds.</summary>
    const double BannerTime = 2;

    public TTSDisplay ttsDisplay = null!;

    /// <summary>The banner with the last message.</summary>
    public SceneObject ttsMsg = null!;
    public Text text = null!;

    /// <summary>Set when the pointer was pressed while the list is open. Releasing it closes the list.</summary>
    [NotStored] public bool touch;

    /// <summary>The frame in which the list opened, so that the same click doesn't close it.</summary>
    int openedIn;

    Routine? hiding;

    protected override void EveryFrame()
    {
        if (!ttsDisplay.Owner.Active)
        {
            if (InputManager.GetKeyDown(OpenKey) && !FreePointer.AnyShown)
                ToggleTTS(true);

            return;
        }

        touch |= Input.WasPressed(Key.MouseLeft) && Clock.Frame > openedIn;
        var wasClicked = touch && Input.WasReleased(Key.MouseLeft);
        if (wasClicked || InputManager.GetKeyDown(OpenKey) || ttsDisplay.keys.Take(Key.Escape))
            ToggleTTS(false);
    }

    public void ToggleTTS(bool bOn)
    {
        touch = false;
        openedIn = Clock.Frame;
        ttsDisplay.Owner.SetActive(bOn);
    }

    /// <summary>Shows a message here and sends it to the team.</summary>
    public void Send(string message)
    {
        var player = Network_Ingame.MyCharacter;
        TTSManager.Instance.Speak(message);
        ShowTTSMsg($"[{player?.Nickname}] {message}");
        var isRed = player?.GetTeamFlag() == eTEAMFLAG.REDTEAM;
        ChattingSystem.SayInRoom(isRed ? CHATTINGTYPE.Spoken_Red : CHATTINGTYPE.Spoken_Blue, message);
    }

    public void ShowTTSMsg(string msg)
    {
        if (!Owner.IsShown)
            return;

        text.Value = PlayerText.OneLine(msg);
        ttsMsg.SetActive(true);
        hiding?.Stop();
        hiding = StartRoutine(HideLater());
    }

    IEnumerator HideLater()
    {
        yield return Wait.Seconds(BannerTime);
        ttsMsg.SetActive(false);
    }

    protected override void WhenDisabled() => ttsMsg.SetActive(false);
}
