/*
 * Holds the widgets of the options page: button groups and slider bars for graphics, sound and
 * controls, a language drop-down and the objects for the account. The tab to open with is kept in
 * a static field, apart from any one page, while the tab chosen on a page belongs to that
 * instance. LobbyPage lists the page among those of the menu, without chat, and gives it the
 * status Other for the other members of a room.
 */
namespace Ironveil.Client;

/// <summary>The device's options, and what concerns the account.</summary>
[Later]
public class Lobby_OptionUI : UIBase
{
    public delegate void GetIntValueTodo(int value);

    public delegate void GetFloatValueTodo(float value);

    /// <summary>Which tab an opening shows: 0 the account's, 1 the controls', any other the last one.</summary>
    public static int openType;

    /// <summary>
    /// Runs once, before the class is first used, so the handler is added a single time however
    /// many pages are made. Without it a static value would outlast Host.Forgetting; before this
    /// has run, the field still has its default of 0.
    /// </summary>
    static Lobby_OptionUI() => Host.Forgetting += () => openType = 0;

    public SceneObject[] MainTapMenu = [];
    public SceneObject[] MainTap = [];
    [NotStored] public int ChooseTab;
    public SceneObject ReButton = null!;
    public ScrollBar[] MenusScroller = [];
    /// <summary>
    /// May be null, unlike the widgets marked null!, so check it before use.
    /// </summary>
    [Optional] public ScrollBar? SB_Language;
    /// <summary>
    /// From here on null! only quiets the compiler: a widget that was not set fails at its first
    /// use.
    /// </summary>
    public OptionButtons TextureQullity = null!;
    public OptionButtons Texturefillter = null!;
    public OptionButtons ShdowEffect = null!;
    public OptionButtons BloomEffect = null!;
    public OptionButtons Killeffect = null!;
    public OptionButtons Vegetation = null!;
    public OptionButtons NoTexture = null!;
    public OptionButtons EnchantEffect = null!;
    public OptionButtons Optimization = null!;
    public OptionButtons FrameRate = null!;
    public OptionSliderBar gameSund = null!;
    public OptionSliderBar lobbySound = null!;
    public OptionSliderBar RadioSund = null!;
    public OptionSliderBar CameraSensitivify = null!;
    public OptionSliderBar SniperSensitivify = null!;
    public OptionSliderBar GyroscopeSensitivify = null!;
    public OptionSliderBar SniperGyroscopeSensitivify = null!;
    public OptionButtons AutoFire = null!;
    public OptionButtons SniperMode = null!;
    public OptionButtons MeleeMode = null!;
    public OptionButtons Sitting = null!;
    public OptionButtons SlowWalking = null!;
    public OptionButtons SniperScopeMode = null!;
    public OptionButtons Gyroscope = null!;
    public OptionButtons JoyStickMode = null!;
    public OptionButtons AimAssist = null!;
    public OptionSliderBar AimSensitivityValue = null!;
    public OptionDropDown Language = null!;
    /// <summary>
    /// The three sign-in objects can each be missing on their own, so test them separately.
    /// </summary>
    [Optional] public Button? Bfacebook;
    [Optional] public SceneObject? Apple;
    [Optional] public SceneObject? Google;

    public void Click_Tab(int a)
    {
    }

    /// <summary>Sets the open tab's options to what they were at first.</summary>
    public void ResetButton()
    {
    }

    public void FacebookState(bool state)
    {
    }

    public void logOut()
    {
    }

    /// <summary>Signs the player out and leads back to the title.</summary>
    public void LogOutToDo(bool input)
    {
    }

    public void Account_withdrawal()
    {
    }

    [LeadsTo(typeof(Popup_Inquire))]
    public void InquireButton()
    {
    }

    [LeadsTo(typeof(ButtonSettingUI))]
    public void OnClick_ButtonSetting()
    {
    }

    public void TouchLanguageLabel()
    {
    }

    public void ScrollUp()
    {
    }
}
