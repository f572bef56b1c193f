using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// Hits, deaths and respawning.
public sealed partial class Match
{
    readonly List<(Fighter? Killer, Fighter Dead, string Weapon, bool IsHead)> deaths = [];

    /// <summary>The time of the last death.</summary>
    double lastDeath = double.NegativeInfinity;

    /// <summary>
    /// Applies damage by another player. Returns the remaining hit points, or <see cref="HitRules.NoDamage"/>.
    /// </summary>
    public int Hit(Fighter attacker, ushort targetId, int damage, string weapon, bool isHead)
    {
        if (damage < 0)
            return HitRules.NoDamage;

        if (fighters.Find(f => f.Id == targetId) is not { IsSpectator: false } target)
            return Rules.HitObject(attacker, targetId, damage) ?? HitRules.NoDamage;

        if (!IsRunning || Rules.IsPaused || !target.IsAlive || IsProtectedWhileLoading(target))
            return target.HitPoints;

        // A grenade can explode after its thrower has left. The clients don't know the thrower any more, and would not
        // count the death.
        if (!fighters.Contains(attacker))
            return target.HitPoints;

        target.HitPoints = Math.Max(0, target.HitPoints - Rules.AdjustDamage(attacker, target, damage, weapon));
        RepeatHitPoints(target);
        if (attacker.IsEnemy(target))
            target.Life.HitBy.Add(attacker);

        bots.Find(b => b.Fighter == target)?.NoticeAttacker(attacker);
        if (target.HitPoints == 0)
            deaths.Add((attacker, target, weapon, isHead));

        return target.HitPoints;
    }

    /// <summary>
    /// Whether a player can't be hit because they are still loading the map. Without a limit, a client that never
    /// finishes loading could survive everybody.
    /// </summary>
    bool IsProtectedWhileLoading(Fighter fighter) =>
        !fighter.IsReady && Loop.Time < fighter.EnteredAt + LongestLoadingTime.TotalSeconds;

    /// <summary>Sends the deaths. This has to happen after the message about the hit.</summary>
    public void SendDeaths()
    {
        if (deaths.Count == 0)
            return;

        foreach (var (killer, dead, weapon, isHead) in deaths)
        {
            if (Rules.PreventsDeath(killer ?? dead, dead, weapon))
                continue;

            Count(killer, dead, weapon, isHead);
            lastDeath = Loop.Time;
            NotifyAll(KX_USER_DEAD_NOTICE, p =>
            {
                p.Write(killer?.Id ?? (ushort)0);
                p.Write(dead.Id);
                p.Write(weapon);
                p.Write(isHead);
                p.Write(killer?.Kills ?? 0);
            });
            Rules.Killed(killer ?? dead, dead);
        }

        deaths.Clear();
        Rules.Check();
    }

    static void Count(Fighter? killer, Fighter dead, string weapon, bool isHead)
    {
        dead.Deaths++;
        foreach (var helper in dead.Life.HitBy.Where(f => f != killer))
            helper.Assists++;

        if (killer is null)
            return;

        if (killer == dead)
        {
            dead.Suicides++;
        }
        else if (!killer.IsEnemy(dead))
        {
            killer.TeamKills++;
        }
        else
        {
            // Explosions use the name of the first-person model.
            var name = WeaponNames.BaseName(weapon);
            killer.KillsWith[name] = killer.KillsWith.GetValueOrDefault(name) + 1;
            killer.Kills++;
            killer.HeadKills += isHead ? 1 : 0;
        }
    }

    /// <summary>Applies damage that has no shot or explosion to show.</summary>
    public void Hurt(Fighter attacker, ushort target, int damage, string weapon)
    {
        var hitPoints = Hit(attacker, target, damage, weapon, isHead: false);
        Relay(NG_GAME_PROTOCOL_DAMAGE_ACK, p => WriteDamage(p, attacker.Id, target, hitPoints, weapon));
        SendDeaths();
    }

    /// <summary>Applies damage that nothing protects from. Without an attacker, a death is nobody's kill.</summary>
    public void HurtDirectly(Fighter target, int damage, string cause, Fighter? attacker = null)
    {
        target.HitPoints = Math.Max(0, target.HitPoints - damage);
        RepeatHitPoints(target);
        Relay(NG_GAME_PROTOCOL_DAMAGE_ACK, p => WriteDamage(p, attacker?.Id ?? 0, target.Id, target.HitPoints, cause));
        if (target.HitPoints == 0)
            deaths.Add((attacker, target, cause, IsHead: false));

        SendDeaths();
    }

