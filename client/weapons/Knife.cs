namespace Ironveil.Client;

/// <summary>A knife. It hits a moment after the key is pressed, when the blade is in front.</summary>
public class Knife : Weapon
{
    /// <summary>The range of short knives, in metres.</summary>
    const float ShortRange = 1.5f;

    /// <summary>In survival, all knives have a longer range.</summary>
    const float SurvivalFactor = 1.1f;

    /// <summary>Seconds until the next swing, unless the animation ends earlier.</summary>
    const float SwingTime = 2;

    /// <summary>The distance in metres from which a swing can't be heard.</summary>
    const float SwingDistance = 20;

    /// <summary>
    /// Fractions of the animation at which the blade hits, its trail ends, and the next swing is possible.
    /// </summary>
    static readonly float[] Moments = [0.1f, 0.3f, 1];

    static readonly Ray[] OneRay = new Ray[1];

    /// <summary>Shown while the blade can hit.</summary>
    [Optional] public SceneObject? TrailEffect;

    bool isShort;

    public override void Init(Character player, ushort enchant_grade)
    {
        base.Init(player, enchant_grade);
        CurrentMagazine = 1;
        isShort = Tables.GetStringItem(CSVManager.CSVList.Weapon, "NAME", OriginName, "BASE") == "M10";
    }

    public override void OnRemove()
    {
        base.OnRemove();
        ShowTrail(false);
        // A weapon change may have cut off the swing, whose end would do this.
        m_fireCooldownRight = 0;
    }

    public override void DoFireSendTry()
    {
        Animation?.Set(PlayerAnimator.AnimationType.Fire, WeaponType);
        InGameSend.Animation(PlayerAnimator.AnimationType.Fire, WeaponType);
        InputBlock.Change = true;
        m_fireCooldownRight = SwingTime;
        Animation?.Event(PlayerAnimator.AnimationType.Fire, Moments, [Strike, () => ShowTrail(false), EndSwing]);
    }

    void Strike()
    {
        if (Owner?._PlayerCamera.OrNull() is not { } camera)
            return;

        OneRay[0] = camera.GetRay();
        var range = isShort ? ShortRange : StatusSystem.KnifeRange;
        if (Util.IsSurvivorMode())
            range *= SurvivalFactor;

        FireSend(range, OneRay);
        if (TurnOff_UI.SoundOn)
            Effect.Create("Sound3D", _Data.SoundAttack, Transform)?.SetDistance(SwingDistance);

        ShowTrail(true);
    }

    void EndSwing()
    {
        InputBlock.Change = false;
        m_fireCooldownRight = 0;
    }

    void ShowTrail(bool isVisible) => TrailEffect.OrNull()?.SetActive(isVisible);
}
