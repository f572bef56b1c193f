using System.Collections;

namespace Ironveil.Client;

/// <summary>Repeats a request to the match server until it is answered, because datagrams may be lost.</summary>
public sealed class RepeatedRequest
{
    /// <summary>The timeout for each attempt in seconds.</summary>
    const float Timeout = 0.5f;

    Routine? waiting;

    public bool IsWaiting => waiting is { IsRunning: true };

    /// <param name="owner">The request ends when this component is hidden.</param>
    /// <param name="giveUp">Called if no attempt was answered, to undo what the client has already displayed.</param>
    public void Send(Component owner, int attempts, Action send, Action giveUp)
    {
        End();
        waiting = owner.StartRoutine(Repeat());
        // In practice mode, the answer arrives during this call.
        send();

        IEnumerator Repeat()
        {
            yield return Wait.Seconds(Timeout);
            for (var i = 1; i < attempts; i++)
            {
                send();
                yield return Wait.Seconds(Timeout);
            }

            giveUp();
        }
    }

    /// <summary>Called when the answer has arrived or is no longer needed.</summary>
    public void End() => waiting?.Stop();
}
