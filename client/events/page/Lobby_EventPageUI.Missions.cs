using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// The daily missions. The lobby requests them whenever it opens, so this code also runs while the page is hidden.
public sealed partial class Lobby_EventPageUI
{
    const int NoRewardText = 1886, TakenText = 1887, NotCompleteText = 1996;

    public Item_DailtMission[] DailtMission_Items = [];

    /// <summary>The mark on the tab.</summary>
    public SceneObject missionClearNoticeObj = null!;

    // Older servers have a single mission per day, whose reward is claimed with this button. No template sets the last
    // two fields at the moment, so the button always answers that the mission isn't complete.
    public SceneObject missionCompleteObj = null!;
    public Button missionCompleteBtn = null!;
    public bool complete_mission;
    public int dailyMissionRewardItemID;

    /// <summary>The missions in the server's order.</summary>
    [NotStored] public int[] missionType = [];

    /// <summary>For each of these missions "Y" after its reward was claimed.</summary>
    [NotStored] public string[] mission_valid = [];

    // What the player has done today. The play time is in minutes.
    [NotStored, Unused] public int play_count;
    [NotStored] public int play_time;
    [NotStored] public int kill_count;
    [NotStored] public int headshot_count;

    // The rewards: kinds of missions, and the item for each of them.
    [NotStored, Unused] public int[] reward_imission_types = [];
    [NotStored, Unused] public int[] reward_itemids = [];

    /// <summary>The row whose reward is being claimed.</summary>
    Item_DailtMission? claimed;

    static Lobby_EventPageUI() => Host.Resetting += () => dailyItemReward = -1;

    /// <summary>The reward of the mission that is being claimed.</summary>
    public static int dailyItemReward { get; private set; } = -1;

    public void OnClick_Get_DailyMission_Info()
    {
        missionClearNoticeObj.SetActive(false);
        RequestMissions();
        Screens.Wait();
    }

    public void RequestMissions() => GameNet.TCP?.SendEmpty(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ);

    public void DailyMissionInfo(int[] missionT, string[] missionV)
    {
        missionCompleteObj.SetActive(false);
        missionCompleteBtn.Interactable = true;
        missionType = missionT;
        mission_valid = missionV;
        GameNet.TCP?.SendEmpty(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ);
    }

    public void DailymissionRecordInfo(int Iplay, int Itime, int Ikill, int Ihead)
    {
        play_count = Iplay;
        play_time = Itime;
        kill_count = Ikill;
        headshot_count = Ihead;
        foreach (var (i, row) in DailtMission_Items.Index())
        {
            row.Owner.SetActive(Item_DailtMission.IsKnownType(missionType.ElementAtOrDefault(i)));
            if (row.Owner.Active)
                row.Set(missionType[i], play_time, headshot_count, kill_count, mission_valid[i]);
        }

        ShowMissionMarks();
        PageSetting(MissionTab);

        // Changing the server also requests the missions. The open server list then has to keep waiting, unless this
        // page is above it.
        if (Owner.IsShown || !Screens.IsOpen(eUItype.ServerSelectUI))
            Screens.StopWaitingForData();
    }

    public void DailyMissionRewardItemInfo(int[] missionT, int[] rewards)
    {
        reward_imission_types = missionT;
        reward_itemids = rewards;
        foreach (var row in DailtMission_Items)
            row.SetRewardIten(missionT, rewards);
    }

    public void ClaimMission(Item_DailtMission row)
    {
        if (!Screens.WaitFor(RequestKind.Mission))
            return;

        claimed = row;
        dailyItemReward = row.RewardtemCode;
        GameNet.TCP?.Send(KX_PLATFORM_INGAMEMISSION_REWARD_REQ, p => p.Write(row.MyType));
    }

    public void MissionClaimed()
    {
        var (picture, name) = Item_DailtMission.RewardOf(dailyItemReward);
        Popup_RewardResultMessageUI.Open()?.Init_BattlePassReward(picture, name);
        claimed?.SetIsDont();
        ShowMissionMarks();
    }

    public void OnClick_MissionClear()
    {
        if (!complete_mission || dailyMissionRewardItemID == 0)
        {
            Screens.OpenTextUI(Texts.Notice, complete_mission ? NoRewardText : NotCompleteText);
            return;
        }

        if (Screens.WaitFor(RequestKind.Mission))
            GameNet.TCP?.Send(KX_DAILYMISSION_REWARD_REQ, p => p.Write(Get_Day()));
    }

    public void DailyMission_Reward_Ack(int result)
    {
        const int alreadyTaken = -2;
        if (result == alreadyTaken)
            Screens.OpenTextUI(Texts.Notice, TakenText);

        Screens.StopWaiting();
    }

    void ShowMissionMarks()
    {
        var canClaim = DailtMission_Items.Any(row => row.Owner.Active && row.clearButton.Active);
        missionClearNoticeObj.SetActive(canClaim);
        topUI?.MissionAlarm(canClaim);
    }
}
