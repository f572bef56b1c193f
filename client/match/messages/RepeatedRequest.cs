using System.Collections;

namespace Ironveil.Client;

/// <summary>Repeats a request to the match server until it is answered, because datagrams may be lost.</summary>
public sealed class RepeatedRequest
{
    /// <summary>The timeout for each attempt in seconds, besides the round trip.</summary>
    const float Timeout = 0.5f;

    /// <summary>The round trip is not trusted beyond this many seconds.</summary>
    const float MaxRoundTrip = 1;

    Routine? waiting;

    /// <summary>
    /// How long to wait for an answer, in seconds. It must not be repeated while the first one is still on its way.
    /// </summary>
    static float AnswerTime => Timeout + MathF.Min(2 * InGameSend.GetLatency() / 1000f, MaxRoundTrip);

    public bool IsWaiting => waiting is { IsRunning: true };

    /// <param name="owner">The request ends when this component is hidden.</param>
    /// <param name="giveUp">Called if no attempt was answered, to undo what the client has already displayed.</param>
    public void Send(Component owner, int attempts, Action send, Action? giveUp = null)
    {
        End();
        waiting = owner.StartRoutine(Repeat());
        // In practice mode, the answer arrives during this call.
        send();

        IEnumerator Repeat()
        {
            yield return Wait.Seconds(AnswerTime);
            for (var i = 1; i < attempts; i++)
            {
                send();
                yield return Wait.Seconds(AnswerTime);
            }

            giveUp?.Invoke();
        }
    }

    /// <summary>Called when the answer has arrived or is no longer needed.</summary>
    public void End() => waiting?.Stop();
}
