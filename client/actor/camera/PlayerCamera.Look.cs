using System.Numerics;

namespace Ironveil.Client;

// Turning the view.
public partial class PlayerCamera
{
    /// <summary>The base speed of all input devices.</summary>
    const float val = 0.08f;

    /// <summary>The frame rate at which the speeds of mouse and finger were tuned.</summary>
    const int TunedFrameRate = 60;

    /// <summary>Degrees per unit of mouse movement at a sensitivity of 1.</summary>
    const float MouseSpeed = val * 130 / TunedFrameRate;

    /// <summary>
    /// The mouse moves scopes faster than their sensitivity says. With the default value, the picture in a scope then
    /// moves as fast as the normal view.
    /// </summary>
    const float ScopeFactor = 3;

    /// <summary>Degrees per unit of a finger's movement at a sensitivity of 1.</summary>
    const float FingerSpeed = val * 18 / TunedFrameRate;

    /// <summary>Degrees per radian that the device turns at a sensitivity of 1.</summary>
    const float GyroFactor = val * 900;

    /// <summary>
    /// The device only turns the view while it turns faster than this around both axes, in radians per second.
    /// </summary>
    const float MinGyroRate = 0.01f;

    /// <summary>
    /// If the last sample of a finger's movement is older than this, in seconds, the view only follows in the next
    /// frame. This happens when a finger rests before it starts to move. Longer frames have a higher limit.
    /// </summary>
    const double MaxSampleAge = 0.05;

    const float AssistSpeed = 3.5f;

    /// <summary>How much the sensitivity of the view counts for aim assist.</summary>
    const float AssistSensitivity = 0.025f;
    const float MaxAssistTime = 1;

    /// <summary>The position of the finger that turns the view at the last sample.</summary>
    Vector2 TouchStart;

    /// <summary>The current position of that finger.</summary>
    Vector2 Sec_DeltaPos;

    /// <summary>The game time of the last sample.</summary>
    double FirstRoTime = -100;

    /// <summary>The frame whose input has turned the view last.</summary>
    int turnedFrame = -1;

    /// <summary>The part of that frame's mouse movement by which the view has been turned.</summary>
    Vector2 usedMouseMove;

    bool doAimAssistMove;
    float AssistAimDoTime;

    /// <summary>Whether aim assist turns the view towards a target, for at most a second.</summary>
    public bool DoAimAssistMove
    {
        get => doAimAssistMove;
        set
        {
            doAimAssistMove = value;
            AssistAimDoTime = 0;
        }
    }

    /// <summary>Degrees that the view turns per unit of mouse movement.</summary>
    public float DegreesOfMouse => ScreenSpeed * MouseSpeed * ZoomFactor * AimFactor * (isZoom ? ScopeFactor : 1);

    /// <summary>The view turns more slowly while it is zoomed or the player is aiming.</summary>
    float ZoomFactor => main.FieldOfView / m_defaultFOV;

    float AimFactor => !isObserver && HeldWeapon is Gun { isAssist: true } ? 0.7f : 1;

    bool CanTurn =>
        IsActive && !BlockRotate && !LoadSceneManager.instance.isChanging && !UIManager.instance.IsOpen<TextUI>()
            && !IsStunned(Character.MyPlayer.OrNull());

    /// <summary>
    /// Turns the view by the input of this frame, as far as earlier calls in the same frame haven't done so.
    /// </summary>
    /// <param name="remaining">The part of the mouse movement that is left for a later call.</param>
    public void FollowInput(Vector2 remaining = default)
    {
        if (!CanTurn)
            return;

        if (turnedFrame != Clock.Frame)
        {
            turnedFrame = Clock.Frame;
            usedMouseMove = default;
            if (Util.IsMobile)
                FollowTouchAndDevice();
        }

        if (!Util.IsMobile && Input.PointerLocked)
        {
            var mouseMove = Input.MouseMove - remaining;
            Turn((mouseMove - usedMouseMove) * DegreesOfMouse);
            usedMouseMove = mouseMove;
        }

        Apply();
    }

    void FollowTouchAndDevice()
    {
        FollowFinger();
        if (Character.MyPlayer.OrNull()?.m_InGameUI.OrNull()?.optionUI.OrNull() is { GyroscopeMode: 1 })
            FollowDevice();
    }

    void FollowAimAssist()
    {
        if (!CanTurn)
            return;

        Turn(AimAssistMove() * ScreenSpeed * AssistSensitivity);
        Apply();
    }

    static bool IsStunned(Character? player) =>
        Util.IsSurvivorMode() && player?.BuffManager?.isBuffTime(SurvivorItem.SurvivorItemType.Stuning) == true;

    /// <param name="angle">Degrees to the right and up.</param>
    void Turn(Vector2 angle)
    {
        yRotation += angle.X;
        xRotation = Math.Clamp(xRotation - angle.Y, -MaxRotate, MaxRotate);
    }

