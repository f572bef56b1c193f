using System.Numerics;

namespace Ironveil.Tools;

// What a survival match needs besides fighting: finding a gun, and staying inside the zone.
sealed partial class SimulatedPlayer
{
    /// <summary>The player feels safe within this share of the zone's radius.</summary>
    const float SafeShare = 0.8f;

    /// <summary>The seconds between two presses of the same key.</summary>
    const double KeyInterval = 0.4;

    static readonly Vector3 EyeHeight = Vector3.UnitY * 1.6f;

    /// <summary>Where the player hides until the zone comes too close.</summary>
    Vector3? hidingPlace;

    double nextPotionTime;

    static bool IsArmed(Character player) =>
        player.Inven?.Weapons[MatchSlot.Primary].OrNull() is { } gun && gun.CurrentMagazine + gun.ExtraBullet > 0;

    /// <summary>Drinks a potion when wounded.</summary>
    bool Drink(Character player)
    {
        const float lowHealth = 50;
        const double interval = 1;
        var needsPotion = player.Status.Current.HP <= lowHealth;
        if (!needsPotion || Survivor_Status.instance.GetPotionCount() == 0 || Clock.Now < nextPotionTime)
            return false;

        nextPotionTime = Clock.Now + interval;
        HoldOnly(KeyEvent.Potion);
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
        if (!survival.IsBoxOpen && !isAtBox)
            return false;

        var key = survival.IsBoxOpen ? KeyEvent.Survivor_Gun_Select_1 : KeyEvent.GetItem;
        var isPressed = Clock.Now % KeyInterval < KeyInterval / 2;
        HoldOnly(isPressed ? key : null);
        return true;
    }

    /// <summary>
    /// Heads for the safe zone first, then for a gun, then for a hiding place if the player hides. Returns null for
    /// a player who looks for a fight.
    /// </summary>
    Vector3? ChooseSurvivalGoal(Character player)
    {
        var feet = player.Transform.Position;
        if (Ingame.Instance.OrNull()?.Magnetic.OrNull()?.Transform.Position is { } centre
            && Vector3.Distance(feet, centre) > Survivor_Status.instance.GetMagneticRadius() * SafeShare)
        {
            hidingPlace = null;
            return centre;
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
        const int count = 40;
        const float radius = 35;
        const float watcherRadius = 50;
        var watchers = Enumerable.Range(0, count)
            .Select(_ => arena.Ground!.RandomPointNear(feet, watcherRadius, random) + EyeHeight)
            .ToList();
        return Enumerable.Range(0, count)
            .Select(_ => arena.Ground!.RandomPointNear(feet, radius, random))
            .MinBy(place => watchers.Count(eye => arena.Solids!.IsClear(eye, place + Vector3.UnitY)));
    }
}
