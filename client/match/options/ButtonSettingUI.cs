using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The layout editor, in which the player can move, resize, fade and hide the touch buttons.</summary>
public class ButtonSettingUI : UIBase
{
    /// <summary>The indexes of the layouts: that of the template, and the player's own.</summary>
    public const int DefaultLayout = 0, PlayerLayout = 1;

    const int TitleText = 25, SavedText = 1203;

    /// <summary>How far the plus and minus buttons move a slider.</summary>
    const float Step = 0.05f;

    /// <summary>The slider position for a scale of 1.</summary>
    const float Unscaled = 0.25f;

    /// <summary>How much the full range of the slider adds to the scale.</summary>
    const float ScaleRange = 2.6f;

    const float Faintest = 0.2f;

    /// <summary>The numbers beside the sliders at their right end.</summary>
    const int MaxScaleNumber = 200, MaxOpacityNumber = 100;

    /// <summary>Indexed by <see cref="eGameButtonType"/>.</summary>
    public ButtonSettingDrag[] Buttons = [];

    /// <summary>Contains an icon for each button.</summary>
    public Transform IconTr = null!;
    public Slider scaleSlider = null!;
    public Slider opacitySlider = null!;
    public Text uiScaleCount = null!;
    public Text uiOpacityCount = null!;

    /// <summary>The choices "visible" and "hidden".</summary>
    public Button[] HideBtns = [];
    public SceneObject scaleObj = null!;
    public SceneObject opacityObj = null!;
    public SceneObject hideObj = null!;
    public Text uiBtnName = null!;

    /// <summary>The hint that is shown while no button is selected.</summary>
    public SceneObject hint = null!;

    ButtonSettingDrag? selectedBtn;

    /// <summary>The layout of the template and the player's layout; null if it doesn't exist.</summary>
    public Dictionary<eGameButtonType, ButtonSettingData>?[] buttonDataList { get; } =
        new Dictionary<eGameButtonType, ButtonSettingData>?[2];

    /// <summary>-1 for none.</summary>
    public int SelectedBtnIdx => (int?)selectedBtn?.type ?? -1;

