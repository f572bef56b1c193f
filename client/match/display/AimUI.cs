using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The crosshair. It opens with the weapon's recoil, and shows an enemy under it by colour and name.</summary>
public class AimUI : Component
{
    /// <summary>The distance in metres up to which an enemy is detected.</summary>
    const float MaxDistance = 100;

    /// <summary>Half the width of the open ring.</summary>
    const float OpenRing = 30;
    const float ClosedRing = 10;

    public Image AimTop = null!;
    public Image AimBottom = null!;
    public Image AimLeft = null!;
    public Image AimRight = null!;

    /// <summary>The dot in the middle. It is always hidden.</summary>
    public Image AimCenter = null!;

    /// <summary>Shown while an enemy is under the crosshair.</summary>
    public SceneObject[] AimSniper = [];

    /// <summary>
    /// With auto fire on, a ring that closes again and again while an enemy is under the crosshair. Auto fire doesn't
    /// wait for it.
    /// </summary>
    public SceneObject AutoAimObj = null!;

    /// <summary>The four corners of that ring.</summary>
    public Transform[] AutoAimTrs = [];

    /// <summary>The whole crosshair.</summary>
    public Transform BaseTransform = null!;

    /// <summary>The positions of the bars at rest.</summary>
    Vector3 startTop, startBottom, startLeft, startRight;

    /// <summary>The character whose name is displayed.</summary>
    Character? PrevTargetEnemy;

    /// <summary>Closes the ring.</summary>
    Routine? cor;

    public bool IsAutoFire { get; set; }

    static Color DefaultColor => Theme.Color("aim");

    static Color EnemyColor => Theme.Color("aimEnemy");

    protected override void WhenStarted()
    {
        startTop = AimTop.Transform.LocalPosition;
        startBottom = AimBottom.Transform.LocalPosition;
        startLeft = AimLeft.Transform.LocalPosition;
        startRight = AimRight.Transform.LocalPosition;
        IsAutoFire = Game_Optione.instance.AutoFireValue == 1;
        SniperAimOn(false);
        AutoAimObj.SetActive(false);
        AimCenter.Owner.SetActive(false);
    }

    protected override void EveryFrame()
    {
        if (Character.MyPlayer.OrNull() is not { } player || player._PlayerCamera.OrNull() is not { } camera)
            return;

        CheckEnemy(player, camera);
        ZoomInOut(camera._Recoil?.GetCross() ?? 0);
    }

    void CheckEnemy(Character player, PlayerCamera camera)
    {
        var isHit = Physics.Ray(camera.GetRay(), out var hit, MaxDistance, PersonModel.AttackLayer);
        var target = isHit ? hit.Collider.Get<HitBox>()?.Owner.OrNull() as Character : null;
        var enemy = target is not null && IsEnemy(player, target) ? target : null;
        ShowName(enemy);
        var isAimed = enemy is not null && !player.isObserver;
        AimColorChange(isAimed ? EnemyColor : DefaultColor);
        SniperAimOn(isAimed);
        AutoAimObj.SetActive(isAimed && IsAutoFire);
        if (enemy is null)
        {
            cor?.Stop();
            cor = null;
            SetAutoAimPos(OpenRing);
        }
        else if (isAimed && IsAutoFire && cor is null)
        {
            cor = StartRoutine(CloseRing());
        }
    }

    static bool IsEnemy(Character player, Character other) =>
        player.GetTeamFlag() == eTEAMFLAG.INDIVIDUAL || player.GetTeamFlag() != other.GetTeamFlag();

    void ShowName(Character? enemy)
    {
        if (ReferenceEquals(enemy, PrevTargetEnemy))
            return;

        PrevTargetEnemy.OrNull()?.SetActiveNickNameUI(false);
        PrevTargetEnemy = enemy;
        enemy?.SetActiveNickNameUI(true);
    }

    /// <summary>Closes the ring once. <see cref="CheckEnemy"/> then starts it again.</summary>
    IEnumerator CloseRing()
    {
        const float speed = 5;
        var value = OpenRing;
        SetAutoAimPos(value);
        while (value > ClosedRing)
        {
            yield return null;
            value -= value * Clock.Delta * speed;
            SetAutoAimPos(value);
        }

        cor = null;
    }

    /// <summary>Moves the bars apart.</summary>
    /// <param name="cross">How far each bar is from its position at rest.</param>
    void ZoomInOut(float cross)
    {
        AimTop.Transform.LocalPosition = startTop + new Vector3(0, cross, 0);
        AimBottom.Transform.LocalPosition = startBottom - new Vector3(0, cross, 0);
        AimLeft.Transform.LocalPosition = startLeft - new Vector3(cross, 0, 0);
        AimRight.Transform.LocalPosition = startRight + new Vector3(cross, 0, 0);
    }

    public void AimColorChange(Color color)
    {
        if (AimBottom.Color == color)
            return;

        AimTop.Color = AimBottom.Color = AimLeft.Color = AimRight.Color = AimCenter.Color = color;
    }

    /// <summary>
    /// Called when the scope of a sniper rifle opens or closes. It has its own crosshair, so the bars are hidden.
    /// </summary>
    public void SniperZoom(bool isSniper)
    {
        // This has no visible effect, because CheckEnemy sets the colour in every frame.
        AimColorChange(isSniper ? EnemyColor : DefaultColor);
        SniperAimOn(false);
        turnOffAim(!isSniper);
    }

    /// <summary>Shows or hides the bars.</summary>
    /// <param name="value">In spite of the method's name, true shows them.</param>
    public void turnOffAim(bool value)
    {
        AimTop.Owner.SetActive(value);
        AimBottom.Owner.SetActive(value);
        AimLeft.Owner.SetActive(value);
        AimRight.Owner.SetActive(value);
    }

    /// <summary>Shows or hides the marks for an enemy under the crosshair. All weapons have them.</summary>
    public void SniperAimOn(bool isOn)
    {
        foreach (var mark in AimSniper)
            mark.SetActive(isOn);
    }

    public void SetAutoAimPos(float value)
    {
        AutoAimTrs[0].LocalPosition = new Vector3(-value, value, 0);
        AutoAimTrs[1].LocalPosition = new Vector3(value, value, 0);
        AutoAimTrs[2].LocalPosition = new Vector3(-value, -value, 0);
        AutoAimTrs[3].LocalPosition = new Vector3(value, -value, 0);
    }
}
