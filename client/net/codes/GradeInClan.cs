namespace Ironveil.Client;

public enum GradeInClan
{
    GRADE_NOCLAN = -1,

    /// <summary>Waits to be let in.</summary>
    GRADE_AWAITER = 0,
    GRADE_REGULAR = 1,

    /// <summary>May invite others.</summary>
    GRADE_STEP = 2,

    /// <summary>The clan's master.</summary>
    GRADE_ADMIN = 3,

    /// <summary>Sent to remove a member.</summary>
    GRADE_MAX = 4,
}
