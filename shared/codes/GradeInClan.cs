namespace Ironveil.Client;

/// <summary>The position of a player in a clan.</summary>
public enum GradeInClan
{
    GRADE_NOCLAN = -1,

    /// <summary>Has applied, but is not a member yet.</summary>
    GRADE_AWAITER = 0,
    GRADE_REGULAR = 1,

    /// <summary>May invite players.</summary>
    GRADE_STEP = 2,

    /// <summary>The master of the clan.</summary>
    GRADE_ADMIN = 3,

    /// <summary>Sent to remove a member.</summary>
    GRADE_MAX = 4,
}
