namespace Ironveil.Client;

/// <summary>The properties of a mode. Numbers of texts are 0 for none.</summary>
public sealed record GameMode
{
    /// <summary>The text with the name.</summary>
    public int Name { get; init; }

    /// <summary>The text that tells players what to do. In modes with missions, the map decides.</summary>
    public int Goal { get; init; }

    /// <summary>The text with the unit of <see cref="WinConditions"/>, such as kills.</summary>
    public int Unit { get; init; }

    /// <summary>
    /// The goals of a match that the host can choose from, in the order of the list. In practice mode, 201 stands for
    /// no goal.
    /// </summary>
    public byte[] WinConditions { get; init; } = [0];

    /// <summary>The goal in a new room. A match of eight players then lasts between five and eight minutes.</summary>
    public byte DefaultCondition { get; init; }

    /// <summary>Whether the opponents are dummies. There is no match server then.</summary>
    public bool IsPractice { get; init; }

    /// <summary>Whether red plays against blue in rounds. Dead players return in the next round.</summary>
    public bool HasRounds { get; init; }

    /// <summary>Whether red plays against blue for points, which a team gets for each kill.</summary>
    public bool HasPoints { get; init; }

    /// <summary>Whether the map decides what red attacks and blue defends, see <see cref="MapMissions"/>.</summary>
    public bool HasMissions { get; init; }

    /// <summary>
    /// The slots whose weapons are allowed, see <see cref="MatchSlot"/>. Each life starts with the primary one, so that
    /// can't be missing.
    /// </summary>
    public int[] Slots { get; init; } = [.. Enumerable.Range(0, MatchSlot.Count)];

    /// <summary>Whether each life starts with grenades. In survival, they are found on the map.</summary>
    public bool HasGrenades { get; init; } = true;

    /// <summary>Whether all loadouts need a sniper rifle. There is no auto fire with it.</summary>
    public bool IsForSnipers { get; init; }

    /// <summary>Whether red plays against blue.</summary>
    public bool HasTeams => HasRounds || HasPoints;
}
