using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What a fighter has in a survival match. His client keeps the same slots, and names only their numbers.</summary>
public sealed class Survivor(Fighter body, int slots)
{
    /// <summary>Of potions, and of resurrections.</summary>
    const int Most = 99;

    /// <summary>Metres within which a survivor counts as staying in one place.</summary>
    const float StayRadius = 10;

    readonly Dictionary<SurvivorItemType, double> buffs = [];
    Vector3 stayPlace;
    double staysSince = body.Match.Loop.Time;

    public Fighter Body => body;

    public SurvivorItemType[] Slots { get; } = new SurvivorItemType[slots];

    public int Potions { get; set; }

    public int Resurrections { get; set; }

    /// <summary>Main and second weapon.</summary>
    public (WeaponKind? Kind, byte Grade)[] Guns { get; } = new (WeaponKind?, byte)[2];

    public bool IsArmed => Guns is not [(null, _), (null, _)];

    /// <summary>His rank, from the moment in which he is out. Who lies dead and has a resurrection is not.</summary>
    public int? Place { get; set; }

    /// <summary>Seconds for which the survivor has stayed in one place.</summary>
    public double StayTime => body.Match.Loop.Time - staysSince;

    /// <summary>To be called regularly, for <see cref="StayTime"/>.</summary>
    public void NoteMove()
    {
        if (body.Position is not { } place || Vector3.Distance(place, stayPlace) < StayRadius)
            return;

        stayPlace = place;
        staysSince = body.Match.Loop.Time;
    }

    public bool Has(SurvivorItemType buff) => buffs.GetValueOrDefault(buff) > body.Match.Loop.Time;

    public void Begin(SurvivorItemType buff, float seconds) => buffs[buff] = body.Match.Loop.Time + seconds;

    public void End(SurvivorItemType buff) => buffs.Remove(buff);

    public void EndBuffs() => buffs.Clear();

    /// <summary>An item for which no slot is free is lost.</summary>
    public void Pocket(SurvivorItemType item)
    {
        if (item == SurvivorItemType.Potion)
            Potions = Math.Min(Potions + 1, Most);
        else if (item == SurvivorItemType.Resurrection)
            Resurrections = Math.Min(Resurrections + 1, Most);
        else if (Array.IndexOf(Slots, SurvivorItemType.Non) is >= 0 and var free)
            Slots[free] = item;
    }

    /// <summary>
    /// Gives him a gun in the grade that he claims, as far as that can be: one more than the same gun in his hands, or that
    /// of his own at home.
    /// </summary>
    public byte Arm(WeaponKind gun, int slot, byte claim)
    {
        var account = body.Player.Account;
        var own = account.Loadouts.Select(l => account.FindItem(l.Slots[LoadoutRules.Primary])).Where(i => i?.Code == gun.Code).Max(i => i?.Grade) ?? 0;
        Guns[slot] = (gun, (byte)Math.Min(claim, Guns[slot].Kind == gun ? Guns[slot].Grade + 1 : own));
        return Guns[slot].Grade;
    }
}
