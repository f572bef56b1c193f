namespace Ironveil.Client;

/// <summary>The names of weapons in messages and tables.</summary>
public static class WeaponNames
{
    /// <summary>The ending of the first-person model's name.</summary>
    public const string FirstPersonMark = "_1";

    /// <summary>The name of the weapon, whichever of its models is given.</summary>
    public static string BaseName(string name) => name.Replace(FirstPersonMark, "");

    /// <summary>
    /// Whether this is one of the rows A001 to A003 of the weapon table, which only stand for empty slots. Boxes must
    /// not contain them.
    /// </summary>
    public static bool IsPlaceholder(string? name) => name is "M4A1" or "BerettaM92F" or "M9";
}
