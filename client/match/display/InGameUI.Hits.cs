using System.Collections;

namespace Ironveil.Client;

// Hits, death, respawn and flash grenades of the local player.
public partial class InGameUI
{
    /// <summary>Eight marks for the direction of a hit, clockwise from the front.</summary>
    public Transform attackedTr = null!;

    /// <summary>The running animation of each mark.</summary>
    readonly Dictionary<int, Routine> blinks = [];

    /// <summary>Covers the scene while the local player is dead.</summary>
    public SceneObject deathFilterUI = null!;

    /// <summary>Tells dead players which key switches their view.</summary>
    public SceneObject followHint = null!;

    /// <summary>The white of a flash grenade.</summary>
    public Image flashUI = null!;

    /// <summary>Runs during a flash.</summary>
    Routine? m_routine;

    /// <summary>The ringing sound of the flash.</summary>
    Effect? flashSound;

    /// <summary>How long the screen stays fully white, in seconds.</summary>
    float remainTime;

    /// <summary>Called when the local player has lost hit points.</summary>
    /// <param name="isPosition">Whether the damage comes from gas.</param>
    public void Damage(bool isPosition)
    {
        if (LocalPlayer is not { } player)
            return;

        hpUI.Attack(player.Status.Current.HP, attackCheck: true);
        // While the tint of the last hit is still visible, it isn't opened again.
        if (player.Status.IsAlive && UIManager.instance.Open<AttackedUI>() is { } tint)
            tint.Fade(isPosition);
    }

    /// <summary>Shows where a hit came from. The eight marks are numbered clockwise, starting in front.</summary>
    /// <param name="angle">0 is in front, 1 behind.</param>
    public void SetAttakedPos(float angle, bool isLeft)
    {
        var mark = angle switch
        {
            < 0.125f => 0,
            < 0.375f => isLeft ? 7 : 1,
            < 0.625f => isLeft ? 6 : 2,
            < 0.875f => isLeft ? 5 : 3,
            >= 0.875f => 4,
            // NaN: the shooter stands at the same position.
            _ => -1,
        };
        if (mark < 0 || mark >= attackedTr.ChildCount)
            return;

        StopRoutine(blinks.GetValueOrDefault(mark));
        blinks[mark] = StartRoutine(ImageBlinker(attackedTr.Child(mark).Owner));
    }

    static IEnumerator ImageBlinker(SceneObject mark)
    {
        const int count = 5;
        const double halfPeriod = 0.1;
        for (var i = 0; i < count; i++)
        {
            mark.SetActive(true);
            yield return Wait.Seconds(halfPeriod);
            mark.SetActive(false);
            yield return Wait.Seconds(halfPeriod);
        }
    }

    public void Death()
    {
        DimScene(isDead: true);
        ChangeFireIcon(isFire: false);
        pickupBtn.SetActive(false);
        var mode = Ingame.Instance.OrNull()?.CurrentGameMode ?? EGameModeType.INVALID_MODE_TYPE;
        if (!mode.HasRounds() && mode != EGameModeType.MODETYPE_SURVIVOR)
        {
            UIManager.instance.Open<ResponUI>();
            UIManager.instance.GetUI<ResponUI>(true)?.StartTimer();
        }

        chattingButton.SetActive(true);
    }

    /// <summary>Shows the view of a dead player to somebody who joined during a round, until the next round.</summary>
    public void WaitForRound()
    {
        DimScene(isDead: true);
        ChangeFireIcon(isFire: false);
        hpUI.Attack(hp: 0, attackCheck: false);
        weaponInfoUI.AppearChangeBtn(active: true);
        chattingButton.SetActive(true);
        UIManager.instance.Open<ResponUI>();
        UIManager.instance.GetUI<ResponUI>(true)?.WaitForRound();
    }

    /// <summary>Dims the scene and hides the crosshair while the player is dead.</summary>
    void DimScene(bool isDead)
    {
        deathFilterUI.SetActive(isDead);
        followHint.SetActive(isDead && !Util.IsMobile && !Util.IsTraining() && !Util.IsSurvivorMode());
        aimUI.BaseTransform.Owner.SetActive(!isDead);
    }

    /// <summary>
    /// Ends the view of a dead player. Called when the local player's character is created, and when it respawns.
    /// </summary>
    /// <param name="ismine">
    /// Whether it is the local player's character. Normally true, because other characters have no
    /// <see cref="Character.m_InGameUI"/> to call.
    /// </param>
    public void Revive(bool ismine, int hp)
    {
        if (deathFilterUI.Active)
        {
            DimScene(isDead: false);
            InGameChattingSetting(check: false);
        }

        if (!ismine)
            return;

        hpUI.Attack(hp, attackCheck: false);
        if (!Util.IsTraining())
            weaponInfoUI.AppearChangeBtn(active: false);

        ChangeFireIcon(isFire: true);
        UIManager.instance.GetUI<ResponUI>(true)?.OnClose();
    }

    /// <summary>Shows a flash. A longer flash replaces a shorter one, but not the other way round.</summary>
    /// <param name="time">How long the screen stays fully white, in seconds.</param>
    /// <param name="Power">From 0 to 1.</param>
    public void FlashBang(float time, float Power)
    {
        var isLonger = time > remainTime;
        if (!isLonger)
            return;

        if (m_routine is { IsRunning: true })
        {
            m_routine.Stop();
            flashSound.OrNull()?.Remove();
        }

        m_routine = StartRoutine(FlashTimer(time, Power));
    }

    IEnumerator FlashTimer(float time, float Power)
    {
        const float riseSpeed = 10, fadeSpeed = 0.5f;
        // In a long frame, the white can rise above its peak, but not above this value.
        const float maxAlpha = 1.5f;
        const float minPeak = 0.25f, peakRange = 0.7f;
        flashUI.Owner.SetActive(true);
        flashSound = PoolingManager.Effect.Create("Flashbang", search: true);
        remainTime = time;
        var peak = Power * peakRange + minPeak;
        var alpha = MathF.Max(flashUI.Color.A, 0.001f);
        do
        {
            alpha = MathF.Min(alpha + Clock.Delta * riseSpeed, maxAlpha);
            Show();
            yield return null;
        }
        while (alpha < peak);

        for (; remainTime > 0; remainTime -= Clock.Delta)
            yield return null;

        for (alpha -= Clock.Delta * fadeSpeed; alpha > 0; alpha -= Clock.Delta * fadeSpeed)
        {
            Show();
            yield return null;
        }

        flashUI.Color = flashUI.Color.WithAlpha(0);
        flashUI.Owner.SetActive(false);
        flashSound.OrNull()?.Remove();

        void Show()
        {
            flashSound.OrNull()?.SetVolume(MathF.Min(alpha, 1));
            flashUI.Color = flashUI.Color.WithAlpha(alpha);
        }
    }

    /// <summary>Hides the white of a flash at once. Its sound still fades slowly.</summary>
    public void FlashOff() => flashUI.Owner.SetActive(false);
}
