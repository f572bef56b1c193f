/*
 * Groups what the client keeps about the player, along with plain records for weapon values. A new
 * CharacterStat creates its parts at once, so they can be read before a server has answered; until
 * something fills them, the numbers in the stat classes are 0 and their texts are empty. The stat
 * classes only store values: nothing here copies or calculates a value from one to another, so a
 * change in one leaves the others as they were. WeaponStat stands apart, because CharacterStat
 * holds no reference to it.
 */
namespace Ironveil.Client;

/// <summary>Everything the client knows about the player.</summary>
public class CharacterStat
{
    [Unused] public stArmorStats armorStats = new();
    /// <summary>
    /// A class despite its prefix, so assigning it to a variable shares the object instead of
    /// copying the values.
    /// </summary>
    public stCharacterStats characterStats = new();
    [Unused] public stCombatStats combatStats = new();
    [Unused] public stAbilityStats abilityStats = new();
    /// <summary>
    /// LobbyUserData.Init resets this record when a login starts, but doesn't touch the other
    /// parts, so characterStats.usn keeps its value through that call.
    /// </summary>
    public LobbyUserData lobbyuserData = new();
    public GameRoomData gameRoomData = new();
    public ClanData clanData = new();
}

/// <summary>The effects of the player's outfit.</summary>
[Unused]
public class stArmorStats
{
    public float moveSpeed;
    public int Defense;
    public int HP;
    public float WeaponReload;
    public float WeaponChange;
}

/// <summary>The player's identity in a match, and the values of their character.</summary>
public class stCharacterStats
{
    [Unused] public int id;
    [Unused] public string name = "";

    /// <summary>The player's serial in the format of the match server.</summary>
    public long usn;
    [Unused] public int health;
    [Unused] public float armor;
    [Unused] public float speed;
    [Unused] public float sitDownSpeed;
    [Unused] public float diagonalSpeed;
    [Unused] public float jumpAmount;
    [Unused] public float penetrationResistance;
    [Unused] public float hitBodyRate;
    [Unused] public float hitHeadRate;
    [Unused] public float hitArmsRate;
    [Unused] public float hitLegsRate;
    [Unused] public float bodyDefenceRate;
    [Unused] public float armsDefenceRate;
    [Unused] public float legsDefenceRate;
    [Unused] public float finalReductionDamage;
    [Unused] public int immobilityType;
    [Unused] public float immobilityAmount;
    [Unused] public float instantDeathResistance;
    [Unused] public float hitResistance;
    [Unused] public int footSound;
    [Unused] public int gunSound;
    [Unused] public float moneyRate;
    [Unused] public float ExpRate;
    [Unused] public float medlaprobability;
}

/// <summary>The character's values in a fight.</summary>
[Unused]
public class stCombatStats
{
    /// <summary>
    /// Separate from moveSpeed in stArmorStats and from the whole number MoveSpeed in
    /// stAbilityStats.
    /// </summary>
    public float MoveSpeed;
    public float HP;
    public float SecondHPRecovery;
    public float HealIncrease;
    public float HealMoveSpeed;
    public float ShieldHP;
    public float ShieldSize;
    public float Defense;
    public float ObjectHP;
    public float JumpPower;
    public float Penetration;
    public float OffensePower;
    public float FireSpeed;
    public float FireAngle;
}

/// <summary>The character's abilities as whole numbers.</summary>
[Unused]
public class stAbilityStats
{
    public int Offense;
    /// <summary>
    /// A whole number, while stCombatStats has a float of the same name; a cast from that drops the
    /// fraction, so 1.75 becomes 1.
    /// </summary>
    public int FireSpeed;
    public int Rebound;
    public int BaseBullet;
    public int MaxBullet;
    public int Penetration;
    public int RotationSpeed;
    public int LoadingSpeed;
    public int Angle;
    public int MoveSpeed;
    public int DiagonalSpeed;
    public int SitSpeed;
    public int MaxHP;
    public int JumpPower;
    public int FinalReductionDamage;
    public int AttackRange;
}

/// <summary>The values of a weapon and of its parts.</summary>
[Unused]
public class WeaponStat
{
    public stWeaponStats weaponStats = new();
    /// <summary>
    /// One record, not a list, so it has room for the values of a single part at a time.
    /// </summary>
    public stPartsStats partsStats = new();
}

[Unused]
public class stWeaponStats
{
    public int ID;
    public string name = "";
    public int damage;
    public float fireAngle;
    public float moveAngleRate;
    public float jumpAngleRate;
    public float sitDownAngleRate;
    public float fireRebound;
    public float disFireRebound;
    public int weight;
    public float changeSpeed;
    public float reloadSpeed;
    public int fireVelocity;
    public int maxMagazineAmount;
    public int maxBulletAmount;
    public int penetration;
    public int explosionRange;
    public string explanation = "";
    public bool scope;
    public bool muzzle;
    public bool handle;
    public bool magazine;
    public int lifeTime;
    public int sellType;
    public int sellPrice;
    public string spriteImagePath = "";
}

/// <summary>
/// Shares names such as ID, weight and fireAngle with stWeaponStats, but has no common base class,
/// so code must handle the two separately.
/// </summary>
[Unused]
public class stPartsStats
{
    public int ID;
    public string name = "";
    public float fireSoundRate;
    public float fireMuzzleRate;
    public float fireAngle;
    /// <summary>
    /// A float, unlike the int maxMagazineAmount of the weapon, so a result that combines them must
    /// be converted before it is stored there.
    /// </summary>
    public float maxMagazineBullet;
    public int weight;
    public string explanation = "";
    public string spritePath = "";
}
