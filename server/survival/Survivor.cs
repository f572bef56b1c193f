using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A player's items in a survival match. The client has the same slots and only sends their numbers.</summary>
public sealed class Survivor(Fighter fighter, int slots)
{
    /// <summary>Metres within which a survivor counts as staying in one place.</summary>
    const float StayRadius = 10;

    readonly Dictionary<SurvivorItemType, double> buffs = [];
    Vector3 stayPosition;
    double staySince = fighter.Match.Loop.Time;

    public Fighter Fighter => fighter;

    public SurvivorItemType[] Slots { get; } = new SurvivorItemType[slots];

    /// <summary>The last prize that the player has taken.</summary>
    public Loot.Prize? LastPrize { get; set; }

    /// <summary>The last item that the player has used, its slot, and when.</summary>
    public (int Slot, SurvivorItemType Item, double Time) LastUse { get; set; } = (-1, default, default);

    public int Potions { get; set; }

    public int Resurrections { get; set; }

    /// <summary>The main and the secondary weapon.</summary>
    public (WeaponKind? Kind, byte Grade)[] Guns { get; } = new (WeaponKind?, byte)[2];

    public bool IsArmed => Guns is not [(null, _), (null, _)];

    /// <summary>The players whose shots have only just missed this one in this life.</summary>
    public HashSet<Fighter> NearlyHitBy { get; } = [];

    /// <summary>
    /// Seconds for which the zone has hurt the player in this life. They count down again inside, so a short step into
    /// the zone doesn't help much.
    /// </summary>
    public int SecondsOutside { get; set; }

    /// <summary>The final rank, once the player is out. A dead player with a resurrection is not out.</summary>
    public int? FinalRank { get; set; }

    /// <summary>Seconds for which the survivor has stayed in one place.</summary>
    public double StayTime => fighter.Match.Loop.Time - staySince;

    /// <summary>Call this regularly to update <see cref="StayTime"/>. It starts once the player has loaded.</summary>
    public void UpdateStay()
    {
        var position = fighter.Position ?? stayPosition;
        if (fighter.IsReady && Vector3.Distance(position, stayPosition) < StayRadius)
            return;

        stayPosition = position;
        staySince = fighter.Match.Loop.Time;
    }

    public bool Has(SurvivorItemType buff) => TimeLeft(buff) > 0;

    /// <summary>The remaining time of a buff in seconds; 0 if the player doesn't have it.</summary>
    public float TimeLeft(SurvivorItemType buff) =>
        (float)Math.Max(0, buffs.GetValueOrDefault(buff) - fighter.Match.Loop.Time);

    public void StartBuff(SurvivorItemType buff, float seconds) => buffs[buff] = fighter.Match.Loop.Time + seconds;

    public void EndBuff(SurvivorItemType buff) => buffs.Remove(buff);

    public void EndAllBuffs() => buffs.Clear();

    public bool HasRoomFor(SurvivorItemType item) =>
        !SurvivorCodes.NeedsSlot(item) || Slots.Contains(SurvivorItemType.Non);

    /// <summary>Adds an item. It is lost if no slot is free.</summary>
    public void AddItem(SurvivorItemType item)
    {
        var freeSlot = Array.IndexOf(Slots, SurvivorItemType.Non);
        if (item == SurvivorItemType.Potion)
            Potions = Math.Min(Potions + 1, ItemRules.MaxSurvivalItems);
        else if (item == SurvivorItemType.Resurrection)
            Resurrections = Math.Min(Resurrections + 1, ItemRules.MaxSurvivalItems);
        else if (freeSlot >= 0)
            Slots[freeSlot] = item;
    }

    /// <summary>
    /// Gives the player a gun and returns its grade: the one that the client claims, up to a limit. If the player
    /// already holds this gun, the limit is one grade more, unless that was the top grade. Otherwise it is the grade of
    /// the same gun among the primary weapons in the player's loadouts, or 0 if they don't own it.
    /// </summary>
    public byte GiveGun(WeaponKind gun, int slot, byte claimedGrade)
    {
        var account = fighter.Player.Account;
        var ownGuns = account.Loadouts.Select(loadout => account.FindItem(loadout.Slots[LoadoutRules.Primary]));
        var ownedGrade = ownGuns.Where(item => item?.Code == gun.Code).Max(item => item?.Grade) ?? 0;
        var maxGrade = Guns[slot].Kind == gun ? Math.Min(Guns[slot].Grade + 1, ItemRules.TopGrade) : ownedGrade;
        var grade = (byte)Math.Min(claimedGrade, maxGrade);
        Guns[slot] = (gun, grade);
        return grade;
    }
}
