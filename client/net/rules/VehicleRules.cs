namespace Ironveil.Client;

/// <summary>What both sides know of the vehicles of a survival match.</summary>
public static class VehicleRules
{
    /// <summary>Ids from here on are those of vehicles, wherever a message names a target.</summary>
    public const ushort FirstId = 60000;

    /// <summary>The layer of their parts, which each shot names with what it hit.</summary>
    public const int Layer = 16;

    /// <summary>Its collider that shots hit.</summary>
    public const string Hull = "Collider_CarBase";

    /// <summary>The first player of the match moves the empty vehicles, but nobody who has this in the name.</summary>
    public const string NeverMovesThem = "dummy";
}
