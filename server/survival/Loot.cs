using System.Numerics;
using Ironveil.Client;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Server;

/// <summary>
/// The pick-ups of a survival match. The contents are drawn when a pick-up is placed, and are the same for everybody.
/// </summary>
public sealed class Loot(Match match, Arena arena)
{
    /// <summary>
    /// How close a player must be, in metres. Positions arrive a little late, and a driver or runner is farther along
    /// by then.
    /// </summary>
    const float MaxDistance = 5;

    const int PrizesPerBox = 3;

    /// <summary>
    /// Used in place of a spawn point. The clients know none with this number. The prizes that a player gets without a
    /// pick-up have the numbers below it, so that a client recognises the same one when it is said again.
    /// </summary>
    const int NoSpawnPoint = -1;

    /// <summary>
    /// The number of golden boxes near the place where the zone closes. They draw the players there, and so towards
    /// each other.
    /// </summary>
    const int GoldBoxesNearEnd = 3;

    /// <summary>Every match has at least these, whatever the probabilities.</summary>
    static readonly SurvivorItemType[] Guaranteed =
        [WoodBox, WoodBox, WoodBox, SubWeapone, Potion, Potion, Potion, Bomb];

    /// <summary>The possible grenades. Half of them are frag grenades.</summary>
    static readonly string[] Grenades =
        [GrenadeRules.Frag, GrenadeRules.Frag, GrenadeRules.Smoke, GrenadeRules.Flash];

    readonly List<TableRow> probabilities = Table.Read("Server/SurvivalItems");
    readonly Dictionary<int, PickUp> pickUps = [];

    /// <summary>The number of the last prize without a pick-up.</summary>
    int lastReward = NoSpawnPoint;

    /// <param name="Index">The index of its spawn point.</param>
    /// <param name="Codes">The prizes, one of which can be taken.</param>
    public sealed record PickUp(int Index, Vector3 Position, SurvivorItemType Kind, int[] Codes)
    {
        /// <summary>The players who were told the prizes.</summary>
        public HashSet<Survivor> OfferedTo { get; } = [];
    }

    /// <summary>What somebody has taken from a pick-up.</summary>
    /// <param name="Index">The spawn point of the pick-up.</param>
    public sealed record Prize(int Index, int Code, byte Grade);

    public IReadOnlyCollection<PickUp> PickUps => pickUps.Values;

    IEnumerable<WeaponKind> Weapons => match.Server.Server.Catalogue.Weapons;

    /// <summary>Fills all spawn points. The one nearest to each player gets a main weapon.</summary>
    /// <param name="starts">The players' spawn points.</param>
    /// <param name="centre">Where the zone closes.</param>
    public void PlaceAll(IEnumerable<Vector3> starts, Vector3 centre)
    {
        foreach (var start in starts)
        {
            var nearest = FreeSpawnPoints()
                .OrderBy(i => Vector3.DistanceSquared(start, arena.Items[i].Position))
                .FirstOrDefault(-1);
            if (nearest >= 0)
                Place(nearest, MainWeapone);
        }

        var pointsNearEnd = FreeSpawnPoints()
            .OrderBy(i => Vector3.DistanceSquared(centre, arena.Items[i].Position))
            .Take(GoldBoxesNearEnd);
        foreach (var index in pointsNearEnd)
            Place(index, GoldBox);

        var free = FreeSpawnPoints().ToArray();
        match.Random.Shuffle(free);
        foreach (var (placed, index) in free.Index())
            Place(index, placed < Guaranteed.Length ? Guaranteed[placed] : Draw("ON_MAP"));
    }

    /// <summary>Places new pick-ups at a few empty points inside the zone, and tells everybody.</summary>
    public void Refill(Zone zone)
    {
        const int maxCount = 8;
        var added = FreeSpawnPoints()
            .Where(i => zone.Contains(arena.Items[i].Position))
            .OrderBy(_ => match.Random.Next())
            .Take(maxCount)
            .Select(i => Place(i, Draw("ON_MAP")))
            .ToList();
        if (added.Count > 0)
            Announce(added);
    }

    /// <summary>Tells everybody about new pick-ups. The next announcement doesn't replace this one.</summary>
    public void Announce(List<PickUp> added)
    {
        Send(match.Fighters, added);
        match.SayAgain(added, () => Send(match.Fighters, added));
    }

