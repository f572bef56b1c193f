namespace Ironveil.Client;

/// <summary>
/// The request to use an item. The server answers the player, and then tells everybody. The second message has the
/// effect. Each of them may get lost.
/// </summary>
/// <param name="queue">The requests that change the player's items.</param>
public sealed class UseRequest(RequestQueue? queue = null)
{
    readonly RepeatedRequest request = new() { CountsEachTime = true, Queue = queue };

    /// <summary>Waits for the message to everybody.</summary>
    readonly RepeatedRequest effect = new();

    /// <summary>What to do if that message doesn't arrive.</summary>
    Action? takeLastEffect;

    /// <summary>
    /// Whether the server seems to have refused. The message to everybody may still follow, because the meaning of the
    /// answer differs between servers.
    /// </summary>
    bool seemsRefused;

    /// <summary>Whether the server hasn't answered yet.</summary>
    public bool IsWaiting => request.IsWaiting;

    /// <summary>The same, but false while the request still waits for others.</summary>
    public bool IsSent => request.IsSent;

    /// <param name="send">Sends the request.</param>
    /// <param name="giveUp">Called if there is no answer, so that the player can try again.</param>
    public void Send(Component owner, Action send, Action? giveUp = null)
    {
        const int attempts = 3;
        // The last item was used, even if the message to everybody is late or lost.
        if (effect.IsWaiting)
            takeLastEffect!();

        effect.End();
        seemsRefused = false;
        request.Send(owner, attempts, send, giveUp);
    }

    /// <summary>Called for the answer to the player. Returns whether it counts.</summary>
    /// <param name="takeEffect">
    /// Called if the message to everybody doesn't follow; null if the server seems to have refused.
    /// </param>
    public bool Answer(Component owner, Action? takeEffect)
    {
        var wasRequested = IsWaiting;
        if (!request.Answer())
            return false;

        seemsRefused = wasRequested && takeEffect is null;
        takeLastEffect = takeEffect;
        if (wasRequested && takeEffect is not null)
            effect.Send(owner, attempts: 1, send: static () => { }, takeEffect);

        return true;
    }

    /// <summary>Called for the message to everybody. Returns whether it counts.</summary>
    public bool End()
    {
        var counts = request.Answer() || effect.IsWaiting || seemsRefused;
        effect.End();
        seemsRefused = false;
        return counts;
    }

    /// <summary>Called when the item is gone.</summary>
    public void Cancel() => request.End();
}
