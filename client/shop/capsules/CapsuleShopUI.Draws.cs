using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Drawing: the server chooses the prize, which shows once the machine has come to rest.
public sealed partial class CapsuleShopUI
{
    const int SeriesLength = 10;
    const double AnswerSeconds = 10;
    const int MachineText = 1108;
    const int TooFewCoinsText = 1116;
    const int KeptText = 1119;
    const int OkText = 15;
    const int NextText = 5604;

    /// <summary>A draw is under way.</summary>
    [NotStored] public bool isdraw;

    /// <summary>Draws of a series that are still to be seen; 0 for a single one.</summary>
    [NotStored] public int CapsuleCount;

    /// <summary>The server's last answer: the SP that it added, -1 for no answer, and the prizes.</summary>
    [NotStored] public int m_addSP = -1;
    [NotStored] public List<CAPSULE_RESULT_INFO> m_resultData = [];

    public SceneObject resultPopUp = null!;
    public RewardCard resultWeaponImg = null!;
    public Text resultWeaponTxt = null!;
    public Text resultButtonText = null!;

    Routine? asking;

    /// <summary>Before the top bar, for which the back key leaves the shop.</summary>
    protected override int Order => -50;

    protected override void EveryFrame()
    {
        if (!resultPopUp.Shown)
            return;

        if (Input.Take(Key.Enter))
        {
            OnClick_ResultPopUP();
        }
        else if (Input.Take(Key.Escape))
        {
            EndDraws();
            ShowResult(false);
        }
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

    bool Begin(int coins, int series)
    {
        if ((bSelectedCash ? User.cash_coin : User.sp_coin) < coins)
        {
            Screens.OpenTextUI(MachineText, TooFewCoinsText);
            return false;
        }

        if (isdraw || CapsuleBox.OrNull() is { IsArriving: true })
            return false;

        (isdraw, CapsuleCount) = (true, series);
        Screens.OpenUI(eUItype.StopWnd, false, false);
        return true;
    }

    void Shake()
    {
        CapsuleBox.OrNull()?.Shake();
        Ask(KX_SHAKE_CAPSULE_REQ);
    }

    void TurnWheel()
    {
        CapsuleBox.OrNull()?.Turn();
        StartRoutine(WhenAtRest(() => Ask(KX_USE_CAPSULECOIN_REQ)));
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

    void Ask(GameServer_Client_ProtocolList_Expansion request)
    {
        asking?.Stop();
        asking = StartRoutine(GiveUp());
        GameNet.TCP?.Send(request, p =>
        {
            p.Write(bSelectedCash);
            p.Write(iSelectedListID);
        });
    }

    /// <summary>Nothing but an answer lifts the blocker. A prize that comes later is still shown.</summary>
    IEnumerator GiveUp()
    {
        yield return Wait.Seconds(AnswerSeconds);
        EndDraws();
        Screens.OpenTextUI(Texts.Notice, NoAnswerText);
    }

    /// <summary>The server's answer; only its first prize is shown.</summary>
    public void DelayDraw(int addSP, List<CAPSULE_RESULT_INFO> data)
    {
        (m_addSP, m_resultData) = (addSP, data);
        asking?.Stop();
        if (m_addSP == -1 || m_resultData.Count == 0 || !page.Shown)
            EndDraws();
        else
            StartRoutine(WhenAtRest(DrawResult));
    }

    void DrawResult()
    {
        var prize = m_resultData[0];
        Screens.CloseIfOpen(eUItype.StopWnd);
        var isItem = CapsulePrize.IsItem(prize.itemType);
        var look = CapsulePrize.Of(prize);
        var rarity = CapsulePrize.RarityOf(isItem, prize.item_AddDay);
        var period = !isItem ? "" : prize.item_AddDay switch
        {
            1 => " (1DAY)",
            > 1 and <= 30 => $" ({prize.item_AddDay}DAYS)",
            _ => " " + UIBase.GetLanguageText(KeptText),
        };
        resultWeaponImg.Show(look.Picture, rarity);
        resultWeaponTxt.Value = (look.Caption + period).ToUpperInvariant();
        resultWeaponTxt.Color = RewardCard.ColorOf(rarity);
        resultButtonText.Value = CapsuleCount > 1 ? UIUtil.GetLanguageText(NextText, CapsuleCount - 1) : UIBase.GetLanguageText(OkText);
        ShowResult(true);
        isdraw = false;
    }

    /// <summary>Goes on with a series, or ends.</summary>
    public void OnClick_ResultPopUP()
    {
        ShowResult(false);
        if (--CapsuleCount <= 0)
        {
            EndDraws();
            return;
        }

        isdraw = true;
        Screens.OpenUI(eUItype.StopWnd, false, false);
        Ask(KX_SHAKE_CAPSULE_REQ);
    }

    /// <summary>Nothing more is awaited: the player may draw again.</summary>
    public void EndDraws()
    {
        asking?.Stop();
        (isdraw, CapsuleCount) = (false, 0);
        Screens.CloseIfOpen(eUItype.StopWnd);
    }

    /// <summary>The top bar makes way for it.</summary>
    void ShowResult(bool isShown)
    {
        if (resultPopUp.Active == isShown)
            return;

        resultPopUp.SetActive(isShown);
        if (Screens.GetUI<LobbyTopUI>(false) is not { } bar)
            return;

        bar.menuBox.OrNull()?.SetActive(!isShown);
        bar.PropertySetting(!isShown);
        bar.exitButtonSetting(!isShown);
    }
}