    /// <summary>
    /// Shows a pick-up again to a player whose client has hidden it. Only this player needs that, and only the last
    /// request counts, because a client can make any number of them.
    /// </summary>
    void ShowAgain(Survivor finder, PickUp pickUp)
    {
        Send([finder.Fighter], [pickUp]);
        match.SayAgain((finder, pickUp.Index), () => Send([finder.Fighter], [pickUp]));
    }

    /// <summary>Tells players about new pick-ups, except those that are already gone.</summary>
    void Send(IEnumerable<Fighter> to, List<PickUp> added) => match.Server.Send(to, NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE,
        p => Write(p, added.FindAll(pickUp => pickUps.GetValueOrDefault(pickUp.Index) == pickUp)));

    /// <summary>Tells a player which guns somebody else has found, and which weapon is in the hand.</summary>
    public void SendGuns(Survivor owner, Fighter to)
    {
        foreach (var (gun, grade) in owner.Guns)
        {
            if (gun is not null)
                SendTaken([to], isTaken: true, owner, new Prize(NoSpawnPoint, gun.Number, grade));
        }

        match.SendWeapon(owner.Fighter, [to]);
    }

    /// <summary>
    /// Tells a player about all pick-ups. Those that are gone by then disappear when the player tries to take them.
    /// </summary>
    public void SendState(Fighter player)
    {
        const int maxPerDatagram = 100;
        foreach (var part in pickUps.Values.Chunk(maxPerDatagram))
            match.Server.Send([player], NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE, p => Write(p, part));
    }

    List<int> FreeSpawnPoints() => [.. Enumerable.Range(0, arena.Items.Count).Where(i => !pickUps.ContainsKey(i))];

    public PickUp Place(int index, SurvivorItemType kind)
    {
        var pickUp = new PickUp(index, arena.Items[index].Position, kind, DrawPrizes(kind));
        pickUps[index] = pickUp;
        return pickUp;
    }

    int[] DrawPrizes(SurvivorItemType kind) => kind switch
    {
        MainWeapone => DrawWeapons(slot: 0),
        SubWeapone => DrawWeapons(slot: 1),
        Bomb => [WeaponNumber(match.Random.GetItems(Grenades, 1)[0])],
        WoodBox => [.. DrawDifferent("IN_WOOD", PrizesPerBox).Select(SurvivorCodes.CodeOf)],
        GoldBox => [SurvivorCodes.CodeOf(Draw("IN_GOLD"))],
        _ => [SurvivorCodes.CodeOf(kind)],
    };

    int[] DrawWeapons(int slot) =>
        [.. Weapons.Where(w => SlotOf(w) == slot && !WeaponNames.IsPlaceholder(w.Name))
            .OrderBy(_ => match.Random.Next())
            .DistinctBy(w => w.Base)
            .Take(PrizesPerBox)
            .Select(w => (int)w.Number)];

    int WeaponNumber(string name) => Weapons.First(w => w.Name == name).Number;

    /// <summary>0 for a main weapon, 1 for a secondary one.</summary>
    static int? SlotOf(WeaponKind weapon) => weapon.Class switch
    {
        weaponType.AssaultRifle or weaponType.SniperRifle or weaponType.MachineGun => 0,
        weaponType.SecondaryWeapon => 1,
        _ => null,
    };

    /// <param name="column">The column of the table with the probabilities.</param>
    public SurvivorItemType Draw(string column) => DrawDifferent(column, 1).First();

    /// <summary>
    /// Draws different types by random waiting times: the more likely a type is, the shorter its time.
    /// </summary>
    IEnumerable<SurvivorItemType> DrawDifferent(string column, int count) =>
        probabilities.Where(r => r.Int(column) > 0)
            .OrderBy(r => -Math.Log(1 - match.Random.NextDouble()) / r.Int(column))
            .Take(count)
            .Select(r => r.Enum<SurvivorItemType>("KIND"));

    /// <summary>uint16 count, then for each: int32 spawn point, int32 type.</summary>
    public static void Write(Packet packet, IReadOnlyCollection<PickUp> pickUps)
    {
        packet.Write((ushort)pickUps.Count);
        foreach (var pickUp in pickUps)
            packet.WriteInts(pickUp.Index, (int)pickUp.Kind);
    }

    PickUp? FindInReach(Survivor finder, int index)
    {
        if (!pickUps.TryGetValue(index, out var pickUp))
            return null;

        var isInReach = finder.Fighter is { IsAlive: true, Position: { } position }
            && Vector3.Distance(position, pickUp.Position) <= MaxDistance;
        return isInReach ? pickUp : null;
    }

