namespace Ironveil.Client;

/// <summary>The bar above all pages of the lobby: the way to them and back, money, alarms, notices and the chat.</summary>
[Later]
public partial class LobbyTopUI : UIBase
{
    [NotStored] public Lobby_MainUI? lobbyUI;
    public SceneObject bottomMenu = null!;
    public SceneObject buttomRightMenu = null!;
    public SceneObject centerMenu = null!;
    public SceneObject quickMatchLock = null!;
    public Button quickMatchButton = null!;
    [Optional] public ButtonAnimation? quickMatchBtnAnim;
    public SceneObject exitBtn = null!;
    public Text exitButtonText = null!;
    [Optional] public ChattingSystem? chattingObj;
    public SceneObject defultChattingBox = null!;
    public SceneObject ChatingBG = null!;

    /// <summary>The slide menu.</summary>
    public Animator anim = null!;

    /// <summary>The money.</summary>
    public SceneObject propertyBox = null!;
    public SceneObject menuBox = null!;
    [Optional] public SceneObject? three_Button;

    /// <summary>The slide menu is out.</summary>
    [NotStored] public bool onMenu;
    [NotStored] public bool noRemoveCheck;
    [NotStored] public bool enterroomCheck;

    /// <summary>Seconds between the wish to go back and the step.</summary>
    public float backbuttonDelayTime = 0.25f;

    /// <summary>The inventory is about to open.</summary>
    [NotStored] public Routine? inven;

    // What the shop opens with.
    [NotStored] public bool gotoCashShop;
    [NotStored] public bool gotoInvenShop;
    [NotStored] public int curMoneyType;
    [NotStored] public int curInvenType;
    [Optional] public SceneObject? fpsBox;
    [Optional] public Text? fps;
    [NotStored] public float deltatime;
    [Optional] public SceneObject? Survival_Help_Pop;
    [Optional] public Text? Survior_Mode_Text;
    public string Survior_TouchText = "START \n SURVIVAL";
    [Optional] public Text? EventButtonText;
    [Optional] public Text? InventoryText;
    [Optional] public Text? ShopText;
    [Optional] public Text? AttendanceNoticeText;

    /// <summary>Shows or hides the back button.</summary>
    public void exitButtonSetting(bool check)
    {
    }

    public void BottomMenuSetting(bool check)
    {
    }

    /// <summary>Shows or hides the money.</summary>
    public void PropertySetting(bool check)
    {
    }

    public void CharacterOnOffSetting(bool check)
    {
    }

    /// <summary>Opens or closes the slide menu; closes it in any case when forced.</summary>
    public void OnClick_Menu(bool forcedCheck)
    {
    }

    /// <summary>Opens or closes the chat window.</summary>
    public void MainChattingSetting(bool check)
    {
    }

    /// <summary>Shows the small chat line, unless the chat window is open, or hides it.</summary>
    public void DefultChattingSetting(bool check, bool isLeft)
    {
    }

    public void ChangeChattingBack(bool islobby)
    {
    }

    public void BackButtonOnOff(bool check)
    {
    }
}
