namespace Ironveil.Client;

/// <summary>The options and the menu during a match.</summary>
public partial class OptionUI : Component
{
    /// <summary>The options.</summary>
    public SceneObject module = null!;

    /// <summary>The menu with the buttons for options and leaving.</summary>
    public SceneObject exitPopup = null!;
    public SceneObject scoreUI = null!;

    /// <summary>The key that leaves the match from the menu.</summary>
    public Text exitKey = null!;

    static Character? LocalPlayer => Character.MyPlayer.OrNull();

    static InGameUI? Display => InGameUI.instance;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    /// <summary>Whether another panel is on top, for example a lesson of the tutorial.</summary>
    bool IsCovered => FreePointer.AnyShown
        && !module.Get<FreePointer>()!.IsOnTop
        && !exitPopup.Get<FreePointer>()!.IsOnTop;

    /// <summary>Runs after all panels of the match, so that Escape closes an open panel first.</summary>
    protected override int Order => 1;

    protected override void WhenCreated()
    {
        exitPopup.SetActive(false);
        SetModuleOnOff(false);
        SetUpControls();
    }

    protected override void EveryFrame()
    {
        if (IsCovered)
            return;

        var isBackKey = Util.IsMobile && !Tutorial.IsTutorial() && Input.WasPressed(Key.Escape);
        if (isBackKey)
            scoreUI.SetActive(false);

        if (isBackKey || InputManager.GetKeyDown(KeyEvent.Escape))
        {
            if (exitPopup.Active)
                OnClick_ClosePopUp();
            else
                OnClick_OpenPopUp();
        }
        else if (exitPopup.IsShown)
        {
            if (InputManager.GetKeyDown(KeyEvent.Confirm))
                OnClick_Exit();
            else if (InputManager.GetKeyDown(KeyEvent.Cancel))
                OnClick_ClosePopUp();
        }
    }

    /// <summary>Opens or closes the panel. While it is open, the view is locked and the pointer is free.</summary>
    public void SetModuleOnOff(bool isOpen)
    {
        // The match continues without the scope, because a changed sensitivity only applies to the next one.
        if (!isOpen && LocalPlayer?.Inven?.CurrentWeapon.OrNull() is Sniper { IsZoom: true } rifle)
            rifle.Zoom(false);

        if (LocalPlayer?._PlayerCamera.OrNull() is { } camera)
            camera.BlockRotate = isOpen;

        Util.HideMouse(!isOpen);
        module.SetActive(isOpen);
    }

    public void OnClick_OpenPopUp()
    {
        if (UIManager.instance.IsOpen(eUItype.ResultUI))
            return;

        // Lock the view and free the pointer as for the options, but show the menu instead.
        SetModuleOnOff(true);
        module.SetActive(false);
        exitPopup.SetActive(true);
        exitKey.Value = Util.IsPC ? KeyList.NameOf(KeyEvent.Confirm) : "";
    }

    public void OnClick_ClosePopUp()
    {
        exitPopup.SetActive(false);
        SetModuleOnOff(false);
    }

    /// <summary>Opens the options from the menu. With a locked pointer there is no other way.</summary>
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

    /// <summary>
    /// Locks the player's view when the result appears or the connection is lost. In survival, the view of a dead
    /// player stays free, because they are watching others.
    /// </summary>
    /// <param name="isOpen">Always true. In survival it has no effect.</param>
    public void SetBlockRotate(bool isOpen)
    {
        if (LocalPlayer is not { } player || player._PlayerCamera.OrNull() is not { } camera)
            return;

        camera.BlockRotate = Util.IsSurvivorMode() ? player.Status.IsAlive : isOpen;
    }
}
