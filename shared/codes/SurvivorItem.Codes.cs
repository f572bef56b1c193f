namespace Ironveil.Client;

// The kinds of items that can be found in survival.
public partial class SurvivorItem
{
    public enum SurvivorItemType
    {
        Non = 0,
        MainWeapone = 1,
        SubWeapone = 2,
        Bullet = 3,
        Resurrection = 4,
        AttackUp = 5,
        Shield = 6,
        Potion = 7,
        SpeedUp = 8,
        Bomb = 9,
        Stealth = 10,
        Scarecrow = 11,
        Reflex = 12,
        Immune = 13,
        Stun = 14,
        Rader = 15,
        EndlessGrenades = 16,
        EndlessAmmo = 17,
        Changesafezone = 18,
        Teleport = 19,
        Nuclear = 20,
        NormalBox = 21,
        WoodBox = 22,
        GoldBox = 23,

        /// <summary>Not an item: the state of a player who was hit by <see cref="Stun"/>.</summary>
        Stuning = 24,
    }
}