    static LobbyTopUI? TopBar => UIManager.instance.GetUI<LobbyTopUI>(false);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        TopBar?.Owner.SetActive(false);
        ShowSelectButtons(-1, null);
        LoadButtonData();
    }

    /// <summary>Runs before the menu of a match, which would open below the editor.</summary>
    protected override int Order => -50;

    protected override void EveryFrame()
    {
        if (!Input.Take(Key.Escape))
            return;

        ButtonAnimation.PlayButtonSound();
        OnClick_Close(isSave: false);
    }

    public override void OnClose()
    {
        base.OnClose();
        if (!UIManager.instance.IsOpen<InGameUI>())
            TopBar?.Owner.SetActive(true);
    }

    /// <summary>Loads the saved layouts and shows the current one.</summary>
    public void LoadButtonData()
    {
        buttonDataList[DefaultLayout] = ButtonLayouts.Read(DefaultLayout);
        buttonDataList[PlayerLayout] = ButtonLayouts.Read(PlayerLayout);
        InitButtonPosition();
    }

    /// <summary>
    /// On a new device, the buttons are at the positions of the template, which are saved as the default.
    /// </summary>
    public void InitButtonPosition()
    {
        if (buttonDataList[DefaultLayout] is null)
            CreateButtonDic(DefaultLayout);

        SetButtonPosition(PlayerLayout);
    }

    /// <summary>Saves the current positions as a layout.</summary>
    public void CreateButtonDic(int index)
    {
        buttonDataList[index] = Buttons.ToDictionary(b => b.type, b => b.Setting);
        SaveButtonData(index);
    }

    public void SaveButtonData(int index)
    {
        if (buttonDataList[index] is { } layout)
            ButtonLayouts.Write(index, layout);

        SetButtonPosition(index);
    }

    /// <summary>Shows a layout, or the default if it doesn't exist.</summary>
    public void SetButtonPosition(int index)
    {
        foreach (var (button, setting) in buttonDataList[index] ?? buttonDataList[DefaultLayout] ?? [])
            Buttons[(int)button].Setting = setting;

        SetOpacity();
    }

    public void SetOpacity()
    {
        foreach (var button in Buttons)
            button.Rect.Opacity = button.opacity;
    }

    /// <summary>Selects a button. Selecting it again, or -1, selects none.</summary>
    public void ShowSelectButtons(int index, ButtonSettingDrag? obj)
    {
        selectedBtn = index < 0 || index == SelectedBtnIdx ? null : obj;
        for (var i = 0; i < Buttons.Length; i++)
        {
            Buttons[i].Mark(i == SelectedBtnIdx);
            IconTr.Child(i).Owner.SetActive(i == SelectedBtnIdx);
        }

        var type = selectedBtn?.type;
        hint.SetActive(type is null);
        scaleObj.SetActive(type is not null);
        opacityObj.SetActive(type is not (null or eGameButtonType.WeaponInfo));
        hideObj.SetActive(type is not (null or eGameButtonType.Shot or eGameButtonType.Interaction
            or eGameButtonType.Move or eGameButtonType.WeaponInfo or eGameButtonType.Option));
        uiBtnName.Value = selectedBtn is null ? "" : GetLanguageText(selectedBtn.nameIdx);
        SetOption();
    }

    /// <summary>Fills the panels with the values of the selected button.</summary>
    public void SetOption()
    {
        if (selectedBtn is not { } button)
            return;

        scaleSlider.SetWithoutNotify((button.Transform.LocalScale.X - 1) / ScaleRange + Unscaled);
        opacitySlider.SetWithoutNotify((button.opacity - Faintest) / (1 - Faintest));
        uiScaleCount.Value = Count(scaleSlider.Value * MaxScaleNumber);
        uiOpacityCount.Value = Count(opacitySlider.Value * MaxOpacityNumber);
        Rows.Choose(HideBtns, button.isHide ? 1 : 0);
    }

    static string Count(float value) => MathF.Round(value).ToString(CultureInfo.InvariantCulture);

    public void OnClick_Scale(bool isIncrease) => Nudge(scaleSlider, isIncrease);

    public void OnClick_Opacity(bool isIncrease) => Nudge(opacitySlider, isIncrease);

    void Nudge(Slider slider, bool isIncrease)
    {
        if (selectedBtn is not null)
            slider.Value += isIncrease ? Step : -Step;
    }

    public void ChangeScale()
    {
        if (selectedBtn is null)
            return;

        uiScaleCount.Value = Count(scaleSlider.Value * MaxScaleNumber);
        selectedBtn.Transform.LocalScale = new Vector3((scaleSlider.Value - Unscaled) * ScaleRange + 1);
    }

    public void ChangeOpacity()
    {
        if (selectedBtn is null)
            return;

        uiOpacityCount.Value = Count(opacitySlider.Value * MaxOpacityNumber);
        selectedBtn.opacity = float.Lerp(Faintest, 1, opacitySlider.Value);
        SetOpacity();
    }

    /// <param name="idx">0 shows it, 1 hides it.</param>
    public void OnClick_Hide(int idx)
    {
        if (selectedBtn is null)
            return;

        selectedBtn.isHide = idx == 1;
        Rows.Choose(HideBtns, idx);
    }

    /// <summary>The saved layout stays unchanged until the player saves.</summary>
    public void Onclick_Reset()
    {
        ShowSelectButtons(-1, null);
        SetButtonPosition(DefaultLayout);
    }

    public void OnClick_Save(bool isOK)
    {
        if (isOK)
        {
            CreateButtonDic(PlayerLayout);
            UIManager.instance.OpenTextUI(TitleText, SavedText);
        }

        OnClick_Close(false);
    }

    /// <summary>Closes the editor and returns to the match or to the last page of the lobby.</summary>
    /// <param name="isSave">
    /// If set, only closes the editor: the match keeps its buttons, and the lobby doesn't go back a page. The game
    /// always passes false, also after saving.
    /// </param>
    public void OnClick_Close(bool isSave)
    {
        var display = UIManager.instance.GetOpen<InGameUI>();
        if (display is null && TopBar is { } bar)
        {
            bar.Owner.SetActive(true);
            if (!isSave)
            {
                bar.OnClick_Back();
                return;
            }
        }

        if (!isSave)
            display?.SetButtonPosition();

        OnClose();
    }
}
