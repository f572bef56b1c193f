namespace Ironveil.Client;

/// <summary>The answers of the match server.</summary>
public static class MatchAnswer
{
    /// <summary>The number of an answer is the number of its request plus this, for the requests 701 to 719.</summary>
    public const int Offset = 100;
}
