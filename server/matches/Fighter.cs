using System.Net;
using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A member of a room in its match.</summary>
public sealed class Fighter(Match match, Seat seat)
{
    public const int FullHealth = 100;

    public Match Match => match;

    public Seat Seat => seat;

    public Player Player => seat.Player;

    public ushort Id => seat.Player.Id;

    /// <summary>Where his datagrams come from; none before he has entered.</summary>
    public SocketAddress? Address { get; set; }

    /// <summary>He has the match before him and takes part.</summary>
    public bool IsReady { get; set; }

    /// <summary>Came when the match was under way.</summary>
    public bool IsLate { get; init; }

    /// <summary>When he came into the match, by <see cref="Loop.Time"/> like all times here.</summary>
    public double Since { get; } = match.Loop.Time;

    public bool IsSpectator { get; } = seat.IsSpectator;

    /// <summary>Everybody's own where there are no teams.</summary>
    public eTEAMFLAG Team { get; } = match.Mode.IsIndividual() ? eTEAMFLAG.INDIVIDUAL : seat.Team;

    public int HitPoints { get; set; } = FullHealth;

    public bool IsAlive => HitPoints > 0 && !IsSpectator;

    public double LifeStart { get; set; }

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public int Suicides { get; set; }

    public int HeadKills { get; set; }

    public int TeamKills { get; set; }

    /// <summary>Others killed somebody whom he had hit.</summary>
    public int Assists { get; set; }

    public int RoundsWon { get; set; }

    public int RoundsLost { get; set; }

    /// <summary>Rounds that he decided by their mission.</summary>
    public int Missions { get; set; }

    /// <summary>His kills by the weapon's name in the table.</summary>
    public Dictionary<string, int> KillsWith { get; } = [];

    /// <summary>Enemies who have hit him in this life.</summary>
    public HashSet<Fighter> HitBy { get; } = [];

    /// <summary>A flash grenade has got him.</summary>
    public double BlindUntil { get; set; }

    /// <summary>What he has to get for the match, once it is over for him.</summary>
    public MatchResult? Result { get; set; }

    /// <summary>His weapons have paid for this match.</summary>
    public bool IsWorn { get; set; }

    /// <summary>Index of the loadout that the next life begins with.</summary>
    public int Loadout { get; set; } = seat.Player.StartingLoadout;

    /// <summary>Of the feet, as far as it is known.</summary>
    public Vector3? Position { get; set; }

    public bool IsCrouched { get; set; }

    public double LastShot { get; set; }

    /// <summary>Degrees to the right of north.</summary>
    public float Yaw { get; set; }

    /// <summary>The client has loaded the map.</summary>
    public void Join() => match.Join(this);

    public bool IsEnemy(Fighter other) => other != this && (Team == eTEAMFLAG.INDIVIDUAL || Team != other.Team);
}
