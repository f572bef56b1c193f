using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The grenades of a match. A player's client reports what its explosions hit; for bots, the server calculates this
/// by the same rules. It simulates the flight of all grenades, so that bots can run from them and are affected by
/// smoke and flashes.
/// </summary>
public sealed class Grenades(Match match)
{
    /// <summary>A grenade in the air.</summary>
    public sealed class Flight(Fighter thrower, string name, Vector3 position, Vector3 velocity)
    {
        public Fighter Thrower => thrower;

        /// <summary>The name of the weapon.</summary>
        public string Name => name;

        public Vector3 Position { get; set; } = position;

        public Vector3 Velocity { get; set; } = velocity;

        /// <summary>The time in seconds until it explodes.</summary>
        public float Fuse { get; set; } = StatusSystem.GrenadeDelay;

        /// <summary>Where a bot expects its grenade to explode. Null for players.</summary>
        public Vector3? ExpectedEnd { get; set; }

        public Grenade.Type Kind => name switch
        {
            GrenadeRules.Smoke => Grenade.Type.Smoke,
            GrenadeRules.Flash => Grenade.Type.Flash,
            _ => Grenade.Type.Bomb,
        };
    }

    /// <summary>The radius in metres within which smoke hides players.</summary>
    const float CloudRadius = 3;

    /// <summary>How long smoke hides players, in seconds.</summary>
    const float CloudTime = 17;

    /// <summary>The fraction of its speed that a bouncing grenade keeps.</summary>
    const float Bounce = 0.35f;

    /// <summary>How fast a rolling grenade slows down per second.</summary>
    const float RollingDrag = 2.5f;

    /// <summary>The time step of the simulation in seconds.</summary>
    const float TimeStep = 0.025f;

    /// <summary>The radius of a grenade in metres.</summary>
    const float GrenadeRadius = 0.04f;

    /// <summary>No real client throws this many at once. Any further ones are not simulated.</summary>
    const int MaxFlying = 64;

    static readonly Vector3 EyeOffset = new(0, 1.65f, 0);

    /// <summary>How long after an explosion it is reported once more, in seconds.</summary>
    const double RepetitionDelay = 0.3;

    /// <summary>How long to wait for a client's report about an explosion, in seconds.</summary>
    const double ReportTimeout = 2;

    readonly List<Flight> flying = [];

    /// <summary>
    /// The grenades of players that should have exploded by now, and since when. If the report about one was lost, the
    /// server calculates what it has hit.
    /// </summary>
    readonly List<(Flight Flight, double Since)> unreported = [];
    readonly List<(Vector3 Centre, double End)> clouds = [];

    public IReadOnlyList<Flight> Flying => flying;

    public static float RadiusOf(string name) =>
        name == GrenadeRules.Monkey ? GrenadeRules.MonkeyRadius : GrenadeRules.Radius;

    public void Clear()
    {
        flying.Clear();
        unreported.Clear();
        clouds.Clear();
    }

    /// <summary>Throws a grenade and tells all clients.</summary>
    /// <param name="name">The weapon's name, as in <see cref="GrenadeRules"/>.</param>
    public void Throw(Fighter thrower, string name, Vector3 from, Vector3 velocity, int damage = 0,
        Grenade.Type? kind = null)
    {
        var flight = new Flight(thrower, name, from, velocity);
        if (thrower.Player.IsBot)
            flight.ExpectedEnd = PredictExplosion(thrower, name, from, velocity);

        if (flying.Count < MaxFlying)
            flying.Add(flight);

        match.Relay(NG_GAME_PROTOCOL_THROW_GRENADE_ACK, p =>
        {
            p.Write(thrower.Id);
            p.Write((byte)(kind ?? flight.Kind));
            p.Write(from);
            p.Write(velocity);
            p.Write(name);
            p.Write(damage);
        });
    }

    /// <summary>Where a grenade would explode if thrown like this.</summary>
    public Vector3 PredictExplosion(Fighter thrower, string name, Vector3 from, Vector3 velocity)
    {
        var flight = new Flight(thrower, name, from, velocity);
        Simulate(flight, flight.Fuse);
        return flight.Position;
    }

