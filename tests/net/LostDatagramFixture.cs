using System.Globalization;
using System.Numerics;
using State = System.Collections.Generic.Dictionary<string, string>;

namespace Ironveil.Tests;

/// <summary>
/// One datagram that is lost, arrives twice or arrives late never matters for long. In each match, something happens
/// again and again, and each time exactly one message about it is disturbed. A few seconds later, both clients and the
/// server agree.
/// </summary>
/// <remarks>
/// These messages are not in the tables: animations last only a moment. Damage without a shot is reported once, like a
/// shot, because a second report could do it twice. The number of survivors is said again a few times. Checks whether
/// a client still responds are repeated. <see cref="LeaverTests"/> loses those about leaving. The local server doesn't
/// use the others.
/// </remarks>
public abstract class LostDatagramFixture : TwoClientsFixture
{
    /// <summary>Something that happens in a match, and the messages about it.</summary>
    /// <param name="Prepare">Makes it possible. Called before each of the messages is lost.</param>
    /// <param name="Act">Makes it happen, while one message is lost.</param>
    /// <param name="OfNora">The messages between Nora's client and the server.</param>
    /// <param name="OfOtto">The messages between Otto's client and the server.</param>
    protected sealed record Event(Action Prepare, Action Act, IngameProtocol[] OfNora, IngameProtocol[] OfOtto)
    {
        /// <summary>How long a lost message may matter, in seconds.</summary>
        public double Time { get; init; } = 3;

        /// <summary>Whether it has happened, by Nora's state before and after it.</summary>
        public Func<State, State, bool> IsDone { get; init; } = (_, _) => true;
    }

    public static TheoryData<Mishap> Mishaps => [.. Enum.GetValues<Mishap>()];

    protected static void Nothing()
    {
    }

    protected static Func<State, State, bool> HasChanged(string name) =>
        (before, after) => before.GetValueOrDefault(name) != after.GetValueOrDefault(name);

    protected static int Number(State state, string name) =>
        int.Parse(state.GetValueOrDefault(name, "0"), CultureInfo.InvariantCulture);

    protected void StandAt(ClientCopy client, Vector3 place, float pitch = 0) => Play(client,
        string.Create(CultureInfo.InvariantCulture, $"stand {place.X} {place.Y} {place.Z} 0 {pitch}"));

    protected void SetHitPoints(string nick, int count)
    {
        OnServer(match =>
        {
            PlayerOnServer(nick).HitPoints = count;
            match.RepeatHitPoints(PlayerOnServer(nick));
        });
        Play(1);
    }

    protected void Check(Event[] events, Mishap mishap)
    {
        var failures = new List<string>();
        foreach (var step in events)
        {
            var messages = step.OfNora.Select(m => (NorasNetwork, m))
                .Concat(step.OfOtto.Select(m => (OttosNetwork, m)))
                .ToArray();
            // Copies don't influence each other, so all messages can arrive twice at the same time.
            var groupSize = mishap == Mishap.Copied ? messages.Length : 1;
            failures.AddRange(messages.Chunk(groupSize).SelectMany(group => Check(step, mishap, group)));
        }

        Assert.True(failures.Count == 0, string.Join('\n', failures));
    }

    IEnumerable<string> Check(Event step, Mishap mishap, (EmulatedNetwork Network, IngameProtocol Message)[] messages)
    {
        step.Prepare();
        var before = Nora.DescribeMatch();
        foreach (var (network, message) in messages)
            network.Disturb(mishap, message);

        step.Act();
        Play(step.Time);
        var failures = FindDifferences();
        if (NorasNetwork.HasMoreToDisturb || OttosNetwork.HasMoreToDisturb)
            failures.Add("not sent");

        if (!step.IsDone(before, Nora.DescribeMatch()))
            failures.Add("nothing has happened");

        var names = messages.Select(m => $"{m.Message} of {(m.Network == NorasNetwork ? "Nora" : "Otto")}");
        return failures.Select(failure => $"{mishap} {string.Join(", ", names)}: {failure}");
    }

    /// <summary>Starts a match. Something also happens to one message of each client on the way.</summary>
    protected void Start(EGameModeType mode, MAP_INDEX map, Mishap mishap, IngameProtocol ofNora, IngameProtocol ofOtto)
    {
        NorasNetwork.Disturb(mishap, ofNora);
        OttosNetwork.Disturb(mishap, ofOtto);
        StartMatch(mode, map, mode.Info().WinConditions[^1]);
        Play(3);
        Assert.False(NorasNetwork.HasMoreToDisturb || OttosNetwork.HasMoreToDisturb);
        Assert.Empty(FindDifferences());
    }
}
