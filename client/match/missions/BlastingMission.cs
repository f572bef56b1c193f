using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>The bomb mission: red plants a bomb, and blue defuses it.</summary>
public class BlastingMission : Mission
{
    /// <summary>The remaining seconds at which the ticking gets faster.</summary>
    const int Soon = 25, Imminent = 10;

    const int PlantingText = 1621, PlantedText = 1622, DefusingText = 1623, DefusedText = 1624, ExplodedText = 1625;

    static readonly Color Yellow = new(1, 0.92156863f, 0.015686275f);

    /// <summary>The ticking of the bomb.</summary>
    Effect? EffSoundC4;

    /// <summary>The sound of planting or defusing.</summary>
    Effect? BtnSoundC4;
    Routine? timer;

    /// <summary>The local player's id, if they have asked to plant this round's bomb.</summary>
    ushort tmpID;

    /// <summary>Whether the explosion of this round's bomb was counted for the local player.</summary>
    bool isCredited;

    /// <summary>Whether the timer shows 00, which lasts for a second.</summary>
    bool isAboutToExplode;

    public SceneObject? BombArea1 { get; set; }

    public SceneObject? BombArea2 { get; set; }

    public Material? BombReady { get; set; }

    public Material? BombInstall { get; set; }

    /// <summary>Whether a bomb is planted, as far as this client knows.</summary>
    public bool CheckInstallBomb { get; private set; }

    public int TimeLimit { get; private set; } = MapMissions.BombFuse;

    public override bool IsOnMap => BombArea1 != null && BombArea2 != null;

    static bool IsBlue => LocalPlayer?.GetTeamFlag() == eTEAMFLAG.BLUETEAM;

    static SceneObject Btn_BombInstall => Panel.BombInstall;

    static SceneObject Btn_BombRemoval => Panel.BombRemoval;

    static Text Tsec => Panel.T_sec;

    static Graphic bg => Panel.BombTimerBg;

    static HoldBar bar => IsBlue ? Panel.Blue_BlastingMissionBar : Panel.Red_BlastingMissionBar;

    static Text sliderText => IsBlue ? Panel.Blue_BlastingMissionMessage : Panel.Red_BlastingMissionMessage;

    public override void StartRound()
    {
        EndReport();
        // A late message about the last round's bomb may have started the timer again.
        CoroutinStop();
        Panel.BlastingMissionTimer.SetActive(false);
        bg.Color = Color.White;
        CheckInstallBomb = false;
        TimeLimit = MapMissions.BombFuse;
        tmpID = 0;
        isCredited = false;
        isAboutToExplode = false;
        HideControls();
        Show(BombArea1, BombReady);
        Show(BombArea2, BombReady);
    }

    public override void EndRound()
    {
        EndReport();
        // The message about the explosion may be lost, and this timer a moment behind that of the host. While somebody
        // in blue lives, only a defusal could end the round too, and the message about it takes the credit back.
        if (isAboutToExplode && Ingame.Instance!.TeamInfo[eTEAMFLAG.BLUETEAM].Exists(c => c.Status.IsAlive))
            CreditPlanter();

        CoroutinStop();
        Panel.BlastingMissionTimer.SetActive(false);
        HideControls();
    }

    public override void Die() => HideControls();

    static void Show(SceneObject? area, Material? material)
    {
        if (area == null)
            return;

        area.SetActive(true);
        if (material is not null && area.Get<ModelRenderer>() is { } model)
            model.Materials = [material];
    }

    void HideControls()
    {
        Btn_BombInstall.SetActive(false);
        Btn_BombRemoval.SetActive(false);
        Release();
    }

    void Release()
    {
        bar.Release();
        // After it has played, the pool may have reused it for another sound.
        if (BtnSoundC4.OrNull() is { } sound && sound.AudioClip_ == SoundResource.Get(WorkSound))
            sound.Remove();

        BtnSoundC4 = null;
    }

    static string WorkSound => IsBlue ? "bombdefuse" : "bombplant";

    public override void Check(Character player) => CheckBombLayer(player);

    /// <summary>Offers to plant or defuse when the player looks at a bomb area.</summary>
    public void CheckBombLayer(Character player)
    {
        if (player.Status.IsDeath)
            return;

        // Red can act while there is no bomb, and blue while there is one.
        if (CheckInstallBomb != IsBlue || LookedAt(player, Reach) is not { } area)
        {
            HideControls();
            return;
        }

        (IsBlue ? Btn_BombRemoval : Btn_BombInstall).SetActive(true);
        PressKeyDown(player, area);
    }

    /// <summary>Plants or defuses while the key is held.</summary>
    void PressKeyDown(Character player, Collider area)
    {
        if (!InputManager.GetKey(KeyEvent.Interaction))
        {
            Release();
            return;
        }

        if (TurnOff_UI.SoundOn && InputManager.GetKeyDown(KeyEvent.Interaction))
            BtnSoundC4 = Effect.Create("Sound3D", WorkSound, player.Transform);

        if (bar.Value == 0)
            sliderText.Value = UIBase.GetLanguageText(IsBlue ? DefusingText : PlantingText);

        if (!bar.Hold())
            return;

        CheckInstallBomb = !IsBlue;
        if (IsBlue)
            ReportDefused(player);
        else
            ReportPlanted(player, area.Name == BombArea1!.Name ? 1 : 2);
    }

