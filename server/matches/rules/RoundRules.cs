using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Rounds, until a team has won enough of them. A round is won by completing the mission or by eliminating the other
/// team. If time runs out, the defending blue team wins. Dead players wait for the next round.
/// </summary>
public sealed class RoundRules(Match match) : TeamRules(match)
{
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(5);

    /// <summary>How long the winner of the last round is shown.</summary>
    static readonly TimeSpan LastPause = TimeSpan.FromSeconds(2.5);

    /// <summary>The teams in which somebody has died in this round, or has left alive. Bots may leave.</summary>
    readonly HashSet<eTEAMFLAG> teamsWithLosses = [];

    Objective? objective;
    bool isPaused;

    /// <summary>When the last round ended, see <see cref="Loop.Time"/>.</summary>
    double pauseStart;

    public override bool IsPaused => isPaused;

    /// <summary>Each round gets a new objective once the map is loaded.</summary>
    public override Objective? Objective => objective ??= Objective.For(Match, this);

    public override void TimeUp()
    {
        if (Objective is { } mission)
            mission.TimeUp();
        else
            EndRound(eTEAMFLAG.BLUETEAM);
    }

    public override void Killed(Fighter killer, Fighter dead)
    {
        teamsWithLosses.Add(dead.Team);
        Objective?.PlayerGone(dead);
    }

    public override void PlayerLeft(Fighter gone)
    {
        if (gone.IsAlive && !gone.Player.IsBot)
            teamsWithLosses.Add(gone.Team);

        Objective?.PlayerGone(gone);
    }

    /// <summary>
    /// While the player was loading the map, everybody else may have left the team. Late joiners wait for the next
    /// round, so nobody in it is alive now.
    /// </summary>
    public override void PlayerJoined(Fighter late) => CheckGoal();

    /// <summary>Whether a dead red team can still win, because its bomb is about to explode.</summary>
    bool CanWinWithoutRed => Objective is { NeedsRed: false };

    protected override void CheckGoal()
    {
        if (IsWipedOut(eTEAMFLAG.BLUETEAM))
            EndRoundWithout(eTEAMFLAG.BLUETEAM);
        else if (IsWipedOut(eTEAMFLAG.REDTEAM) && !CanWinWithoutRed)
            EndRoundWithout(eTEAMFLAG.REDTEAM);
    }

    /// <summary>
    /// Ends the round because nobody in a team is alive. If its bots have only made room for people who join, the other
    /// team has not earned the round.
    /// </summary>
    void EndRoundWithout(eTEAMFLAG team)
    {
        var isEarned = teamsWithLosses.Contains(team) || CanWinWithoutRed;
        EndRound(isEarned ? team.OtherTeam() : null);
    }

    bool IsWipedOut(eTEAMFLAG team) =>
        Match.Players.Where(f => f.Team == team && f.IsReady).ToList() is { Count: > 0 } members
            && !members.Exists(f => f.IsAlive);

    /// <param name="winner">Null if nobody has won.</param>
    public void EndRound(eTEAMFLAG? winner)
    {
        if (!Match.IsRunning || isPaused)
            return;

        isPaused = true;
        pauseStart = Match.Loop.Time;
        Match.StopClock();
        if (winner is not null)
            CountRound(winner.Value);

        // The clients count no round for this value.
        Match.NotifyAll(KX_ENDGAMEROUND_REQ, p => p.Write((byte)(winner ?? eTEAMFLAG.INDIVIDUAL)));
        if (IsGoalReached)
            Match.Loop.After(LastPause, Match.Finish);
        else
            Match.Loop.After(Pause, StartRound);
    }

    void CountRound(eTEAMFLAG winner)
    {
        Scores[winner]++;
        foreach (var fighter in Match.Players.Where(f => f.IsReady))
        {
            if (fighter.Team == winner)
                fighter.RoundsWon++;
            else
                fighter.RoundsLost++;
        }
    }

    void StartRound()
    {
        if (!Match.IsRunning)
            return;

        isPaused = false;
        objective = null;
        teamsWithLosses.Clear();
        Round++;
        Match.Grenades.Clear();
        Match.NotifyAll(KX_ROUNDSTART_NOTICE);
        // Without spectators, because a client that respawns stops following a player.
        Match.Revive(Match.Players.Where(f => f.IsReady).ToList());
        Match.StartClock(RoomRules.Duration(Match.Mode));
        // Nothing is repeated during a pause, so those who joined in it may have missed the score.
        foreach (var newcomer in Match.Fighters.Where(f => f.StateSentAt >= pauseStart))
            Match.RepeatState(newcomer);
    }

    public override void SendState(Fighter fighter)
    {
        base.SendState(fighter);
        // Wait until the client knows that the player is spectating, because that message uses the other connection.
        Match.Loop.After(TimeSpan.FromSeconds(0.5), () =>
        {
            if (Match.IsRunning && !isPaused)
                Objective?.SendState(fighter);
        });
    }
}
