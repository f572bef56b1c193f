using System.Collections;

namespace Ironveil.Client;

// The end of a match: the player's reward, and the result screen.
public partial class Ingame
{
    /// <summary>Seconds between the end of the match and its result.</summary>
    const float ResultDelay = 1;

    /// <summary>The steps at the end of a match. Each happens only once.</summary>
    enum Ending
    {
        None,
        Rewarded,
        ResultShown,

        /// <summary>The player has left, although the match scene is still active for a moment.</summary>
        Left,
    }

    /// <summary>
    /// The last step that has happened. In survival, a player gets the reward and the result when they die, and not
    /// again at the end of the match.
    /// </summary>
    Ending ending;

    /// <summary>Waits for a moment, and then opens and saves the result.</summary>
    Routine? opening;

    /// <summary>
    /// Whether the result was displayed. The lobby server then knows the result and the wear of the weapons.
    /// </summary>
    public bool HasResult => ending == Ending.ResultShown;

    /// <summary>Whether the match is over, but its result isn't displayed yet.</summary>
    bool IsResultDue => opening is { IsRunning: true };

    /// <summary>Called when the lobby server has sent the room's bonus, which means that the match is over.</summary>
    public void StartOpenResult()
    {
        SetReward();
        InGameSend.ReadyToSend = false;
        InputBlock.All = true;
        StopEverybody();
        opening = StartRoutine(OpenLater());

        IEnumerator OpenLater()
        {
            yield return Wait.Seconds(ResultDelay);
            OpenResult();
        }
    }

    /// <summary>
    /// Computes the local player's reward. The server keeps the account, but the SP are displayed at once.
    /// </summary>
    public void SetReward()
    {
        if (ending != Ending.None || Network_Ingame.MyCharacter.OrNull() is not { isObserver: false } player)
            return;

        ending = Ending.Rewarded;
        var status = player.Status.Current;
        var eventPoints = Room.guelilla_eventroom ? Room.event_exp : 0;
        var eventSp = Room.guelilla_eventroom ? Room.event_sp : 0;
        var baseReward = CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR
            ? RewardSurvivor(player)
            : MatchReward.Of(StatsOf(player));
        var reward = baseReward.WithBonus(
            status.PointBonus + eventPoints, status.SpBonus + eventSp + status.AddSP);
        player.PlayData.RewardPoint = reward.Points;
        player.PlayData.RewardSP = reward.Sp;
        UserInfo.instance.myStats.lobbyuserData.salary += reward.Sp;
    }

    static MatchReward RewardSurvivor(Character player)
    {
        var reward = SurvivalReward.Of(Survivor_Status.instance.GetDeadUser_rank(player.Id));
        player.PlayData.RewardSurvivorPoint = reward.SurvivorSp;
        return reward;
    }

    MatchStats StatsOf(Character player)
    {
        var play = player.PlayData;
        var deaths = player.Status.Current.IsDeathPenaltyPrevention ? 0 : play.DeadCount;
        return new MatchStats(CurrentGameMode, TeamInfo.Values.Sum(team => team.Count), play.Rank,
            play.KillCount, deaths)
        {
            Suicides = play.Suicide,
            RoundsWon = play.RoundWin,
            Missions = play.MissionCount,
            Round = CurrentRound,
            SecondsLeft = ingameUI?.miniScoreUI?.RemainTime ?? 0,
        };
    }

    /// <summary>
    /// Shows the result and saves it on the lobby server, but only once: in survival, a player may be leaving when
    /// the match ends.
    /// </summary>
    public void OpenResult()
    {
        ingameUI?.optionUI.SetBlockRotate(true);
        if (ending >= Ending.ResultShown || Network_Ingame.MyCharacter.OrNull() is not { } player
            || UIManager.instance.Open<ResultUI>() is not { } result)
            return;

        ending = Ending.ResultShown;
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

    /// <summary>
    /// A player who leaves after the match has ended but before the result screen still gets the reward, once. The wear
    /// of the weapons is reported by <see cref="Network_Ingame.LeaveMatch"/>, which calls this.
    /// </summary>
    public void SaveBeforeLeaving()
    {
        if (HasResult)
            return;

        ending = Ending.Left;
        if (!IsResultDue || Network_Ingame.MyCharacter.OrNull() is not { } player)
            return;

        opening!.Stop();
        InGameSend.SUPPLYBOX_KEYREQ(player);
        Save(player);
    }
}
