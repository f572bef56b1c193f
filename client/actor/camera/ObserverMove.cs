using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// Moves the local player as a spectator, and switches between the views: free flight, the map's fixed cameras,
/// following a player, and from above.
/// </summary>
public partial class ObserverMove : Component
{
    public enum ObserverStatus
    {
        /// <summary>Free flight.</summary>
        free = 0,

        /// <summary>One of the map's fixed cameras.</summary>
        mapcamera = 1,

        /// <summary>Following a player.</summary>
        showCharacter = 2,

        /// <summary>The whole map from above.</summary>
        top = 3,

        /// <summary>Never set.</summary>
        non = 4,
    }

    /// <summary>Makes a spectator as fast as a player with a weapon of medium weight.</summary>
    const float SpeedFactor = 145 / 200f;

    /// <summary>How far the view from above can be lowered, in metres.</summary>
    const float TopViewRange = 20;

    /// <summary>The near plane while following a player, in metres, so that nothing is clipped.</summary>
    const float FollowNear = 0.001f;

    /// <summary>The marker with a player's number in the view from above.</summary>
    public SceneObject ObseverTopviewItem = null!;

    /// <summary>The direction of the input: x right, z forward.</summary>
    [NotStored] public Vector3 m_InputDir;

    /// <summary>Whether players are visible through walls.</summary>
    [NotStored] public bool ispPnetration;

    /// <summary>The greatest height in the view from above.</summary>
    float MaxTopView;

    /// <summary>The lowest height in the view from above.</summary>
    float MinTopView;

    /// <summary>The near plane in all views except when following a player.</summary>
    float nearClinpPlane;
    Character m_owner = null!;

    /// <summary>The controls of the spectator on the screen.</summary>
    ObserverUI? O;
    MapCameras? cameras;

    /// <summary>The index of the fixed map camera; -1 before the first one.</summary>
    int mapCameraNum = -1;
    ObserverStatus _observerStatus;
    bool _isCanMove;
    Vector3? _restorePosition;

    /// <summary>The direction of the flight, which follows the input with a delay.</summary>
    public Vector3 m_currentDir { get; set; }

    /// <summary>The current view. Setting it switches the view.</summary>
    public ObserverStatus observerStatus
    {
        get => _observerStatus;
        set
        {
            SwitchView(value);
            _observerStatus = value;
        }
    }

    /// <summary>Whether the spectator can fly. The button for free flight shows it.</summary>
    public bool isCanMove
    {
        get => _isCanMove;
        set
        {
            _isCanMove = value;
            HighlightFlight(value);
        }
    }

    /// <summary>
    /// The position to return to from the view from above; null for none. Positions at the height of that view are
    /// ignored.
    /// </summary>
    public Vector3? restorePosition
    {
        get => _restorePosition;
        set
        {
            var topHeight = cameras.OrNull()?.Top.Transform.Position.Y;
            if (value is null || value.Value.Y < topHeight - TopViewRange)
                _restorePosition = value;
        }
    }

    PlayerCamera? View => m_owner._PlayerCamera.OrNull();

    /// <summary>The display may set the view before this component has started.</summary>
    protected override void WhenCreated() => m_owner = Get<Character>()!;

    protected override void WhenStarted()
    {
        if (!m_owner.IsMine)
            return;

        FindDisplayAndCameras();
        mapCameraNum = -1;
        restorePosition = Transform.Position;
        observerStatus = ObserverStatus.free;
        ispPnetration = false;
    }

    void FindDisplayAndCameras()
    {
        O = O.OrNull() ?? m_owner.m_InGameUI.OrNull()?.ObserverUI.OrNull()?.GetBelow<ObserverUI>(includeHidden: true);
        cameras = cameras.OrNull() ?? SceneObject.Find("CameraPosition")?.Get<MapCameras>();
        if (nearClinpPlane <= 0 && Camera.Main is { } camera)
            nearClinpPlane = camera.Near;
    }

    /// <summary>Highlights the button for free flight, or removes the highlight.</summary>
    void HighlightFlight(bool isOn)
    {
        if (O.OrNull()?.ButtonSelects is [var highlight, ..])
            highlight.SetActive(isOn);
    }

    void SwitchView(ObserverStatus next)
    {
        FindDisplayAndCameras();
        if (next == ObserverStatus.non || View is not { } view || Camera.Main is not { } camera)
            return;

        camera.Near = next == ObserverStatus.showCharacter ? FollowNear : nearClinpPlane;
        // From above, the whole map must be visible.
        camera.LimitsWidth = next != ObserverStatus.top;
        if (next == ObserverStatus.top)
        {
            LookDown(view);
            return;
        }

        cameras.OrNull()?.SetTopView(false);
        switch (next)
        {
            case ObserverStatus.free:
                var previous = _observerStatus;
                if (previous == ObserverStatus.mapcamera)
                {
                    // Keep looking in the direction of that camera.
                    view.fixing = false;
                    view.BlockRotate = false;
                }
                else
                {
                    // After the view from above, this also turns the player to the direction set by DoFaleTop.
                    view.freeFixingshow();
                }

                // Stop following a player.
                view.restoreIndex();
                isCanMove = true;
                break;

            case ObserverStatus.mapcamera:
                isCanMove = false;
                view.RotateValue(cameras!.Cameras[mapCameraNum].Transform);
                view.BlockRotate = false;
                break;
        }
    }

