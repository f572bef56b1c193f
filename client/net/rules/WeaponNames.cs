namespace Ironveil.Client;

/// <summary>The names of weapons in messages.</summary>
public static class WeaponNames
{
    /// <summary>The ending of the first-person model's name.</summary>
    public const string FirstPersonMark = "_1";

    /// <summary>The name of the weapon, whichever of its models is given.</summary>
    public static string BaseName(string name) => name.Replace(FirstPersonMark, "");
}
