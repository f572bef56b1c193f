namespace Ironveil.Client;

/// <summary>The price of founding a clan, and the limits for its texts.</summary>
public static class ClanRules
{
    /// <summary>In SP.</summary>
    public const int FoundingPrice = 20000;

    /// <summary>For the notice to members and the advert for new ones.</summary>
    public const int MaxNoticeLength = 80;
}
