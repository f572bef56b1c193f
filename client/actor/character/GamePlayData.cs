namespace Ironveil.Client;

/// <summary>What a character has done in this match. A value: change it in its field, not in a copy.</summary>
public struct GamePlayData
{
    public bool IsCaptain { get; set; }

    /// <summary>Kills of the own player by a hit to the head.</summary>
    public int HeadShotKill { get; set; }

    public eTEAMFLAG TeamFlag { get; set; }

    public eMISSIONMODE eMISSIONMODE { get; set; }

    public int MissionCount { get; set; }

    public short RoundWin { get; set; }

    public short RoundLose { get; set; }

    public int Suicide { get; set; }

    /// <summary>Place on the score board, 1 for the best.</summary>
    public int Rank { get; set; }

    /// <summary>The player looks at something else than the game.</summary>
    public bool IsBackground { get; set; }

    public int KillCount { get; set; }

    public int DeadCount { get; set; }

    public int RewardPoint { get; set; }

    public int RewardSP { get; set; }

    public int RewardCash { get; set; }

    public int RewardSurvivorPoint { get; set; }

    /// <summary>A match begins. The mission stays.</summary>
    public void InitPlayData(bool isCaptain, eTEAMFLAG teamFlag) =>
        this = new GamePlayData { IsCaptain = isCaptain, TeamFlag = teamFlag, eMISSIONMODE = eMISSIONMODE };
}
