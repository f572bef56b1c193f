using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The bar above all lobby pages, with navigation, money, marks for new items, messages and chat.</summary>
public partial class LobbyTopUI : UIBase
{
    /// <summary>The horizontal position of the small chat line on pages that show it on the left.</summary>
    const float ChatAtLeft = -546;

    /// <summary>How far the background of the chat is moved back in a room.</summary>
    const float ChatBehind = 670;

    const float MenuSpeed = 2;

    [NotStored] public Lobby_MainUI? lobbyUI;

    // Only visible on the main page.
    public SceneObject bottomMenu = null!;
    public SceneObject buttomRightMenu = null!;
    public SceneObject centerMenu = null!;
    public GridLayout smallMenu = null!;
    public SceneObject quickMatchLock = null!;
    public Button quickMatchButton = null!;
    public ButtonAnimation quickMatchBtnAnim = null!;

    /// <summary>The back button.</summary>
    public SceneObject exitBtn = null!;

    /// <summary>The title of the page that the back button closes.</summary>
    public Text exitButtonText = null!;

    /// <summary>A small text beside the title.</summary>
    public Text pageDetail = null!;

    public ChattingSystem chattingObj = null!;

    /// <summary>The small box of the chat.</summary>
    public SceneObject defultChattingBox = null!;
    public Transform ChatingBG = null!;

    /// <summary>The slide menu.</summary>
    public Animator anim = null!;

    /// <summary>The money.</summary>
    public SceneObject propertyBox = null!;

    /// <summary>The buttons for friends, mail, options and the slide menu.</summary>
    public SceneObject menuBox = null!;

    /// <summary>Whether the slide menu is open.</summary>
    [NotStored] public bool onMenu;

    /// <summary>Set while going back if the page on top has to stay, because it is the main page.</summary>
    [NotStored] public bool noRemoveCheck;

    /// <summary>Set while going back if the page on top is a room, which closes when the server has answered.</summary>
    [NotStored] public bool enterroomCheck;

    /// <summary>The delay in seconds after the back button was clicked.</summary>
    public float backbuttonDelayTime = 0.25f;

    /// <summary>Set while the inventory is about to open.</summary>
    [NotStored] public Routine? inven;

    /// <summary>Whether the shop opens at the currency in <see cref="curMoneyType"/>.</summary>
    [NotStored] public bool gotoCashShop;

    /// <summary>Whether the shop opens at the goods in <see cref="curInvenType"/>.</summary>
    [NotStored] public bool gotoInvenShop;

    /// <summary>A kind of money, as an <see cref="eCashItemType"/>.</summary>
    [NotStored] public int curMoneyType;

    /// <summary>The goods, as a <see cref="ShopGoods"/>.</summary>
    [NotStored] public int curInvenType;
    [Optional] public SceneObject? fpsBox;
    [Optional] public Text? fps;

    /// <summary>The smoothed duration of a frame.</summary>
    [NotStored] public float deltatime;
    public SceneObject Survival_Help_Pop = null!;
    [Optional] public Text? Survior_Mode_Text;
    public string Survior_TouchText = "START \n SURVIVAL";

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    Lobby_MainUI? Lobby => lobbyUI = lobbyUI.OrNull() ?? Screens.GetUI<Lobby_MainUI>(true);

    public override void OnCreate()
    {
        base.OnCreate();
        if (Util.IsMobile)
        {
            // Two columns leave room for rows that are high enough for a thumb.
            smallMenu.Columns = 2;
            smallMenu.Cell = new Vector2(260, 72);
        }
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        UpdateMoney();
        Surround(eUItype.Lobby_MainUI);
        chattingObj.TextBestFitSetting();
        RequestFriendList_Req();
        SendMailCheck();
        anim.Speed = MenuSpeed;
        LockQuickMatch(Util.IsClanChannelType());
        Game_Optione.instance.DoTexture_Filter_Quilty();
        if (Survior_Mode_Text is not null)
            Survior_Mode_Text.Value = Survior_TouchText;

        Survivor_Buff_TextBox.SetActive(false);
        Survival_Help_Pop.SetActive(false);
        ChangeChattingBack(islobby: true);
    }

    /// <summary>Clans can't play quick matches.</summary>
    public void LockQuickMatch(bool isLocked)
    {
        quickMatchLock.SetActive(isLocked);
        quickMatchButton.Interactable = !isLocked;
        quickMatchBtnAnim.Enabled = !isLocked;
    }

    protected override void EveryFrame()
    {
        ShowInvitation();
        // Only the display of the frame rate follows. It skips a frame in which Escape was handled at once.
        if (Input.Take(Key.Escape) && GoBackByKey())
            return;

        if (fpsBox is not { IsShown: true } || fps is null)
            return;

        deltatime += (Clock.Delta - deltatime) * 0.1f;
        fps.Value = (1 / deltatime).ToString("0.", CultureInfo.InvariantCulture) + " fps";
    }

    /// <summary>Shows or hides the back button.</summary>
    public void exitButtonSetting(bool check) => exitBtn.SetActive(check);

    /// <summary>Shows or hides the parts that are only on the main page.</summary>
    public void BottomMenuSetting(bool check)
    {
        bottomMenu.SetActive(check);
        buttomRightMenu.SetActive(check);
        centerMenu.SetActive(check);
        Lobby?.ShowPage(check);
    }

    /// <summary>Shows or hides the money.</summary>
    public void PropertySetting(bool check) => propertyBox.SetActive(check);

    /// <summary>Opens or closes the slide menu. If forced, always closes it.</summary>
    public void OnClick_Menu(bool forcedCheck)
    {
        onMenu = !forcedCheck && !onMenu;
        anim.SetBool("On", onMenu);
        anim.SetBool("Off", !onMenu);
    }

    void CloseSlideMenu() => OnClick_Menu(forcedCheck: true);

    /// <summary>Opens or closes the chat window.</summary>
    public void MainChattingSetting(bool check)
    {
        if (chattingObj.onChattingWindow == check)
            return;

        chattingObj.chattingWindow!.SetActive(check);
        chattingObj.ChattingStart(check);
    }

    /// <summary>Shows the small chat line, unless the chat window is open, or hides it.</summary>
    public void DefultChattingSetting(bool check, bool isLeft)
    {
        var box = defultChattingBox.Transform;
        box.LocalPosition = box.LocalPosition with { X = isLeft ? ChatAtLeft : 0 };
        defultChattingBox.SetActive(check && !chattingObj.onChattingWindow);
    }

    public void ChangeChattingBack(bool islobby) =>
        ChatingBG.LocalPosition = ChatingBG.LocalPosition with { Z = islobby ? 0 : ChatBehind };

    /// <summary>Enables or disables the back button.</summary>
    [Unused]
    public void BackButtonOnOff(bool check)
    {
        if (exitBtn.GetBelow<Button>(includeHidden: true) is { } button)
            button.Interactable = check;

        if (exitBtn.GetBelow<ButtonAnimation>(includeHidden: true) is { } animation)
            animation.Enabled = check;
    }
}
