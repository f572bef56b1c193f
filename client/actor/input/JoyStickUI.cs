using System.Numerics;

namespace Ironveil.Client;

/// <summary>The on-screen stick for movement. On a desktop it only shows the direction of the keys.</summary>
public class JoyStickUI : Component
{
    public enum TouchPart
    {
        None = 0,
        Left = 1,
        Right = 2,
    }

    /// <summary>How far the knob moves for keys.</summary>
    const float KeyDistance = 70;

    /// <summary>For keys, the base appears at a random position, at most this far from its normal one.</summary>
    const int MaxKeyOffset = 200;

    /// <summary>The part of the screen's height, from the bottom, in which the stick can be used.</summary>
    const float UsableHeight = 0.65f;

    static readonly KeyEvent[] Directions = [KeyEvent.Left, KeyEvent.Forward, KeyEvent.Back, KeyEvent.Right];

    public UiRect background = null!;
    public UiRect pointer = null!;

    /// <summary>The size of the dead zone.</summary>
    public float MinPixel = 20;

    /// <summary>The side of the screen, a <see cref="TouchPart"/>.</summary>
    [NotStored] public int isLeft = 1;

    /// <summary>Decides whether the stick has a fixed position or appears under the finger.</summary>
    [NotStored] public OptionUI? option;

    /// <summary>The centre of the base while a finger holds the stick. On release, the knob returns there.</summary>
    Vector2 centerPos;

    /// <summary>
    /// The position from which the movement of the finger is measured: the centre of the base. A base that isn't fixed
    /// is moved under the finger first, so it is also the position at which the finger was put down.
    /// </summary>
    Vector2 beginPos;

    /// <summary>The current position of the stick's finger.</summary>
    Vector2 dragPos;

    /// <summary>The maximum distance of the knob.</summary>
    float r;
    ButtonInput? m_button;

    /// <summary>A vector of length 1 or zero: x is sideways, y forward.</summary>
    public Vector2 Direction { get; private set; }

    bool IsFixed => option.OrNull() is { JoystickMode: 1 };

    protected override void WhenStarted()
    {
        r = background.Width / 2;
        m_button = pointer.Owner.Get<ButtonInput>();
        option ??= Owner.GetAbove<InGameUI>()?.optionUI;
    }

    protected override void EveryFrame()
    {
        if (Util.IsMobile)
            MoveStick((TouchPart)isLeft, AlwaysOn: true);
        else if (Character.MyPlayer.OrNull() is { isRideCar: false } player)
            ShowKeys(player.isObserver ? player._observerMove.OrNull()?.m_InputDir : player.Move.OrNull()?.m_InputDir);
    }

    void ShowKeys(Vector3? direction)
    {
        if (direction is not { } input || input == default)
        {
            background.Owner.SetActive(false);
            return;
        }

        if (!background.Owner.Active)
        {
            var x = Random.Shared.Next(-MaxKeyOffset, MaxKeyOffset + 1);
            var y = Random.Shared.Next(-MaxKeyOffset, MaxKeyOffset + 1);
            background.LocalPosition = new Vector3(x, y, 0);
            background.Owner.SetActive(true);
        }

        pointer.LocalPosition = new Vector3(input.X * KeyDistance, input.Z * KeyDistance, 0);
    }