    /// <summary>Moves to the camera above the map, and locks the view to its direction.</summary>
    void LookDown(PlayerCamera view)
    {
        if (cameras.OrNull() is not { } map)
            return;

        var top = map.Top.Transform;
        Transform.Position = top.Position;
        view.fixingShow(top.Forward, top);
        MaxTopView = Transform.Position.Y;
        MinTopView = MaxTopView - TopViewRange;
        map.SetTopView(true);
        isCanMove = false;
    }

    protected override void EveryFrame()
    {
        if (!m_owner.IsMine)
            return;

        if (isCanMove)
            Fly();

        ShowMarkers();
    }

    void Fly()
    {
        var status = m_owner.Status.Current;
        var (end, average) = m_currentDir.Approach(m_InputDir, status.MoveAccel, Clock.Delta);
        m_currentDir = end;
        var direction = average.Z * Transform.Forward + average.X * Transform.Right;
        Transform.Position += direction * (status.MoveSpeed * SpeedFactor * Clock.Delta);
    }

    /// <summary>Reads the keys. Runs in every frame in which the player can act.</summary>
    public void InputUpdate()
    {
        m_InputDir = PlayerMove.ReadDirection();
        if (m_InputDir != default)
            m_InputDir = Vector3.Normalize(m_InputDir);

        if (IsHeld(KeyEvent.Jump))
            MoveUpDown(true);

        if (IsHeld(KeyEvent.Sit))
            MoveUpDown(false);

        if (InputManager.GetKeyDown(KeyEvent.TypeChange))
            Movecamera();

        // The reload key opens the view from above.
        if (!InputManager.GetKeyDown(KeyEvent.Reload) || View is not { } view)
            return;

        // Stop following a player.
        if (observerStatus == ObserverStatus.showCharacter)
            view.restoreIndex();

        // Remember the current direction, to look there again after the view from above.
        if (observerStatus != ObserverStatus.top)
            view.ResterSee(view.Transform);

        MoveTop();
    }

    /// <summary>A short press may begin and end in the same frame, so the key isn't held any more.</summary>
    static bool IsHeld(KeyEvent key) => InputManager.GetKey(key) || InputManager.GetKeyDown(key);

    /// <summary>Stops all movement. In the view from above, also shows the markers of all players.</summary>
    public void Init()
    {
        m_InputDir = m_currentDir = default;
        if (observerStatus == ObserverStatus.top)
            ShowAllMarkers(true);
    }

    /// <summary>Moves up or down. In the view from above, this zooms.</summary>
    public void MoveUpDown(bool isUP)
    {
        var isTop = observerStatus == ObserverStatus.top;
        if (!isTop && !isCanMove)
            return;

        var minHeight = isTop ? MinTopView : float.MinValue;
        var maxHeight = isTop ? MaxTopView : float.MaxValue;
        var position = Transform.Position;
        if (position.Y < minHeight || position.Y > maxHeight)
            return;

        var step = m_owner.Status.Current.MoveSpeed * SpeedFactor * Clock.Delta;
        var height = position.Y + (isUP ? step : -step);
        Transform.Position = position with { Y = Math.Clamp(height, minHeight, maxHeight) };
    }

    /// <summary>Switches to the next fixed camera of the map.</summary>
    void Movecamera()
    {
        if (View is not { } view || cameras.OrNull() is not { Cameras.Count: > 0 } map)
            return;

        view.BlockRotate = false;
        if (observerStatus == ObserverStatus.top)
            view.freeFixingshow();

        O.OrNull()?.Show_JoyStick_UI.OrNull()?.SetActive(true);
        // Stop following a player.
        view.restoreIndex();
        // Remember the position before the first fixed camera. MoveTop replaces it, unless the player is too high then
        // (see restorePosition).
        if (mapCameraNum < 0)
            restorePosition = Transform.Position;

        mapCameraNum = (mapCameraNum + 1) % map.Cameras.Count;
        Transform.Position = map.Cameras[mapCameraNum].Transform.Position;
        observerStatus = ObserverStatus.mapcamera;
    }

    /// <summary>Opens the view from above.</summary>
    public void MoveTop()
    {
        restorePosition = Transform.Position;
        HighlightFlight(false);
        m_owner.m_InGameUI.OrNull()?.aimUI.OrNull()?.turnOffAim(false);
        observerStatus = ObserverStatus.top;
    }

    /// <summary>Returns from the view from above to free flight, with the earlier position and direction.</summary>
    public void DoFaleTop()
    {
        if (restorePosition is { } position)
            Transform.Position = position;

        HighlightFlight(true);
        ShowAllMarkers(false);
        cameras.OrNull()?.SetTopView(false);
        // Free flight starts in the direction of the locked view, so lock it to the earlier direction first.
        var view = View;
        view?.fixingShow(view.restoreSeeVecter, t: null);
        observerStatus = ObserverStatus.free;
        // Later frames turn the view to its pitch and yaw, so these have to match the direction.
        view?.RotateValue(view.Transform);
        restorePosition = null;
    }

    /// <summary>Turns with the view, but stays level.</summary>
    public void GetPlayerCameraangle(Quaternion q)
    {
        var view = Angles.FromRotation(q);
        Transform.Euler = new Vector3(0, view.Y, view.Z);
    }
}
