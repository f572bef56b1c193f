using System.Numerics;
using ThirdType = Ironveil.Client.PlayerAnimator.ThirdType;

namespace Ironveil.Client;

// The touch buttons: their positions, visibility and highlights.
public partial class InGameUI
{
    /// <summary>The buttons that are highlighted while their key is pressed.</summary>
    enum Highlight
    {
        Sit,
        Walk,
        Fire,
        Jump,
        Reload,
        Interaction1,
        Interaction2,
        Interaction3,
        Reverse,
        LeftFire,
    }

    /// <summary>Indexed by <see cref="eGameButtonType"/>.</summary>
    public SceneObject[] SettingButtons = [];

    /// <summary>Indexed by <see cref="Highlight"/>.</summary>
    public SceneObject[] SelectedButtons = [];

    /// <summary>The aim button, which is also in <see cref="SettingButtons"/>.</summary>
    public SceneObject zoomBtn = null!;
    public SceneObject pickupBtn = null!;
    public Image fireUI = null!;

    /// <summary>Whether the fire key highlights the right fire button instead of the left one.</summary>
    bool isFireButton1 = true;

    /// <summary>Whether the player's layout shows the aim button.</summary>
    public bool isZoomBtnActive { get; private set; } = true;

    /// <summary>Whether the player's layout shows the button for changing the loadout.</summary>
    public bool isSlotBtnActive { get; private set; } = true;

    public void CheckFireButton1(bool input) => isFireButton1 = input;

    /// <param name="sit">Whether the player is crouching.</param>
    public void SetToggleBtn(bool sit, bool walk)
    {
        if (SelectedButtons.Length <= (int)Highlight.Walk)
            return;

        SelectedButtons[(int)Highlight.Sit].SetActive(sit);
        SelectedButtons[(int)Highlight.Walk].SetActive(walk);
    }

    void ShowPressedButtons()
    {
        if (InputManager.GetKeyDown(KeyEvent.Fire))
        {
            SetHighlight(Highlight.Fire, isFireButton1);
            SetHighlight(Highlight.LeftFire, !isFireButton1);
        }

        if (InputManager.GetKeyUp(KeyEvent.Fire))
        {
            SetHighlight(Highlight.Fire, false);
            SetHighlight(Highlight.LeftFire, false);
        }

        HighlightWhileHeld(KeyEvent.Jump, Highlight.Jump);
        HighlightWhileHeld(KeyEvent.Reload, Highlight.Reload);
        HighlightWhileHeld(KeyEvent.Interaction, Highlight.Interaction1);
        HighlightWhileHeld(KeyEvent.Interaction, Highlight.Interaction2);
        HighlightWhileHeld(KeyEvent.Interaction, Highlight.Interaction3);
        HighlightWhileHeld(KeyEvent.Reverse, Highlight.Reverse);
    }

    void HighlightWhileHeld(KeyEvent key, Highlight button)
    {
        if (InputManager.GetKeyDown(key))
            SetHighlight(button, true);

        if (InputManager.GetKeyUp(key))
            SetHighlight(button, false);
    }

    void SetHighlight(Highlight button, bool isOn)
    {
        if ((int)button < SelectedButtons.Length)
            SelectedButtons[(int)button].SetActive(isOn);
    }

    /// <param name="isFire">Whether the button fires. Otherwise it switches the view of a dead player.</param>
    public void ChangeFireIcon(bool isFire) =>
        fireUI.Sprite = GetShopImage("Ingame", isFire ? "Ingame_Fire" : "Ingame_Watching", isShop: false);

    /// <summary>
    /// Loads and applies the player's layout of the touch buttons. A desktop has no such layout, so its panels stay in
    /// the corners of the window.
    /// </summary>
    public void LoadButtonData()
    {
        if (Util.IsMobile)
            UIManager.instance.GetUI<ButtonSettingUI>(true)?.LoadButtonData();

        SetButtonPosition();
    }

