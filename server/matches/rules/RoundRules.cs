using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Rounds, until a team has won enough of them. One is won by the mission or by the last team standing; blue defends, so
/// it wins when time is up. The dead wait for the next round.
/// </summary>
public sealed class RoundRules(Match match) : TeamRules(match)
{
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(5);

    /// <summary>How long the last round's winner is shown.</summary>
    static readonly TimeSpan LastPause = TimeSpan.FromSeconds(2.5);

    Objective? objective;
    bool isPause;

    public override bool IsPause => isPause;

    /// <summary>Each round has a new one, as soon as the map is read.</summary>
    public override Objective? Objective => objective ??= Objective.For(Match, this);

    public override void TimeUp()
    {
        if (Objective is { } mission)
            mission.TimeUp();
        else
            EndRound(eTEAMFLAG.BLUETEAM);
    }

    public override void Killed(Fighter killer, Fighter dead) => Objective?.Lost(dead);

    public override void Left(Fighter gone) => Objective?.Lost(gone);

    protected override void CheckGoal()
    {
        if (IsWipedOut(eTEAMFLAG.BLUETEAM))
            EndRound(eTEAMFLAG.REDTEAM);
        else if (IsWipedOut(eTEAMFLAG.REDTEAM) && Objective is not { NeedsRed: false })
            EndRound(eTEAMFLAG.BLUETEAM);
    }

    bool IsWipedOut(eTEAMFLAG team) =>
        Match.Players.Where(f => f.Team == team && f.IsReady).ToList() is { Count: > 0 } members && !members.Exists(f => f.IsAlive);

    public void EndRound(eTEAMFLAG winner)
    {
        if (!Match.IsRunning || isPause)
            return;

        isPause = true;
        Match.StopClock();
        Scores[winner]++;
        foreach (var fighter in Match.Players.Where(f => f.IsReady))
        {
            if (fighter.Team == winner)
                fighter.RoundsWon++;
            else
                fighter.RoundsLost++;
        }

        Match.TellAll(KX_ENDGAMEROUND_REQ, p => p.Write((byte)winner));
        if (IsGoalReached)
            Match.Loop.After(LastPause, Match.Finish);
        else
            Match.Loop.After(Pause, StartRound);
    }

    void StartRound()
    {
        if (!Match.IsRunning)
            return;

        (isPause, objective) = (false, null);
        Round++;
        Match.Grenades.Clear();
        Match.TellAll(KX_ROUNDSTART_NOTICE);
        Match.Revive(Match.Fighters.Where(f => f.IsReady).ToList());
        Match.StartClock(RoomRules.Duration(Match.Mode));
    }

    public override void TellSoFar(Fighter fighter)
    {
        base.TellSoFar(fighter);
        // By then his client knows that he only watches: that comes over the other link.
        Match.Loop.After(TimeSpan.FromSeconds(0.5), () =>
        {
            if (Match.IsRunning && !isPause)
                Objective?.TellSoFar(fighter);
        });
    }
}
