/*
 * Lets one component serve as any kind of row in the clan lists. Each Init method first calls
 * HeadObj_Init, which shows the columns of that kind, and then fills them. It also keeps the full
 * name and the kind, because OnClick_Object uses the kind to choose what a click does, and
 * requests need the name as the server knows it. Window gives access to the clan window, which
 * supplies flags and rank images and holds the current selection.
 */
namespace Ironveil.Client;

/// <summary>
/// The names matter as well as the numbers: HeadObj_Init compares them with the names of the scene
/// objects in HeadObj, so renaming a value here hides its columns unless the object is renamed too.
/// </summary>
public enum ClanObj_type
{
    Recruit = 0,
    ApplyMember = 1,
    ClanMember = 2,
    Ranking = 3,
    Recommend = 4,

    /// <summary>A member whose grade the master can change.</summary>
    GradingManage = 5,
    None = 6,
}

/// <summary>A row in any list of the clan window: a clan, a member or an applicant.</summary>
public sealed class ClanRecruitOBJ : Component
{
    const int OfflineText = 1557, ChannelText = 1558;

    /// <summary>The channels after this one have names.</summary>
    const int LastPlainChannel = 10;

    /// <summary>The columns for each kind of row.</summary>
    public SceneObject[] HeadObj = [];

    public Text clan_name = null!;
    public Text clan_master_name = null!;
    public Text clan_member_count = null!;
    public Text clan_limit_grade = null!;
    public Text clan_join_kind = null!;

    public Image apply_member_rank = null!;
    public Image apply_member_country = null!;
    public Text apply_member_nickname = null!;
    public Text apply_member_date = null!;

    /// <summary>Marked as selected when the master wants to change the member's grade.</summary>
    public Button clan_member_select = null!;
    public Image clan_member_rank = null!;
    public Image clan_member_country = null!;
    public Text clan_member_nickname = null!;
    public Text clan_member_gradeinclan = null!;
    public Text clan_member_KDA = null!;
    public Text clan_member_server = null!;
    public SceneObject onlineMark = null!;
    public SceneObject offlineMark = null!;

    public Text ranking_clan_ranking = null!;
    public Text ranking_clan_name = null!;
    public Text ranking_clan_member_count = null!;
    public Text ranking_clan_rank_point = null!;
    public Text ranking_clan_record = null!;

    public Text recommend_nickname = null!;

    /// <summary>
    /// Set only by RecommendMemberInit; the other kinds of row are identified by fullName.
    /// </summary>
    [NotStored] public ushort recommend_id;
    [NotStored] public ClanObj_type clanObj_type = ClanObj_type.None;

    /// <summary>The page of the member list that contains the member.</summary>
    [NotStored] public ushort selectedPageIndex;

    /// <summary>The player or clan of the row, as named by the server. The displayed name may be shortened.</summary>
    [NotStored] public string fullName = "";

    /// <summary>The master of the clan, if this is the row of a clan.</summary>
    string ranking_clan_master_name = "";

    static LobbyClanUI Window => UIManager.instance.GetUI<LobbyClanUI>(true)!;

    /// <summary>
    /// Also clears the selection, so a row that is filled again doesn't keep the mark of its
    /// previous member. A kind without an object of the same name leaves all columns hidden.
    /// </summary>
    public void HeadObj_Init(ClanObj_type kind)
    {
        clanObj_type = kind;
        clan_member_select.IsSelected = false;
        foreach (var head in HeadObj)
            head.SetActive(head.Name == kind.ToString());
    }

    public void RecruitInit(ClanRecuitItem item)
    {
        HeadObj_Init(ClanObj_type.Recruit);
        fullName = item.clanName;
        ranking_clan_master_name = item.clanMaster;
        clan_name.Value = PlayerText.OneLine(item.clanName);
        clan_master_name.Value = PlayerText.OneLine(item.clanMaster);
        clan_member_count.Value = Numbers.Whole(item.clanMemberCnt);
        // A limit above 4 has no name and gives an empty text.
        clan_limit_grade.Value = ClanTexts.SetLimitGrade(item.limitGrade);
        clan_join_kind.Value = ClanTexts.SetClanJoinKind(item.joinKind);
    }

    public void ApplyMemberInit(ClanApplyItem item)
    {
        HeadObj_Init(ClanObj_type.ApplyMember);
        fullName = item.nickname;
        apply_member_nickname.Value = PlayerText.OneLine(item.nickname);
        apply_member_country.Sprite = Window.GetFlag(item.country);
        apply_member_rank.Sprite = Window.GetImage(item.rank, "RankImage", size: 120);
        apply_member_date.Value = ClanTexts.Date(item.date);
    }

