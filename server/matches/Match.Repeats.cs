using Ironveil.Client;

namespace Ironveil.Server;

// Datagrams may be lost. Whatever lasts is therefore said again a few times.
public sealed partial class Match
{
    /// <summary>When a change is said again, in seconds.</summary>
    static readonly double[] RepeatTimes = [0.5, 1.5, 4];

    /// <summary>
    /// The shortest time between two shots that are exactly the same, in seconds: a knife that hits the same spot, or a
    /// vehicle that scrapes along a wall. The recoil of a gun moves its next shot.
    /// </summary>
    const double ShotRepetitionTime = 0.4;

    /// <summary>
    /// For this many seconds, nobody requests the same weapon again after another one, because it takes time to put
    /// both away. Should it happen, the client repeats its request for longer than this.
    /// </summary>
    const double WeaponRepetitionTime = 0.75;

    /// <summary>The same for a change from one grenade to another, because they are put away faster.</summary>
    const double GrenadeRepetitionTime = 0.5;

    /// <summary>The last change of each subject.</summary>
    readonly Dictionary<object, object> changes = [];

    readonly List<HandledRequest> handledRequests = [];

    /// <summary>A request that has done something, and when.</summary>
    /// <param name="Answers">The datagrams that its sender got.</param>
    sealed record HandledRequest(
        Fighter Sender, ushort Message, byte[] Fields, double Time, IReadOnlyList<byte[]> Answers);

    /// <summary>What the others see of a player.</summary>
    public enum Look
    {
        Weapon,
        Posture,
        Ladder,
        Movement,
        HitPoints,

        /// <summary>What a late joiner sees of the others.</summary>
        Everything,
    }

    /// <summary>
    /// Handles a request that does something each time, such as a shot. The network may deliver it twice, and the
    /// client repeats it if the answer is lost. Such a repetition only gets the same answer again.
    /// </summary>
    /// <param name="handle">
    /// Returns whether it has done anything. If not, the request may succeed a moment later.
    /// </param>
    /// <param name="repetitionTime">
    /// For this many seconds, the same request counts as a repetition. The client doesn't make it anew before.
    /// </param>
    public void HandleOnce(Fighter sender, Packet request, Func<bool> handle,
        double repetitionTime = RequestRules.RepetitionTime)
    {
        handledRequests.RemoveAll(r => Loop.Time - r.Time >= RequestRules.RepetitionTime);
        byte[] fields = [.. request.BufferRead!.Data];
        var first = handledRequests.Find(r => r.Sender == sender && r.Message == request.CommandID
            && Loop.Time - r.Time < repetitionTime && r.Fields.SequenceEqual(fields));
        if (first is null)
        {
            var hasDoneSomething = false;
            var answers = server.Record(sender, () => hasDoneSomething = handle());
            if (hasDoneSomething)
                handledRequests.Add(new(sender, request.CommandID, fields, Loop.Time, answers));

            return;
        }

        // No client repeats a request earlier. This is a copy made by the network, and the answer is on its way.
        if (Loop.Time - first.Time < RequestRules.AnswerTimeout)
            return;

        server.SendAgain(sender, first.Answers);
        // The answer may contain hit points, which may have changed since.
        RepeatHitPoints(sender);
    }

