namespace Ironveil.Client;

// The animations sent by the match server.
public partial class PlayerAnimator
{
    public enum AnimationType
    {
        None = 0,
        Idle = 1,
        Reload = 2,
        Fire = 3,
        Equip = 4,
        Unequip = 5,

        /// <summary>The shot of the left gun of a pair, or the throw of a grenade.</summary>
        Fire2 = 6,

        /// <summary>A small movement of the hands after they have been still for a while.</summary>
        Idle2 = 7,

        /// <summary>Working the bolt of a rifle after a shot.</summary>
        Reload2 = 8,
        Move = 9,
    }

    /// <summary>How a weapon is held.</summary>
    public enum ThirdType
    {
        None = 0,
        Rifle = 1,
        Pistol = 2,
        Knife = 3,
        Grenade = 4,
        Sniper = 5,
        BaseballBat = 6,
        DualSmg = 7,
        Famas = 8,
        GripRifle = 9,
        Boltaction = 10,
        Revolver = 11,
        Flintlock = 12,
        P90 = 13,
        Hatchet = 14,
        Katana = 15,
        Ots48k = 16,
        Uzi = 17,
        DualPistol = 18,
    }
}
