using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// The members, their grades, and the applicants.
public sealed partial class LobbyClanUI
{
    /// <summary>The grade for each choice on the grading page. The last one removes the member.</summary>
    static readonly GradeInClan[] Gradings =
    [
        GradeInClan.GRADE_ADMIN, GradeInClan.GRADE_STEP, GradeInClan.GRADE_REGULAR, GradeInClan.GRADE_MAX,
    ];

    /// <summary>The choice that is selected at first: a regular member.</summary>
    const int DefaultGrading = 2;

    public Transform memberContent = null!;

    /// <summary>A hint below the list of members.</summary>
    public SceneObject memberHint = null!;

    /// <summary>The page on which officers choose a new grade for a member.</summary>
    public SceneObject gradingPage = null!;
    public Button[] gradingTaps = [];

    /// <summary>Gives the selected member the chosen grade.</summary>
    public Button gradingButton = null!;
    public Transform applyContent = null!;
    public SceneObject noApplicants = null!;

    [NotStored] public readonly PagedList<ClanMemberItem> memberItemList;
    [NotStored] public readonly PagedList<ClanApplyItem> applyItemList;

    /// <summary>By nickname. Only the first record of each member is kept.</summary>
    [NotStored] public readonly Dictionary<string, ClanMemberKDAItem> kdaItemList = [];

    /// <summary>The index of the selected choice on the grading page.</summary>
    [NotStored] public ushort curGrading;

    /// <summary>The member whose profile or card was requested, or whose grade is to be changed.</summary>
    [NotStored] public string SelectedUserName = "";

    /// <summary>The name of that member's current grade.</summary>
    [NotStored] public string SelectedUserGrade = "";

    /// <summary>The page of the list that contains the member; 0 while nobody is selected.</summary>
    [NotStored] public ushort SelectedPageIndex;

    /// <summary>Set by a click on the row of a recommended player. The game doesn't show such rows.</summary>
    [NotStored, Unused] public ushort SelectedUserID;

    /// <summary>The accepted applicants, until the new lists show whether they have joined.</summary>
    readonly List<string> acceptedApplicants = [];

    /// <summary>Whether the requested grade removes the member.</summary>
    [NotStored] public bool isKick;

    public void Clan_ClanMember_List_Req() => memberItemList.Fetch();

    static void RequestMembers(ushort page) => GameNet.TCP?.Send(KX_CLAN_USERLIST_REQ, p => p.Write(page));

    void CreateMemberItem()
    {
        ShowDecisions();
        // The lobby's main page also requests the list, but only for ClanData.clan_member. It needs no rows.
        if (!Owner.IsShown)
            return;

        SelectForGrading(null);
        var members = memberItemList.Items.OrderByDescending(member => member.gradeInClan);
        Rows.Show(memberContent, itemObj, members, (row, member) => row.ClanMemberInit(member, gradingPage.Active));
        SetMemberKDA();
        Clan.clan_member_count = (uint)memberItemList.Items.Count;
        ShowClan();
    }

    public void SetMemberKDA()
    {
        foreach (var row in Rows.Of<ClanRecruitOBJ>(memberContent))
        {
            if (kdaItemList.TryGetValue(row.fullName, out var record))
                row.clan_member_KDA.Value = Numbers.Decimal(record.Rate);
        }
    }

    /// <param name="selected">Null for nobody.</param>
    public void SelectForGrading(ClanRecruitOBJ? selected)
    {
        SelectedUserName = selected?.fullName ?? "";
        SelectedUserGrade = selected?.clan_member_gradeinclan.Value ?? "";
        SelectedPageIndex = selected?.selectedPageIndex ?? 0;
        gradingButton.Interactable = selected is not null;
        foreach (var row in Rows.Of<ClanRecruitOBJ>(memberContent))
            row.clan_member_select.IsSelected = row == selected;
    }

    public void OnClick_GradingTap(int index)
    {
        curGrading = (ushort)index;
        Rows.Choose(gradingTaps, index);
    }

