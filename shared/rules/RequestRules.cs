namespace Ironveil.Client;

/// <summary>
/// How requests to the match server are repeated. Datagrams may be lost, and their messages have no numbers.
/// </summary>
public static class RequestRules
{
    /// <summary>
    /// How long a client waits for an answer before it repeats a request, in seconds, besides the round trip.
    /// </summary>
    public const float AnswerTimeout = 0.5f;

    /// <summary>
    /// For this many seconds after the server has handled a request, the same one counts as a repetition. A client
    /// therefore waits as long before it asks for the same thing anew.
    /// </summary>
    public const float RepetitionTime = 1;
}
