namespace Ironveil.Client;

/// <summary>The number of players in each team of a room. Spectators don't count.</summary>
public readonly record struct TeamSizes(int Red, int Blue)
{
    /// <param name="slots">The slots of all members.</param>
    /// <param name="hasSpectators">Whether the last slots of the room are for spectators.</param>
    public static TeamSizes Of(IEnumerable<byte> slots, bool hasSpectators)
    {
        var teams = slots
            .Where(slot => !GameModes.IsForSpectators(slot, hasSpectators))
            .ToLookup(GameModes.TeamOfSlot);
        return new TeamSizes(teams[eTEAMFLAG.REDTEAM].Count(), teams[eTEAMFLAG.BLUETEAM].Count());
    }

    /// <summary>
    /// The team that needs another player before a match can start, because it is empty or has two players fewer than
    /// the other one. Null if a match can start.
    /// </summary>
    public eTEAMFLAG? IncompleteTeam
    {
        get
        {
            if (Red == 0 || Blue >= Red + 2)
                return eTEAMFLAG.REDTEAM;

            return Blue == 0 || Red >= Blue + 2 ? eTEAMFLAG.BLUETEAM : null;
        }
    }
}
