using System.Numerics;

namespace Ironveil.Client;

// Aiming down the sights: the model moves in front of the camera, and the field of view gets narrower.
public partial class Gun
{
    /// <summary>How quickly the model moves when the player starts or stops aiming.</summary>
    const float AimSpeed = 12;

    /// <summary>The model has reached its position for aiming, or left it, within this distance in metres.</summary>
    const float ArrivalDistance = 0.01f;

    /// <summary>The model has returned after a kick if it is within this distance in metres.</summary>
    const float KickArrivalDistance = 0.001f;

    /// <summary>
    /// If the player aims right after a shot from the hip, the rest of its animation is this fast, so that it can't be
    /// seen. Aimed shots have no animation.
    /// </summary>
    const float SkipFireSpeed = 100;

    /// <summary>The position of the model while aiming.</summary>
    public Vector3 Assist_Pos;
    public Vector3 Assist_Rotation;

    /// <summary>The field of view while aiming, in degrees.</summary>
    public float Assits_filedOfview = 40;

    /// <summary>Has no effect at the moment, because <see cref="BackWidth"/> is never zero.</summary>
    public int BackCount;

    /// <summary>Has no effect at the moment either.</summary>
    public float BackLength = -0.1f;

    /// <summary>How far an aimed shot moves the model, in metres. No template sets this at the moment.</summary>
    public Vector3 BackWidth = new(0, 0, -0.1f);

    /// <summary>How quickly the model returns after a kick.</summary>
    public float backSpeed = 24;

    Vector3 original_Pos;
    Quaternion original_Rotation = Quaternion.Identity;

    /// <summary>Whether the model is returning after a kick.</summary>
    bool BackPosition;

    /// <summary>Whether the player is aiming.</summary>
    public bool isAssist { get; private set; }

    /// <summary>Whether the model is moving between its two positions.</summary>
    public bool DoAssist { get; private set; }

    /// <summary>Short guns are fired from the hip.</summary>
    protected virtual bool HasAimView => _Data._Group is not (Group.Pistol or Group.ShotGun) && !isWaterGun;

    PlayerCamera? OwnerCamera => Owner?._PlayerCamera.OrNull();

    Camera? MyCamera => OwnerCamera?.Get<Camera>();

    float origina_fieldOfView => OwnerCamera?.m_defaultFOV ?? 0;

    /// <summary>Starts or stops aiming.</summary>
    public void DoAimAssist()
    {
        if (!HasAimView)
            return;

        isAssist = !isAssist;
        DoAssist = true;
    }

    /// <summary>Stops aiming.</summary>
    public void LowerGun()
    {
        if (isAssist)
            DoAimAssist();
    }

    void ResetPose()
    {
        Transform.LocalPosition = original_Pos;
        Transform.LocalRotation = original_Rotation;
    }

    /// <summary>
    /// If the weapon is drawn while the field of view is still narrow, it starts in the aiming position and moves back.
    /// This never happens at the moment, because <see cref="EndAim"/> has always reset the field of view before.
    /// </summary>
    void ContinueNarrowView()
    {
        if (MyCamera is not { } camera || camera.FieldOfView > Assits_filedOfview)
            return;

        if (!HasAimView)
        {
            camera.FieldOfView = origina_fieldOfView;
            return;
        }

        Transform.LocalPosition = Assist_Pos;
        Transform.LocalRotation = Angles.ToRotation(Assist_Rotation);
        camera.FieldOfView = Assits_filedOfview;
        isAssist = false;
        DoAssist = true;
    }

    /// <summary>When a gun is put away, the camera returns to normal.</summary>
    void EndAim()
    {
        if (!isAssist && !DoAssist)
            return;

        isAssist = DoAssist = BackPosition = false;
        ResetPose();
        if (MyCamera is { } camera)
            camera.FieldOfView = origina_fieldOfView;
    }

    /// <summary>Runs in every frame for the local player's model.</summary>
    protected virtual void MoveModel()
    {
        if (isAssist)
        {
            // The sights must not swing while the player walks.
            Animation?.m_first.OrNull()?.SetInt(
                PlayerAnimator.ParameterType.Move, (int)PlayerAnimator.AnimationType.Idle);
        }

        if (DoAssist)
            MoveToView();

        if (!BackPosition || !isAssist)
            return;

        var fraction = Easing.Fraction(backSpeed);
        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, Assist_Pos, fraction);
        if (Vector3.Distance(Transform.LocalPosition, Assist_Pos) > KickArrivalDistance)
            return;

        Transform.LocalPosition = Assist_Pos;
        BackPosition = false;
    }

    void MoveToView()
    {
        var position = isAssist ? Assist_Pos : original_Pos;
        var rotation = isAssist ? Angles.ToRotation(Assist_Rotation) : original_Rotation;
        var fieldOfView = isAssist ? Assits_filedOfview : origina_fieldOfView;
        var fraction = Easing.Fraction(AimSpeed);
        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, position, fraction);
        var hasArrived = Vector3.Distance(Transform.LocalPosition, position) <= ArrivalDistance;
        if (hasArrived)
        {
            Transform.LocalPosition = position;
            fraction = 1;
        }

        Transform.LocalRotation = Quaternion.Slerp(Transform.LocalRotation, rotation, fraction);
        if (MyCamera is { } camera)
            camera.FieldOfView = float.Lerp(camera.FieldOfView, fieldOfView, fraction);

        if (!hasArrived)
            return;

        SetFireSpeed(isAssist ? SkipFireSpeed : 1);
        DoAssist = false;
    }

    /// <summary>Moves the model for an aimed shot.</summary>
    void KickBack()
    {
        if (!isAssist || DoAssist)
            return;

        Transform.LocalPosition = Assist_Pos + BackWidth;
        BackPosition = true;
        if (BackWidth != default)
            return;

        if (BackCount > 0)
            BackCount--;
        else
            BackWidth = new Vector3(0, 0, BackLength);
    }

    protected void SetFireSpeed(float speed) => Animation?.m_first.OrNull()?.SetFloat("FireSpeed", speed);

    /// <summary>
    /// Stops aim assist, which turns the view towards an enemy. Despite their names, <see cref="isAssist"/> and <see
    /// cref="DoAimAssist"/> are only about aiming down the sights.
    /// </summary>
    protected void StopAimAssist()
    {
        if (IsOwn && OwnerCamera is { } camera)
            camera.DoAimAssistMove = false;
    }
}
