using System.Collections;

namespace Ironveil.Client;

// Announcements: kill streaks and the winner of a round.
public partial class InGameUI
{
    /// <summary>The plate with the picture and the text of an announcement.</summary>
    public SceneObject killCall = null!;
    public Image killMarkUI = null!;
    public Text killMarkText = null!;

    /// <summary>The banners for the winner of a round: blue, red.</summary>
    public Transform WinTeamTr = null!;

    /// <summary>The number of kills in quick succession.</summary>
    int killCount;

    /// <summary>Hides the announcement, and then ends the streak.</summary>
    Routine? timer;

    /// <summary>Announces a headshot or a streak. A single kill is only counted.</summary>
    /// <param name="isHead">
    /// Whether it was a headshot. Such a kill is reported twice: first without this flag, which counts it, and then
    /// with it.
    /// </param>
    public void SetKillMarkUI(bool isHead)
    {
        const int doubleKillText = 4409, multiKillText = 4410, headshotText = 4411;
        if (KillEffect == 0)
            return;

        if (!isHead)
            killCount++;

        timer?.Stop();
        var isPlainKill = !isHead && killCount <= 1;
        if (isPlainKill)
        {
            timer = StartRoutine(EndKillMark());
            return;
        }

        // During a streak, a headshot only repeats the streak's announcement.
        switch (killCount)
        {
            case 2:
                Announce("Kill_Doublekill", "doublekill", GetLanguageText(doubleKillText));
                break;
            case 3:
                Announce("Kill_Multikill", "multikill", GetLanguageText(multiKillText));
                break;
            case > 3:
                Announce("Kill_Ironveil", "ironveil", "Ironveil");
                break;
            default:
                Announce("Kill_Head", "headshotkill", GetLanguageText(headshotText));
                break;
        }

        timer = StartRoutine(EndKillMark());
    }

    void Announce(string picture, string sound, string text)
    {
        Effect.Radio(sound);
        killMarkUI.Sprite = GetShopImage("Ingame", picture, isShop: false) ?? killMarkUI.Sprite;
        killMarkText.Value = text;
        killCall.SetActive(true);
    }

    IEnumerator EndKillMark()
    {
        yield return Wait.Seconds(2);
        killCall.SetActive(false);
        yield return Wait.Seconds(1);
        killCount = 0;
    }

    /// <summary>Shows or hides the winner of a round.</summary>
    public void SetRoundWin(bool isOpen, eTEAMFLAG winTeam)
    {
        WinTeamTr.Owner.SetActive(isOpen);
        if (!isOpen)
            return;

        WinTeamTr.Child(0).Owner.SetActive(winTeam == eTEAMFLAG.BLUETEAM);
        WinTeamTr.Child(1).Owner.SetActive(winTeam == eTEAMFLAG.REDTEAM);
        if (winTeam is eTEAMFLAG.BLUETEAM or eTEAMFLAG.REDTEAM)
            Effect.Radio(LocalPlayer?.GetTeamFlag() == winTeam ? "thai_win" : "thai_lose");
    }
}
