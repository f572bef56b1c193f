namespace Ironveil.Client;

/// <summary>What founding a clan takes, and how long its texts may be.</summary>
public static class ClanRules
{
    /// <summary>SP that a founder pays.</summary>
    public const int FoundingPrice = 20000;

    /// <summary>Of the notice to the members, and of the call for new ones.</summary>
    public const int LongestNotice = 80;
}
