namespace Ironveil.Client;

/// <summary>
/// Everything the client knows about the player. Of the stats, only <see cref="stCharacterStats.usn"/> is in use.
/// </summary>
public class CharacterStat
{
    public stArmorStats armorStats = new();
    public stCharacterStats characterStats = new();
    public stCombatStats combatStats = new();
    public stAbilityStats abilityStats = new();
    public LobbyUserData lobbyuserData = new();
    public GameRoomData gameRoomData = new();
    public ClanData clanData = new();
}

/// <summary>The effects of the player's outfit.</summary>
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
    public int id;
    public string name = "";

    /// <summary>The player's serial in the format of the match server.</summary>
    public long usn;
    public int health;
    public float armor;
    public float speed;
    public float sitDownSpeed;
    public float diagonalSpeed;
    public float jumpAmount;
    public float penetrationResistance;
    public float hitBodyRate;
    public float hitHeadRate;
    public float hitArmsRate;
    public float hitLegsRate;
    public float bodyDefenceRate;
    public float armsDefenceRate;
    public float legsDefenceRate;
    public float finalReductionDamage;
    public int immobilityType;
    public float immobilityAmount;
    public float instantDeathResistance;
    public float hitResistance;
    public int footSound;
    public int gunSound;
    public float moneyRate;
    public float ExpRate;
    public float medlaprobability;
}

/// <summary>The character's values in a fight.</summary>
public class stCombatStats
{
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
public class stAbilityStats
{
    public int Offense;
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

[Unused]
public class stPartsStats
{
    public int ID;
    public string name = "";
    public float fireSoundRate;
    public float fireMuzzleRate;
    public float fireAngle;
    public float maxMagazineBullet;
    public int weight;
    public string explanation = "";
    public string spritePath = "";
}
