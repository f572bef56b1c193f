using System.Collections;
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
    /// The side panel of the master has more tabs, so there is less space for the mark and the stats.
    /// </summary>
    static readonly (float Mark, float Row) MemberSizes = (128, 56), MasterSizes = (64, 48);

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

    /// <summary>The first tab as shown to the master.</summary>
    public SceneObject masterPage = null!;

    /// <summary>The first tab as shown to other members.</summary>
    public SceneObject normalPage = null!;
    public Text uiClanNotice = null!;

    /// <summary>Whether the master wants to leave, and waits for the clan's current member count.</summary>
    bool isMasterLeaving;

    public LobbyClanUI()
    {
        recuitItemList = new(Clan_Recruit_List_Req, () => CreateRecuitItemObj(search)) { Key = clan => clan };
        memberItemList = new(RequestMembers, CreateMemberItem) { Key = member => member.nickName };
        rankingItemList = new(Clan_ClanRanking_List_Req, CreateRankingItem)
        {
            Key = clan => clan.clanName,
            MaxPages = 10,
            MaxItems = 100,
        };
        applyItemList = new(Clan_AcceptMember_List_Req, CreateApplyItem) { MinRows = 1 };
    }

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static ClanData Clan => UserInfo.instance.myStats.clanData;

    static UIManager Screens => UIManager.instance;

    /// <summary>An applicant doesn't have a clan yet.</summary>
    public static bool Check_HasClan() => User.clan_in_grade > GradeInClan.GRADE_AWAITER;

    public static bool Check_IsMaster() => User.clan_in_grade == GradeInClan.GRADE_ADMIN;

    static void ShowMessage(int text) => Screens.OpenTextUI(ClanTexts.Title, text);

    static void ShowMessage(string text) => Screens.OpenTextUI(GetLanguageText(ClanTexts.Title), text);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Begin();
    }

    /// <summary>Opens the first page for a player with or without a clan.</summary>
    void Begin()
    {
        isMasterLeaving = false;
        acceptedApplicants.Clear();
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

        foreach (var tab in masterTaps)
            tab.SetActive(Check_IsMaster());

        ShowClan();
        OnClick_ClanTap(InfoTab);
        ClanInfo_REQ();
    }

    public override void OnUnanswered() => isMasterLeaving = false;

    public void ClanInfo_REQ() => GameNet.TCP?.SendEmpty(KX_CLAN_INFO_REQ);

    /// <summary>
    /// The server has sent the clan's data. The player may be anywhere on the page, in the middle of a text.
    /// </summary>
    public void ClanInit()
    {
        ShowClan();
        ShowNotice();
        RefreshMasterPage();
        if (isMasterLeaving)
            LeaveAsMaster();
    }

    void ShowClan()
    {
        var mark = GetImage(Math.Max(0, CSVManager.ToInt(Clan.clan_mark)), "EmblemImage", 0);
        clanInfo.Show(Clan, mark, Check_IsMaster() ? MasterSizes : MemberSizes);
    }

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
                OnClick_GradingTap(DefaultGrading);
                // The rows of the other tab react differently to a click.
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
        masterPage.SetActive(Check_IsMaster());
        normalPage.SetActive(!Check_IsMaster());
        ShowNotice();
        StartMasterPage();
    }

    void ShowNotice()
    {
        const int noNotice = 1563;
        // Servers send "0" for a clan without a notice.
        if (Clan.clan_topic == "0")
            Clan.clan_topic = "";

        uiClanNotice.Value = Clan.clan_topic.Length == 0
            ? GetLanguageText(noNotice)
            : PlayerText.OneLine(Clan.clan_topic);
        uiClanNotice.Color = Theme.Color(Clan.clan_topic.Length == 0 ? "text3" : "text1");
    }

    static void Confirm(int title, int question, Action onConfirmed)
    {
        Screens.OpenTextUI(GetLanguageText(title, true), GetLanguageText(question), GetLanguageText(Texts.Yes, true),
            GetLanguageText(Texts.No, true), Answer);

        void Answer(bool isOK)
        {
            if (isOK)
                onConfirmed();
        }
    }

    public void OnClick_QuitClan()
    {
        const int leaveClan = 1551, losesRole = 1317;
        Confirm(leaveClan, losesRole, () => StartRoutine(Start_QuitClan()));
    }

    IEnumerator Start_QuitClan()
    {
        // The busy popup can't open above the question.
        yield return null;
        if (!Check_IsMaster())
        {
            QuitClan();
            yield break;
        }

        // Players may have joined since the page was opened, and a master who leaves alone deletes the clan.
        isMasterLeaving = true;
        Screens.Wait();
        ClanInfo_REQ();
    }

    /// <summary>
    /// A master who leaves alone closes the clan. If it has other members, one of them has to become master first.
    /// </summary>
    void LeaveAsMaster()
    {
        const int appointMasterFirst = 1587;
        isMasterLeaving = false;
        Screens.StopWaiting();
        if (Clan.clan_member_count > 1)
            ShowMessage(appointMasterFirst);
        else
            Start_DeleteClan();
    }

    void QuitClan()
    {
        if (Screens.WaitFor(RequestKind.ClanMembership))
            GameNet.TCP?.SendEmpty(KX_CLAN_QUIT_REQ);
    }

    /// <summary>
    /// The answer to leaving the clan. A separate message then removes the clan from the player's data.
    /// </summary>
    public void Clan_QuitAck(int result)
    {
        const int failed = 1588;
        Screens.StopWaiting();
        if (result != 0)
            ShowMessage(failed);
        else
            Screens.GetOpen<LobbyTopUI>()?.chattingObj.ClanChattingOnOff(false);
    }

    public void Onclick_DeleteClan()
    {
        const int disbandClan = 1538, losesRecords = 1316;
        Confirm(disbandClan, losesRecords, Start_DeleteClan);
    }

    void Start_DeleteClan()
    {
        if (Screens.MayRequest(RequestKind.ClanMembership))
            GameNet.TCP?.SendEmpty(KX_CLAN_CLOSE_REQ);
    }

    public void DeleteClan_Result(int result)
    {
        const int failed = 1589;
        if (result != 0)
            ShowMessage(failed);
        else
            Clan_Reset();
    }
}
