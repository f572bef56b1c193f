using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Tools;

// In a survival match there is more to do than to fight: a gun has to be found, and the zone closes.
sealed partial class Newcomer
{
    /// <summary>Share of the zone's radius in which the newcomer feels safe.</summary>
    const float SafeShare = 0.8f;

    /// <summary>Seconds between two presses of the same key.</summary>
    const double KeyPause = 0.4;

    /// <summary>Where the newcomer hides until the zone comes too close.</summary>
    Vector3? hidingPlace;

    static bool IsArmed(Character player) => player.Inven?.Weapons[0].OrNull() is not null;

    /// <summary>Opens the weapon box at the player's feet and takes the first gun. False when there is nothing to take.</summary>
    bool TakeGun(Character player)
    {
        if (IsArmed(player) || InGameUI.instance is not { } display || MIniSurvivorScoreUI.Current is not { } survival)
            return false;

        var isAtBox = display is { isSurvivorItem_ready: true, Survivoe_Item_type: SurvivorItem.SurvivorItemType.MainWeapone };
        KeyEvent? key = survival.IsBoxOpen ? KeyEvent.Survivor_Gun_Select_1 : isAtBox ? KeyEvent.GetItem : null;
        if (key is null)
            return false;

        Hold(Clock.Now % KeyPause < KeyPause / 2 ? key : null);
        return true;
    }

    /// <summary>The safe zone first, then a gun, then a hiding place for those who hide. Null for a player who looks for a fight.</summary>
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

    /// <summary>The nearby place from which the fewest directions are open.</summary>
    Vector3 FindHidingPlace(Vector3 feet)
    {
        const int choice = 20, directions = 12;
        const float radius = 30, openFrom = 12;
        return Enumerable.Range(0, choice).Select(_ => arena.Ground!.Near(feet, radius, chance)).MinBy(CountOpenDirections);

        int CountOpenDirections(Vector3 place) => Enumerable.Range(0, directions).Count(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / directions);
            var eye = place + Vector3.UnitY;
            return arena.Solids!.IsClear(eye, eye + new Vector3(sin, 0, cos) * openFrom);
        });
    }
}
