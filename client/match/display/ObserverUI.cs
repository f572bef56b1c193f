namespace Ironveil.Client;

/// <summary>The controls of a spectator.</summary>
public class ObserverUI : Component
{
    /// <summary>The highlights for free flight and for players visible through walls.</summary>
    public SceneObject[] ButtonSelects = [];
    public ObserverHpUI HpUI = null!;

    /// <summary>Shown while players are visible through walls.</summary>
    public Image Penetration = null!;

    [NotStored] public ObserverMove? _obserMove;

    /// <summary>The stick for flying.</summary>
    public SceneObject Show_JoyStick_UI => InGameUI.instance!.SettingButtons[(int)eGameButtonType.Move];

    static Character? LocalPlayer => Character.MyPlayer.OrNull();

    static List<Character> Players =>
        PoolingManager.Character.GetList().FindAll(c => !c.isObserver && c != LocalPlayer);

    /// <summary>Runs after the camera, because free flight starts at its position.</summary>
    protected override int Order => 60;

    protected override void WhenStarted()
    {
        Penetration.Owner.SetActive(false);
        InGameUI.instance?.aimUI.Owner.SetActive(false);
        foreach (var player in Players)
            player.SetActiveNickNameUI(true);
    }

    /// <summary>Called when the display opens for a spectator, who starts in free flight.</summary>
    public void ObserMoveSet()
    {
        if (LocalPlayer is { isObserver: true } spectator && spectator._observerMove.OrNull() is { } flight)
        {
            _obserMove = flight;
            flight.observerStatus = ObserverMove.ObserverStatus.free;
            flight.isCanMove = true;
        }

        HpUI.Owner.SetActive(false);
        ButtonSelects[0].SetActive(true);
        ShowPenetration(false);
    }

    protected override void EveryFrame() => InputUpDate();

    /// <summary>
    /// Spectators use the keys of other actions: Scope shows hit points, Walk is for free flight, and Reverse makes
    /// players visible through walls.
    /// </summary>
    void InputUpDate()
    {
        if (InputManager.GetKeyDown(KeyEvent.Scope))
            HpUI.Owner.SetActive(!HpUI.Owner.Active);

        if (_obserMove.OrNull() is not { } flight)
            return;

        if (InputManager.GetKeyDown(KeyEvent.Walk))
            ToggleFreeFlight(flight);

        if (!InputManager.GetKeyDown(KeyEvent.Reverse))
            return;

        flight.ispPnetration = !flight.ispPnetration;
        foreach (var player in Players)
            player.ChangeShader(flight.ispPnetration);

        ShowPenetration(flight.ispPnetration);
    }

    /// <summary>Returns from any other view to free flight. In free flight, stops or continues the movement.</summary>
    void ToggleFreeFlight(ObserverMove flight)
    {
        Show_JoyStick_UI.SetActive(true);
        switch (flight.observerStatus)
        {
            case ObserverMove.ObserverStatus.mapcamera:
                flight.observerStatus = ObserverMove.ObserverStatus.free;
                break;

            case ObserverMove.ObserverStatus.showCharacter when LocalPlayer?._PlayerCamera.OrNull() is { } camera:
                var angles = camera.Transform.Euler;
                flight.Transform.Position = camera.Transform.Position;
                flight.observerStatus = ObserverMove.ObserverStatus.free;
                // The camera only turns to the followed player at the end of the frame (PlayerCamera.Orbit). At this
                // point, its yaw still points away from the player, so free flight needs the opposite one.
                camera.RotateValue(angles.X, angles.Y - 180);
                break;

            case ObserverMove.ObserverStatus.top:
                flight.DoFaleTop();
                break;

            default:
                flight.isCanMove = !flight.isCanMove;
                break;
        }
    }

    void ShowPenetration(bool isOn)
    {
        ButtonSelects[1].SetActive(isOn);
        Penetration.Owner.SetActive(isOn);
    }
}
