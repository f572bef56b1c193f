namespace Ironveil.Client;

/// <summary>The display during a match: owns everything that the player sees on the screen.</summary>
[Later]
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
    public Image LatencyImage = null!;
    public Image killMarkUI = null!;

    /// <summary>The white of a flash grenade.</summary>
    public Image flashUI = null!;
    public Image fireUI = null!;
    public SceneObject deathFilterUI = null!;
    public SceneObject zoomBtn = null!;
    public SceneObject pickupBtn = null!;
    public Transform noticeTr = null!;

    /// <summary>Banner of the round's winner: blue, red.</summary>
    public Transform WinTeamTr = null!;

    /// <summary>Eight marks of where a hit came from, clockwise from the front.</summary>
    public Transform attackedTr = null!;

    /// <summary>By <see cref="eGameButtonType"/>.</summary>
    public SceneObject[] SettingButtons = [];

    /// <summary>Lights of pressed buttons.</summary>
    public SceneObject[] SelectedButtons = [];
    public SceneObject[] ScopeUIs = [];

    [Optional] public Bloom? bloom;
    public Text Gamma_value = null!;
    public Text Intensity_value = null!;
    public Text Radius_value = null!;
    public SceneObject Group = null!;
    public SceneObject chattingWindowObj = null!;
    public SceneObject chattingButton = null!;
    public Text fps = null!;
    public SceneObject ObserverUI = null!;

    /// <summary>They show what the scope sees.</summary>
    public Image[] GetRawImageItem = [];

    static InGameUI() => Host.Forgetting += () => m_instance = null;

    /// <summary>Made when somebody first asks.</summary>
    public static InGameUI? instance
    {
        get
        {
            if (m_instance == null)
                m_instance = UIManager.instance.GetUI<InGameUI>(true);

            return m_instance;
        }
    }

    public int HitSound { get; set; }

    public int KillEffect { get; set; }

    /// <summary>0 to 1.</summary>
    public float RadioSound { get; set; }

    /// <summary>Frames a second, smoothed.</summary>
    public float fpsdelat { get; private set; }

    /// <summary>The player's layout shows these buttons.</summary>
    public bool isZoomBtnActive { get; private set; } = true;

    public bool isSlotBtnActive { get; private set; } = true;

    /// <summary>The own player lost hit points.</summary>
    public void Damage(bool isPosition)
    {
    }

    /// <param name="angle">0 from the front, 1 from behind.</param>
    public void SetAttakedPos(float angle, bool isLeft)
    {
    }

    public void Death()
    {
    }

    public void Revive(bool ismine, int hp)
    {
    }

    public void SetToggleBtn(bool sit, bool walk)
    {
    }

    public void FlashOff()
    {
    }

    public void SetKillMarkUI(bool isHead)
    {
    }

    /// <param name="time">Seconds of full white.</param>
    /// <param name="Power">0 to 1.</param>
    public void FlashBang(float time, float Power)
    {
    }

    public void SetAssaultScope(bool isSniper, string weaponName)
    {
    }

    public void SetZommButton()
    {
    }

    public void ChangeFireIcon(bool isFire)
    {
    }

    public Sprite? GetWhiteWeaponImage(string name) => null;

    public void SetRoundWin(bool isOpen, eTEAMFLAG winTeam)
    {
    }

    public void InGameChattingSetting(bool check)
    {
    }

    /// <param name="value">Milliseconds.</param>
    public void UpdateLatency(int value)
    {
    }

    public void CreateNoticeObject(string noticestr)
    {
    }

    public void SetWeaponeEnchantText(int weapone, byte enchant_grade) => weaponInfoUI.SetEnchant(weapone, enchant_grade);

    public void OnClick_ScoreUI()
    {
    }

    public void OnClick_OptionUI()
    {
    }

    public void OnClick_ChattingOnOff()
    {
    }

    public void OnClick_GammaUp()
    {
    }

    public void OnClick_GammaDown()
    {
    }

    public void OnClick_Intensity_Up()
    {
    }

    public void OnClick_Intensity_Down()
    {
    }

    public void OnClick_Radius_Up()
    {
    }

    public void OnClick_Raidus_Down()
    {
    }

    public void CheckFireButton1(bool input)
    {
    }

    public void UseItem()
    {
    }

    public void LoadButtonData()
    {
    }

    public void SetButtonPosition()
    {
    }
}
