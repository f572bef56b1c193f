using System.Collections;

namespace Ironveil.Client;

/// <summary>A request to the match server that is sent again while no answer comes: datagrams may be lost.</summary>
public sealed class RepeatedRequest
{
    /// <summary>Seconds that each attempt waits for its answer.</summary>
    const float Patience = 0.5f;

    Routine? waiting;

    public bool IsWaiting => waiting is { IsRunning: true };

    /// <param name="owner">The request ends when this is hidden.</param>
    /// <param name="giveUp">Undoes what the client has already assumed, when no attempt was answered.</param>
    public void Send(Component owner, int attempts, Action send, Action giveUp)
    {
        End();
        waiting = owner.StartRoutine(Repeat());
        // In practice the answer comes at once.
        send();

        IEnumerator Repeat()
        {
            yield return Wait.Seconds(Patience);
            for (var i = 1; i < attempts; i++)
            {
                send();
                yield return Wait.Seconds(Patience);
            }

            giveUp();
        }
    }

    /// <summary>The answer has come, or nobody needs it any more.</summary>
    public void End() => waiting?.Stop();
}
