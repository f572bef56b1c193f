namespace Ironveil.Client;

/// <summary>The options during a match.</summary>
[Later]
public class OptionUI : Component
{
    public SceneObject module = null!;
    public SceneObject exitPopup = null!;
    public SceneObject scoreUI = null!;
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
    public SceneObject[] ScopeImgs = [];

    /// <summary>1 the crouch key toggles, else it is held.</summary>
    public int SittingMode { get; set; }

    /// <summary>1 the walk key toggles, else it is held.</summary>
    public int WalkingMode { get; set; }

    /// <summary>0 a knife strikes while fire is held, 1 when it is let go.</summary>
    public int MeleeMode { get; set; }

    /// <summary>1 the device's turns steer the view.</summary>
    public int GyroscopeMode { get; set; }

    public int SniperMode { get; set; }

    /// <summary>1 the stick stays in its place.</summary>
    public int JoystickMode { get; set; }

    public void OnClick_AutoFire(int index)
    {
    }

    public void OnClick_AimAssitant(int index)
    {
    }

    public void OnClick_JoystickMode(int index)
    {
    }

    public void OnClick_SniperMode(int index)
    {
    }

    public void OnClick_MeleeMode(int index)
    {
    }

    public void OnClick_SittingMode(int index)
    {
    }

    public void OnClick_WalkingMode(int index)
    {
    }

    public void OnClick_ScopeMode(int index)
    {
    }

    public void OnClick_GyroscopeMode(int index)
    {
    }

    public void SetCameraSensitivity(float value)
    {
    }

    public void SetSniperSensitivity(float value)
    {
    }

    public void SetGyroSensitivity(float value)
    {
    }

    public void SetSniperGyroSenstivity(float value)
    {
    }

    public void SetAimSensitivity(float value)
    {
    }

    public void SetModuleOnOff(bool isOpen)
    {
    }

    public void OnClick_OpenPopUp()
    {
    }

    public void OnClick_ClosePopUp()
    {
    }

    /// <summary>Leaves the match.</summary>
    public void OnClick_Exit()
    {
    }

    public void OnClick_ButtonSetting()
    {
    }

    /// <summary>Keeps the own view from turning.</summary>
    public void SetBlockRotate(bool isOpen)
    {
    }
}