    /// <summary>
    /// Whether a request for a weapon is a late copy: the player has already requested another weapon since. Without
    /// another one, a repetition changes nothing, and its client may need the answer.
    /// </summary>
    /// <param name="slot">The <see cref="MatchSlot"/> of the requested weapon.</param>
    bool IsOldWeaponRequest(Fighter sender, Packet request, int slot)
    {
        var isBetweenGrenades = IsGrenade(slot) && IsGrenade(sender.Life.WeaponSlot);
        var repetitionTime = isBetweenGrenades ? GrenadeRepetitionTime : WeaponRepetitionTime;
        var speed = sender.Player.Account.Has(Perk.QuickDraw) ? 2 : 1;
        var requests = sender.Life.WeaponRequests;
        requests.RemoveAll(r => Loop.Time - r.Time >= WeaponRepetitionTime / speed);
        byte[] fields = [.. request.BufferRead!.Data];
        var index = requests.FindIndex(r => r.Fields.SequenceEqual(fields));
        var hasOtherSince = index >= 0 && index < requests.Count - 1;
        if (hasOtherSince && Loop.Time - requests[index].Time < repetitionTime / speed)
            return true;

        if (index >= 0)
            requests.RemoveAt(index);

        requests.Add((fields, Loop.Time));
        return false;

        bool IsGrenade(int weapon) => weapon >= MatchSlot.FirstGrenade || Mode == EGameModeType.MODETYPE_EVENT;
    }

    /// <summary>
    /// Says a change again a few times, until the next change of the same subject. Clients that already know it ignore
    /// this.
    /// </summary>
    /// <param name="subject">What has changed, such as a message or a vehicle.</param>
    /// <param name="say">Sends the current state.</param>
    public void SayAgain(object subject, Action say)
    {
        var change = changes[subject] = new object();
        var start = Loop.Time;
        Schedule(0);

        // The position of a running player changes all the time, so most changes only ever need the first timer.
        void Schedule(int repetition)
        {
            if (repetition == RepeatTimes.Length)
                return;

            var due = start + RepeatTimes[repetition];
            Loop.After(TimeSpan.FromSeconds(due - Loop.Time), () => Repeat(repetition));
        }

        void Repeat(int repetition)
        {
            if (changes[subject] != change)
                return;

            Schedule(repetition + 1);
            if (IsRunning && !Rules.IsPaused)
                say();
        }
    }

    /// <summary>Sends a lasting state to everybody, now and a few times more.</summary>
    /// <param name="write">Writes the current state.</param>
    public void RelayRepeatedly(IngameProtocol message, Action<Packet> write)
    {
        Relay(message, write);
        SayAgain(message, () => Relay(message, write));
    }

    /// <summary>
    /// Tells the others again how they see a player, until the player's life ends. The player's own client repeats its
    /// request if it misses the answer.
    /// </summary>
    /// <param name="say">Sends it to the given players.</param>
    public void RepeatToOthers(Fighter fighter, Look look, Action<IEnumerable<Fighter>> say)
    {
        var life = fighter.Life;
        SayAgain((look, fighter), () =>
        {
            if (fighter.Life == life)
                say(fighters.Where(f => f != fighter));
        });
    }

    void RepeatToOthers(Fighter sender, Look look, Packet request) =>
        RepeatToOthers(sender, look, others => Relay(request, others));

    /// <summary>
    /// Tells the others again where a player or bot stands and in which direction they look. After somebody has
    /// stopped, no further reports follow that would replace a lost one.
    /// </summary>
    void RepeatMovement(Fighter fighter, Action<IEnumerable<Fighter>> say)
    {
        var position = fighter.Position;
        RepeatToOthers(fighter, Look.Movement, others =>
        {
            // By now, the player may be driving a vehicle.
            if (fighter.Position == position)
                say(others);
        });
    }

    /// <summary>
    /// Called when a player's hit points have changed. Repeats them as a hit without an attacker and a weapon. Deaths
    /// and respawns are reported over the other connection.
    /// </summary>
    public void RepeatHitPoints(Fighter fighter) => SayAgain((Look.HitPoints, fighter), () =>
    {
        if (fighter.IsAlive)
            Relay(NG_GAME_PROTOCOL_DAMAGE_ACK,
                p => WriteDamage(p, attacker: 0, fighter.Id, fighter.HitPoints, weapon: ""));
    });

    static void WriteDamage(Packet packet, ushort attacker, ushort target, int hitPoints, string weapon)
    {
        packet.Write(attacker);
        packet.Write(target);
        packet.Write(hitPoints);
        packet.Write(weapon);
    }
}
