namespace Ironveil.Client;

/// <summary>Values for the vehicles of a survival match that client and server share.</summary>
public static class VehicleRules
{
    /// <summary>Ids from this one on belong to vehicles, wherever a message contains a target.</summary>
    public const ushort FirstId = 60000;

    /// <summary>The layer of their parts, which is part of every message about a shot.</summary>
    public const int Layer = 16;

    /// <summary>The collider that shots hit.</summary>
    public const string Hull = "Collider_CarBase";

    /// <summary>
    /// The client of one player simulates the empty vehicles: the first player whose nickname doesn't contain this.
    /// </summary>
    public const string DummyName = "dummy";
}
