using static Ironveil.Client.ERR_CLAN_CREATE_CODE;
using static Ironveil.Client.ERR_CLAN_JOIN_CODE;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// The pages for players without a clan: clans that are looking for members, and founding a clan.
public sealed partial class LobbyClanUI
{
    public const int MIN_CLAN_NAME_LENGTH = NameRules.MinLength;
    public const int MAX_CLAN_NAME_LENGTH = NameRules.MaxLength;

    const int CantContainText = 1583;

    /// <summary>The tabs for the list and for founding a clan.</summary>
    public Button[] joinTaps = [];

    /// <summary>The pages of these tabs.</summary>
    public SceneObject[] joinModules = [];
    public Transform joinContent = null!;

    /// <summary>Shown if no clan matches the search.</summary>
    public SceneObject noClans = null!;
    public InputField searchClanName = null!;
    public InputField createClanName = null!;

    /// <summary>The choices for the rank that new members need.</summary>
    public Button[] limitGradeTaps = [];

    /// <summary>The choices for whether the master must approve new members.</summary>
    public Button[] joinKindTaps = [];

    [NotStored] public readonly PagedList<ClanRecuitItem> recuitItemList;

    // The settings as chosen on the page by the founder or master.
    [NotStored] public ushort curLimitGrade;
    [NotStored] public ushort curJoinKind;

    /// <summary>The search for a clan; empty to list all.</summary>
    string search = "";

    /// <summary>The pending requests for the details of a clan, in the order in which they were sent.</summary>
    readonly Queue<(double SentAt, bool IsForAdvert)> introductionRequests = new();

    // The clan whose details were requested.
    [NotStored] public string SelectedClanName = "";
    [NotStored] public string SelectedMasterName = "";

    /// <summary>The name that the server is checking. The input field may change before the answer arrives.</summary>
    string checkedName = "";

    void JoinInit()
    {
        OnClick_JoinTap(0);
        OnClick_JoinClanRefresh();
    }

    public void OnClick_JoinTap(int index)
    {
        Rows.Choose(joinTaps, index);
        Rows.ShowOnly(joinModules, index);
        if (index == 0)
        {
            searchClanName.Text = search = "";
            CreateRecuitItemObj(search);
            return;
        }

        OnClick_JoinKindTap(0);
        OnClick_LimitGradeTap(0);
        createClanName.Text = "";
    }

    /// <summary>Requests a page of the clans that are looking for members.</summary>
    static void Clan_Recruit_List_Req(ushort page) => GameNet.TCP?.Send(KX_CLAN_WANTEDADLIST_REQ, p =>
    {
        // The local server ignores the unused fields. Other servers may expect exactly these values.
        p.Write(0); // unused
        p.Write(page);
        p.Write((short)0); // unused
        p.Write((short)2); // unused
        p.Write(""); // unused
        p.Write((short)0); // unused
    });

    /// <summary>Lists the clans whose names contain a text.</summary>
    public void CreateRecuitItemObj(string search)
    {
        var matching = recuitItemList.Items
            .Where(clan => clan.clanName.Contains(search, StringComparison.OrdinalIgnoreCase));
        var rows = Rows.Show(joinContent, itemObj, matching, (row, clan) => row.RecruitInit(clan));
        noClans.SetActive(rows.Count == 0);
    }

    /// <summary>
    /// Searches the known clans at once, and then the server's current list: the clan may be a new one.
    /// </summary>
    public void OnClick_JoinClanSearch()
    {
        search = searchClanName.Text.Trim();
        // The list appears when it is complete.
        if (recuitItemList.IsLoading)
            return;

        CreateRecuitItemObj(search);
        recuitItemList.Fetch();
    }

    public void OnClick_JoinClanRefresh()
    {
        searchClanName.Text = search = "";
        recuitItemList.Fetch();
        noClans.SetActive(false);
    }

    /// <summary>Requests the details of a clan.</summary>
    public void Clan_Introduce_Req(string clanName, string master)
    {
        SelectedClanName = clanName;
        SelectedMasterName = master;
        RequestIntroduction(clanName, isForAdvert: false);
    }

    /// <param name="isForAdvert">Whether the answer fills in the advert on the master's page.</param>
    void RequestIntroduction(string clanName, bool isForAdvert)
    {
        introductionRequests.Enqueue((Clock.Now, isForAdvert));
        GameNet.TCP?.Send(KX_CLAN_INTRODUCE_REQ, p => p.Write(clanName));
    }

    /// <summary>
    /// Shows the details of a clan for the oldest request. They don't contain the name of the clan. Servers don't
    /// answer for a clan that no longer exists, so an old request is skipped if there is a newer one.
    /// </summary>
    public void ShowIntroduction(ClanIntroduction introduction)
    {
        const double timeout = 5;
        while (introductionRequests.Count > 1 && Clock.Now - introductionRequests.Peek().SentAt > timeout)
            introductionRequests.Dequeue();

        if (introductionRequests.TryDequeue(out var request) && request.IsForAdvert)
        {
            ShowAdvert(introduction.clan_introduce);
            return;
        }

        Screens.GetUI<Popup_SelectClanInfoUI>(true)?.Init(introduction);
        Screens.Open<Popup_SelectClanInfoUI>();
    }

