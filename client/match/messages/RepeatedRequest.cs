using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// A request to the match server, which is repeated until it is answered, because datagrams may be lost. They may also
/// arrive late or twice, so only one answer counts, and none once the request was given up.
/// </summary>
public sealed class RepeatedRequest
{
    /// <summary>The round trip is not trusted beyond this many seconds.</summary>
    const float MaxRoundTrip = 1;

    Routine? waiting;
    bool isSent;

    /// <summary>The game time of the last answer that counted.</summary>
    double lastAnswer = double.NegativeInfinity;

    /// <summary>
    /// How long to wait for an answer, in seconds. It must not be repeated while the first one is still on its way.
    /// </summary>
    static float AnswerTime =>
        RequestRules.AnswerTimeout + MathF.Min(2 * InGameSend.GetLatency() / 1000f, MaxRoundTrip);

    /// <summary>
    /// Whether a server may do something each time it receives this, such as using up a potion. Then a late answer is
    /// no reason to repeat it: the server must have answered something that was sent later. The next request for the
    /// same thing waits until the server doesn't take it for a repetition.
    /// </summary>
    public bool CountsEachTime { get; init; }

    /// <summary>Requests in the same queue are sent one after another.</summary>
    public RequestQueue? Queue { get; init; }

    /// <summary>Whether the request is open.</summary>
    public bool IsWaiting => waiting is { IsRunning: true };

    /// <summary>Whether the request is open, and no longer waits for its turn.</summary>
    public bool IsSent => IsWaiting && isSent;

    /// <summary>Whether the request was answered or given up. Any further answer is a late one or a copy.</summary>
    public bool IsOver => waiting is { IsRunning: false };

    bool MaySend => Queue?.IsNext(this) != false
        && (!CountsEachTime || Clock.Now - lastAnswer >= RequestRules.RepetitionTime);

    /// <param name="owner">The request ends when this component is hidden.</param>
    /// <param name="giveUp">Called if no attempt was answered, to undo what the client has already displayed.</param>
    public void Send(Component owner, int attempts, Action send, Action? giveUp = null)
    {
        End();
        Queue?.Add(this);
        isSent = MaySend;
        var isSentNow = isSent;
        waiting = owner.StartRoutine(Repeat());
        // In practice mode, the answer arrives during this call.
        if (isSentNow)
            send();

        IEnumerator Repeat()
        {
            if (!isSentNow)
            {
                yield return Wait.Until(() => MaySend);
                isSent = true;
                send();
            }

            yield return WaitForAnswer();
            for (var i = 1; i < attempts; i++)
            {
                send();
                yield return WaitForAnswer();
            }

            giveUp?.Invoke();
        }
    }

    IEnumerator WaitForAnswer()
    {
        var start = Clock.Now;
        yield return Wait.Seconds(AnswerTime);
        if (CountsEachTime)
            yield return Wait.Until(() => GameNet.Instance.AnsweredProbeTime > start);
    }

    /// <summary>
    /// Called when an answer has arrived. Returns whether it counts. If nothing was ever requested, the server has
    /// decided something by itself, and that counts too. If the request still waits for its turn, this is an answer to
    /// an earlier one.
    /// </summary>
    public bool Answer()
    {
        if (IsOver || (IsWaiting && !isSent))
            return false;

        End();
        lastAnswer = Clock.Now;
        return true;
    }

    /// <summary>Called when the answer is no longer needed. If it still arrives, it doesn't count.</summary>
    public void End() => waiting?.Stop();
}
