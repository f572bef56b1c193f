namespace Ironveil.Client;

/// <summary>The options during a match, and the way out of it.</summary>
public partial class OptionUI : Component
{
    /// <summary>The options, and the menu that leads to them or out of the match.</summary>
    public SceneObject module = null!;
    public SceneObject exitPopup = null!;
    public SceneObject scoreUI = null!;

    /// <summary>The key that leaves the match from the menu.</summary>
    public Text exitKey = null!;

    static Character? Own => Character.MyPlayer.OrNull();

    static InGameUI? Display => InGameUI.instance;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    protected override void WhenCreated()
    {
        exitPopup.SetActive(false);
        SetModuleOnOff(false);
        SetUpControls();
    }

    protected override void EveryFrame()
    {
        if (InputManager.GetKeyDown(KeyEvent.Escape))
        {
            if (exitPopup.Active)
                OnClick_ClosePopUp();
            else
                OnClick_OpenPopUp();
        }
        else if (Util.IsMobile && !Tutorial.IsTutorial() && Input.WasPressed(Key.Escape))
        {
            // The phone's back key.
            scoreUI.SetActive(false);
            exitPopup.SetActive(!exitPopup.Active);
        }
        else if (exitPopup.Shown)
        {
            if (InputManager.GetKeyDown(KeyEvent.Confirm))
                OnClick_Exit();
            else if (InputManager.GetKeyDown(KeyEvent.Cancel))
                OnClick_ClosePopUp();
        }
    }

    /// <summary>Opens or closes the panel. The view rests and the pointer is free meanwhile.</summary>
    public void SetModuleOnOff(bool isOpen)
    {
        if (Own?._PlayerCamera.OrNull() is { } eye)
            eye.BlockRotate = isOpen;

        Util.HideMouse(!isOpen);
        module.SetActive(isOpen);
    }

    public void OnClick_OpenPopUp()
    {
        if (UIManager.instance.IsOpen(eUItype.ResultUI))
            return;

        SetModuleOnOff(true);
        module.SetActive(false);
        exitPopup.SetActive(true);
        exitKey.Value = Util.IsPC ? KeyList.NameOf(KeyEvent.Confirm) : "";
    }

    public void OnClick_ClosePopUp()
    {
        if (Own?.Inven?.CurrentWeapon.OrNull() is Sniper rifle)
            rifle.Zoom(false);

        exitPopup.SetActive(false);
        SetModuleOnOff(false);
    }

    /// <summary>From the menu to the options: with a locked pointer there is no other way to them.</summary>
    public void OnClick_Options()
    {
        exitPopup.SetActive(false);
        SetModuleOnOff(true);
    }

    /// <summary>Leaves the match.</summary>
    public void OnClick_Exit() => ExitMatch();

    public static void ExitMatch()
    {
        Network_Ingame.LeaveMatch();
        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    public void OnClick_ButtonSetting() => UIManager.instance.Open<ButtonSettingUI>();

    /// <summary>Keeps the own view from turning. In the survival mode only the living are held.</summary>
    public void SetBlockRotate(bool isOpen)
    {
        if (Own is not { } player || player._PlayerCamera.OrNull() is not { } eye)
            return;

        eye.BlockRotate = Util.IsSurvivorMode() ? player.Status.IsAlive : isOpen;
    }
}
