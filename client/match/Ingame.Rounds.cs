/*
 * Declares the round, score and mission entry points of the match scene, as part of the same
 * partial class that holds CurrentRound, TeamInfo and TeamPlayInfo. The bodies are empty, so a
 * call returns at once and leaves that state as it was.
 */
using System.Numerics;

namespace Ironveil.Client;

public partial class Ingame
{
    public void GameStart()
    {
    }

    /// <param name="GameTime">Seconds.</param>
    public void StartTimer(float GameTime)
    {
    }

    public void RoundStart()
    {
    }

    public void RoundEnd(eTEAMFLAG WinTeam)
    {
    }

    public void GameStop()
    {
    }

    public void KillAndDeadUserUpdate(ushort KillUserID, ushort DeadUserID, string weapon, int killCount)
    {
    }

    /// <summary>
    /// Blue comes first; both counts are plain ints, so swapped arguments would compile unnoticed.
    /// </summary>
    public void RefreshWinTeamInfo(int _BlueWinCount, int _RedWinCount)
    {
    }

    public void RefreshKillInfo()
    {
    }

    public void CheckDeathMatchGameEndAndSendEndToServer(eTEAMFLAG ScoreUpTeam)
    {
    }

    public void MissionObjectInstallComplete(ushort id, int area)
    {
    }

    public void MissionObjectDismantlingComplete(ushort id)
    {
    }

    public void MissionObjectExplosion()
    {
    }

    public void EscapeMissionResult(bool result)
    {
    }

    public void PlunderMissionResult(bool result)
    {
    }

    public void PluderMissionRun(bool run, ushort id, Vector3 position)
    {
    }
}
