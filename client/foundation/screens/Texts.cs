namespace Ironveil.Client;

/// <summary>Text numbers that several screens use. A text that only one screen uses is a constant there.</summary>
public static class Texts
{
    /// <summary>The title of a message.</summary>
    public const int Notice = 18;

    /// <summary>The title of an error message.</summary>
    public const int Error = 1953;

    /// <summary>The question whether to leave the game.</summary>
    public const int QuitTitle = 2202, QuitQuestion = 2207;

    public const int Yes = 15, No = 13;

    /// <summary>The connection broke.</summary>
    public const int ConnectionLost = 2045;

    /// <summary>The server has disconnected the player.</summary>
    public const int Disconnected = 2023;

    /// <summary>Something didn't work, for no special reason.</summary>
    public const int TryAgain = 2047;

    /// <summary>
    /// A time limit is over, but the answer can still arrive. The second text refuses to repeat such a request.
    /// </summary>
    public const int NoAnswerYet = 4520, StillNoAnswer = 4521;

    /// <summary>The server refused to draw a prize. The usual reason is that a stack of items is full.</summary>
    public const int PrizeRefused = 6594;

    public const int CantReachServers = 2043;

    /// <summary>The title for reasons why a match can't start, and the first of them.</summary>
    public const int CannotPlay = 1765, NoMainWeapon = 1766;

    /// <summary>The titles of messages about purchases, and what they say.</summary>
    public const int Purchase = 2014, Package = 1147, Bought = 1180, ThanksForBuying = 1166, NotBought = 1167;
}
