namespace Ironveil.Client;

/// <summary>The gifts for a new player who has finished the tutorial.</summary>
public static class TutorialGifts
{
    /// <summary>Ids of the tables EmblemList and TitleList.</summary>
    public const int Emblem = 332, Title = 390;
}
