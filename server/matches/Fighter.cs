using System.Net;
using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A player or bot in a match.</summary>
public sealed class Fighter(Match match, Seat seat)
{
    public const int FullHealth = 100;

    public Match Match => match;

    public Seat Seat => seat;

    public Player Player => seat.Player;

    public ushort Id => seat.Player.Id;

    /// <summary>The address from which the player's datagrams come. Null until the player has entered.</summary>
    public SocketAddress? Address { get; set; }

    /// <summary>When the player's last datagram arrived, not counting requests to enter.</summary>
    public double LastMessage { get; set; } = double.NegativeInfinity;

    /// <summary>The number of checks since the last datagram from the player.</summary>
    public int SilentChecks { get; set; }

    /// <summary>True once the player has loaded the map and takes part.</summary>
    public bool IsReady { get; set; }

    /// <summary>True if the player joined a running match.</summary>
    public bool IsLateJoiner { get; init; }

    /// <summary>When the player was last told the state of the match.</summary>
    public double StateSentAt { get; set; }

    /// <summary>When the player entered the match. All times here are measured by <see cref="Loop.Time"/>.</summary>
    public double EnteredAt { get; } = match.Loop.Time;

    public bool IsSpectator { get; } = seat.IsSpectator;

    /// <summary>In modes without teams, everybody has the same value.</summary>
    public eTEAMFLAG Team { get; } = match.Mode.IsIndividual() ? eTEAMFLAG.INDIVIDUAL : seat.Team;

    /// <summary>The protection against hits, from the outfit, the emblem and the title.</summary>
    public Armour Armour => match.Server.Server.Store.OnlyRead(
        () => match.Server.Server.Catalogue.BonusOf(seat.Player.Account).Armour);

    /// <summary>Whether grenades of team mates are harmless.</summary>
    public bool HasBlastGuard => match.Server.Server.Store.OnlyRead(() => seat.Player.Account.Has(Perk.BlastGuard));

    public Life Life { get; private set; } = new(match.Loop.Time);

    public int HitPoints
    {
        get => Life.HitPoints;
        set => Life.HitPoints = value;
    }

    public bool IsAlive => HitPoints > 0 && !IsSpectator;

    public int Kills { get; set; }

    public int Deaths { get; set; }

    public int Suicides { get; set; }

    public int HeadKills { get; set; }

    public int TeamKills { get; set; }

    /// <summary>The number of enemies that this player hit and others then killed.</summary>
    public int Assists { get; set; }

    public int RoundsWon { get; set; }

    public int RoundsLost { get; set; }

    /// <summary>The number of rounds that the player won by completing the mission.</summary>
    public int Missions { get; set; }

    /// <summary>The number of kills by weapon name in the table.</summary>
    public Dictionary<string, int> KillsWith { get; } = [];

    /// <summary>The player's result, once the match is over for the player.</summary>
    public MatchResult? Result { get; set; }

    /// <summary>
    /// True once the client has reported the wear of this match. Further reports are ignored. In survival, the first
    /// one has no effect either.
    /// </summary>
    public bool HasReportedWear { get; set; }

    /// <summary>The index of the loadout for the next life.</summary>
    public int Loadout { get; set; } = seat.Player.StartingLoadout;

    /// <summary>The last known position of the feet.</summary>
    public Vector3? Position { get; set; }

    /// <summary>Only for a player with a position.</summary>
    public Vector3 Eyes => Position!.Value + new Vector3(0, IsCrouched ? 1.1f : 1.6f, 0);

    public bool IsCrouched => Life.IsCrouched;

    public double LastShot { get; set; }

    /// <summary>The direction in degrees, clockwise from north.</summary>
    public float Yaw { get; set; }

    public void StartLife() => Life = new Life(match.Loop.Time);

    /// <summary>Called when the client has loaded the map.</summary>
    public void Join() => match.Join(this);

    public bool IsEnemy(Fighter other) => other != this && (Team == eTEAMFLAG.INDIVIDUAL || Team != other.Team);
}
