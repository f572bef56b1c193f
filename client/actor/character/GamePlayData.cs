namespace Ironveil.Client;

/// <summary>A character's statistics in this match. This is a struct: change it in its field, not in a copy.</summary>
public struct GamePlayData
{
    public bool IsCaptain { get; set; }

    /// <summary>The local player's kills by headshot.</summary>
    public int HeadShotKill { get; set; }

    public eTEAMFLAG TeamFlag { get; set; }

    public eMISSIONMODE eMISSIONMODE { get; set; }

    /// <summary>The local player's successful missions: bombs that exploded or were defused, and escapes.</summary>
    public int MissionCount { get; set; }

    public short RoundWin { get; set; }

    public short RoundLose { get; set; }

    public int Suicide { get; set; }

    /// <summary>The place on the scoreboard; 1 for the best.</summary>
    public int Rank { get; set; }

    /// <summary>Whether the player has switched to another window.</summary>
    public bool IsBackground { get; set; }

    public int KillCount { get; set; }

    public int DeadCount { get; set; }

    /// <summary>The number of assists: enemies hit by the character and then killed by somebody else.</summary>
    public int AssistCount { get; set; }

    public int RewardPoint { get; set; }

    public int RewardSP { get; set; }

    [Unused]
    public int RewardCash { get; set; }

    [Unused]
    public int RewardSurvivorPoint { get; set; }

    /// <summary>Called when a match starts. The mission is kept.</summary>
    public void InitPlayData(bool isCaptain, eTEAMFLAG teamFlag) =>
        this = new GamePlayData { IsCaptain = isCaptain, TeamFlag = teamFlag, eMISSIONMODE = eMISSIONMODE };
}
