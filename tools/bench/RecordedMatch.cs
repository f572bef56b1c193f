using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// What can be seen of the bots in a match. Call <see cref="Observe"/> after each tick.
/// </summary>
sealed class RecordedMatch(Match match)
{
    /// <summary>The state of a player at the last tick.</summary>
    readonly Dictionary<Fighter, (Life Life, bool IsAlive)> players = [];

    /// <summary>For how many ticks two players have been inside each other.</summary>
    readonly Dictionary<(Fighter, Fighter), int> ticksMerged = [];

    /// <summary>The time since the round started, in seconds.</summary>
    double seconds;
    bool hadContact;
    float secondsLeft;

    public Match Match => match;

    /// <summary>The length of the match, including the pauses between rounds.</summary>
    public double Seconds { get; private set; }

    public int Rounds { get; private set; } = 1;

    /// <summary>How often two players were inside each other for at least half a second.</summary>
    public int MergedPairs { get; private set; }

    /// <summary>Where players have died.</summary>
    public List<Vector3> Deaths { get; } = [];

    /// <summary>How long each round took until the first shot, in seconds.</summary>
    public List<double> FirstContacts { get; } = [];

    public int Respawns { get; private set; }

    /// <summary>The number of respawns in view of an enemy.</summary>
    public int SeenRespawns { get; private set; }

    public int PlantedBombs { get; private set; }

    public int ExplodedBombs { get; private set; }

    /// <summary>Returns whether the match continues.</summary>
    public bool Observe()
    {
        if (match.Room.Match != match)
        {
            EndRound();
            return false;
        }

        if (!match.IsRunning)
            return true;

        Seconds += BotArena.TickLength;
        if (match.Rules.IsPaused)
        {
            EndRound();
            return true;
        }

        if (match.Rules.Round > Rounds)
        {
            Rounds = match.Rules.Round;
            hadContact = false;
        }

        seconds += BotArena.TickLength;
        secondsLeft = match.SecondsLeft;
        if (!hadContact && match.Players.Any(f => f.LastShot == match.Loop.Time))
        {
            hadContact = true;
            FirstContacts.Add(seconds);
        }

        var fighters = match.Players.Where(f => f.Position is not null).ToList();
        foreach (var fighter in fighters)
            ObserveLife(fighter);

        CountMergedPairs(fighters.FindAll(f => f.IsAlive));
        return true;
    }

    void EndRound()
    {
        if (seconds == 0)
            return;

        if (match.Rules.Objective is BombObjective { PlantedSite: not null })
        {
            PlantedBombs++;
            if (secondsLeft <= 2 * BotArena.TickLength)
                ExplodedBombs++;
        }

        seconds = 0;
    }

    void ObserveLife(Fighter fighter)
    {
        var isKnown = players.TryGetValue(fighter, out var last);
        players[fighter] = (fighter.Life, fighter.IsAlive);
        if (!isKnown)
            return;

        if (last.IsAlive && !fighter.IsAlive)
            Deaths.Add(fighter.Position!.Value);

        // In modes with rounds, everybody starts at the same time at the spawn points of the team.
        if (last.Life == fighter.Life || match.Mode.HasRounds())
            return;

        Respawns++;
        if (match.Players.Any(other => other.IsAlive && other.IsEnemy(fighter) && IsInView(other, fighter)))
            SeenRespawns++;
    }

    bool IsInView(Fighter viewer, Fighter target) => match.Arena!.Solids!.IsClear(viewer.Eyes, target.Eyes);

    void CountMergedPairs(List<Fighter> fighters)
    {
        // A player's capsule is 0.6 m wide.
        const float maxDistance = 0.5f;
        const int minTicks = 5;
        for (var i = 0; i < fighters.Count; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var pair = (fighters[i], fighters[j]);
                var isMerged = Vector3.Distance(fighters[i].Position!.Value, fighters[j].Position!.Value) < maxDistance;
                var ticks = ticksMerged[pair] = isMerged ? ticksMerged.GetValueOrDefault(pair) + 1 : 0;
                if (ticks == minTicks)
                    MergedPairs++;
            }
        }
    }
}
