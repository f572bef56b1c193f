using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Drawing a capsule. The server chooses the prize, which is shown when the machine has stopped.
public sealed partial class CapsuleShopUI
{
    const int SeriesLength = 10;
    const double AnswerSeconds = 10;
    const int MachineText = 1108;
    const int TooFewCoinsText = 1116;
    const int PermanentText = 1119;
    const int OkText = 15;
    const int NextText = 5604;

    /// <summary>Whether a draw is in progress.</summary>
    [NotStored] public bool isdraw;

    /// <summary>The number of draws of a series that are still to be shown; 0 for a single draw.</summary>
    [NotStored] public int CapsuleCount;

    /// <summary>The SP that the server's last answer added; -1 before the first answer.</summary>
    [NotStored] public int m_addSP = -1;

    /// <summary>The prizes in the server's last answer.</summary>
    [NotStored] public List<CAPSULE_RESULT_INFO> m_resultData = [];

    public SceneObject resultPopUp = null!;
    public RewardCard resultWeaponImg = null!;
    public Text resultWeaponTxt = null!;
    public Text resultButtonText = null!;

    Routine? timeout;

    /// <summary>Runs before the top bar, which would leave the shop when the back key is pressed.</summary>
    protected override int Order => -50;

    protected override void EveryFrame()
    {
        if (!resultPopUp.IsShown || !Input.Take(Key.Escape))
            return;

        EndDraws();
        ShowResult(false);
    }

    public void OnClick_Draw(bool isShake)
    {
        if (!Begin(isShake ? CapsuleRules.ShakeCoins : CapsuleRules.DrawCoins, 0))
            return;

        if (isShake)
            Shake();
        else
            TurnWheel();
    }

    public void OnClick_Draw10Time()
    {
        if (Begin(SeriesLength * CapsuleRules.ShakeCoins, SeriesLength))
            Shake();
    }

    /// <summary>
    /// Blocks the screen for a draw. Returns false if the player has too few coins or the machine is busy.
    /// </summary>
    bool Begin(int coins, int series)
    {
        var owned = bSelectedCash ? User.cash_coin : User.sp_coin;
        if (owned < coins)
        {
            Screens.OpenTextUI(MachineText, TooFewCoinsText);
            return false;
        }

        if (isdraw || CapsuleBox.OrNull() is { IsArriving: true } || !Screens.MayRequest(RequestKind.CapsuleDraw))
            return false;

        isdraw = true;
        CapsuleCount = series;
        Screens.Open<StopWnd>();
        return true;
    }

    void Shake()
    {
        CapsuleBox.OrNull()?.Shake();
        Request(KX_SHAKE_CAPSULE_REQ);
    }

    /// <summary>Unlike a shake, a draw is only requested when the machine has stopped.</summary>
    void TurnWheel()
    {
        CapsuleBox.OrNull()?.Turn();
        StartRoutine(WhenAtRest(() => Request(KX_USE_CAPSULECOIN_REQ)));
    }

    IEnumerator WhenAtRest(Action action)
    {
        yield return UntilAtRest();
        action();
    }

    IEnumerator UntilAtRest()
    {
        while (CapsuleBox.OrNull() is { IsWorking: true })
            yield return null;
    }

    void Request(GameServer_Client_ProtocolList_Expansion request)
    {
        timeout?.Stop();
        timeout = StartRoutine(EndWithoutAnswer());
        GameNet.TCP?.Send(request, p =>
        {
            p.Write(bSelectedCash);
            p.Write(iSelectedListID);
        });
    }

    /// <summary>Unblocks the screen if no answer arrives. A prize that arrives later is still shown.</summary>
    IEnumerator EndWithoutAnswer()
    {
        yield return Wait.Seconds(AnswerSeconds);
        EndDraws();
        Screens.OpenTextUI(Texts.Notice, Texts.NoAnswerYet);
    }

    /// <summary>Stores the server's answer. Only its first prize is shown.</summary>
    public void DelayDraw(int addSP, List<CAPSULE_RESULT_INFO> data)
    {
        m_addSP = addSP;
        m_resultData = data;
        timeout?.Stop();
        // The local server always sends 0 SP and one prize, so only a closed page ends the draws here.
        if (m_addSP == -1 || m_resultData.Count == 0 || !page.IsShown)
            EndDraws();
        else
            StartRoutine(WhenAtRest(DrawResult));
    }

    void DrawResult()
    {
        var prize = m_resultData[0];
        Screens.CloseIfOpen(eUItype.StopWnd);
        var isWeapon = CapsulePrize.IsWeapon(prize.itemType);
        var look = CapsulePrize.Of(prize);
        var rarity = CapsulePrize.RarityOf(isWeapon, prize.item_AddDay);
        var period = prize.item_AddDay switch
        {
            _ when !isWeapon => "",
            1 => " (1DAY)",
            > 1 and <= 30 => $" ({prize.item_AddDay}DAYS)",
            _ => " " + UIBase.GetLanguageText(PermanentText),
        };
        resultWeaponImg.Show(look.Picture, rarity);
        resultWeaponTxt.Value = (look.Caption + period).ToUpperInvariant();
        resultWeaponTxt.Color = RewardCard.ColorOf(rarity);
        resultButtonText.Value = CapsuleCount > 1
            ? UIUtil.GetLanguageText(NextText, CapsuleCount - 1)
            : UIBase.GetLanguageText(OkText);
        ShowResult(true);
        isdraw = false;
    }

    /// <summary>Continues a series, or ends it.</summary>
    public void OnClick_ResultPopUP()
    {
        ShowResult(false);
        if (--CapsuleCount <= 0)
        {
            EndDraws();
            return;
        }

        isdraw = true;
        Screens.Open<StopWnd>();
        Request(KX_SHAKE_CAPSULE_REQ);
    }

    /// <summary>Ends the waiting, so that the player can draw again.</summary>
    public void EndDraws()
    {
        timeout?.Stop();
        isdraw = false;
        CapsuleCount = 0;
        Screens.CloseIfOpen(eUItype.StopWnd);
    }

    /// <summary>Hides the top bar while the result is shown.</summary>
    void ShowResult(bool isShown)
    {
        if (resultPopUp.Active == isShown)
            return;

        resultPopUp.SetActive(isShown);
        if (Screens.GetUI<LobbyTopUI>(false) is not { } bar)
            return;

        bar.menuBox.SetActive(!isShown);
        // This closes the slide menu, if it is open.
        bar.OnClick_Menu(forcedCheck: true);
        bar.PropertySetting(!isShown);
        bar.exitButtonSetting(!isShown);
    }
}
