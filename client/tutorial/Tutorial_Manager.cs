using System.Collections;

namespace Ironveil.Client;

/// <summary>The instructor and the pages of the tutorial. Its buttons lead from stage to stage.</summary>
public sealed partial class Tutorial_Manager : UIBase
{
    const int StopTitleText = 1669, StopText = 1670;

    /// <summary>
    /// The preference that <see cref="Popup_Emblem_TItle_RewardUI"/> sets to 1 when it announces an emblem or title.
    /// </summary>
    const string Announced = "EandT";

    /// <summary>The backgrounds of the instructor and of the guidance in the shop.</summary>
    public SceneObject[] BG = [];

    /// <summary>Covers the buttons below the outfits in the shop. The list of weapons extends to there.</summary>
    public SceneObject belowOutfits = null!;

    /// <summary>Indexed by <see cref="Page"/>.</summary>
    public SceneObject[] TutorialArray = [];

    public SceneObject Instructor_Img = null!;
    public Text SpeechBubble = null!;
    public SceneObject stopButton = null!;

    /// <summary>The question whether to skip the tutorial, with its title and message.</summary>
    public SceneObject NoticeUI = null!;
    public Text Title = null!;
    public Text text = null!;

    [NotStored] public LobbyTopUI? ui;

    enum Page
    {
        GoShop = 0,
        Shop = 1,
        GoBack = 2,
        GoEmblems = 3,
        Emblem = 4,
        Title = 5,
        FirstLesson = 6,
        LastLesson = 10,
        Exercise = 11,
        End = 12,
    }

    static Tutorial State => Tutorial.Instance;

    static Tutorial_Type Stage => State.tutorial_Type;

    static UIManager Screens => UIManager.instance;

    static bool IsShopOpen => Screens.IsOpen(eUItype.LobbyShopUI);

    /// <summary>
    /// Whether the player already has the emblem or title of this stage. When the instructor speaks, that is only the
    /// case if the player quit the game before wearing it.
    /// </summary>
    static bool WasAnnounced => Preferences.GetInt(Announced) != 0;

    static EmbleUI? Emblems => Screens.GetOpen<EmbleUI>();

    /// <summary>The number of the text that the instructor says in the current stage.</summary>
    static int? Speech => Stage switch
    {
        Tutorial_Type.StartTutorial => 1650,
        Tutorial_Type.CharacterShop => IsShopOpen ? 1651 : 1652,
        Tutorial_Type.WeaponShop => IsShopOpen ? 1653 : 1654,
        Tutorial_Type.Emblem => WasAnnounced ? 1656 : 1655,
        Tutorial_Type.Title => WasAnnounced ? 1658 : 1657,
        Tutorial_Type.Ingame or Tutorial_Type.Ingame2 => 1659,
        Tutorial_Type.EndTutorial => 1667,
        _ => null,
    };

    public override void OnOpen(object[] args)
    {
        ui = Screens.GetUI<LobbyTopUI>(true);
        base.OnOpen(args);
        Instructor_Img.SetActive(true);
        // At the end, skipping would only lose the reward.
        stopButton.SetActive(Stage != Tutorial_Type.EndTutorial);
        ChangeBG(true);
        SpeechBubble.Value = Speech is { } speech ? GetLanguageText(speech) : "";
        if (Stage == Tutorial_Type.Release)
            OnClose();
        else if (Stage == Tutorial_Type.SurvivalTutorial)
            Survival_Tutorial();

        ResetTextLanguage(Owner);
    }

    /// <summary>Hides the instructor and all pages as well, so that the next opening starts without them.</summary>
    public override void OnClose()
    {
        foreach (var part in TutorialArray.Concat(BG).Concat([Instructor_Img, NoticeUI, survivalPage]))
            part.SetActive(false);

        base.OnClose();
    }

    void ChangeBG(bool isDimmed)
    {
        BG[0].SetActive(isDimmed);
        BG[1].SetActive(!isDimmed);
    }

    void Show(Page page) => TutorialArray[(int)page].SetActive(true);

    void Hide(Page page) => TutorialArray[(int)page].SetActive(false);

    /// <summary>Calls an action once a condition is true, which is checked twice a second.</summary>
    void When(Func<bool> condition, Action action)
    {
        IEnumerator Watch()
        {
            while (!condition())
                yield return Wait.Seconds(0.5);

            action();
        }

        StartRoutine(Watch());
    }

    public void Tutorial_NextStageOpen()
    {
        State.ServerPacketNextStage();
        OnOpen([]);
    }

    /// <summary>Called when the player has read the instructor's text.</summary>
    public void InstructorOff()
    {
        Instructor_Img.SetActive(false);
        switch (Stage)
        {
            case Tutorial_Type.CharacterShop when IsShopOpen:
                Tutorial_CharacterShop();
                break;
            case Tutorial_Type.WeaponShop when IsShopOpen:
                Screens.GetOpen<LobbyShopUI>()?.Choose(eShopType.Weapon);
                Tutorial_CharacterShop();
                break;
            case Tutorial_Type.StartTutorial or Tutorial_Type.CharacterShop or Tutorial_Type.WeaponShop:
                Tutorial_GoShopStart();
                break;
            case Tutorial_Type.Emblem:
                State.ServerPacketEmblem();
                Tutorial_GoEmblemTitle();
                break;
            case Tutorial_Type.Title:
                State.ServerPacketTitle();
                if (Emblems is null)
                    Tutorial_GoEmblemTitle();
                else
                    GoTitle();

                break;
            case Tutorial_Type.Ingame or Tutorial_Type.Ingame2:
                Tutorial_IngameExperience();
                break;
            case Tutorial_Type.EndTutorial:
                State.ServerPacketNextStage();
                State.ServerPacketReward();
                OnClose();
                break;
        }
    }

