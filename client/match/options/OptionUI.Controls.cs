namespace Ironveil.Client;

// The controls of the panel. Each stores its option at once and acts on the running match.
public partial class OptionUI
{
    /// <summary>Hidden in rooms that do not allow it.</summary>
    public SceneObject hideAutoFire = null!;
    public OptionSliderBar CameraSensitivity = null!;
    public OptionSliderBar SnipertSensitivity = null!;
    public OptionSliderBar GyroSensitivity = null!;
    public OptionSliderBar SniperGyroSensitivity = null!;
    public OptionSliderBar AimSensitivity = null!;

    /// <summary>Marks of the chosen value, one a value.</summary>
    public SceneObject[] AutoFireTabs = [];
    public SceneObject[] AimAssitantTabs = [];
    public SceneObject[] FixedJoystickTabs = [];
    public SceneObject[] SniperModeTabs = [];
    public SceneObject[] MeleeModeTabs = [];
    public SceneObject[] SittingModeTabs = [];
    public SceneObject[] WalkingModeTabs = [];
    public SceneObject[] ScopeModeTabs = [];
    public SceneObject[] GyroscopeTabs = [];

    /// <summary>A picture of each scope.</summary>
    public SceneObject[] ScopeImgs = [];

    /// <summary>What only concerns fingers and the turns of a device.</summary>
    public SceneObject[] touchRows = [];

    /// <summary>The panel's plate, and its height with those rows.</summary>
    public UiRect panel = null!;
    const float TallPanel = 888;

    /// <summary>The choice was not applied yet: others read the stored one by themselves.</summary>
    bool isFirst = true;
    bool isAimFirst = true;

    /// <summary>1 the crouch key toggles, else it is held.</summary>
    public int SittingMode { get; set; }

    /// <summary>1 the walk key toggles, else it is held.</summary>
    public int WalkingMode { get; set; }

    /// <summary>0 a knife strikes while fire is held, 1 when it is let go.</summary>
    public int MeleeMode { get; set; }

    /// <summary>1 the device's turns steer the view.</summary>
    public int GyroscopeMode { get; set; }

    /// <summary>0 a sniper rifle fires when fire is pressed, 1 when it is let go.</summary>
    public int SniperMode { get; set; }

    /// <summary>1 the stick stays in its place.</summary>
    public int JoystickMode { get; set; }

    static Game_Optione Stored => Game_Optione.instance;

    static PlayerCamera? Eye => Camera.Main?.Get<PlayerCamera>();

    void SetUpControls()
    {
        hideAutoFire.SetActive(Room.autoFire);
        foreach (var row in touchRows)
            row.SetActive(Util.IsMobile);

        if (Util.IsMobile)
            panel.Height = TallPanel;

        Connect(CameraSensitivity, Stored.CameraSensitivifyValue, SetCameraSensitivity);
        Connect(SnipertSensitivity, Stored.SniperScopeSensitivityValue, SetSniperSensitivity);
        Connect(GyroSensitivity, Stored.GyroscopeScopeSensitivityValue, SetGyroSensitivity);
        Connect(SniperGyroSensitivity, Stored.SniperGyroscopeScopeSensitivityValue, SetSniperGyroSenstivity);
        OnClick_AutoFire(Stored.AutoFireValue);
        OnClick_AimAssitant(Stored.AimAssitantValue);
        OnClick_JoystickMode(Stored.JoystickModeValue);
        OnClick_SniperMode(Stored.SniperModeValue);
        OnClick_MeleeMode(Stored.MeleeModeValue);
        OnClick_SittingMode(Stored.SittingValue);
        OnClick_WalkingMode(Stored.SlowWalkingValue);
        OnClick_ScopeMode(Stored.SniperScopeModeValue);
        OnClick_GyroscopeMode(Stored.GyroscopeValue);
        Connect(AimSensitivity, Stored.AimSensitivityValue, SetAimSensitivity);
    }

    /// <summary>Showing the stored value already tells it to the handler.</summary>
    static void Connect(OptionSliderBar bar, float stored, Lobby_OptionUI.GetFloatValueTodo handler)
    {
        bar.valueChangDo = handler;
        bar.Setslider(stored);
    }

    static void Mark(SceneObject[] marks, int index)
    {
        for (var i = 0; i < marks.Length; i++)
            OptionButtons.Mark(marks[i], i == index);
    }

    public void OnClick_AutoFire(int index)
    {
        Mark(AutoFireTabs, index);
        Stored.AutoFireValue = index;

        if (!isFirst && Display is { } display)
            display.aimUI.IsAutoFire = index == 1;

        isFirst = false;
        Own?._AutoFire?.Set(index == 1 && Room.autoFire);
    }

    public void OnClick_AimAssitant(int index)
    {
        Mark(AimAssitantTabs, index);
        Stored.AimAssitantValue = index;

        if (!isAimFirst)
        {
            Character.isAimAssist = index == 1;
            Display?.SetZommButton();
        }

        isAimFirst = false;
    }

    public void OnClick_JoystickMode(int index)
    {
        Mark(FixedJoystickTabs, index);
        JoystickMode = index;
        Stored.JoystickModeValue = index;
    }

    public void OnClick_SniperMode(int index)
    {
        Mark(SniperModeTabs, index);
        SniperMode = index;
        Stored.SniperModeValue = index;
    }

    public void OnClick_MeleeMode(int index)
    {
        Mark(MeleeModeTabs, index);
        MeleeMode = index;
        Stored.MeleeModeValue = index;
    }

    public void OnClick_SittingMode(int index)
    {
        Mark(SittingModeTabs, index);
        SittingMode = index;
        Stored.SittingValue = index;
    }

    public void OnClick_WalkingMode(int index)
    {
        Mark(WalkingModeTabs, index);
        WalkingMode = index;
        Stored.SlowWalkingValue = index;
    }

    public void OnClick_ScopeMode(int index)
    {
        Mark(ScopeModeTabs, index);
        Mark(ScopeImgs, index);
        Stored.SniperScopeModeValue = index;
    }

    public void OnClick_GyroscopeMode(int index)
    {
        Mark(GyroscopeTabs, index);
        GyroscopeMode = index;
        Stored.GyroscopeValue = index;
    }

    /// <summary>Also called when a scope closes.</summary>
    public void SetCameraSensitivity(float value)
    {
        Stored.CameraSensitivifyValue = value;
        if (Eye is { } eye)
            eye.ScreenSpeed = value * 21 * 2 + 1;
    }

    public void SetSniperSensitivity(float value)
    {
        Stored.SniperScopeSensitivityValue = value;
        if (Eye is { } eye)
            eye.ScreenSpeedZoom = value * 2.1f + 0.1f;
    }

    public void SetGyroSensitivity(float value)
    {
        Stored.GyroscopeScopeSensitivityValue = value;
        if (Eye is { } eye)
            eye.GyroSpeed = value * 2.5f + 0.5f;
    }

    public void SetSniperGyroSenstivity(float value)
    {
        Stored.SniperGyroscopeScopeSensitivityValue = value;
        if (Eye is { } eye)
            eye.GyroScreenSpeedZoom = value * 2.5f + 0.5f;
    }

    public void SetAimSensitivity(float value)
    {
        Stored.AimSensitivityValue = value;
        if (Eye is { } eye)
            eye.AimAssistCompensation = (int)(value * 6) + 1;
    }
}