    void ReportDefused(Character player)
    {
        player.PlayData.MissionCount++;
        Report(() => InGameSend.MissionObject_Dismantling_REQ(player.Id), undo: () =>
        {
            player.PlayData.MissionCount--;
            CheckInstallBomb = true;
        });
    }

    void ReportPlanted(Character player, int area)
    {
        tmpID = player.Id;
        // The bomb may be planted even if no answer has arrived, so this keeps the id.
        Report(() => InGameSend.MissionObject_Install_REQ(player.Id, area), undo: () => CheckInstallBomb = false);
    }

    /// <summary>
    /// Called before <see cref="InstallBomb"/> with the player who has planted the bomb. Somebody else may have been
    /// faster at the other site.
    /// </summary>
    public void CheckPlanter(ushort id)
    {
        if (id != tmpID)
            tmpID = 0;
    }

    /// <summary>Called when the server reports a planted bomb in area 1 or 2.</summary>
    public void InstallBomb(int area)
    {
        // The server repeats this message, because it may be lost.
        if (timer is { IsRunning: true })
            return;

        EndReport();
        CheckInstallBomb = true;
        AllMessage(PlantedText);
        Effect.Radio("bomb_planted");
        StartTimer();
        if (area is not (1 or 2))
            return;

        var (planted, other) = area == 1 ? (BombArea1, BombArea2) : (BombArea2, BombArea1);
        Show(planted, BombInstall);
        other.OrNull()?.SetActive(false);
    }

    void StartTimer()
    {
        // A late joiner finds the bomb already ticking, and so does a player after an outage. The server has sent them
        // the time that is left. The bomb can't last longer than the round.
        var round = InGameUI.instance!.miniScoreUI;
        var secondsLeft = (int)(round.GameTime - round.timeValue);
        var mayTick = LocalPlayer is { Status.IsWatch: true } || round.GameTime < MapMissions.BombFuse;
        if (mayTick && round.isTimerOn && secondsLeft >= 0)
            TimeLimit = Math.Min(MapMissions.BombFuse, secondsLeft);

        Panel.BlastingMissionTimer.SetActive(true);
        timer?.Stop();
        timer = LocalPlayer?.StartRoutine(CountDown(LocalPlayer));
    }

    IEnumerator CountDown(Character player)
    {
        var start = Clock.Now;
        for (var count = TimeLimit; count >= 0; count--)
        {
            Tsec.Value = count.ToString("00", CultureInfo.InvariantCulture);
            isAboutToExplode = count == 0;
            if (count == TimeLimit || count is Soon or Imminent)
                Tick(count);

            // Count from the start, so that delays don't add up.
            var nextSecond = start + (TimeLimit - count + 1);
            yield return Wait.Seconds(nextSecond - Clock.Now);
        }

        if (CheckInstallBomb && player.PlayData.IsCaptain)
            InGameSend.MissionObject_Explosion_REQ();

        CreditPlanter();
        if (TurnOff_UI.SoundOn)
            Effect.Create("Sound2D", "boom");
    }

    /// <summary>Counts the explosion, but only once, if the local player has planted the bomb.</summary>
    void CreditPlanter()
    {
        if (isCredited || LocalPlayer is not { } player || player.Id != tmpID)
            return;

        player.PlayData.MissionCount++;
        isCredited = true;
    }

    void Tick(int secondsLeft)
    {
        var (clip, color) = secondsLeft switch
        {
            <= Imminent => ("bombtimer3", new Color(1, 0, 0)),
            <= Soon => ("bombtimer2", Yellow),
            _ => ("bombtimer1", Color.White),
        };
        bg.Color = color;
        EffSoundC4.OrNull()?.Remove();
        EffSoundC4 = TurnOff_UI.SoundOn ? Effect.Create("SoundC4", clip) : null;
    }

    /// <summary>Called when the server reports that the bomb was defused.</summary>
    public void ReleaseBomb()
    {
        EndReport();
        // The timer may have ended here just before.
        if (isCredited && LocalPlayer is { } player)
            player.PlayData.MissionCount--;

        isCredited = false;
        tmpID = 0;
        AllMessage(DefusedText);
        Effect.Radio("bomb_defused");
        CoroutinStop();
    }

    /// <summary>Called when the server reports the explosion.</summary>
    public void Explode()
    {
        EndReport();
        // The round ends at once and stops the timer, which may be a moment behind that of the host.
        CreditPlanter();
        AllMessage(ExplodedText);
        // The area without the bomb is hidden.
        var area = BombArea1.OrNull() is { Active: true } ? BombArea1 : BombArea2.OrNull();
        if (area is not null)
            Effect.Blast("BombBlast", area.Transform.Position);
    }

    /// <summary>
    /// Stops the timer and the ticking. For red the bomb still counts as planted, so they can't plant again in this
    /// round.
    /// </summary>
    public void CoroutinStop()
    {
        EffSoundC4.OrNull()?.Remove();
        EffSoundC4 = null;
        timer?.Stop();
        if (IsBlue)
            CheckInstallBomb = false;
    }

    public void AllMessage(int text)
    {
        MissionUI.ShowResoultMessage(text);
        HideControls();
    }
}