    /// <summary>The first finger that is put down outside the stick turns the view until it is lifted.</summary>
    void FollowFinger()
    {
        var fingers = TouchManager.inst;
        fingers.UpdateTouch();
        var touches = fingers.Touches.Values;
        if (touches.FirstOrDefault(t => UseOf(t) == TouchUseFlag.CAMERA) is { } viewFinger)
            Follow(viewFinger);
        else if (touches.FirstOrDefault(IsNewViewFinger) is { } newFinger)
            StartFollowing(newFinger.originData);

        fingers.UpdateSafelyRemoveTouch();
    }

    static TouchUseFlag UseOf(TouchControlInfo touch) => InputManager.IsFingerUsed(touch.originData.FingerId);

    static bool IsNewViewFinger(TouchControlInfo touch) =>
        touch.originData.Phase == TouchPhase.Began && UseOf(touch) != TouchUseFlag.JOYSTICK
            && IsInViewHalf(touch.originData.Position) && !FreePointer.IsAt(touch.originData.Position);

    void StartFollowing(Touch touch)
    {
        InputManager.SetFingerUse(TouchUseFlag.CAMERA, touch.FingerId);
        TouchStart = touch.Position;
        FirstRoTime = Clock.Now;
    }

    void Follow(TouchControlInfo touch)
    {
        switch (touch.originData.Phase)
        {
            case TouchPhase.Moved or TouchPhase.Stationary:
                Do_Rotate(touch);
                break;

            case TouchPhase.Ended or TouchPhase.Canceled:
                TouchManager.inst.AddSafelyRemoveTouch(touch.originData.FingerId);
                InputManager.SetFingerUse(TouchUseFlag.CAMERA, InputManager.NoFinger);
                break;
        }
    }

    /// <summary>Whether a position is in the half of the screen without the stick.</summary>
    static bool IsInViewHalf(Vector2 position)
    {
        var isRight = position.X >= DesignView.Width / 2;
        return Character.MyPlayer.OrNull()?.m_InGameUI.OrNull()?.joystickUI.OrNull()?.isLeft switch
        {
            (int)JoyStickUI.TouchPart.Left => isRight,
            (int)JoyStickUI.TouchPart.Right => !isRight,
            _ => false,
        };
    }

    void Do_Rotate(TouchControlInfo touch)
    {
        // The first movement doesn't turn the view, because isDrag is only true from the second one on. It only sets
        // the position from which the drag is measured.
        if (touch.dragState == TouchControlInfo.FirstMovement)
            TouchStart = touch.startPosition;

        if (!touch.isDrag)
            return;

        Sec_DeltaPos = touch.originData.Position;
        var sampleAge = Clock.Now - FirstRoTime;
        FirstRoTime = Clock.Now;
        // TouchStart stays as it is, so the next frame also turns the view by this movement.
        if (sampleAge >= Math.Max(MaxSampleAge, 2 * Clock.Delta))
            return;

        Turn((Sec_DeltaPos - TouchStart) * ScreenSpeed * AimFactor * FingerSpeed);
        TouchStart = Sec_DeltaPos;
    }

    /// <summary>Adds the rotation of the device itself.</summary>
    void FollowDevice()
    {
        var rate = Input.Gyroscope;
        if (MathF.Abs(rate.X) < MinGyroRate || MathF.Abs(rate.Y) < MinGyroRate)
            return;

        var sensitivity = isZoom ? GyroScreenSpeedZoom : GyroSpeed;
        var speed = sensitivity * ZoomFactor * GyroFactor * Clock.Delta;
        Turn(new Vector2(-rate.Y, rate.X) * speed);
    }

    /// <summary>
    /// How far aim assist turns the view in this frame, towards the enemy found by auto fire.
    /// </summary>
    Vector2 AimAssistMove()
    {
        if (!Character.isAimAssist || !DoAimAssistMove)
            return default;

        AssistAimDoTime += Clock.Delta;
        if (AssistAimDoTime >= MaxAssistTime)
        {
            DoAimAssistMove = false;
            return default;
        }

        if (HeldWeapon is not Gun { _Data: { _Group: not Weapon.Group.Sniper } data }
            || AutoFire.AutoTarget.OrNull() is not { } target)
            return default;

        if (target.Status.IsDeath)
        {
            DoAimAssistMove = false;
            return default;
        }

        // The faster a gun fires, the less the view is turned. Very fast guns have a fixed factor.
        const float fastRate = 900, fastRateFactor = 0.05f;
        var rateFactor = data.RoundsPerMinute < fastRate ? (fastRate - data.RoundsPerMinute) / 1000 : fastRateFactor;
        var groupFactor = data._Group switch
        {
            Weapon.Group.Pistol => 2,
            Weapon.Group.ShotGun or Weapon.Group.Rifle => 0.95f,
            _ => 1,
        };
        var speed = AssistSpeed * rateFactor * groupFactor;
        return speed * Clock.Delta * AimAssistCompensation * AutoFire.TargetVecter;
    }
}
