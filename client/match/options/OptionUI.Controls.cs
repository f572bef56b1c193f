namespace Ironveil.Client;

// The controls of the panel. Each one saves its option at once and applies it to the running match.
public partial class OptionUI
{
    /// <summary>The row for auto fire. Hidden in rooms that don't allow it.</summary>
    public SceneObject hideAutoFire = null!;
    public OptionSliderBar CameraSensitivity = null!;
    public OptionSliderBar SnipertSensitivity = null!;
    public OptionSliderBar GyroSensitivity = null!;
    public OptionSliderBar SniperGyroSensitivity = null!;
    public OptionSliderBar AimSensitivity = null!;

    // The same choices as on the options page of the lobby.
    public OptionButtons AutoFireTabs = null!;
    public OptionButtons AimAssitantTabs = null!;
    public OptionButtons FixedJoystickTabs = null!;
    public OptionButtons SniperModeTabs = null!;
    public OptionButtons MeleeModeTabs = null!;
    public OptionButtons SittingModeTabs = null!;
    public OptionButtons WalkingModeTabs = null!;
    public OptionButtons ScopeModeTabs = null!;
    public OptionButtons GyroscopeTabs = null!;

    /// <summary>The pictures of the scopes.</summary>
    public SceneObject[] ScopeImgs = [];

    /// <summary>The rows that are only for touch and for devices with motion sensors.</summary>
    public SceneObject[] touchRows = [];

    /// <summary>
    /// True until <see cref="SetUpControls"/> has shown the saved choice for auto fire. <see cref="AimUI"/> reads that
    /// one itself, and is only told about later changes.
    /// </summary>
    bool isFirst = true;

    /// <summary>The same for aim assist, whose saved choice each new <see cref="Character"/> reads itself.</summary>
    bool isAimFirst = true;

    /// <summary>1 if the crouch key toggles. Otherwise it must be held.</summary>
    public int SittingMode { get; set; }

    /// <summary>1 if the walk key toggles. Otherwise it must be held.</summary>
    public int WalkingMode { get; set; }

    /// <summary>0 if a knife hits while fire is held, 1 if it hits when fire is released.</summary>
    public int MeleeMode { get; set; }

    /// <summary>1 if turning the device turns the view.</summary>
    public int GyroscopeMode { get; set; }

    /// <summary>0 if a sniper rifle fires when fire is pressed, 1 when it is released.</summary>
    public int SniperMode { get; set; }

    /// <summary>1 if the stick has a fixed position.</summary>
    public int JoystickMode { get; set; }

    static Game_Optione Stored => Game_Optione.instance;

    static PlayerCamera? ViewCamera => Camera.Main?.Get<PlayerCamera>();

    /// <summary>Shows and applies the saved options.</summary>
    internal void SetUpControls()
    {
        hideAutoFire.SetActive(Room.autoFire);
        foreach (var row in touchRows)
            row.SetActive(Util.IsMobile);

        Connect(CameraSensitivity, Stored.CameraSensitivifyValue, SetCameraSensitivity);
        Connect(SnipertSensitivity, Stored.SniperScopeSensitivityValue, SetSniperSensitivity);
        Connect(GyroSensitivity, Stored.GyroscopeScopeSensitivityValue, SetGyroSensitivity);
        Connect(SniperGyroSensitivity, Stored.SniperGyroscopeScopeSensitivityValue, SetSniperGyroSenstivity);
        Connect(AutoFireTabs, Stored.AutoFireValue, OnClick_AutoFire);
        Connect(AimAssitantTabs, Stored.AimAssitantValue, OnClick_AimAssitant);
        Connect(FixedJoystickTabs, Stored.JoystickModeValue, OnClick_JoystickMode);
        Connect(SniperModeTabs, Stored.SniperModeValue, OnClick_SniperMode);
        Connect(MeleeModeTabs, Stored.MeleeModeValue, OnClick_MeleeMode);
        Connect(SittingModeTabs, Stored.SittingValue, OnClick_SittingMode);
        Connect(WalkingModeTabs, Stored.SlowWalkingValue, OnClick_WalkingMode);
        Connect(ScopeModeTabs, Stored.SniperScopeModeValue, OnClick_ScopeMode);
        Connect(GyroscopeTabs, Stored.GyroscopeValue, OnClick_GyroscopeMode);
        Connect(AimSensitivity, Stored.AimSensitivityValue, SetAimSensitivity);
    }

