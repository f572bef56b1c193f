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

    Objective? objective;
    bool isPaused;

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

    public override void Killed(Fighter killer, Fighter dead) => Objective?.PlayerGone(dead);

    public override void PlayerLeft(Fighter gone) => Objective?.PlayerGone(gone);

    /// <summary>Whether a dead red team can still win, because its bomb is about to explode.</summary>
    bool CanWinWithoutRed => Objective is { NeedsRed: false };

    protected override void CheckGoal()
    {
        if (IsWipedOut(eTEAMFLAG.BLUETEAM))
            EndRound(eTEAMFLAG.REDTEAM);
        else if (IsWipedOut(eTEAMFLAG.REDTEAM) && !CanWinWithoutRed)
            EndRound(eTEAMFLAG.BLUETEAM);
    }

    bool IsWipedOut(eTEAMFLAG team) =>
        Match.Players.Where(f => f.Team == team && f.IsReady).ToList() is { Count: > 0 } members
            && !members.Exists(f => f.IsAlive);

    public void EndRound(eTEAMFLAG winner)
    {
        if (!Match.IsRunning || isPaused)
            return;

        isPaused = true;
        Match.StopClock();
        Scores[winner]++;
        foreach (var fighter in Match.Players.Where(f => f.IsReady))
        {
            if (fighter.Team == winner)
                fighter.RoundsWon++;
            else
                fighter.RoundsLost++;
        }

        Match.NotifyAll(KX_ENDGAMEROUND_REQ, p => p.Write((byte)winner));
        if (IsGoalReached)
            Match.Loop.After(LastPause, Match.Finish);
        else
            Match.Loop.After(Pause, StartRound);
    }

    void StartRound()
    {
        if (!Match.IsRunning)
            return;

        isPaused = false;
        objective = null;
        Round++;
        Match.Grenades.Clear();
        Match.NotifyAll(KX_ROUNDSTART_NOTICE);
        Match.Revive(Match.Fighters.Where(f => f.IsReady).ToList());
        Match.StartClock(RoomRules.Duration(Match.Mode));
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
