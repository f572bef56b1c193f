using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

/// <summary>
/// The clan window. Players without a clan can find or found one here, members see their clan, and the master manages
/// it. It also processes answers while it is hidden.
/// </summary>
public sealed partial class LobbyClanUI : UIBase
{
    const int InfoTab = 0, MembersTab = 1, RecordsTab = 2, RankingTab = 3, GradingTab = 4, ApplicantsTab = 5;

    /// <summary>
    /// The side panel of the master has more tabs, so there is less space for the mark and the figures.
    /// </summary>
    static readonly (float Mark, float Fact) MemberSizes = (128, 56), MasterSizes = (64, 48);

    // The pages without and with a clan.
    public SceneObject joinClanModule = null!;
    public SceneObject hasClanModule = null!;
    public Button[] clanTaps = [];

    /// <summary>The pages by tab. Members and grades use the same list.</summary>
    public SceneObject[] clanModules = [];

    /// <summary>The tabs that only the master has.</summary>
    public SceneObject[] masterTaps = [];

    /// <summary>The template for the rows of all lists.</summary>
    public ClanRecruitOBJ itemObj = null!;
    public CLANUIINFO clanInfo = null!;

    /// <summary>The first tab as shown to the master and to other members.</summary>
    public SceneObject masterPage = null!;
    public SceneObject normalPage = null!;
    public Text uiClanNotice = null!;

    public LobbyClanUI()
    {
        recuitItemList = new(Clan_Recruit_List_Req, () => CreateRecuitItemObj("")) { Key = clan => clan };
        memberItemList = new(AskForMembers, CreateMemberItem) { Key = member => member.nickName };
        rankingItemList = new(Clan_ClanRanking_List_Req, CreateRankingItem) { Key = clan => clan.clanName, MostPages = 10, MostItems = 100 };
        applyItemList = new(Clan_AcceptMember_List_Req, CreateApplyItem) { FewestRows = 1 };
    }

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static ClanData Clan => UserInfo.instance.myStats.clanData;

    static UIManager Screens => UIManager.instance;

    /// <summary>An applicant doesn't have a clan yet.</summary>
    public static bool Check_HasClan() => User.clan_in_grade > GradeInClan.GRADE_AWAITER;

    public static bool Check_IsMaster() => User.clan_in_grade == GradeInClan.GRADE_ADMIN;

    static void Tell(int text) => Screens.OpenTextUI(ClanTexts.Title, text);

    static void Tell(string text) => Screens.OpenTextUI(GetLanguageText(ClanTexts.Title), text);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Begin();
    }

    /// <summary>Opens the first page for a player with or without a clan.</summary>
    void Begin()
    {
        curLimitGrade = curJoinKind = curGrading = 0;
        joinClanModule.SetActive(!Check_HasClan());
        hasClanModule.SetActive(Check_HasClan());
        if (!Check_HasClan())
        {
            JoinInit();
            return;
        }

        // Show the known data until the answer arrives, unless it belongs to another clan.
        if (Clan.clan_name != User.clan_name)
            Clan.Reset();

        ClanInit();
        ClanInfo_REQ();
    }

    public void ClanInfo_REQ() => GameNet.TCP?.SendEmpty(KX_CLAN_INFO_REQ);

    /// <summary>Called when the data of the player's clan has arrived.</summary>
    public void ClanInit()
    {
        foreach (var tab in masterTaps)
            tab.SetActive(Check_IsMaster());

        ShowClan();
        (curLimitGrade, curJoinKind) = (Clan.clan_limit_grade, Clan.clan_joinkind);
        OnClick_ClanTap(InfoTab);
    }

    void ShowClan() =>
        clanInfo.Show(Clan, GetImage(Math.Max(0, CSVManager.ToInt(Clan.clan_mark)), "EmblemImage", 0), Check_IsMaster() ? MasterSizes : MemberSizes);

    public void OnClick_ClanTap(int index)
    {
        Rows.Choose(clanTaps, index);
        Rows.ShowOnly(clanModules, index);
        gradingPage.SetActive(index == GradingTab);
        memberHint.SetActive(index == MembersTab);
        switch (index)
        {
            case InfoTab:
                ManageClanInit();
                break;
            case MembersTab or GradingTab:
                OnClick_GradingTap(UsualGrading);
                Rows.Hide(memberContent);
                Clan_ClanMember_List_Req();
                break;
            case RecordsTab:
                Clan_FightRecord_Req();
                break;
            case RankingTab:
                rankingItemList.Fetch();
                break;
            case ApplicantsTab:
                applyItemList.Fetch();
                break;
        }
    }

    void ManageClanInit()
    {
        const int noNotice = 1563;
        if (Clan.clan_topic == "0")
            Clan.clan_topic = "";

        masterPage.SetActive(Check_IsMaster());
        normalPage.SetActive(!Check_IsMaster());
        uiClanNotice.Value = Clan.clan_topic.Length == 0 ? GetLanguageText(noNotice) : PlayerText.OneLine(Clan.clan_topic);
        uiClanNotice.Color = Theme.Color(Clan.clan_topic.Length == 0 ? "text3" : "text1");
        OnClick_ManageTap(0);
        clanNotice.Text = Clan.clan_topic;
        clanAnnouncement.Text = "";
    }

    static void Confirm(int title, int question, Action yes) => Screens.OpenTextUI(
        GetLanguageText(title, true), GetLanguageText(question), GetLanguageText(15, true), GetLanguageText(13, true), isOK =>
        {
            if (isOK)
                yes();
        });

    public void OnClick_QuitClan() => Confirm(1551, 1317, Start_QuitClan);

    /// <summary>
    /// A master can't leave a clan that has other members. If the master is alone, the clan is deleted.
    /// </summary>
    void Start_QuitClan()
    {
        if (!Check_IsMaster())
            QuitClan();
        else if (Clan.clan_member_count > 1)
            Tell(1587);
        else
            Start_DeleteClan();
    }

    void QuitClan()
    {
        Screens.Wait();
        GameNet.TCP?.SendEmpty(KX_CLAN_QUIT_REQ);
    }

    /// <summary>That the player has no clan any more follows in a separate message.</summary>
    public void Clan_QuitAck(int result)
    {
        Screens.StopWaiting();
        if (result != 0)
            Tell(1588);
        else
            Screens.GetOpen<LobbyTopUI>()?.chattingObj.ClanChattingOnOff(false);
    }

    public void Onclick_DeleteClan() => Confirm(1538, 1316, Start_DeleteClan);

    void Start_DeleteClan() => GameNet.TCP?.SendEmpty(KX_CLAN_CLOSE_REQ);

    public void DeleteClan_Result(int result)
    {
        if (result != 0)
            Tell(1589);
        else
            Clan_Reset();
    }
}
