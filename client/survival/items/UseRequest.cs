namespace Ironveil.Client;

/// <summary>
/// The request to use an item. The server answers the player, and then tells everybody. The second message has the
/// effect. Each of them may get lost.
/// </summary>
public sealed class UseRequest
{
    readonly RepeatedRequest request = new();

    /// <summary>Waits for the message to everybody.</summary>
    readonly RepeatedRequest effect = new();

    /// <summary>Whether the server hasn't answered yet.</summary>
    public bool IsWaiting => request.IsWaiting;

    /// <param name="giveUp">Called if there is no answer, so that the player can try again.</param>
    public void Send(Component owner, Action send, Action? giveUp = null)
    {
        const int attempts = 3;
        request.Send(owner, attempts, send, giveUp);
    }

    /// <summary>Called for the answer to the player.</summary>
    /// <param name="takeEffect">Called if the message to everybody doesn't follow.</param>
    public void Answer(Component owner, Action takeEffect)
    {
        if (!IsWaiting)
            return;

        request.End();
        effect.Send(owner, attempts: 1, send: static () => { }, takeEffect);
    }

    /// <summary>Called for the message to everybody.</summary>
    public void End()
    {
        request.End();
        effect.End();
    }
}
