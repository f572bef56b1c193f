using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Free-for-all in a shrinking zone, with weapons that are found on the map, until one player is left. The clock
/// shows the time until the zone starts to do damage.
/// </summary>
public sealed partial class SurvivalRules(Match match) : Rules(match)
{
    /// <summary>The start value of the clock in seconds.</summary>
    public const int SafeTime = 240;

    /// <summary>The name that the clients show for a death by the zone.</summary>
    const string ZoneWeapon = "Magnetic";

    /// <summary>Seconds between two times at which new pick-ups appear.</summary>
    const int RefillTime = 40;

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1), ResurrectionDelay = TimeSpan.FromSeconds(3);

    readonly Dictionary<Fighter, Survivor> survivors = [];
    double start;
    int ticks;

    /// <summary>The shrinking zone. Set when the match starts.</summary>
    public Zone Zone { get; private set; } = null!;

    /// <summary>The items on the map. Set when the match starts.</summary>
    public Loot Loot { get; private set; } = null!;

    /// <summary>The vehicles on the map. Set when the match starts.</summary>
    public Cars Cars { get; private set; } = null!;

    public override bool NeedsArena => true;

    /// <summary>The players who have no final rank yet.</summary>
    public IEnumerable<Survivor> Remaining => survivors.Values.Where(s => s.FinalRank is null);

    public Survivor? SurvivorOf(Fighter fighter) => survivors.GetValueOrDefault(fighter);

    public override void Start()
    {
        // If the map can't be read, the match runs on an empty one.
        var arena = Match.Arena ?? new Arena(map: null);
        Zone = new Zone(arena, Match.Random);
        Loot = new Loot(Match, arena);
        Cars = new Cars(Match, arena);
        start = Match.Loop.Time;
        foreach (var fighter in Match.Players)
        {
            survivors[fighter] = Equip(fighter);
            if (arena.Survivors.Count == 0)
                continue;

            var point = arena.Survivors[fighter.Seat.Slot % arena.Survivors.Count];
            fighter.Position = point.Position;
            fighter.Yaw = point.Yaw;
        }

        Loot.PlaceAll(Match.Players.Select(f => f.Position ?? default), Zone.FinalCentre);
        Match.Loop.After(Second, Tick);
    }

    /// <summary>
    /// uint16 1 (number of players), then the player's own entry: uint16 id, int32 count and a code for each slot,
    /// int32 potions. Then the pick-ups, the counts, the zone and the vehicles.
    /// </summary>
    public override void SendSetup(Fighter fighter)
    {
        // Spectators don't take part, and are sent empty slots.
        var survivor = SurvivorOf(fighter) ?? new Survivor(fighter, BaseSlots);
        fighter.Player.Notify(KX_SURVIVAL_INFO_INIT_NOTICE, p =>
        {
            p.Write((ushort)1); // number of players
            p.Write(fighter.Id);
            p.Write(survivor.Slots.Length);
            p.WriteInts(Array.ConvertAll(survivor.Slots, SurvivorCodes.CodeOf));
            p.Write(survivor.Potions);
            Loot.Write(p, Loot.PickUps);
            WriteCounts(p);
            WriteZone(p);
            Cars.Write(p);
        });
        if (Owns(fighter, Booster.Speed))
            StartBuff(survivor, SurvivorItemType.SpeedUp, SpeedBoostTime);
    }

    public override void SendState(Fighter fighter)
    {
        Cars.SendState(fighter);
        Loot.SendState(fighter);
        foreach (var other in Remaining.Where(s => s.Fighter != fighter))
            Loot.SendGuns(other, fighter);

        Match.Server.Send([fighter], NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE, WriteZone);
        Match.Server.Send([fighter], NG_GAME_PROTOCOL_USER_COUNT_NOTICE, WriteCounts);
    }

    void WriteCounts(Packet packet) => packet.WriteInts(survivors.Count, Remaining.Count());

    void WriteZone(Packet packet)
    {
        packet.Write(Zone.Radius);
        packet.Write(Zone.Centre.X);
        packet.Write(Zone.Centre.Z);
    }

    void SendZone() => Match.RelayRepeatedly(NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE, WriteZone);

    void Tick()
    {
        if (!Match.IsRunning)
            return;

        Match.Loop.After(Second, Tick);
        if (Zone.Advance(ElapsedTime))
            SendZone();

        if (++ticks % RefillTime == 0)
            Loot.Refill(Zone);

        UpdateBots();

        // Start with the weakest. If the last players would all die at once, the strongest one is left.
        foreach (var survivor in Remaining.Where(s => s.Fighter.IsAlive).OrderBy(s => s.Fighter.HitPoints).ToList())
        {
            var isHurt = Zone.Damage > 0 && !Zone.Contains(survivor.Fighter.Position ?? default);
            survivor.SecondsOutside = Math.Max(0, survivor.SecondsOutside + (isHurt ? 1 : -1));
            if (isHurt && Match.IsRunning)
                Match.HurtDirectly(survivor.Fighter, Zone.Damage * DamageFactor(survivor), ZoneWeapon);
        }
    }

    /// <summary>
    /// With enough potions, a player could stay outside until the others are dead. So the damage grows, but not before
    /// everybody had the time to run to the zone, even after somebody has moved it.
    /// </summary>
    static int DamageFactor(Survivor outside)
    {
        const int timeToRun = 30, growthTime = 3;
        return 1 + Math.Max(0, outside.SecondsOutside - timeToRun) / growthTime;
    }

    /// <summary>Does nothing, because the zone has its own timing.</summary>
    public override void TimeUp()
    {
    }

    /// <summary>
    /// Ends the buffs of a player without hit points and takes them out of their vehicle. With a resurrection, they
    /// come back after a moment.
    /// </summary>
    public override bool PreventsDeath(Fighter killer, Fighter dead, string weapon)
    {
        var survivor = survivors[dead];
        survivor.EndAllBuffs();
        Cars.RemoveDriver(dead);
        if (survivor.Resurrections == 0)
            return false;

        survivor.Resurrections--;
        // The message for players who are stuck also shows a death, but doesn't count it.
        Match.NotifyAll(KX_USER_STUCK_NOTICE, p =>
        {
            p.Write(killer.Id);
            p.Write(dead.Id);
            p.Write(weapon);
        });
        Match.Loop.After(ResurrectionDelay, () => Resurrect(dead));
        return true;
    }

    /// <summary>
    /// Revives a player on the spot, or elsewhere if nobody can survive there. uint8 1 (number of players); uint16 id,
    /// int32 loadout, vector position, int32 hit points.
    /// </summary>
    void Resurrect(Fighter dead)
    {
        var isOut = survivors[dead].FinalRank is not null;
        if (!Match.IsRunning || isOut)
            return;

        var floor = dead.Position is { } fallen ? Match.Arena?.FloorBelow(fallen) : null;
        var position = floor ?? Zone.FinalCentre;
        var survivor = survivors[dead];
        dead.StartLife();
        dead.Life.WeaponSlot = MatchSlot.Melee;
        dead.Position = position;
        survivor.NearlyHitBy.Clear();
        survivor.SecondsOutside = 0;
        Match.NotifyAll(KX_USER_STUCK_RECOVER_NOTICE, p =>
        {
            p.Write((byte)1); // number of players
            p.Write(dead.Id);
            // A loadout would replace the weapons that the player has found.
            p.Write((int)Inventory.TypeValue.None);
            p.Write(position);
            p.Write(dead.HitPoints);
        });
        // The clients show the knife. A player can choose another weapon, and a bot takes its gun.
        var gunSlot = Array.FindIndex(survivor.Guns, gun => gun.Kind is not null);
        if (dead.Player.IsBot && gunSlot >= 0)
            Match.ChangeWeapon(dead, gunSlot);
    }

    /// <summary>
    /// Rewards the killer and sets the final rank of the dead player. The result is created at once, because the
    /// client requests its reward at once.
    /// </summary>
    public override void Killed(Fighter killer, Fighter dead)
    {
        if (killer != dead && killer.IsAlive && SurvivorOf(killer) is { } winner)
            Loot.Reward(winner, SurvivorItemType.Potion);

        AssignFinalRank(dead);
        dead.Result = new MatchResult(dead);
    }

    public override void PlayerLeft(Fighter gone)
    {
        Cars.RemoveDriver(gone);
        AssignFinalRank(gone);
    }

    void AssignFinalRank(Fighter fighter)
    {
        if (SurvivorOf(fighter) is not { FinalRank: null } survivor)
            return;

        // This player is still among the remaining ones.
        survivor.FinalRank = Remaining.Count();
        Match.RelayRepeatedly(NG_GAME_PROTOCOL_USER_COUNT_NOTICE, WriteCounts);
    }

    protected override void CheckGoal()
    {
        if (Remaining.Count() <= 1)
            Match.Finish();
    }

    public override int RankOf(Fighter fighter) => SurvivorOf(fighter)?.FinalRank ?? 1;

    public override eResultType OutcomeOf(Fighter fighter) =>
        RankOf(fighter) == 1 ? eResultType.Win : eResultType.Lose;

    public override MatchReward RewardOf(Fighter fighter) => SurvivalReward.Of(RankOf(fighter));

    /// <summary>
    /// A place earns few SP compared with a team match, and players have only one life for kills. So the place also
    /// earns keys.
    /// </summary>
    public override int KeysOf(Fighter fighter)
    {
        var forPlace = RankOf(fighter) switch { 1 => 4, <= 12 => 2, _ => 0 };
        return base.KeysOf(fighter) + forPlace;
    }

    public override void Walked(Fighter fighter) => Cars.RemoveWalkingDriver(fighter);

    public override void Handle(Fighter sender, Packet packet)
    {
        if (!Match.IsRunning || SurvivorOf(sender) is not { } survivor)
            return;

        switch ((IngameProtocol)packet.CommandID)
        {
            case NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ when ReadNumber(sender, packet) is { } index:
                Loot.Open(survivor, index);
                break;
            case NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ when ReadNumber(sender, packet) is { } index:
                packet.Read(out int code);
                packet.Read(out byte grade);
                Match.HandleOnce(sender, packet, () => Loot.Take(survivor, index, code, grade));
                break;
            case NG_GAME_PROTOCOL_USE_ITEM_REQ
                when ReadNumber(sender, packet) == SurvivorCodes.CodeOf(SurvivorItemType.Potion):
                Match.HandleOnce(sender, packet, () => Drink(survivor));
                break;
            case NG_GAME_PROTOCOL_USE_SKILL_REQ when ReadNumber(sender, packet) is { } slot:
                Match.HandleOnce(sender, packet, () => Use(survivor, slot));
                break;
            default:
                Cars.Handle(sender, packet);
                break;
        }
    }

    /// <summary>uint16 sender, int32 number.</summary>
    static int? ReadNumber(Fighter sender, Packet packet)
    {
        if (!Match.TryReadSender(sender, packet, minLength: sizeof(int)))
            return null;

        packet.Read(out int number);
        return number;
    }
}