    /// <summary>Follows the stick's finger, or looks for one.</summary>
    /// <param name="part">The side on which a stick appears under a finger.</param>
    /// <param name="AlwaysOn">Whether the base stays visible when the finger is lifted.</param>
    public void MoveStick(TouchPart part, bool AlwaysOn)
    {
        var player = Character.MyPlayer.OrNull();
        Direction = default;
        if (player is { isRideCar: true })
            return;

        var isHeld = false;
        foreach (var touch in Input.Touches)
            isHeld |= InputManager.IsFingerUsed(touch.FingerId) == TouchUseFlag.JOYSTICK;

        foreach (var touch in Input.Touches)
        {
            if (InputManager.IsFingerUsed(touch.FingerId) == TouchUseFlag.CAMERA)
                continue;

            // The finger belongs to an open panel, such as the options.
            var isOnPanel = FreePointer.IsAt(touch.Position);
            // A stick that appears under the finger is taken by a new touch on its side of the screen. A fixed stick
            // is taken when its knob is pressed. The key press doesn't say by which finger, so each touch of that frame
            // takes the stick in turn, and the last one keeps it.
            var takesStick = IsFixed
                ? InputManager.GetKeyDown(KeyEvent.Joystick)
                : touch.Phase == TouchPhase.Began && !isHeld && !isOnPanel && AppearsAt(part, touch.Position);
            if (takesStick)
                AssignFinger(touch);

            if (InputManager.IsFingerUsed(touch.FingerId) != TouchUseFlag.JOYSTICK)
                continue;

            // A cancelled touch has ended too, so its finger must be released.
            var isOver = isOnPanel || touch.Phase is TouchPhase.Ended or TouchPhase.Canceled;
            // A stick that isn't fixed has just moved under a new finger, so there is nothing to drag yet.
            var isDragged = IsFixed || touch.Phase != TouchPhase.Began;
            if (isOver)
                ReleaseFinger(touch.FingerId, player, AlwaysOn);
            else if (isDragged)
                Drag(touch.Position);
        }
    }

    void AssignFinger(Touch touch)
    {
        InputManager.SetFingerUse(TouchUseFlag.JOYSTICK, touch.FingerId);
        if (!IsFixed)
            MoveTo(background, touch.Position);

        beginPos = centerPos = PositionOf(background);
        background.Owner.SetActive(true);
    }

    void Drag(Vector2 position)
    {
        dragPos = position;
        var offset = dragPos - beginPos;
        var length = offset.Length();
        var knobOffset = length > r ? offset * (r / length) : offset;
        MoveTo(pointer, centerPos + knobOffset);
        Direction = length > MinPixel ? offset / length : default;
    }

    void ReleaseFinger(int finger, Character? player, bool stays)
    {
        TouchManager.inst.AddSafelyRemoveTouch(finger);
        ReleaseJoystick();
        if (stays)
            background.LocalPosition = default;
        else
            background.Owner.SetActive(false);

        // A vehicle that pushes the player stops them until the next frame, see PlayerMove.MovePushCar. This only ends
        // that a little earlier.
        if (player is { isObserver: false, Move: { } move })
            move.isCanRun = true;
    }

    /// <summary>Releases the stick.</summary>
    public void ReleaseJoystick()
    {
        InputManager.SetFingerUse(TouchUseFlag.JOYSTICK, InputManager.NoFinger);
        dragPos = beginPos = default;
        MoveTo(pointer, centerPos);
        // On a phone, only the driving buttons press these keys, and then there is no stick. So this has no effect.
        foreach (var key in Directions)
            m_button?.Up(key);

        Direction = default;
    }

    /// <summary>
    /// Whether a stick appears under a new finger. It doesn't if the finger presses something else, such as a fire
    /// button. Players can put those anywhere.
    /// </summary>
    bool AppearsAt(TouchPart part, Vector2 position)
    {
        var button = HitTest.ObjectAt(position)?.GetAbove<IPointerDown>();
        var isOnOtherButton = button is not null && !ReferenceEquals(button, m_button);
        return IsOn(part, position) && !isOnOtherButton;
    }

    bool IsOn(TouchPart part, Vector2 position) => part switch
    {
        TouchPart.Left => IsLeft(position),
        TouchPart.Right => !IsLeft(position),
        _ => false,
    };

    /// <summary>
    /// Whether a screen position belongs to a stick on the left. The upper part is for turning the view.
    /// </summary>
    public bool IsLeft(Vector2 position) => position.X < DesignView.Width / 2
        && (Character.MyPlayer.OrNull() is { isObserver: true } || position.Y <= DesignView.Height * UsableHeight);

    static Vector2 PositionOf(UiRect rect) => new(rect.Position.X, rect.Position.Y);

    static void MoveTo(UiRect rect, Vector2 position) => rect.Position = new Vector3(position, 0);
}
