using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The stick on the screen that moves the player. On a desktop it only shows which way the keys move it.
/// </summary>
public class JoyStickUI : Component
{
    public enum TouchPart
    {
        None = 0,
        Left = 1,
        Right = 2,
    }

    /// <summary>Way of the knob for keys, and how far from its place the base appears then.</summary>
    const float KeyWay = 70;
    const int KeyScatter = 200;

    /// <summary>Share of the screen's height, from below, that belongs to the stick.</summary>
    const float Reach = 0.65f;

    static readonly KeyEvent[] Directions = [KeyEvent.Left, KeyEvent.Forward, KeyEvent.Back, KeyEvent.Right];

    public UiRect background = null!;
    public UiRect pointer = null!;

    /// <summary>Dead zone.</summary>
    public float MinPixel = 20;

    /// <summary>Side of the screen: 1 left, 2 right.</summary>
    [NotStored] public int isLeft = 1;

    /// <summary>Says whether the stick stays in its place or appears under the finger.</summary>
    [NotStored] public OptionUI? option;

    /// <summary>The knob's place at rest, and where the stick's finger went down and is now.</summary>
    Vector2 centerPos;
    Vector2 beginPos;
    Vector2 dragPos;

    /// <summary>How far the knob goes.</summary>
    float r;
    ButtonInput? m_button;

    /// <summary>Length 1, or zero: x sideways, y forward.</summary>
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
        if (direction is not { } way || way == default)
        {
            background.Owner.SetActive(false);
            return;
        }

        if (!background.Owner.Active)
        {
            background.LocalPosition = new Vector3(Random.Shared.Next(-KeyScatter, KeyScatter + 1), Random.Shared.Next(-KeyScatter, KeyScatter + 1), 0);
            background.Owner.SetActive(true);
        }

        pointer.LocalPosition = new Vector3(way.X * KeyWay, way.Z * KeyWay, 0);
    }

    /// <summary>Follows the stick's finger, or looks for one.</summary>
    /// <param name="part">Side on which a finger takes a stick that appears under it.</param>
    /// <param name="AlwaysOn">The base stays when the finger lifts.</param>
    public void MoveStick(TouchPart part, bool AlwaysOn)
    {
        var player = Character.MyPlayer.OrNull();
        if (player is { isRideCar: true } || UIManager.instance.IsOpen<TextUI>())
            return;

        var isHeld = false;
        foreach (var touch in Input.Touches)
            isHeld |= InputManager.IsFingerUsed(touch.FingerId) == TouchUseFlag.JOYSTICK;

        Direction = default;
        foreach (var touch in Input.Touches)
        {
            if (InputManager.IsFingerUsed(touch.FingerId) == TouchUseFlag.CAMERA)
                continue;

            if (IsFixed ? InputManager.GetKeyDown(KeyEvent.Joystick) : touch.Phase == TouchPhase.Began && !isHeld && IsOn(part, touch.Position))
                Take(touch);

            if (InputManager.IsFingerUsed(touch.FingerId) != TouchUseFlag.JOYSTICK)
                continue;

            // A cancelled touch is over, too: its finger must be free for the view.
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
                LetGo(touch.FingerId, player, AlwaysOn);
            else if (touch.Phase != TouchPhase.Began || IsFixed)
                Drag(touch.Position);
        }
    }

    void Take(Touch touch)
    {
        InputManager.SetFingerUse(TouchUseFlag.JOYSTICK, touch.FingerId);
        if (!IsFixed)
            Place(background, touch.Position);

        beginPos = centerPos = PlaceOf(background);
        background.Owner.SetActive(true);
    }

    void Drag(Vector2 position)
    {
        dragPos = position;
        var way = dragPos - beginPos;
        var length = way.Length();
        Place(pointer, centerPos + (length > r ? way * (r / length) : way));
        Direction = length > MinPixel ? way / length : default;
    }

    void LetGo(int finger, Character? player, bool stays)
    {
        TouchManager.inst.AddSafelyRemoveTouch(finger);
        ReleaseJoystick();
        if (stays)
            background.LocalPosition = default;
        else
            background.Owner.SetActive(false);

        if (player is { isObserver: false, Move: { } move })
            move.isCanRun = true;
    }

    /// <summary>Frees the stick.</summary>
    public void ReleaseJoystick()
    {
        InputManager.SetFingerUse(TouchUseFlag.JOYSTICK, -1);
        dragPos = beginPos = default;
        Place(pointer, centerPos);
        foreach (var key in Directions)
            m_button?.Up(key);

        Direction = default;
    }

    bool IsOn(TouchPart part, Vector2 position) => part switch
    {
        TouchPart.Left => IsLeft(position),
        TouchPart.Right => !IsLeft(position),
        _ => false,
    };

    /// <summary>Whether a place on the screen belongs to a stick on the left. Players have the upper part for the view.</summary>
    public bool IsLeft(Vector2 position) => position.X < DesignView.Width / 2
        && (Character.MyPlayer.OrNull() is { isObserver: true } || position.Y <= DesignView.Height * Reach);

    static Vector2 PlaceOf(UiRect rect) => new(rect.Position.X, rect.Position.Y);

    static void Place(UiRect rect, Vector2 position) => rect.Position = new Vector3(position, 0);
}