    public void OnClick_ClanMember_GradeUpdate()
    {
        const int masterKeepsRole = 1312, onlyForOfficers = 1311;
        isKick = false;
        if (SelectedPageIndex == 0)
            return;

        var grade = Gradings[curGrading];
        var isMaster = SelectedUserGrade == ClanTexts.SetGradeInClan(GradeInClan.GRADE_ADMIN);
        var isRegular = SelectedUserGrade == ClanTexts.SetGradeInClan(GradeInClan.GRADE_REGULAR);
        if (isMaster || (isRegular && grade == GradeInClan.GRADE_ADMIN))
        {
            ShowMessage(isMaster ? masterKeepsRole : onlyForOfficers);
            return;
        }

        isKick = grade == GradeInClan.GRADE_MAX;
        GameNet.TCP?.Send(KX_CLAN_CHANGE_MEMBER_GRADE_REQ, p =>
        {
            const ushort memberCount = 1;
            p.Write(SelectedPageIndex);
            p.Write(memberCount);
            p.Write((ushort)grade);
            p.Write(SelectedUserName);
        });
    }

    public void Clan_Change_Member_Grade_Ack(sbyte result)
    {
        const int removed = 1318, changed = 1313, notChanged = 1314;
        SelectForGrading(null);
        if (result != 0)
        {
            ShowMessage(notChanged);
            return;
        }

        ShowMessage(isKick ? removed : changed);
        isKick = false;
        Clan_ClanMember_List_Req();
        OnClick_GradingTap(DefaultGrading);
    }

    static void Clan_AcceptMember_List_Req(ushort page) =>
        GameNet.TCP?.Send(KX_CLAN_APPLY_MEMBER_LIST_REQ, p => p.Write(page));

    void CreateApplyItem()
    {
        var rows = Rows.Show(applyContent, itemObj, applyItemList.Items, (row, item) => row.ApplyMemberInit(item));
        noApplicants.SetActive(rows.Count == 0);
        ShowDecisions();
    }

    /// <summary>
    /// Tells the master whether the accepted applicants are members now. A full clan keeps its applicants, and others
    /// may have joined another clan in the meantime.
    /// </summary>
    void ShowDecisions()
    {
        if (acceptedApplicants.Count == 0 || !applyItemList.IsComplete || !memberItemList.IsComplete)
            return;

        ShowMessage(string.Join('\n', acceptedApplicants.Select(DescribeDecision)));
        acceptedApplicants.Clear();
    }

    string DescribeDecision(string nickname)
    {
        const int accepted = 1561, clanIsFull = 1571, hasClan = 3410;
        var name = PlayerText.WithoutTags(nickname);
        if (memberItemList.Items.Exists(member => member.nickName == nickname))
            return UIUtil.GetLanguageText(accepted, name);

        var isWaiting = applyItemList.Items.Exists(applicant => applicant.nickname == nickname);
        var reason = GetLanguageText(isWaiting ? clanIsFull : hasClan);
        // Among several players, the reason needs a name.
        return acceptedApplicants.Count == 1 ? reason : $"{name}: {reason}";
    }

    /// <summary>The only answers are the updated lists.</summary>
    public void AnswerApplicant(string nickname, bool accept)
    {
        GameNet.TCP?.Send(KX_CLAN_JOIN_ACCEPT_REQ, p =>
        {
            const ushort acceptCode = 0, declineCode = 1;
            p.Write(nickname);
            p.Write(accept ? acceptCode : declineCode);
        });
        applyItemList.Fetch();
        if (accept)
        {
            if (!acceptedApplicants.Contains(nickname))
                acceptedApplicants.Add(nickname);

            Clan_ClanMember_List_Req();
            return;
        }

        const int declined = 1562;
        ShowMessage(UIUtil.GetLanguageText(declined, PlayerText.WithoutTags(nickname)));
    }
}