    /// <summary>Returns whether there is smoke between two points.</summary>
    public bool HasSmokeBetween(Vector3 from, Vector3 to)
    {
        var line = to - from;
        foreach (var (centre, end) in clouds)
        {
            var share = Math.Clamp(Vector3.Dot(centre - from, line) / MathF.Max(line.LengthSquared(), 1e-6f), 0, 1);
            var nearestPoint = from + line * share;
            if (end > match.Loop.Time && Vector3.Distance(nearestPoint, centre) < CloudRadius)
                return true;
        }

        return false;
    }

    public void Advance(float seconds)
    {
        clouds.RemoveAll(c => c.End <= match.Loop.Time);
        for (var i = flying.Count - 1; i >= 0; i--)
        {
            var flight = flying[i];
            Simulate(flight, seconds);
            if (flight.Fuse > 0)
                continue;

            flying.RemoveAt(i);
            // The clients of players report their own explosions.
            if (flight.Thrower.Player.IsBot)
                Explode(flight);
            else
                unreported.Add((flight, match.Loop.Time));
        }

        var overdue = unreported.FindAll(u => match.Loop.Time - u.Since > ReportTimeout);
        unreported.RemoveAll(overdue.Contains);
        overdue.ForEach(u => Explode(u.Flight));
    }

    /// <summary>Called when a player's client has reported an explosion.</summary>
    public void EndFlight(Fighter thrower, Grenade.Type kind)
    {
        var index = unreported.FindIndex(u => u.Flight.Thrower == thrower && u.Flight.Kind == kind);
        if (index >= 0)
            unreported.RemoveAt(index);
        else if (flying.Find(f => f.Thrower == thrower && f.Kind == kind) is { } flight)
            flying.Remove(flight);
    }

    void Simulate(Flight flight, float seconds)
    {
        // A surface counts as floor if its normal points up at least this much.
        const float minFloorNormal = 0.7f;
        // The share of its speed along a surface that a grenade keeps when it hits it.
        const float slidingShare = 0.8f;
        // In metres per second, towards the surface.
        const float minBounceSpeed = 1;
        for (; seconds > 0 && flight.Fuse > 0; seconds -= TimeStep)
        {
            var time = MathF.Min(seconds, TimeStep);
            flight.Fuse -= time;
            var velocity = flight.Velocity - Vector3.UnitY * (Physics.Gravity * time);
            var speed = velocity.Length();
            var reach = speed * time + GrenadeRadius;
            // Nothing is in the way.
            if (speed < 1e-4f || match.Arena?.Solids is not { } solids
                || !solids.Ray(flight.Position, velocity / speed, reach, out var point, out var normal))
            {
                flight.Position = flight.Position + velocity * time;
                flight.Velocity = velocity;
                continue;
            }

            // A fast grenade bounces off or lands; a slow one rolls.
            var impact = -Vector3.Dot(velocity, normal);
            var isRolling = impact < minBounceSpeed;
            var alongSurface = velocity + normal * impact;
            if (isRolling)
                alongSurface *= 1 - RollingDrag * time;
            else if (normal.Y > minFloorNormal)
                alongSurface *= GrenadeRules.LandingSpeed * slidingShare;
            else
                alongSurface *= slidingShare;

            flight.Position = point + normal * GrenadeRadius;
            flight.Velocity = alongSurface + normal * (isRolling ? 0 : impact * Bounce);
            // These two explode on impact.
            if (flight.Name is GrenadeRules.Monkey or GrenadeRules.Sheep)
                flight.Fuse = 0;
        }
    }

    void Explode(Flight flight)
    {
        // In deadly water, grenades have no effect.
        if (match.Arena?.IsDeadly(flight.Position) == true)
            return;

        var thrower = flight.Thrower;
        var position = flight.Position;
        var radius = RadiusOf(flight.Name);
        var hits = new List<(ushort, int)>();
        foreach (var fighter in match.Players)
        {
            if (flight.Kind != Grenade.Type.Bomb || fighter is not { IsAlive: true, Position: { } feet })
                continue;

            var canBeHurt = CanHurt(thrower, fighter) && !match.IsProtected(fighter);
            var depth = radius - Vector3.Distance(feet + Vector3.UnitY, position);
            if (canBeHurt && depth > 0 && IsInSight(position, feet))
                hits.Add((match.Rules.VehicleOf(fighter) ?? fighter.Id, (int)(depth * GrenadeRules.DamagePerMetre)));
        }

        // The clients expect vehicles after the players. Vehicles have the higher ids.
        hits.Sort();

        var effect = flight.Name switch
        {
            GrenadeRules.Smoke => "Smoke",
            GrenadeRules.Flash => "FlashBlast",
            GrenadeRules.Sheep => "Gas",
            _ => "Bomb3",
        };
        Blast(thrower, flight.Kind, hits, flight.Name, effect, position);
        if (flight.Name == GrenadeRules.Sheep)
            SpreadGas(thrower, position + Vector3.UnitY, GrenadeRules.GasTicks);
    }