    void Tutorial_GoShopStart() => Show(Page.GoShop);

    public void OnClick_ShopBtn()
    {
        ui?.OnClick_Shop();
        Hide(Page.GoShop);
        if (Stage == Tutorial_Type.StartTutorial)
            When(() => IsShopOpen, Tutorial_NextStageOpen);
        else
            Tutorial_CharacterShop();
    }

    /// <summary>Shows the guidance in the shop, for characters as well as for weapons.</summary>
    void Tutorial_CharacterShop()
    {
        Hide(Page.GoShop);
        Show(Page.Shop);
        ChangeBG(false);
        belowOutfits.SetActive(Stage == Tutorial_Type.CharacterShop);
    }

    /// <summary>Called when the player has bought a character. The stage for weapons follows in the shop.</summary>
    public void HideShopGuide() => Hide(Page.Shop);

    /// <summary>Called when the player has bought a weapon, which ends the stages in the shop.</summary>
    public void Tutorial_WeaponShopEnd()
    {
        Hide(Page.Shop);
        ChangeBG(true);
        Screens.GetUI<Lobby_MainUI>(false)?.ViewCharacter(destroyCheck: false);
        LeadBack();
    }

    /// <summary>
    /// Shows the way back to the lobby. The next stage is reported at once, so that a player who quits now doesn't have
    /// to repeat this one. The local stage only changes when the player goes back, see <see cref="OnClick_BackBtn"/>.
    /// </summary>
    void LeadBack()
    {
        Show(Page.GoBack);
        State.ServerPacketTutorialNextStage((int)Stage + 1);
    }

    public void OnClick_BackBtn()
    {
        ui?.OnClick_Back();
        Hide(Page.GoBack);
        Tutorial_NextStageOpen();
    }

    void Tutorial_GoEmblemTitle() => Show(Page.GoEmblems);

    public void OnClick_EmblemTitle()
    {
        ui?.OnClick_Emblem();
        Hide(Page.GoEmblems);
        if (Stage == Tutorial_Type.Emblem)
        {
            Show(Page.Emblem);
            When(() => Emblems?.CheckEmblem() == true, Tutorial_emblemEnd);
        }
        else if (Stage == Tutorial_Type.Title)
        {
            GoTitle();
        }
    }

    public void Tutorial_emblem_Equip()
    {
        // A second click would take the emblem off again.
        if (Emblems is not { } emblems || emblems.CheckEmblem())
            return;

        emblems.TouchEmblem(TutorialGifts.Emblem, isHas: true);
        emblems.OnClick_SetEmblemAndTitle();
    }

    void Tutorial_emblemEnd()
    {
        Hide(Page.Emblem);
        ForgetAnnounced();
        Tutorial_NextStageOpen();
    }

    void GoTitle()
    {
        Emblems?.TitleMenu.TouchButton((int)EmblemType.Title);
        Show(Page.Title);
        When(() => Emblems?.CheckTitle() == true, Tutorial_titleEnd);
    }

    public void Tutorial_title_Equip()
    {
        if (Emblems is not { } emblems || emblems.CheckTitle())
            return;

        emblems.TouchTitle(TutorialGifts.Title, isHas: true);
        emblems.OnClick_SetEmblemAndTitle();
    }

    void Tutorial_titleEnd()
    {
        Hide(Page.Title);
        ForgetAnnounced();
        LeadBack();
    }

    static void ForgetAnnounced()
    {
        if (WasAnnounced)
            Preferences.Set(Announced, 0);
    }

    static void Tutorial_IngameExperience() => Screens.GetUI<Lobby_MainUI>(true)?.OnClick_GotoTutorialRractice();

    /// <summary>
    /// Called when the server has refused a step towards the tutorial's match. The instructor returns, so that the
    /// player can try again.
    /// </summary>
    public void ReturnInstructor()
    {
        if (Stage is not (Tutorial_Type.Ingame or Tutorial_Type.Ingame2) || Ingame.Instance != null)
            return;

        Screens.GetUI<Lobby_MainUI>(true)?.EndWayToTutorial();
        OnOpen([]);
    }

    public override void OnUnanswered() => ReturnInstructor();

    public void StopTheTutorial()
    {
        Title.Value = GetLanguageText(StopTitleText, isCapital: true);
        text.Value = GetLanguageText(StopText);
        NoticeUI.SetActive(true);
    }

    public void Btn_Continue() => NoticeUI.SetActive(false);

    public void Btn_Stop()
    {
        State.tutorial_Type = Tutorial_Type.Release;
        State.ServerPacketTutorialNextStage((int)Stage);

        // The lobby is empty if the player signed in during the stage CharacterShop, which has just ended.
        if (Screens.GetOpen<Lobby_MainUI>() is { } lobby && lobby.characterObj == null)
            lobby.ViewCharacter(destroyCheck: false);

        // The player may have stopped during the lessons in the tutorial's match.
        if (Ingame.Instance != null)
            IngameExit();

        LoadSceneManager.instance.OrNull()?.tutorialCheck = false;
        OnClose();
    }
}