    /// <summary>
    /// A row for grading looks like any other member row and differs only in what a click does.
    /// </summary>
    public void ClanMemberInit(ClanMemberItem item, bool isGrading)
    {
        HeadObj_Init(ClanObj_type.ClanMember);
        // Must follow HeadObj_Init, which sets the kind to ClanMember. Passing GradingManage to it
        // instead would look for columns of that name.
        if (isGrading)
            clanObj_type = ClanObj_type.GradingManage;

        fullName = item.nickName;
        selectedPageIndex = item.index;
        var isOnline = item.channelID != 0;
        clan_member_nickname.Value = PlayerText.OneLine(item.nickName);
        clan_member_nickname.Color = Theme.Color(isOnline ? "text1" : "text2");
        clan_member_country.Sprite = Window.GetFlag(item.country);
        clan_member_rank.Sprite = Window.GetImage(item.rank, "RankImage", size: 120);
        onlineMark.SetActive(isOnline);
        offlineMark.SetActive(!isOnline);
        clan_member_server.Color = Theme.Color(isOnline ? "goodText" : "text3");
        clan_member_server.Value = isOnline ? ChannelName(item.channelID) : TLanguageManager.GetText(OfflineText);
        // The grade arrives as a plain number. One that ClanTexts doesn't know gives an empty text
        // in white.
        clan_member_gradeinclan.Value = ClanTexts.SetGradeInClan((GradeInClan)item.gradeInClan);
        clan_member_gradeinclan.Color = ClanTexts.SetColorGrade((GradeInClan)item.gradeInClan);
        // The member record has no kills or deaths; they come in records of their own. Emptying
        // the text keeps the values of a member shown here before from staying.
        clan_member_KDA.Value = "";
    }

    /// <summary>
    /// Channel 10 becomes the general channel text followed by " 10", while channel 11 already gets
    /// its text from Util.
    /// </summary>
    static string ChannelName(int channel) => channel > LastPlainChannel
        ? Util.ChangeChannelText(channel, false)
        : $"{TLanguageManager.GetText(ChannelText)} {channel}";

    /// <summary>
    /// Keeps the master too, because a click on a clan's row requests its introduction with both
    /// names. Rows of players leave that field alone and don't use it.
    /// </summary>
    public void ClanRankingInit(ClanRankingItem item)
    {
        HeadObj_Init(ClanObj_type.Ranking);
        fullName = item.clanName;
        ranking_clan_master_name = item.clanMaster;
        ranking_clan_ranking.Value = ClanTexts.Rank(item.clanRank);
        ranking_clan_name.Value = PlayerText.OneLine(item.clanName);
        ranking_clan_member_count.Value = Numbers.Whole(item.clanMemberCnt);
        ranking_clan_rank_point.Value = Numbers.Whole(item.clanPoint);
        ranking_clan_record.Value = ClanTexts.Record(item.clanWin, item.clanLose);
    }

    [Unused]
    public void RecommendMemberInit(string nickname, ushort id)
    {
        HeadObj_Init(ClanObj_type.Recommend);
        fullName = nickname;
        recommend_nickname.Value = PlayerText.OneLine(nickname);
        recommend_id = id;
    }

    /// <summary>
    /// Acts on the kind set by the last Init method. A row that is still None does nothing.
    /// </summary>
    public void OnClick_Object()
    {
        switch (clanObj_type)
        {
            case ClanObj_type.Recruit or ClanObj_type.Ranking:
                Window.Clan_Introduce_Req(fullName, ranking_clan_master_name);
                break;
            case ClanObj_type.ApplyMember or ClanObj_type.ClanMember:
                // The window learns the selected player before the request goes out.
                Window.SelectedUserName = fullName;
                LobbyFriendsUI.ProfileInfo_Req(fullName);
                break;
            case ClanObj_type.Recommend:
                Window.SelectedUserName = fullName;
                Window.SelectedUserID = recommend_id;
                // Asks by number, unlike the rows above, which ask by name. Without a connection
                // nothing is sent, but the selection in the window has already changed.
                GameNet.TCP?.Send(GameServer_Client_ProtocolList_Expansion.KX_CHARACTERINFOC_REQ,
                    p => p.Write(recommend_id));
                break;
            case ClanObj_type.GradingManage:
                // A click on the row that is already selected passes null and so takes the
                // selection back. The mark itself isn't changed here.
                Window.SelectForGrading(clan_member_select.IsSelected ? null : this);
                break;
        }
    }

    /// <summary>
    /// Needs a row that was filled with a clan, since fullName holds a player's name in the others.
    /// </summary>
    public void OnClick_ClanJoin_Req() => LobbyClanUI.Clan_Join_Req(fullName, isInvited: false);

    /// <summary>
    /// Accepting and rejecting differ only in the flag. Both identify the applicant by the full
    /// name, because the displayed one may be shortened.
    /// </summary>
    public void OnClick_ApplyMember_Accept() => Window.AnswerApplicant(fullName, accept: true);

    public void OnClick_ApplyMember_Reject() => Window.AnswerApplicant(fullName, accept: false);
}
