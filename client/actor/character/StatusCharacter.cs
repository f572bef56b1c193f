namespace Ironveil.Client;

/// <summary>The attributes of a character: base values, bonuses, or those of the current life.</summary>
[TemplateData]
public record StatusCharacter
{
    /// <summary>Bonuses that change nothing.</summary>
    public static StatusCharacter Nothing => new() { HP = 0, MoveSpeed = 0, MoveAccel = 0, JumpPower = 0 };

    public int HP = 100;

    /// <summary>In metres per second.</summary>
    public float MoveSpeed = 7;

    /// <summary>How quickly the movement follows the input.</summary>
    public float MoveAccel = 5;

    /// <summary>Speed at the start of a jump in metres per second.</summary>
    public float JumpPower = 7;

    /// <summary>Whether hits have no effect.</summary>
    public bool Invincibility;

    /// <summary>Whether an item doubles the points.</summary>
    public bool IsPointUp;

    /// <summary>Whether an item doubles the SP and adds to the points.</summary>
    public bool IsDoubleUp;

    /// <summary>Whether deaths don't reduce the reward.</summary>
    public bool IsDeathPenaltyPrevention;

    /// <summary>Whether grenades of team mates have no effect.</summary>
    public bool IsTeamKillPrevention;

    /// <summary>Whether the player can pick up the weapons of dead players.</summary>
    public bool IsWeaponSupport;
    public bool IsWeaponChangeSpeedUp;

    /// <summary>Whether the loadouts C and D are available.</summary>
    public bool IsAddWeaponType;

    /// <summary>The armour of each body part in percent.</summary>
    public float ProtectHead;
    public float ProtectLeg;
    public float ProtectUpper;

    public Armour Armour => new(ProtectHead, ProtectUpper, ProtectLeg);

    /// <summary>The percentage that outfit, title, emblem and enchanted weapons add to the points.</summary>
    public float AddPoint;

    /// <summary>The percentage that enchanted weapons add to the SP.</summary>
    public float AddSP;

    [Unused] public float ProtectLandDamage;

    /// <summary>The percentage that the player's items add to the points of a match.</summary>
    public float PointBonus => MatchReward.PointPercent(IsPointUp, IsDoubleUp) + AddPoint;

    /// <summary>The percentage that the player's items add to the SP, without enchanted weapons.</summary>
    public float SpBonus => MatchReward.SpPercent(IsDoubleUp);
}