    /// <summary>Lets players respawn, and tells the clients where.</summary>
    public void Revive(IReadOnlyCollection<Fighter> revived)
    {
        var spawnPoints = revived.ToDictionary(f => f, ChooseSpawnPoint);
        foreach (var (fighter, index) in spawnPoints)
        {
            // This message isn't needed at the moment: the clients let every character stand when it respawns.
            if (fighter is { IsCrouched: true, Player.IsBot: true })
                Crouch(fighter, isCrouched: false);

            fighter.StartLife();
            PlaceAt(fighter, index);
        }

        NotifyAll(KX_USER_REVIVE_NOTICE, p => WriteSpawns(p, spawnPoints));
        // A shot of the last life may reach the others after this, and show them the weapon of that life.
        foreach (var fighter in revived)
            RepeatToOthers(fighter, Look.Weapon, others => SendWeapon(fighter, others));
    }

    static void WriteSpawns(Packet packet, IReadOnlyDictionary<Fighter, int> spawnPoints)
    {
        packet.Write((byte)spawnPoints.Count);
        foreach (var (fighter, index) in spawnPoints)
        {
            packet.Write(fighter.Id);
            packet.Write(fighter.Loadout);
            packet.Write((byte)index);
        }
    }

    /// <summary>
    /// In modes with rounds, clients create the character of a late joiner at its first spawn. A player who was still
    /// loading has missed that, and would not see the late joiner until the next round. The client knows all others
    /// already. This message would move them back to their spawn points, and bring the dead back to life.
    /// </summary>
    void SendMissedSpawns(Fighter player)
    {
        var missed = fighters.FindAll(f =>
            f is { IsLateJoiner: true, IsAlive: true } && f.EnteredAt > player.EnteredAt);
        // Modes with rounds have teams, in which the index of the spawn point isn't used.
        if (Mode.HasRounds() && missed.Count > 0)
            player.Player.Notify(KX_USER_REVIVE_NOTICE, p => WriteSpawns(p, missed.ToDictionary(f => f, _ => 0)));
    }

    /// <summary>
    /// The index of the spawn point that is farthest from all enemies. Points in their view or close to them are only
    /// used if there are no others. Always 0 in team modes, where each player has a fixed spawn point; see
    /// <see cref="PlaceAt"/>.
    /// </summary>
    int ChooseSpawnPoint(Fighter fighter)
    {
        if (fighter.Team != eTEAMFLAG.INDIVIDUAL || Arena is not { Alone: { Count: > 0 } points })
            return 0;

        var others = fighters.FindAll(f => f != fighter && f is { IsAlive: true, Position: not null });
        // Without others, any point will do.
        if (others.Count == 0)
            return Enumerable.Range(0, points.Count).MaxBy(_ => Random.NextSingle());

        const float minDistance = 10, eyeHeight = 1.6f;
        float DistanceToNearest(int index) =>
            others.Min(f => Vector3.Distance(f.Position!.Value, points[index].Position));

        bool IsHidden(int index)
        {
            var eyes = points[index].Position + Vector3.UnitY * eyeHeight;
            return !others.Exists(f => Arena.Solids!.IsClear(f.Eyes, eyes));
        }

        return Enumerable.Range(0, points.Count)
            .MaxBy(index => (DistanceToNearest(index) > minDistance && IsHidden(index), DistanceToNearest(index)));
    }

    void PlaceNewcomers()
    {
        foreach (var fighter in fighters.Where(f => f.Position is null))
            PlaceAt(fighter, fighter.Seat.Slot);
    }

    /// <summary>Places a player where the clients show the player after a spawn.</summary>
    /// <param name="spawnPoint">The index, which is only used in modes without teams.</param>
    void PlaceAt(Fighter fighter, int spawnPoint)
    {
        if (Arena?.SpawnPointsOf(fighter.Team) is not { Count: > 0 } points)
            return;

        var index = fighter.Team == eTEAMFLAG.INDIVIDUAL ? spawnPoint : fighter.Seat.PositionInTeam;
        var point = points[index % points.Count];
        fighter.Position = point.Position;
        fighter.Yaw = point.Yaw;
    }
}
