using System.Collections;
using System.Globalization;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>
/// The emblems and titles, and which of them the player displays. The choice is sent to the server when the page
/// closes.
/// </summary>
public sealed class EmbleUI : UIBase
{
    /// <summary>The title of the tab for emblems. The next text is the one for titles.</summary>
    const int EmblemsText = 1300;

    /// <summary>The pictures of the equipped emblem and title.</summary>
    public Image TopEmblem = null!;
    public Image TopTitle = null!;

    /// <summary>The background of the equipped emblem.</summary>
    public Image ground = null!;
    public Sprite EmptyEmblem = null!;
    public Sprite EmptyTitle = null!;

    /// <summary>The tabs: emblems, titles.</summary>
    public OptionButtons TitleMenu = null!;

    /// <summary>The name of the tab.</summary>
    public Text TopText = null!;

    /// <summary>The number of emblems or titles that the player owns.</summary>
    public Text ownedText = null!;
    public Emblem_RecycleScrollView Emble_Scroller_View = null!;
    public Title_RecycleScrollView Title_Scroller_View = null!;

    /// <summary>Contains both lists.</summary>
    public SceneObject BaseObject = null!;

    /// <summary>Opens the window with the bonuses.</summary>
    public SceneObject StatButton = null!;

    /// <summary>The window with the bonuses of the displayed emblem and title.</summary>
    public SceneObject StatSindow = null!;
    public Text Stat_speed = null!;
    public Text Stat_Point = null!;
    public Text Stat_Head = null!;
    public Text Stat_UpperBody = null!;
    public Text Stat_LowerBody = null!;

    /// <summary>
    /// The id that was clicked last, in either list. Clicking the displayed emblem or title again removes it.
    /// </summary>
    [NotStored] public int LastTouch = -1;

    EmblemListView[] Lists => [Emble_Scroller_View, Title_Scroller_View];

    public override void OnCreate()
    {
        base.OnCreate();
        TitleMenu.GetValueTodo = TabmenuClick;
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        ItemGrdViewSetting();
        TouchTopMenu(0);
        CloseStat();
    }

    /// <summary>Creates the lists on first use, and marks the displayed emblem and title.</summary>
    void ItemGrdViewSetting()
    {
        BaseObjectOn();
        foreach (var list in Lists)
        {
            list.SetUp(this);
            Change(list.Type, list.Type.Main());
        }

        HasCheckTitleOrEmblem();
        StartRoutine(CheckEndCreateItems());
    }

    /// <summary>Closes the busy popup once the lists are visible.</summary>
    IEnumerator CheckEndCreateItems()
    {
        yield return Wait.Seconds(0.1);
        UIManager.instance.StopWaiting();
    }

    protected override void SaveChanges() => OnClick_SetEmblemAndTitle();

    /// <summary>Sends the choice to the server and updates the other pages.</summary>
    public void OnClick_SetEmblemAndTitle()
    {
        GameNet.TCP?.Send(KX_SAVE_MAINEMBLEM_NOTICE, p =>
        {
            p.Write(EmblemType.Emblem.Main());
            p.Write(EmblemType.Title.Main());
        });
        UIManager.instance.GetOpen<Lobby_EnterRoomUI>()?.MyTitleOREmblemChange(UserInfo.instance.myStats.lobbyuserData);
        UIManager.instance.GetOpen<Lobby_MainUI>()?.UserInfoSetting();
    }

    /// <summary>Moves the player's own emblems and titles to the top of the lists.</summary>
    public void HasCheckTitleOrEmblem()
    {
        Emble_Scroller_View.HasCheckEmblem();
        Title_Scroller_View.HasCheckTitle();
        ShowOwned();
    }

    void ShowOwned()
    {
        var list = Lists[TitleMenu.choose];
        var ownedCount = list.Ids.Count(id => list.Type.IsOwned(id));
        ownedText.Value = string.Create(CultureInfo.InvariantCulture, $"{ownedCount} / {list.InfoMax}");
    }

    public void TouchTopMenu(int a) => TitleMenu.TouchButton(a);

    public void TabmenuClick(int num)
    {
        TopText.Value = GetLanguageText(EmblemsText + num);
        ShowOwned();
        TouchBack();
        foreach (var list in Lists)
            list.Owner.SetActive((int)list.Type == num);

        Lists[num].TurnOnNameBox(Lists[num].Type.Main());
        // The displayed emblem counts as clicked once, so one more click removes it. A title has to be clicked twice.
        if (num == (int)EmblemType.Emblem)
            LastTouch = EmblemType.Emblem.Main();
    }

    public void TouchEmblem(int num, bool isHas) => Touch(EmblemType.Emblem, num, isHas);

    public void TouchTitle(int num, bool isHas) => Touch(EmblemType.Title, num, isHas);

    void Touch(EmblemType type, int id, bool isOwned)
    {
        var isTakenOff = id == LastTouch && id == type.Main();
        if (isOwned)
            Change(type, isTakenOff ? 0 : id);

        LastTouch = id;
    }

    public void changeEmblem(int num) => Change(EmblemType.Emblem, num);

    public void changeTitle(int num) => Change(EmblemType.Title, num);

    [Unused]
    public void cancelTopEmblem() => changeEmblem(0);

    [Unused]
    public void cancelTopTitle() => changeTitle(0);

    void Change(EmblemType type, int id)
    {
        // Main returns a reference to the field in the player's data, so this changes the displayed emblem or title.
        type.Main() = id;
        var picture = id == 0 ? null : type.Picture(id, this);
        if (type == EmblemType.Emblem)
        {
            TopEmblem.Sprite = picture ?? EmptyEmblem;
            ground.Color = type.Tint(id);
        }
        else
        {
            TopTitle.Sprite = picture ?? EmptyTitle;
        }

        var list = Lists[(int)type];
        list.ResetShowItem();
        list.TurnOnNameBox(id);
        UIManager.instance.GetUI<Lobby_MainUI>(true)?.UserInfoSetting();
        SetStatWindow();
    }

    public bool CheckEmblem() => TopEmblem.Sprite != EmptyEmblem;

    public bool CheckTitle() => TopTitle.Sprite != EmptyTitle;

    void SetStatWindow()
    {
        Stat_speed.Value = Bonus("SPEED");
        Stat_Point.Value = Bonus("ADD_POINT_2") + "%";
        Stat_Head.Value = Bonus("PROTECT_HEAD_2") + "%";
        Stat_UpperBody.Value = Bonus("PROTECT_UPPERBODY_2") + "%";
        Stat_LowerBody.Value = Bonus("PROTECT_LEGS_2") + "%";
    }

    /// <summary>The sum of the bonuses of the displayed emblem and title.</summary>
    static string Bonus(string column) => "+" + Enum.GetValues<EmblemType>()
        .Select(type => CSVManager.ToFloat(type.Cell(type.Main(), column)))
        .Where(float.IsFinite)
        .Sum()
        .ToString("G7", CultureInfo.InvariantCulture);

    public void OpenStat() => ShowStat(true);

    public void CloseStat() => ShowStat(false);

    void ShowStat(bool isOpen)
    {
        StatSindow.SetActive(isOpen);
        StatButton.SetActive(!isOpen);
    }

    /// <summary>Hides the boxes with the name of a row.</summary>
    public void TouchBack()
    {
        foreach (var list in Lists)
            list.tip.Owner.SetActive(false);
    }

    public void BaseObjectOn() => BaseObject.SetActive(true);

    [Unused]
    public void BaseObjectOff() => BaseObject.SetActive(false);
}
