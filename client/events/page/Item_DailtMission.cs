using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>The card of a daily mission.</summary>
public sealed class Item_DailtMission : Component
{
    public const string Taken = "Y";

    const int ClaimText = 1769, MissionTitle = 3050, NotDoneText = 3053, RunningText = 3055, TakenText = 3057;

    /// <summary>The text numbers of the mission types 1 to 8.</summary>
    static readonly int[] Language = [225, 226, 227, 228, 221, 222, 223, 224];

    public RewardCard card = null!;
    public Text rewardName = null!;
    public Text MissionText = null!;
    public Image MissionProgress = null!;
    public Text ProgressCount = null!;

    /// <summary>Shown while the reward can be claimed.</summary>
    public SceneObject clearButton = null!;
    public SceneObject takenMark = null!;
    public Button button = null!;
    public Text ButtonText = null!;

    [NotStored] public int MyType;
    [NotStored] public int Max;

    /// <summary>"Y" after the reward was claimed.</summary>
    [NotStored] public string vailed = "";
    [NotStored] public int RewardtemCode;

    /// <summary>The goals of the mission types 1 to 8.</summary>
    public static int[] MaxCout => DailyMissions.Goals;

    public static bool IsKnownType(int type) => type >= 1 && type <= MaxCout.Length;

    public static (string? Picture, string? Name) RewardOf(int id) => (
        RewardLook.Cell(CSVList.Webitems, id, "FILENAME"),
        RewardLook.Cell(CSVList.ItemShopList, "CID", Numbers.Whole(id), "NAME")
            ?? RewardLook.Cell(CSVList.Webitems, id, "NAME")
            ?? RewardLook.Cell(CSVList.CapsuleShopList, id, "NAME"));

    /// <param name="PlayDeathMatch">The minutes that the player has played today.</param>
    /// <param name="PlayTeam">Today's headshots.</param>
    /// <param name="Killcount">Today's kills.</param>
    /// <param name="valid">"Y" if the reward was claimed.</param>
    public void Set(int Type, int PlayDeathMatch, int PlayTeam, int Killcount, string valid)
    {
        MyType = Type;
        Max = MaxCout[Type - 1];
        vailed = valid;
        MissionText.Value = UIBase.GetLanguageText(Language[Type - 1]);
        Set_MyInfo(DailyMissions.ProgressOf(Type, PlayDeathMatch, PlayTeam, Killcount), valid);
    }

    public void Set_MyInfo(int useCount, string V)
    {
        var isTaken = V == Taken;
        var progress = isTaken ? 1 : Math.Clamp(useCount, 0, Max) / (float)Max;
        var isReady = !isTaken && useCount >= Max;
        MissionProgress.FillAmount = progress;
        MissionProgress.Look = isReady ? "progress" : "boneBar";
        ProgressCount.Value = FormattableString.Invariant($"{progress * 100:0.} %");
        clearButton.SetActive(isReady);
        takenMark.SetActive(isTaken);
        if (isTaken)
            ShowButton("claimed", TakenText, isCapital: false);
        else if (isReady)
            ShowButton("claim", ClaimText, isCapital: true);
        else
            ShowButton("unclaimable", RunningText, isCapital: false);

        ShowReward();
    }

    void ShowButton(string look, int text, bool isCapital)
    {
        button.Look = look;
        ButtonText.Value = UIBase.GetLanguageText(text, isCapital);
    }

    /// <param name="type">The kinds of missions that have a reward.</param>
    /// <param name="iRewardtemCode">The reward of each of them.</param>
    public void SetRewardIten(int[] type, int[] iRewardtemCode)
    {
        var index = Array.IndexOf(type, MyType);
        if (index >= 0)
            RewardtemCode = iRewardtemCode[index];

        ShowReward();
    }

    /// <summary>Called when the reward was claimed.</summary>
    public void SetIsDont()
    {
        vailed = Taken;
        Set_MyInfo(Max, vailed);
        UIManager.instance.StopWaiting();
    }

    public void TouchButton()
    {
        if (clearButton.Active)
            UIManager.instance.GetUI<Lobby_EventPageUI>(false)?.ClaimMission(this);
        else if (vailed != Taken)
            UIManager.instance.OpenTextUI(MissionTitle, NotDoneText);
    }

    void ShowReward()
    {
        var (picture, name) = RewardOf(RewardtemCode);
        rewardName.Value = name ?? "";
        RewardLook.Named(picture, "Item").ShowOn(card, isClaimable: clearButton.Active);
    }
}