    /// <summary>
    /// Whether grenades of one player can hurt another one. Team mates are safe in the event mode, or if they own <see
    /// cref="Perk.BlastGuard"/>. The clients of players use the same rule.
    /// </summary>
    public bool CanHurt(Fighter thrower, Fighter target)
    {
        var isTeamMate = target != thrower && !thrower.IsEnemy(target);
        return !isTeamMate || match.Mode != EGameModeType.MODETYPE_EVENT && !target.HasBlastGuard;
    }

    bool IsInSight(Vector3 position, Vector3 feet) => match.Arena?.Solids?.IsClear(position, feet + EyeOffset) != false;

    void SpreadGas(Fighter thrower, Vector3 centre, int ticksLeft) =>
        match.Loop.After(TimeSpan.FromSeconds(GrenadeRules.GasInterval), () =>
    {
        if (!match.IsRunning || ticksLeft == 0)
            return;

        foreach (var fighter in match.Players.Where(IsInGas).ToList())
        {
            if (thrower.IsEnemy(fighter) && !match.IsProtected(fighter))
                match.Hurt(thrower, fighter.Id, GrenadeRules.GasDamage, GrenadeRules.Sheep);
        }

        SpreadGas(thrower, centre, ticksLeft - 1);

        bool IsInGas(Fighter fighter) => fighter is { IsAlive: true, Position: { } feet }
            && Vector3.Distance(feet, centre) < GrenadeRules.Radius;
    });

    /// <summary>
    /// Applies an explosion. The message to the clients has each target's remaining hit points in place of the
    /// damage.
    /// </summary>
    public void Blast(Fighter thrower, Grenade.Type kind, IReadOnlyList<(ushort Target, int Damage)> hits,
        string weapon, string effect, Vector3 position)
    {
        if (kind == Grenade.Type.Smoke && clouds.Count < MaxFlying)
            clouds.Add((position + Vector3.UnitY, match.Loop.Time + CloudTime));

        if (kind == Grenade.Type.Flash)
            Blind(position);

        var hitPoints = new List<int>(hits.Count);
        foreach (var (target, damage) in hits)
            hitPoints.Add(match.Hit(thrower, target, damage, weapon, isHead: false));

        Send(hits.Select(h => h.Target).ToList(), hitPoints);
        // If the message was lost, clients at least show the explosion. They recognise a repetition by the position.
        match.Loop.After(TimeSpan.FromSeconds(RepetitionDelay), () => Send([], []));

        void Send(List<ushort> targets, List<int> left) => match.Relay(NG_GAME_PROTOCOL_BOMB_ACK, p =>
        {
            p.Write(thrower.Id);
            p.WriteInts((int)kind, targets.Count);
            targets.ForEach(p.Write);
            left.ForEach(p.Write);
            p.Write(weapon);
            p.Write(effect);
            p.Write(position);
        });
    }

    void Blind(Vector3 flash)
    {
        // How long the white screen takes to fade for a player, in seconds.
        const float fadeTime = 1;
        // How long players who look away are blinded, compared with the others.
        const float lookingAwayShare = 0.6f;
        foreach (var fighter in match.Players)
        {
            if (fighter.Position is not { } feet)
                continue;

            var depth = GrenadeRules.FlashRange - Vector3.Distance(feet, flash);
            if (depth <= 0 || !IsInSight(flash, feet))
                continue;

            var yaw = Angles.Degrees(MathF.Atan2(flash.X - feet.X, flash.Z - feet.Z));
            var isSeen = MathF.Abs(Angles.Difference(fighter.Yaw, yaw)) <= GrenadeRules.FlashView;
            var duration = depth * GrenadeRules.BlindnessPerMetre * (isSeen ? 1 : lookingAwayShare);
            var until = match.Loop.Time + duration + (isSeen ? fadeTime : 0);
            fighter.Life.BlindUntil = Math.Max(fighter.Life.BlindUntil, until);
        }
    }
}
