using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>The end of a match: the winner, the scores, and the player's reward.</summary>
public class ResultUI : UIBase
{
    /// <summary>The number of medals for each team.</summary>
    const int Medals = 3;

    /// <summary>How long the reward counts up, in seconds.</summary>
    const float CountTime = 0.8f;

    /// <summary>The time that a player needs to notice this screen, in seconds.</summary>
    const float ReactionTime = 0.5f;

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

    /// <summary>The button that leads back to the lobby.</summary>
    public Button exit = null!;

    /// <summary>Replaces everything else in the survival mode.</summary>
    public SceneObject SurvivorEnd = null!;

    Dictionary<eTEAMFLAG, List<Character>> playerInfo = [];
    Dictionary<eTEAMFLAG, int>? teamInfo;
    EGameModeType curGameMode;

    public eResultType curResultType { get; private set; }

    static Character? LocalPlayer => Network_Ingame.MyCharacter.OrNull();

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    bool IsFreeForAll => curGameMode == EGameModeType.MODETYPE_SINGLE;

    bool HasTeams => curGameMode.HasTeams();

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        // The player may have left just before the result was due.
        if (LoadSceneManager.instance.currentScene == eSceneType.Lobby)
        {
            OnClose();
            return;
        }

        StartRoutine(TakeEnterLater());
        if (UIManager.instance.GetUI<InGameUI>(false) is { } display)
        {
            if (display.ScopeUIs[0].Active)
                display.SetAssaultScope(isSniper: false, weaponName: null);

            display.scoreUI.Owner.SetActive(false);
            display.optionUI.exitPopup.SetActive(false);
        }

        ResetTextLanguage(Owner);
    }

    /// <summary>Players who press Enter at the very start wanted to open the chat.</summary>
    IEnumerator TakeEnterLater()
    {
        exit.TakesEnter = false;
        yield return Wait.Seconds(ReactionTime);
        exit.TakesEnter = true;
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

        if (HasTeams || IsFreeForAll)
            table.ShowHeadings(HasTeams);

        SetRankIcon();
        Show();
    }

    int PlayerCount(eTEAMFLAG team) => playerInfo.GetValueOrDefault(team)?.Count ?? 0;

    /// <summary>A team that has left has lost, whatever the score.</summary>
    public void SetWinner()
    {
        var blueScore = teamInfo?.GetValueOrDefault(eTEAMFLAG.BLUETEAM) ?? 0;
        var redScore = teamInfo?.GetValueOrDefault(eTEAMFLAG.REDTEAM) ?? 0;
        var winner = eTEAMFLAG.INDIVIDUAL;
        if (PlayerCount(eTEAMFLAG.BLUETEAM) == 0)
            winner = eTEAMFLAG.REDTEAM;
        else if (PlayerCount(eTEAMFLAG.REDTEAM) == 0 || blueScore > redScore)
            winner = eTEAMFLAG.BLUETEAM;
        else if (blueScore < redScore)
            winner = eTEAMFLAG.REDTEAM;

        if (winner == LocalPlayer?.GetTeamFlag())
            curResultType = eResultType.Win;
        else
            curResultType = blueScore == redScore ? eResultType.Draw : eResultType.Lose;
    }

    /// <summary>Shows a medal for each of the three best players of a team.</summary>
    public void SetRankIcon()
    {
        var firstTeam = IsFreeForAll ? eTEAMFLAG.INDIVIDUAL : eTEAMFLAG.BLUETEAM;
        for (var i = 0; i < Medals; i++)
        {
            rankIcon[i].SetActive(i < PlayerCount(firstTeam));
            rankIcon[Medals + i].SetActive(i < PlayerCount(eTEAMFLAG.REDTEAM));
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
        else if (IsFreeForAll)
        {
            var hasWon = table.Fill(playerInfo, eTEAMFLAG.INDIVIDUAL, isResult: true) is [var best, ..]
                && best.Nickname == LocalPlayer?.Nickname;
            Effect.Radio(hasWon ? "thai_win" : "thai_lose");
        }
    }

    /// <summary>Shows the heading for a victory, a defeat or a draw.</summary>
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
        if (LocalPlayer is not { } player)
            return;

        spLine.LocalPosition = new Vector3(extraPoints > 0 ? EventShift : 0, 0, 0);
        uiPointBonus.Value = Bonus(player.Status.Current.PointBonus, extraPoints);
        uiSPBonus.Value = Bonus(player.Status.Current.SpBonus, extraSp);
        StartRoutine(CountUp(player.PlayData.RewardPoint, player.PlayData.RewardSP));
    }

    /// <param name="itemBonus">The percentage added by the player's items.</param>
    /// <param name="eventBonus">The percentage added by an event room.</param>
    static string Bonus(float itemBonus, int eventBonus)
    {
        var culture = CultureInfo.InvariantCulture;
        if (eventBonus > 0)
            return string.Create(culture, $"(Base {itemBonus:0.#}% + Extra {eventBonus}%)");

        return itemBonus > 0 ? string.Create(culture, $"(+{itemBonus:0.#}%)") : "";
    }

    IEnumerator CountUp(int points, int sp)
    {
        for (var time = 0f; ; time += Clock.Delta)
        {
            double progress = MathF.Min(time / CountTime, 1);
            uiPoint.Value = Numbers.Grouped((int)(points * progress));
            uiSP.Value = Numbers.Grouped((int)(sp * progress));
            if (progress == 1)
                yield break;

            yield return null;
        }
    }

    public void OnClick_Exit() => ReturnToRoom();

    /// <summary>Returns to the lobby, which opens the room of the match again.</summary>
    public static void ReturnToRoom()
    {
        Network_Ingame.DisconnectDedicate();
        var nick = UserInfo.instance.myStats.lobbyuserData.nick;
        foreach (var member in Room.room_userdata.Values)
        {
            if (member.nickname != nick)
                continue;

            StatusChange(member.captain ? StatusType.Ready : StatusType.None);
            break;
        }

        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    public static void StatusChange(StatusType _statusT) =>
        GameNet.TCP?.Send(GameServer_Client_ProtocolList.KX_GAMEREADY_REQ, p =>
        {
            // Only the status is used. The other fields are always 0.
            p.Write((byte)0);
            p.Write((byte)0);
            p.Write((byte)_statusT);
            p.Write((byte)0);
        });
}
