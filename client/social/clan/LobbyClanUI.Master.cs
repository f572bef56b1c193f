using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;

namespace Ironveil.Client;

// The pages of the master: the notice, the advert for new members, and who may join.
public sealed partial class LobbyClanUI
{
    public const int MAX_CLAN_NOTICE_LENGTH = ClanRules.MaxNoticeLength;

    const int JoinKinds = 2;

    /// <summary>The tabs for texts and settings.</summary>
    public Button[] manageTaps = [];
    public SceneObject[] manageModules = [];
    public InputField clanNotice = null!;
    public Button saveNotice = null!;

    /// <summary>The advert for new members.</summary>
    public InputField clanAnnouncement = null!;
    public Button postAdvert = null!;
    public Text uiLimitGrade = null!;
    public Text uiJoinKind = null!;

    // What the page was last filled with. Where it shows something else, the master has changed it.
    string filledNotice = "";
    string filledAdvert = "";
    ushort filledLimitGrade;
    ushort filledJoinKind;

    /// <summary>The advert in the last request; empty if that removed it.</summary>
    string postedAdvert = "";

    void StartMasterPage()
    {
        clanNotice.Text = filledNotice = Clan.clan_topic;
        clanAnnouncement.Text = filledAdvert = "";
        // The clan's data doesn't contain the advert, but the details that other players see do.
        if (Check_IsMaster() && User.clan_name.Length > 0)
            RequestIntroduction(User.clan_name, isForAdvert: true);

        OnClick_ManageTap(0);
    }

    void ShowAdvert(string advert)
    {
        // Keep what the master has typed in the meantime.
        if (clanAnnouncement.Text == filledAdvert)
            clanAnnouncement.Text = advert;

        filledAdvert = advert;
    }

    /// <summary>Shows the clan's new data, but keeps what the master has typed or chosen and not saved yet.</summary>
    void RefreshMasterPage()
    {
        if (clanNotice.Text == filledNotice)
            clanNotice.Text = Clan.clan_topic;

        filledNotice = Clan.clan_topic;
        if (curLimitGrade == filledLimitGrade && curJoinKind == filledJoinKind)
            FillSettings();
    }

    public void OnClick_ManageTap(int index)
    {
        Rows.Choose(manageTaps, index);
        Rows.ShowOnly(manageModules, index);
        FillSettings();
    }

    void FillSettings()
    {
        curLimitGrade = filledLimitGrade = Clan.clan_limit_grade;
        curJoinKind = filledJoinKind = Clan.clan_joinkind;
        ShowSettings();
    }

    void ShowSettings()
    {
        uiJoinKind.Value = ClanTexts.JoinKindSentence(curJoinKind);
        uiLimitGrade.Value = ClanTexts.LimitSentence(curLimitGrade);
    }

    /// <summary>Whether there is an advert to post or to remove.</summary>
    bool CanPostAdvert => clanAnnouncement.Text.Length > 0 || filledAdvert.Length > 0;

    /// <summary>An unchanged notice can't be saved.</summary>
    protected override void AfterFrame()
    {
        saveNotice.Interactable = clanNotice.Text != Clan.clan_topic;
        postAdvert.Interactable = CanPostAdvert;
    }

    public void OnClick_Clan_Topic_Update_Req()
    {
        if (clanNotice.Text != Clan.clan_topic)
            SendText(KX_CLAN_TOPIC_EDIT_REQ, clanNotice.Text);
    }

    public void Clan_Topic_Update_Ack(sbyte result)
    {
        const int saved = 1567, notSaved = 1568;
        ShowMessage(result == 0 ? saved : notSaved);
        if (result == 0)
            ClanInfo_REQ();
    }

    public void OnClick_Clan_Recruit_Update()
    {
        // An empty field only removes the advert if the master has emptied it.
        if (!CanPostAdvert)
            return;

        postedAdvert = clanAnnouncement.Text;
        SendText(KX_CLAN_WANTEDAD_UPDATE_REQ, postedAdvert);
    }

    /// <param name="result">1 means success, unlike in the other answers, where it is 0.</param>
    public void Clan_Recruit_Update_Ack(int result)
    {
        const int recruiting = 1565, failed = 1566, saved = 1567;
        if (result != 1)
        {
            ShowMessage(failed);
            return;
        }

        filledAdvert = postedAdvert;
        ShowMessage(postedAdvert.Length == 0 ? saved : recruiting);
    }

    /// <summary>Sends the notice or the advert. An empty one removes it.</summary>
    static void SendText(GameServer_Client_ProtocolList_InGameClan message, string text)
    {
        const int tooLong = 1564;
        if (text.Length > MAX_CLAN_NOTICE_LENGTH)
            ShowMessage(tooLong);
        else
            GameNet.TCP?.Send(message, p => p.Write(text));
    }

    public void OnClick_JoinKindArrow(int step)
    {
        curJoinKind = WrapAround(curJoinKind + step, JoinKinds);
        ShowSettings();
    }

    public void OnClick_LimitGradeArrow(int step)
    {
        curLimitGrade = WrapAround(curLimitGrade + step, ClanTexts.LimitCount);
        ShowSettings();
    }

    /// <summary>After the last choice comes the first one, and vice versa.</summary>
    static ushort WrapAround(int choice, int count)
    {
        if (choice < 0)
            return (ushort)(count - 1);

        return choice >= count ? (ushort)0 : (ushort)choice;
    }

    public void OnClick_Change_Limitgrade_JoinKind()
    {
        const int onlyForMaster = 1596;
        if (!Check_IsMaster())
        {
            ShowMessage(onlyForMaster);
            return;
        }

        GameNet.TCP?.Send(KX_CLAN_UPDATE_BASE_INFO_REQ, p =>
        {
            p.Write(curLimitGrade);
            p.Write(curJoinKind);
        });
    }

    public void Change_Limitgrade_JoinKind_Result(int result)
    {
        const int saved = 1598, notSaved = 1597;
        ShowMessage(result == 0 ? saved : notSaved);
        // Otherwise the next change of tab would show the old settings again.
        if (result == 0)
        {
            Clan.clan_limit_grade = filledLimitGrade = curLimitGrade;
            Clan.clan_joinkind = filledJoinKind = curJoinKind;
        }
    }
}
