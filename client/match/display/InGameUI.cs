using System.Collections;

namespace Ironveil.Client;

/// <summary>The display during a match, with all its parts.</summary>
public partial class InGameUI : UIBase
{
    static InGameUI? m_instance;

    public AimUI aimUI = null!;
    public HPUI hpUI = null!;
    public JoyStickUI joystickUI = null!;
    public WeaponInfoUI weaponInfoUI = null!;
    public ScoreUI scoreUI = null!;
    public OptionUI optionUI = null!;
    public KillLogUI killLogUI = null!;
    public MiniScoreUI miniScoreUI = null!;
    public MissionUI missionUI = null!;
    public GrenadeModeUI grenadeModeUI = null!;
    public WeaponChangeUI weaponChangeUI = null!;
    public ChattingSystem chattingSystem = null!;
    public TextToSpeechUI textToSpeechUI = null!;
    public Image uiEmblem = null!;
    public Image uiTitle = null!;
    public Image uiRank = null!;
    public Text uiNickName = null!;
    public Text uiLatency = null!;
    public Graphic LatencyImage = null!;
    public Text fps = null!;

    /// <summary>The position of server messages.</summary>
    public Transform noticeTr = null!;
    public SceneObject chattingWindowObj = null!;
    public SceneObject chattingButton = null!;
    public SceneObject ObserverUI = null!;

    /// <summary>The stick and the buttons that are only used by touch.</summary>
    public SceneObject TouchControls = null!;

    /// <summary>The smoothed duration of a frame in seconds.</summary>
    float deltatime;

    /// <summary>The game time of the next update of the displayed frame rate, so that it doesn't flicker.</summary>
    double nextRate;

    static InGameUI() => Host.Resetting += () => m_instance = null;

    /// <summary>Created on first use.</summary>
    public static InGameUI? instance
    {
        get
        {
            if (m_instance == null)
                m_instance = UIManager.instance.GetUI<InGameUI>(true);

            return m_instance;
        }
    }

    /// <summary>1 if hits can be heard.</summary>
    public int HitSound { get; set; }

    /// <summary>0 if kills are not announced.</summary>
    public int KillEffect { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float RadioSound { get; set; }

    /// <summary>The smoothed number of frames per second.</summary>
    public float fpsdelat { get; private set; }

    static Character? LocalPlayer => Character.MyPlayer.OrNull();

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    public override void OnCreate()
    {
        base.OnCreate();
        TouchControls.SetActive(Util.IsMobile);
        deathFilterUI.SetActive(false);
        scoreUI.Owner.SetActive(false);
        flashUI.Owner.SetActive(false);
        SetAssaultScope(isSniper: false, weaponName: null);
        zoomBtn.SetActive(false);
        pickupBtn.SetActive(false);
        killCount = 0;
        var options = Game_Optione.instance;
        HitSound = options.HitSoundValue;
        KillEffect = options.KilleffectValue;
        RadioSound = options.RadioSundValue;
        foreach (var highlight in SelectedButtons)
            highlight.SetActive(false);

        isFireButton1 = true;
    }

    /// <summary>Called when the characters of the match exist.</summary>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        ObserverUI.SetActive(false);
        foreach (var control in SurvivorOffButton)
            control.SetActive(true);

        LoadButtonData();
        SetUserInfo();
        // The development tool for the glow.
        Group.SetActive(false);
        if (LocalPlayer is { isObserver: true })
            SetObserver();

        StartRoutine(DelaySetting());
        StartRoutine(DelayChattingSetting());
        if (Util.IsSurvivorMode())
            SetSurvivor();
    }

    void SetUserInfo()
    {
        var player = UserInfo.instance.myStats.lobbyuserData;
        uiNickName.Value = player.nick;
        uiEmblem.Sprite = GetImage(player.current_emblem_define_id, "EmblemImage", size: 0);
        uiTitle.Sprite = GetImage(player.current_title_define_id, "TitleImage", size: 0);
        uiRank.Sprite = GetImage(player.rank, "RankImage", size: 66);
        // Titles are as long as their text.
        uiTitle.Owner.SetActive(uiTitle.Sprite is not null);
        if (uiTitle.Sprite is { Size: { Y: > 0 } size })
            uiTitle.Rect.Width = uiTitle.Rect.Height * size.X / size.Y;
    }

