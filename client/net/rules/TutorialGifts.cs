namespace Ironveil.Client;

/// <summary>What the tutorial gives to a new player.</summary>
public static class TutorialGifts
{
    /// <summary>In the tables EmblemList and TitleList.</summary>
    public const int Emblem = 332, Title = 390;
}