    /// <summary>Tells a player the contents.</summary>
    public void Open(Survivor finder, int index)
    {
        var pickUp = FindInReach(finder, index);
        pickUp?.OfferedTo.Add(finder);
        match.Server.Send([finder.Fighter], NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK, p =>
        {
            p.Write(pickUp is null ? 1 : 0); // result
            if (pickUp is null)
                return;

            p.Write(index);
            p.Write((ushort)pickUp.Codes.Length);
            p.WriteInts(pickUp.Codes);
        });
        // The player has missed that somebody has taken it. A refusal hides it. Clients ignore one to the player's own
        // id if the player has taken something there before.
        if (!pickUps.ContainsKey(index))
            SendTaken([finder.Fighter], isTaken: false, finder: null, new Prize(index, Code: 0, Grade: 0));
    }

    /// <summary>
    /// Gives a player one of the prizes that were offered. The answer hides the pick-up on each client that receives
    /// it, even if it is a refusal. So only this player gets a refusal, and the others still see the pick-up. Returns
    /// whether the player got the prize.
    /// </summary>
    /// <param name="grade">The grade that the client claims if the prize is a gun.</param>
    public bool Take(Survivor finder, int index, int code, byte grade)
    {
        var isTaken = FindInReach(finder, index) is { } pickUp && pickUp.OfferedTo.Contains(finder)
            && pickUp.Codes.Contains(code) && finder.HasRoomFor(SurvivorCodes.KindOf(code));
        if (isTaken)
        {
            pickUps.Remove(index);
            var prize = new Prize(index, code, Give(finder, code, grade));
            finder.LastPrize = prize;
            SendTaken(match.Fighters, isTaken, finder, prize);
            RepeatToOthers(finder, prize);
        }
        else if (finder.LastPrize is { } last && (last.Index, last.Code) == (index, code)
            && !pickUps.ContainsKey(index))
        {
            // The player has missed the answer.
            SendTaken([finder.Fighter], isTaken: true, finder, last);
        }
        else
        {
            SendTaken([finder.Fighter], isTaken, finder, new Prize(index, code, grade));
            // The player may only have been too far away or had no free slot, and could come back for it.
            if (pickUps.TryGetValue(index, out var left))
                ShowAgain(finder, left);
        }

        return isTaken;
    }

    /// <summary>The others have to know that the pick-up is gone, and which gun the player holds.</summary>
    void RepeatToOthers(Survivor finder, Prize prize) =>
        match.RepeatToOthers(finder.Fighter, Match.Look.Weapon, others =>
        {
            // There may be a new pick-up in the same place.
            var isPlaceInUse = pickUps.ContainsKey(prize.Index);
            var taken = isPlaceInUse ? prize with { Index = NoSpawnPoint } : prize;
            SendTaken(others, isTaken: true, finder, taken);
        });

    /// <summary>Gives an item that wasn't a pick-up.</summary>
    public void Reward(Survivor winner, SurvivorItemType item)
    {
        winner.AddItem(item);
        lastReward--;
        var prize = new Prize(lastReward, SurvivorCodes.CodeOf(item), Grade: 0);
        SendTaken(match.Fighters, isTaken: true, winner, prize);
        match.SayAgain(prize, () => SendTaken([winner.Fighter], isTaken: true, winner, prize));
    }

    void SendTaken(IEnumerable<Fighter> to, bool isTaken, Survivor? finder, Prize prize) =>
        match.Server.Send(to, NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK, p =>
        {
            p.Write(isTaken ? 0 : 1); // result
            p.Write(finder?.Fighter.Id ?? (ushort)0);
            p.WriteInts(prize.Index, prize.Code);
            p.Write(prize.Grade);
        });

    /// <summary>Returns the grade of the item. Grenades are counted by the clients.</summary>
    byte Give(Survivor finder, int code, byte grade)
    {
        var item = SurvivorCodes.KindOf(code);
        if (item != Non)
        {
            finder.AddItem(item);
            return 0;
        }

        var weapon = Weapons.First(w => w.Number == code);
        if (SlotOf(weapon) is not { } slot)
            return 0;

        // The clients draw it, unless it is only refilled.
        if (finder.Guns[slot].Kind != weapon)
            finder.Fighter.Life.WeaponSlot = slot;

        return finder.GiveGun(weapon, slot, grade);
    }
}
