using Ironveil.Client;

namespace Ironveil.Server;

// Teams: the rounds that they win, or the points that their kills bring.
public sealed partial class Match
{
    const int PointsForKill = 5;

    static readonly TimeSpan PauseBetweenRounds = TimeSpan.FromSeconds(5);

    /// <summary>Rounds or points by team.</summary>
    readonly Dictionary<eTEAMFLAG, int> scores = new() { [eTEAMFLAG.REDTEAM] = 0, [eTEAMFLAG.BLUETEAM] = 0 };

    Loop.Plan? roundEnd;

    /// <summary>The round is decided and the next one has not begun: nobody is harmed.</summary>
    bool isPause;

    /// <summary>A bomb lies in its place and ticks.</summary>
    bool isPlanted;

    /// <summary>Starts the clock anew. Blue defends, so it wins when nothing else happens.</summary>
    void StartClock()
    {
        var seconds = RoomRules.Duration(Mode);
        end = server.Loop.Now.AddSeconds(seconds);
        if (Mode.HasRounds())
            roundEnd = server.Loop.After(TimeSpan.FromSeconds(seconds), () => EndRound(eTEAMFLAG.BLUETEAM));
    }

    /// <summary>A team without anybody alive has lost the round.</summary>
    void CheckTeams()
    {
        if (!Mode.HasRounds())
            return;

        foreach (var team in scores.Keys)
        {
            var members = fighters.FindAll(f => f.Team == team && f is { IsSpectator: false, IsReady: true });
            if (members.Count > 0 && !members.Exists(f => f.IsAlive))
            {
                EndRound(team.OtherTeam());
                return;
            }
        }
    }

    void EndRound(eTEAMFLAG winner)
    {
        if (!IsRunning || isPause || !Mode.HasRounds())
            return;

        isPause = true;
        roundEnd?.Cancel();
        scores[winner]++;
        TellAll(KX_ENDGAMEROUND_REQ, p => p.Write((byte)winner));
        server.Loop.After(PauseBetweenRounds, StartRound);
    }

    void StartRound()
    {
        if (isOver)
            return;

        (isPause, isPlanted) = (false, false);
        StartClock();
        TellAll(KX_ROUNDSTART_NOTICE);
        Revive(fighters.FindAll(f => f.IsReady));
        TellClock(fighters);
    }

    /// <summary>A mission of one of the teams is done, as the clients tell it.</summary>
    void TakeMission(Packet packet)
    {
        if ((IngameProtocol)packet.CommandID == NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ)
            EndRound(eTEAMFLAG.BLUETEAM);
        else if ((IngameProtocol)packet.CommandID == NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ || HasSucceeded(packet))
            EndRound(eTEAMFLAG.REDTEAM);
    }

    static bool HasSucceeded(Packet packet) =>
        packet.BufferRead!.Data is [(byte)ALLAROUND_PACKET_ID.ESCAPE_DATA_RESULT or (byte)ALLAROUND_PACKET_ID.PLUNDER_DATA_RESULT, not 0, ..];
}
