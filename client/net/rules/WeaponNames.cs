namespace Ironveil.Client;

/// <summary>The names by which messages call weapons.</summary>
public static class WeaponNames
{
    /// <summary>Ends the name of the model that the player has before the eye.</summary>
    public const string FirstPersonMark = "_1";

    /// <summary>The weapon's own name, whichever of its models was named.</summary>
    public static string Plain(string name) => name.Replace(FirstPersonMark, "");
}
