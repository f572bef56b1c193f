using System.Collections;

namespace Ironveil.Client;

/// <summary>The quick messages of a match: opens their list, sends one, and shows for a moment what was said.</summary>
public sealed class TextToSpeechUI : Component
{
    const double BannerTime = 2;

    public TTSDisplay ttsDisplay = null!;

    /// <summary>The banner.</summary>
    public SceneObject ttsMsg = null!;
    public Text text = null!;

    /// <summary>The pointer went down while the list shows: letting go closes it.</summary>
    [NotStored] public bool touch;

    /// <summary>The frame in which the list opened: the click that did it is not the one that closes it.</summary>
    int openedIn;

    Routine? hiding;

    /// <summary>Before the display, which would take the back key for its options.</summary>
    protected override int Order => -10;

    protected override void EveryFrame()
    {
        if (!ttsDisplay.Owner.Active)
        {
            if (InputManager.GetKeyDown(KeyEvent.Skill1) && !FreePointer.AnyShown)
                ToggleTTS(true);

            return;
        }

        touch |= Input.WasPressed(Key.MouseLeft) && Clock.Frame > openedIn;
        if (touch && Input.WasReleased(Key.MouseLeft) || InputManager.GetKeyDown(KeyEvent.Skill1) || ttsDisplay.keys.Take(Key.Escape))
            ToggleTTS(false);
    }

    public void ToggleTTS(bool bOn)
    {
        (touch, openedIn) = (false, Clock.Frame);
        ttsDisplay.Owner.SetActive(bOn);
    }

    /// <summary>Says a message, here and to the team.</summary>
    public void Send(string message)
    {
        var own = Network_Ingame.MyCharacter;
        TTSManager.Instance.Speak(message);
        ShowTTSMsg($"[{own?.Nickname}] {message}");
        ChattingSystem.SayInRoom(own?.GetTeamFlag() == eTEAMFLAG.REDTEAM ? CHATTINGTYPE.Spoken_Red : CHATTINGTYPE.Spoken_Blue, message);
    }

    public void ShowTTSMsg(string msg)
    {
        if (!Owner.Shown)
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
