using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The end of a match: the winner, the scores, and the player's reward.</summary>
public class ResultUI : UIBase
{
    const int Medals = 3;

    /// <summary>How long the reward counts up, in seconds.</summary>
    const float CountTime = 0.8f;

    /// <summary>How far the SP are moved for the longer text of an event room.</summary>
    const float EventShift = 97;

    /// <summary>Indexed by <see cref="eResultType"/>.</summary>
    public SceneObject[] titleObj = [];
    public ScoreTable table = null!;

    /// <summary>The medals: three for blue or modes without teams, three for red.</summary>
    public SceneObject[] rankIcon = [];
    public Text uiPoint = null!;
    public Text uiSP = null!;

    /// <summary>The bonus texts after the two amounts.</summary>
    public Text uiPointBonus = null!;
    public Text uiSPBonus = null!;
    public Transform spLine = null!;

    /// <summary>Replaces everything else in the survival mode.</summary>
    public SceneObject SurvivorEnd = null!;

    Dictionary<eTEAMFLAG, List<Character>> playerInfo = [];
    Dictionary<eTEAMFLAG, int>? teamInfo;
    EGameModeType curGameMode;

    public eResultType curResultType { get; private set; }

    static Character? Own => Network_Ingame.MyCharacter.OrNull();

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    bool IsAlone => curGameMode == EGameModeType.MODETYPE_SINGLE;

    bool HasTeams => curGameMode.HasTeams();

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        if (LoadSceneManager.instance.currentScene == eSceneType.Lobby)
        {
            OnClose();
            return;
        }

        if (UIManager.instance.GetUI<InGameUI>(false) is { } display)
        {
            if (display.ScopeUIs[0].Active)
                display.SetAssaultScope(false, null);

            display.scoreUI.Owner.SetActive(false);
            display.optionUI.exitPopup.SetActive(false);
        }

        ResetTextLanguage(Owner);
    }

    /// <param name="team">The rounds or points of the teams.</param>
    public void Init(EGameModeType gameMode, Dictionary<eTEAMFLAG, List<Character>> Info,
        Dictionary<eTEAMFLAG, int>? team)
    {
        curGameMode = gameMode;
        playerInfo = Info;
        teamInfo = team;
        curResultType = eResultType.None;
        var isSurvival = gameMode == EGameModeType.MODETYPE_SURVIVOR;
        MainBG!.Owner.SetActive(!isSurvival);
        SurvivorEnd.SetActive(isSurvival);
        if (isSurvival)
            SurvivorEnd.Get<Survivor_GameEnd>()?.init();

        if (HasTeams)
            SetWinner();

        if (HasTeams || IsAlone)
            table.ShowHeadings(HasTeams);

        SetRankIcon();
        Show();
    }

    int Strength(eTEAMFLAG team) => playerInfo.GetValueOrDefault(team)?.Count ?? 0;

    /// <summary>A team that has left has lost, whatever the score.</summary>
    public void SetWinner()
    {
        var lead = teamInfo?.GetValueOrDefault(eTEAMFLAG.BLUETEAM)
            - teamInfo?.GetValueOrDefault(eTEAMFLAG.REDTEAM) ?? 0;
        var winner = Strength(eTEAMFLAG.BLUETEAM) == 0 ? eTEAMFLAG.REDTEAM
            : Strength(eTEAMFLAG.REDTEAM) == 0 || lead > 0 ? eTEAMFLAG.BLUETEAM
            : lead < 0 ? eTEAMFLAG.REDTEAM
            : eTEAMFLAG.INDIVIDUAL;
        curResultType = winner == Own?.GetTeamFlag() ? eResultType.Win
            : lead == 0 ? eResultType.Draw
            : eResultType.Lose;
    }

    public void SetRankIcon()
    {
        for (var i = 0; i < Medals; i++)
        {
            rankIcon[i].SetActive(i < Strength(IsAlone ? eTEAMFLAG.INDIVIDUAL : eTEAMFLAG.BLUETEAM));
            rankIcon[Medals + i].SetActive(i < Strength(eTEAMFLAG.REDTEAM));
        }
    }

    public void RefreshScoreData()
    {
        table.Clear();
        if (HasTeams)
        {
            table.Fill(playerInfo, eTEAMFLAG.BLUETEAM, isResult: true);
            table.Fill(playerInfo, eTEAMFLAG.REDTEAM, isResult: true);
        }
        else if (IsAlone)
        {
            var hasWon = table.Fill(playerInfo, eTEAMFLAG.INDIVIDUAL, isResult: true) is [var best, ..]
                && best.Nickname == Own?.Nickname;
            Effect.Radio(hasWon ? "thai_win" : "thai_lose");
        }
    }

    public void SetResultIcon()
    {
        for (var i = 0; i < titleObj.Length; i++)
            titleObj[i].SetActive(i == (int)curResultType);
    }

    /// <summary>Shows the result. This uses up the bonus of an event room.</summary>
    public void Show()
    {
        RefreshScoreData();
        SetResultIcon();
        var (extraPoints, extraSp) = Room.guelilla_eventroom ? (Room.event_exp, Room.event_sp) : (0, 0);
        Room.guelilla_eventroom = false;
        Room.event_exp = 0;
        Room.event_sp = 0;
        if (Own is not { } player)
            return;

        spLine.LocalPosition = new Vector3(extraPoints > 0 ? EventShift : 0, 0, 0);
        uiPointBonus.Value = Bonus(player.Status.Current.PointBonus, extraPoints);
        uiSPBonus.Value = Bonus(player.Status.Current.SpBonus, extraSp);
        StartRoutine(CountUp(player.PlayData.RewardPoint, player.PlayData.RewardSP));
    }

    /// <param name="own">The percentage added by the player's items.</param>
    /// <param name="extra">The percentage added by an event room.</param>
    static string Bonus(float own, int extra) =>
        extra > 0 ? string.Create(CultureInfo.InvariantCulture, $"(Base {own:0.#}% + Extra {extra:0.#}%)")
        : own > 0 ? string.Create(CultureInfo.InvariantCulture, $"(+{own:0.#}%)")
        : "";

    IEnumerator CountUp(int points, int sp)
    {
        for (var time = 0f; ; time += Clock.Delta)
        {
            var share = MathF.Min(time / CountTime, 1);
            uiPoint.Value = Numbers.Grouped((int)(points * (double)share));
            uiSP.Value = Numbers.Grouped((int)(sp * (double)share));
            if (share == 1)
                yield break;

            yield return null;
        }
    }

    /// <summary>The lobby leads back into the room.</summary>
    public void OnClick_Exit()
    {
        Network_Ingame.DisconnectDedicate();
        var nick = UserInfo.instance.myStats.lobbyuserData.nick;
        foreach (var member in Room.room_userdata.Values.Where(m => m.nickname == nick).Take(1))
            StatusChange(member.captain ? StatusType.Ready : StatusType.None);

        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    public void StatusChange(StatusType _statusT) =>
        GameNet.TCP?.Send(GameServer_Client_ProtocolList.KX_GAMEREADY_REQ, p =>
    {
        p.Write((byte)0);
        p.Write((byte)0);
        p.Write((byte)_statusT);
        p.Write((byte)0);
    });
}
