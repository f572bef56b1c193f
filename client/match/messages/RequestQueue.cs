namespace Ironveil.Client;

/// <summary>
/// Requests that are sent one after another, because the server must handle them in the order in which they were made.
/// </summary>
public sealed class RequestQueue
{
    readonly List<RepeatedRequest> requests = [];

    /// <summary>Adds a request at the end.</summary>
    public void Add(RepeatedRequest request)
    {
        requests.RemoveAll(r => r == request || !r.IsWaiting);
        requests.Add(request);
    }

    /// <summary>Whether all requests before this one are over.</summary>
    public bool IsNext(RepeatedRequest request) => requests.TakeWhile(r => r != request).All(r => !r.IsWaiting);
}
