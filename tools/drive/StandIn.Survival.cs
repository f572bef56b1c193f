using System.Numerics;

namespace Ironveil.Tools;

// What a survival match needs besides fighting: finding a gun, and staying inside the zone.
sealed partial class StandIn
{
    /// <summary>The newcomer feels safe within this share of the zone's radius.</summary>
    const float SafeShare = 0.8f;

    /// <summary>The seconds between two presses of the same key.</summary>
    const double KeyPause = 0.4;

    static readonly Vector3 EyeHeight = Vector3.UnitY * 1.6f;

    /// <summary>Where the newcomer hides until the zone comes too close.</summary>
    Vector3? hidingPlace;

    double nextDrink;

    static bool IsArmed(Character player) =>
        player.Inven?.Weapons[MatchSlot.Primary].OrNull() is { } gun && gun.CurrentMagazine + gun.ExtraBullet > 0;

    /// <summary>Drinks a potion when wounded.</summary>
    bool Drink(Character player)
    {
        const float weak = 50;
        const double pause = 1;
        if (player.Status.Current.HP > weak || Survivor_Status.instance.GetPotionCount() == 0 || Clock.Now < nextDrink)
            return false;

        nextDrink = Clock.Now + pause;
        Hold(KeyEvent.Potion);
        return true;
    }

    /// <summary>
    /// Opens the weapon box at the player's feet and takes the first gun. Returns false if there is nothing to take.
    /// </summary>
    bool TakeGun(Character player)
    {
        if (IsArmed(player) || InGameUI.instance is not { } display || MIniSurvivorScoreUI.Current is not { } survival)
            return false;

        var isAtBox =
            display is { isSurvivorItem_ready: true, Survivoe_Item_type: SurvivorItem.SurvivorItemType.MainWeapone };
        KeyEvent? key = survival.IsBoxOpen ? KeyEvent.Survivor_Gun_Select_1 : isAtBox ? KeyEvent.GetItem : null;
        if (key is null)
            return false;

        Hold(Clock.Now % KeyPause < KeyPause / 2 ? key : null);
        return true;
    }

    /// <summary>
    /// Heads for the safe zone first, then for a gun, then for a hiding place if the newcomer hides. Returns null for
    /// a player who looks for a fight.
    /// </summary>
    Vector3? ChooseSurvivalGoal(Character player)
    {
        var feet = player.Transform.Position;
        if (Ingame.Instance.OrNull()?.Magnetic.OrNull()?.Transform.Position is { } middle
            && Vector3.Distance(feet, middle) > Survivor_Status.instance.GetMagneticRadius() * SafeShare)
        {
            hidingPlace = null;
            return middle;
        }

        if (!IsArmed(player) && NearestGun(feet) is { } gun)
            return gun;

        return hides ? hidingPlace ??= FindHidingPlace(feet) : null;
    }

    static Vector3? NearestGun(Vector3 feet) => Ingame.Instance!.SurvivorItems.Values
        .Where(item => item is { Owner.Active: true, Item_type: SurvivorItem.SurvivorItemType.MainWeapone })
        .MinBy(item => Vector3.Distance(item.Transform.Position, feet))?.Transform.Position;

    /// <summary>The place nearby that can be seen from the fewest other places.</summary>
    Vector3 FindHidingPlace(Vector3 feet)
    {
        const int choice = 40, watchers = 40;
        const float radius = 35, watchRadius = 50;
        var lookouts = Enumerable.Range(0, watchers)
            .Select(_ => arena.Ground!.RandomPointNear(feet, watchRadius, chance) + EyeHeight)
            .ToList();
        return Enumerable.Range(0, choice).Select(_ => arena.Ground!.RandomPointNear(feet, radius, chance))
            .MinBy(place => lookouts.Count(eye => arena.Solids!.IsClear(eye, place + Vector3.UnitY)));
    }
}
