namespace Ironveil.Client;

/// <summary>The numbers of a character: base values, bonuses or those of the current life.</summary>
[TemplateData]
public record StatusCharacter
{
    /// <summary>Adds nothing.</summary>
    public static StatusCharacter Nothing => new() { HP = 0, MoveSpeed = 0, MoveAccel = 0, JumpPower = 0 };

    public int HP = 100;

    /// <summary>Metres a second.</summary>
    public float MoveSpeed = 7;

    /// <summary>How fast the way follows the input.</summary>
    public float MoveAccel = 5;

    /// <summary>Metres a second at the start of a jump.</summary>
    public float JumpPower = 7;

    /// <summary>No hit counts.</summary>
    public bool Invincibility;
    public bool IsPointUp;
    public bool IsDoubleUp;
    public bool IsDeathPenaltyPrevention;

    /// <summary>Grenades of team mates do no harm.</summary>
    public bool IsTeamKillPrevention;

    /// <summary>May pick up weapons of the dead.</summary>
    public bool IsWeaponSupport;
    public bool IsWeaponChangeSpeedUp;

    /// <summary>Weapon sets C and D are open.</summary>
    public bool IsAddWeaponType;

    /// <summary>Armour in percent.</summary>
    public float ProtectHead;
    public float ProtectLeg;
    public float ProtectUpper;

    /// <summary>Percent.</summary>
    public float AddPoint;
    public float AddSP;
    public float ProtectLandDamage;

    /// <summary>Percent that the player's things add to the points of a match.</summary>
    public float PointBonus => MatchReward.PointPercent(IsPointUp, IsDoubleUp) + AddPoint;

    /// <summary>The same for SP, without what enchanted weapons add.</summary>
    public float SpBonus => MatchReward.SpPercent(IsDoubleUp);
}