    public void SetButtonPosition()
    {
        if (Room.isObserverUI || UIManager.instance.GetUI<ButtonSettingUI>(false) is not { } editor)
            return;

        var layout = editor.buttonDataList[ButtonSettingUI.PlayerLayout]
            ?? editor.buttonDataList[ButtonSettingUI.DefaultLayout];
        if (layout is null)
            return;

        for (var i = 0; i < SettingButtons.Length; i++)
        {
            if (layout.TryGetValue((eGameButtonType)i, out var setting))
                Arrange((eGameButtonType)i, setting);
        }

        var isLeft = SettingButtons[(int)eGameButtonType.Move].Transform.LocalPosition.X <= 0;
        joystickUI.isLeft = (int)(isLeft ? JoyStickUI.TouchPart.Left : JoyStickUI.TouchPart.Right);
        HideUselessButtons((EGameModeType)Room.room_type);
        SettingButtons[(int)eGameButtonType.Potion].SetActive(Util.IsSurvivorMode());
    }

    void HideUselessButtons(EGameModeType mode)
    {
        var hasMissionKey = mode.HasMissions()
            && MapMissions.Of(Room.map) is eMISSIONMODE.BLASTING or eMISSIONMODE.PLUNDER;
        if (!hasMissionKey)
            SettingButtons[(int)eGameButtonType.Interaction].SetActive(false);

        // This button changes between the guns. The sniper mode has only one gun, and the event mode has none.
        if (mode.Info().IsForSnipers || mode == EGameModeType.MODETYPE_EVENT)
            SettingButtons[(int)eGameButtonType.Main].SetActive(false);

        // The event mode shows its grenades in a separate panel.
        if (mode == EGameModeType.MODETYPE_EVENT)
        {
            SettingButtons[(int)eGameButtonType.Knife].SetActive(false);
            SettingButtons[(int)eGameButtonType.Bomb].SetActive(false);
        }
    }

    void Arrange(eGameButtonType type, ButtonSettingData setting)
    {
        var button = SettingButtons[(int)type];
        button.Transform.LocalScale = new Vector3(setting.btnScale);
        button.Transform.LocalPosition = setting.btnPosition;
        // This fades the whole button. The colours of its pictures and texts don't change.
        ((UiRect)button.Transform).Opacity = setting.btnOpacity;
        var isShown = setting.isHide != 1;
        switch (type)
        {
            case eGameButtonType.Set:
                isSlotBtnActive = isShown;
                // The loadout can only be changed after death, or at any time in the training.
                if (LocalPlayer is { Status.IsDeath: true } || Room.room_type == (byte)EGameModeType.MODETYPE_TRAINING)
                    button.SetActive(isShown);

                break;
            case eGameButtonType.Zoom:
                isZoomBtnActive = isShown;
                SetZommButton();
                break;
            default:
                button.SetActive(isShown);
                break;
        }
    }

    /// <summary>
    /// Shows the aim button for weapons with a sight, unless it is hidden in the player's layout. For knives and
    /// grenades, <see cref="Inventory.SetWeapon"/> has hidden it before.
    /// </summary>
    public void SetZommButton()
    {
        if (LocalPlayer?.Inven?.CurrentWeapon.OrNull() is not { } weapon)
            return;

        var button = SettingButtons[(int)eGameButtonType.Zoom];
        if (weapon is Sniper)
        {
            button.SetActive(isZoomBtnActive);
            return;
        }

        if (weapon is Gun)
        {
            var hasSight = weapon.WeaponType is ThirdType.Rifle or ThirdType.Famas or ThirdType.P90 or ThirdType.Uzi
                && weapon._Data._Group != Weapon.Group.ShotGun
                && !weapon.isWaterGun;
            button.SetActive(isZoomBtnActive && hasSight);
        }

        // Unlike other rifles, these two variants have no aim button.
        if (weapon.OriginName is "EARTH DRAGON AK74" or "XMAS AK74")
            button.SetActive(false);
    }
}
