using System.Numerics;

namespace Ironveil.Client;

// The view over the sights: the model moves before the eye, and the camera narrows.
public partial class Gun
{
    /// <summary>Share of the way to the other view that a second takes, and of the way back from a kick.</summary>
    const float AimPace = 12;

    /// <summary>Metres from its place at which the model has arrived.</summary>
    const float Arrived = 0.01f;
    const float KickArrived = 0.001f;

    /// <summary>Cuts a shot's animation short.</summary>
    const float ShortFire = 100;

    /// <summary>Where the model lies when the player aims.</summary>
    public Vector3 Assist_Pos;
    public Vector3 Assist_Rotation;

    /// <summary>Degrees, while the player aims.</summary>
    public float Assits_filedOfview = 40;

    /// <summary>Aimed shots before the model kicks back.</summary>
    public int BackCount;
    public float BackLength = -0.1f;
    public Vector3 BackWidth = new(0, 0, -0.1f);
    public float backSpeed = 24;

    Vector3 original_Pos;
    Quaternion original_Rotation = Quaternion.Identity;

    /// <summary>The model is on its way back from a kick.</summary>
    bool BackPosition;

    /// <summary>The player aims.</summary>
    public bool isAssist { get; private set; }

    /// <summary>The model is on its way between both places.</summary>
    public bool DoAssist { get; private set; }

    /// <summary>Short guns are fired from the hip.</summary>
    protected virtual bool HasAimView => _Data._Group is not (Group.Pistol or Group.ShotGun) && !isWaterGun;

    PlayerCamera? Eye => Owner?._PlayerCamera.OrNull();

    Camera? MyCamera => Eye?.Get<Camera>();

    float origina_fieldOfView => Eye?.m_defaultFOV ?? 0;

    /// <summary>Aims, or stops aiming.</summary>
    public void DoAimAssist()
    {
        if (!HasAimView)
            return;

        isAssist = !isAssist;
        DoAssist = true;
    }

    void TakeNormalPose()
    {
        Transform.LocalPosition = original_Pos;
        Transform.LocalRotation = original_Rotation;
    }

    /// <summary>Drawn while the camera is still narrow, it comes out of the view over the sights.</summary>
    void LeaveNarrowView()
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
        (isAssist, DoAssist) = (false, true);
    }

    /// <summary>A gun that is put away leaves the camera as it was.</summary>
    void EndAim()
    {
        if (!isAssist && !DoAssist)
            return;

        isAssist = DoAssist = BackPosition = false;
        TakeNormalPose();
        if (MyCamera is { } camera)
            camera.FieldOfView = origina_fieldOfView;
    }

    /// <summary>Every frame, for the own player's model.</summary>
    protected virtual void MoveModel()
    {
        if (isAssist)
            Animation?.m_first.OrNull()?.SetInt(PlayerAnimator.ParameterType.Move, (int)PlayerAnimator.AnimationType.Idle);

        if (DoAssist)
            MoveToView();

        if (!BackPosition || !isAssist)
            return;

        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, Assist_Pos, MathF.Min(1, Clock.Delta * backSpeed));
        if (Vector3.Distance(Transform.LocalPosition, Assist_Pos) > KickArrived)
            return;

        Transform.LocalPosition = Assist_Pos;
        BackPosition = false;
    }

    void MoveToView()
    {
        var (place, turn) = isAssist ? (Assist_Pos, Angles.ToRotation(Assist_Rotation)) : (original_Pos, original_Rotation);
        var view = isAssist ? Assits_filedOfview : origina_fieldOfView;
        var share = MathF.Min(1, Clock.Delta * AimPace);
        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, place, share);
        var hasArrived = Vector3.Distance(Transform.LocalPosition, place) <= Arrived;
        if (hasArrived)
            (Transform.LocalPosition, share) = (place, 1);

        Transform.LocalRotation = Quaternion.Slerp(Transform.LocalRotation, turn, share);
        if (MyCamera is { } camera)
            camera.FieldOfView = float.Lerp(camera.FieldOfView, view, share);

        if (!hasArrived)
            return;

        SetFireSpeed(isAssist ? ShortFire : 1);
        DoAssist = false;
    }

    /// <summary>In the view over the sights a shot pushes the model back, once the first ones are out.</summary>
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

    /// <summary>The view is no longer drawn to an enemy.</summary>
    protected void StopAimPull()
    {
        if (IsOwn && Eye is { } eye)
            eye.DoAimAssistMove = false;
    }
}