    public static void Clan_Join_Req(string clanName, bool isInvited) => GameNet.TCP?.Send(KX_CLAN_JOIN_REQ, p =>
    {
        p.Write(clanName);
        p.Write((ushort)(isInvited ? 1 : 0));
    });

    /// <summary>If the player is now a member, that follows in a separate message.</summary>
    public void Clan_JoinAck(ERR_CLAN_JOIN_CODE result)
    {
        const int invitation = 1323, joined = 1315, sent = 1573, failed = 2026;
        if (result < CLAN_JOIN_SUCCESS)
        {
            var reason = result switch
            {
                ERR_CLAN_JOIN_LIMITGRADE => 1569,
                ERR_CLAN_JOIN_OVERLAPJOIN => 1570,
                ERR_CLAN_JOIN_MEMBERCOUNT => 1571,
                ERR_CLAN_JOIN_LIMITCOUNT => 1572,
                _ => failed,
            };
            ShowMessage(reason);
        }
        // The answer doesn't say whether the player has accepted an invitation or applied. The open popup tells.
        else if (!Screens.IsOpen<Popup_SelectClanInfoUI>() && Screens.GetOpen<Popup_Clan_Invite>() is { } popup)
        {
            Screens.OpenTextUI(invitation, joined);
            ClanInfo_REQ();
            popup.OnClose();
        }
        else
        {
            ShowMessage(sent);
            Screens.CloseIfOpen(eUItype.Popup_SelectClanInfoUI);
        }
    }

    public void OnClick_JoinKindTap(int index)
    {
        curJoinKind = (ushort)index;
        Rows.Choose(joinKindTaps, index);
    }

    public void OnClick_LimitGradeTap(int index)
    {
        curLimitGrade = (ushort)index;
        Rows.Choose(limitGradeTaps, index);
    }

    public void OnClick_CreateClan()
    {
        // Copied names often end with a space.
        var name = createClanName.Text.Trim();
        if (FindFoundingFault(name) is { } fault)
        {
            ShowMessage(fault);
            return;
        }

        if (!Screens.WaitFor(RequestKind.ClanMembership))
            return;

        checkedName = name;
        GameNet.TCP?.Send(KX_CLAN_OVERLAPNAME_REQ, p => p.Write(checkedName));
    }

    /// <summary>
    /// The text for the first reason why the player can't found a clan with that name, or null.
    /// </summary>
    static string? FindFoundingFault(string name)
    {
        const int tooLittleSp = 1574, hasClan = 1575, noName = 1576, tooLong = 1577, tooShort = 1578;
        const int otherAlphabet = 1579;
        if (User.salary < ClanRules.FoundingPrice)
            return UIUtil.GetLanguageText(tooLittleSp, Numbers.Grouped(User.salary));

        if (Check_HasClan())
            return GetLanguageText(hasClan);

        int? lengthFault = name.Length switch
        {
            0 => noName,
            > MAX_CLAN_NAME_LENGTH => tooLong,
            < MIN_CLAN_NAME_LENGTH => tooShort,
            _ => null,
        };
        if (lengthFault is { } text)
            return GetLanguageText(text);

        if (NameRules.ForbiddenSign(name) is { Length: > 0 } sign)
            return CantContain(sign);

        if (NameRules.HasUncasedLetters(name))
            return GetLanguageText(otherAlphabet);

        return NameRules.BannedWord(name) is { } word ? CantContain(word) : null;

        static string CantContain(string part) =>
            $"{GetLanguageText(CantContainText)} \n\n <color=#ff0000>[{PlayerText.WithoutTags(part)}]</color>";
    }

    /// <summary>The server has checked the name. Founds the clan if it is allowed.</summary>
    public void CreateClan_Check_Result(ERR_CLAN_CREATE_CODE result)
    {
        if (result == CLAN_CREATE_SUCCESS)
        {
            CreateClan();
            return;
        }

        int? refusal = result switch
        {
            ERR_CLAN_CREATE_USERRANK => 1581,
            ERR_CLAN_CREATE_SP => 1580,
            ERR_CLAN_CREATE_NAMESIZE => 1582,
            ERR_CLAN_CREATE_OVERLAP => 1584,
            ERR_CLAN_CREATE_SPECIALCHAR => CantContainText,
            _ => null,
        };
        Screens.StopWaiting();
        if (refusal is { } text)
            ShowMessage(text);
    }

    void CreateClan() => GameNet.TCP?.Send(KX_CLAN_CREATE_REQ, p =>
    {
        p.Write(checkedName);
        p.Write(curLimitGrade);
        p.Write(curJoinKind);
    });

    public void CreateClan_Result(bool result)
    {
        const int founded = 1585, notFounded = 1586;
        Screens.StopWaiting();
        ShowMessage(result ? founded : notFounded);
        if (result)
            ChangeGrade(GradeInClan.GRADE_ADMIN);
    }
}