    /// <summary>Setting the saved value already calls the handler.</summary>
    static void Connect(OptionSliderBar bar, float stored, Lobby_OptionUI.GetFloatValueTodo handler)
    {
        bar.valueChangDo = handler;
        bar.Setslider(stored);
    }

    static void Connect(OptionButtons row, int stored, Lobby_OptionUI.GetIntValueTodo handler)
    {
        // Otherwise the row would call the handler each time it is shown.
        row.EnableTodo = false;
        row.GetValueTodo = handler;
        handler(stored);
    }

    public void OnClick_AutoFire(int index)
    {
        AutoFireTabs.Show(index);
        Stored.AutoFireValue = index;

        if (!isFirst && Display is { } display)
            display.aimUI.IsAutoFire = index == 1;

        isFirst = false;
        LocalPlayer?._AutoFire?.Set(index == 1 && Room.autoFire);
    }

    public void OnClick_AimAssitant(int index)
    {
        AimAssitantTabs.Show(index);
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
        FixedJoystickTabs.Show(index);
        JoystickMode = index;
        Stored.JoystickModeValue = index;
    }

    public void OnClick_SniperMode(int index)
    {
        SniperModeTabs.Show(index);
        SniperMode = index;
        Stored.SniperModeValue = index;
    }

    public void OnClick_MeleeMode(int index)
    {
        MeleeModeTabs.Show(index);
        MeleeMode = index;
        Stored.MeleeModeValue = index;
    }

    public void OnClick_SittingMode(int index)
    {
        SittingModeTabs.Show(index);
        SittingMode = index;
        Stored.SittingValue = index;
    }

    public void OnClick_WalkingMode(int index)
    {
        WalkingModeTabs.Show(index);
        WalkingMode = index;
        Stored.SlowWalkingValue = index;
    }

    public void OnClick_ScopeMode(int index)
    {
        ScopeModeTabs.Show(index);
        for (var i = 0; i < ScopeImgs.Length; i++)
            ScopeImgs[i].SetActive(i == index);

        Stored.SniperScopeModeValue = index;
    }

    public void OnClick_GyroscopeMode(int index)
    {
        GyroscopeTabs.Show(index);
        GyroscopeMode = index;
        Stored.GyroscopeValue = index;
    }

    // The sliders go from 0 to 1. The following methods convert that to the range of each setting.

    /// <summary>Also called when a scope closes.</summary>
    public void SetCameraSensitivity(float value)
    {
        Stored.CameraSensitivifyValue = value;
        if (ViewCamera is { } camera)
            camera.ScreenSpeed = value * 42 + 1;
    }

    public void SetSniperSensitivity(float value)
    {
        Stored.SniperScopeSensitivityValue = value;
        if (ViewCamera is { } camera)
            camera.ScreenSpeedZoom = value * 2.1f + 0.1f;
    }

    public void SetGyroSensitivity(float value)
    {
        Stored.GyroscopeScopeSensitivityValue = value;
        if (ViewCamera is { } camera)
            camera.GyroSpeed = value * 2.5f + 0.5f;
    }

    public void SetSniperGyroSenstivity(float value)
    {
        Stored.SniperGyroscopeScopeSensitivityValue = value;
        if (ViewCamera is { } camera)
            camera.GyroScreenSpeedZoom = value * 2.5f + 0.5f;
    }

    public void SetAimSensitivity(float value)
    {
        Stored.AimSensitivityValue = value;
        if (ViewCamera is { } camera)
            camera.AimAssistCompensation = (int)(value * 6) + 1;
    }
}
