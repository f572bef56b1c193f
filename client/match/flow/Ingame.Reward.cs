using System.Collections;

namespace Ironveil.Client;

// The end of a match: what the player has earned, and the way to the result screen.
public partial class Ingame
{
    /// <summary>Seconds from the end of the game to its result.</summary>
    const float ResultDelay = 1;

    /// <summary>A survivor has his reward and his result when he dies, and not again when the match ends.</summary>
    bool isRewarded;

    /// <summary>Opens the result, which saves it.</summary>
    Routine? opening;

    /// <summary>The player has left, but the scene is still the match's for a moment.</summary>
    bool hasLeft;

    /// <summary>The result is or was shown: the lobby server knows of it, and of the wear.</summary>
    public bool HasResult { get; private set; }

    /// <summary>The lobby server has told the room's bonus: the game is over.</summary>
    public void StartOpenResult()
    {
        SetReward();
        InGameSend.ReadyToSend = false;
        InputBlock.All = true;
        HaltEverybody();
        opening = StartRoutine(OpenLater());

        IEnumerator OpenLater()
        {
            yield return Wait.Seconds(ResultDelay);
            OpenResult();
        }
    }

    /// <summary>Works out the own reward. The server keeps the account; the SP are shown as the player's at once.</summary>
    public void SetReward()
    {
        if (isRewarded || Network_Ingame.MyCharacter.OrNull() is not { isObserver: false } player)
            return;

        isRewarded = true;
        var status = player.Status.Current;
        var (eventPoints, eventSp) = Room.guelilla_eventroom ? (Room.event_exp, Room.event_sp) : (0, 0);
        var reward = (CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR ? RewardSurvivor(player) : MatchReward.Of(FiguresOf(player)))
            .WithBonus(status.PointBonus + eventPoints, status.SpBonus + eventSp + status.AddSP);
        (player.PlayData.RewardPoint, player.PlayData.RewardSP) = reward;
        UserInfo.instance.myStats.lobbyuserData.salary += reward.Sp;
    }

    static MatchReward RewardSurvivor(Character player)
    {
        var reward = SurvivalReward.Of(Survivor_Status.instance.GetDeadUser_rank(player.Id));
        player.PlayData.RewardSurvivorPoint = reward.SurvivalPoints;
        return reward;
    }

    MatchFigures FiguresOf(Character player)
    {
        var play = player.PlayData;
        var deaths = player.Status.Current.IsDeathPenaltyPrevention ? 0 : play.DeadCount;
        return new MatchFigures(CurrentGameMode, TeamInfo.Values.Sum(team => team.Count), play.Rank, play.KillCount, deaths)
        {
            Suicides = play.Suicide,
            RoundsWon = play.RoundWin,
            Missions = play.MissionCount,
            Round = CurrentRound,
            SecondsLeft = ingameUI?.miniScoreUI?.RemainTime ?? 0,
        };
    }

    /// <summary>Shows the result and has the lobby server save it, once: a survivor may be on his way out when the match ends.</summary>
    public void OpenResult()
    {
        ingameUI?.optionUI.SetBlockRotate(true);
        if (HasResult || hasLeft || Network_Ingame.MyCharacter.OrNull() is not { } player || UIManager.instance.Open<ResultUI>() is not { } result)
            return;

        HasResult = true;
        InGameSend.SUPPLYBOX_KEYREQ(player);
        InGameSend.SAVEEquipResultToGameServer(player);
        Save(player);
        result.Init(CurrentGameMode, TeamInfo, TeamPlayInfo);
    }

    void Save(Character player)
    {
        InGameSend.SAVEGameResultToGameServer(player, TeamPlayInfo);
        if (Room.room_type == (byte)EGameModeType.MODETYPE_CLAN)
            InGameSend.SAVEClanUserSaveGamePointToGameServer(player, TeamPlayInfo);
    }

    /// <summary>Who leaves between the end of the match and its result has his reward all the same. News that still comes in brings no other.</summary>
    public void SaveBeforeLeaving()
    {
        isRewarded = hasLeft = true;
        if (opening is not { IsRunning: true } || HasResult || Network_Ingame.MyCharacter.OrNull() is not { } player)
            return;

        opening.Stop();
        InGameSend.SUPPLYBOX_KEYREQ(player);
        Save(player);
    }
}