    void SetObserver()
    {
        for (var i = 0; i < SettingButtons.Length; i++)
        {
            if ((eGameButtonType)i is not (eGameButtonType.Move or eGameButtonType.UseInfo or eGameButtonType.Option
                or eGameButtonType.Potion))
                SettingButtons[i].SetActive(false);
        }

        ObserverUI.SetActive(true);
        ObserverUI.Get<ObserverUI>()?.ObserMoveSet();
    }

    /// <summary>The inventory is only ready a moment after the display has opened.</summary>
    IEnumerator DelaySetting()
    {
        yield return Wait.Seconds(0.1);
        var set = UserInfo.instance.myStats.lobbyuserData.weaponType;
        if (LocalPlayer?.Inven?.EnchantList is { } enchants && set >= 0 && set < enchants.Count)
            weaponInfoUI.ShowEnchants(enchants[set]);
    }

    IEnumerator DelayChattingSetting()
    {
        yield return Wait.Seconds(0.5);
        if (LocalPlayer is { Status.IsDeath: true })
            chattingButton.SetActive(true);
        else
            InGameChattingSetting(check: false);
    }

    protected override void EveryFrame()
    {
        if (InputManager.GetKeyDown(KeyEvent.Cancel) || InputManager.GetKeyDown(KeyEvent.Escape))
            scoreUI.Owner.SetActive(false);
        else if (InputManager.GetKeyDown(KeyEvent.Ranking) && !Util.IsSurvivorMode())
            OnClick_ScoreUI();
        else if (chattingButton.IsShown && InputManager.GetKeyDown(KeyEvent.Chatting))
            OnClick_ChattingOnOff();

        MeasureFrames();
        ShowPressedButtons();
    }

    void MeasureFrames()
    {
        const float smoothing = 0.1f;
        const double displayInterval = 0.5;
        deltatime += (Clock.Delta - deltatime) * smoothing;
        var rate = deltatime > 0 ? 1 / deltatime : 0;
        // Rounded up, so that a rate just below 60 is shown as 60.
        fpsdelat = rate < 60 ? MathF.Ceiling(rate) : rate;
        if (Clock.Now < nextRate || !fps.Owner.IsShown)
            return;

        nextRate = Clock.Now + displayInterval;
        fps.Value = $"{fpsdelat:0} fps";
    }

    /// <summary>Shows or hides the chat button and its window.</summary>
    public void InGameChattingSetting(bool check)
    {
        chattingButton.SetActive(check);
        chattingWindowObj.SetActive(check);
    }

    /// <param name="value">In milliseconds.</param>
    public void UpdateLatency(int value)
    {
        uiLatency.Value = $"{value}ms";
        var color = value switch
        {
            <= 50 => "good",
            <= 200 => "warn",
            _ => "red",
        };
        LatencyImage.Color = Theme.Color(color);
    }

    /// <summary>Shows a server message to all players. Further messages are dropped while one is visible.</summary>
    public void CreateNoticeObject(string noticestr)
    {
        const float seconds = 10;
        if (UIManager.instance.Open<Popup_NoticeText>() is not { } notice)
            return;

        notice.Transform.SetParent(noticeTr, keepWorld: false);
        notice.Transform.LocalPosition = default;
        notice.Init(noticestr, seconds);
    }

    public void SetWeaponeEnchantText(int weapone, byte enchant_grade) =>
        weaponInfoUI.SetEnchant(weapone, enchant_grade);

    public void OnClick_WeaponSet() => weaponInfoUI.OnClick_WeaponSlotPop();

    public void OnClick_ScoreUI() => scoreUI.Owner.SetActive(!scoreUI.Owner.Active);

    public void OnClick_OptionUI() => optionUI.SetModuleOnOff(!optionUI.module.Active);

    public void OnClick_ChattingOnOff()
    {
        var showChatting = !chattingWindowObj.Active;
        chattingWindowObj.SetActive(showChatting);
        if (showChatting)
            chattingSystem.OnClick_ChattingWindow(check: true);
    }

    /// <summary>Does nothing: only survival has items, and its own display uses them.</summary>
    public void UseItem()
    {
    }
}
