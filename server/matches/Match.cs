using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The match of a room, starting when its members load the map. The clients shoot, move and plant bombs, and report the
/// damage of their hits. The server decides who dies, and keeps the clock. What differs between modes is in the
/// <see cref="Rules"/>.
/// </summary>
public sealed partial class Match
{
    /// <summary>How often the server checks that the clients still respond.</summary>
    static readonly TimeSpan AliveCheckInterval = TimeSpan.FromSeconds(5);

    /// <summary>Players who need longer to load join the running match.</summary>
    static readonly TimeSpan LoadingTimeout = TimeSpan.FromSeconds(60);

    /// <summary>
    /// How long a match waits for the first player to load it, because before that it would only use up its time.
    /// Players who are still loading can't be hit for as long.
    /// </summary>
    static readonly TimeSpan LongestLoadingTime = TimeSpan.FromMinutes(5);

    /// <summary>How long bots pretend to load when no player is in the match.</summary>
    static readonly TimeSpan BotLoadingTime = TimeSpan.FromSeconds(3);

    /// <summary>
    /// How long bots have to take the places of players who have left while the match was loading. If there are no
    /// opponents after that, the match ends.
    /// </summary>
    static readonly TimeSpan ReplacementTime = TimeSpan.FromSeconds(3);

    /// <summary>How long the message about a death can take to reach a client, in seconds.</summary>
    const double DeathNoticeDelay = 0.5;

    readonly Room room;
    readonly MatchServer server;
    readonly List<Fighter> fighters = [];
    readonly List<Fighter> leavers = [];
    readonly double created;
    Loop.Timer loadingTimer;
    readonly Task<Arena> arena;

    /// <summary>The time of the server's loop at which the clock reaches 0.</summary>
    double end;
    Loop.Timer? clockTimer;
    bool isOver;

    public Match(Room room, MatchServer server)
    {
        this.room = room;
        this.server = server;
        Mode = room.Settings.Mode;
        Map = room.Settings.Map;
        Goal = room.Settings.Condition;
        Rules = Rules.For(this);
        Grenades = new Grenades(this);
        arena = server.Server.Arenas.Get(Map, Mode);
        created = server.Loop.Time;
        loadingTimer = server.Loop.After(LoadingTimeout, StartWithoutSlowPlayers);
    }

    public EGameModeType Mode { get; }

    /// <summary>A <see cref="MAP_INDEX"/>.</summary>
    public byte Map { get; }

    /// <summary>The number of kills, rounds or points needed to win.</summary>
    public int Goal { get; }

    public Rules Rules { get; }

    public Grenades Grenades { get; }

    public Room Room => room;

    public MatchServer Server => server;

    public Loop Loop => server.Loop;

    public Random Random => server.Server.Random;

    public GameRoom_Status Status { get; private set; } = GameRoom_Status.LOADINGROOM_STATUS;

    public IReadOnlyList<Fighter> Fighters => fighters;

    /// <summary>Everybody except the spectators.</summary>
    public IEnumerable<Fighter> Players => fighters.Where(f => !f.IsSpectator);

    /// <summary>The players who have left the match before its end and have not come back.</summary>
    public IReadOnlyList<Fighter> Leavers => leavers;

    public bool IsRunning => Status == GameRoom_Status.GAMINGROOM_STATUS && !isOver;

    /// <summary>Null while the map is loading.</summary>
    public Arena? Arena => arena.IsCompletedSuccessfully ? arena.Result : null;

    public float SecondsLeft => (float)Math.Max(0, end - server.Loop.Time);

    /// <summary>True if it is no longer worth joining.</summary>
    public bool IsAlmostOver => IsRunning && !Mode.HasRounds() && SecondsLeft < 30;

    /// <summary>Whether there are players who can fight each other, also without one of them.</summary>
    public bool HasOpponents(Fighter? except = null)
    {
        var players = Players.Where(f => f != except).ToList();
        return players.Count > 0 && players.Exists(players[0].IsEnemy);
    }

    /// <summary>Everybody except the bots, including spectators.</summary>
    IEnumerable<Fighter> People => fighters.Where(f => !f.Player.IsBot);

    /// <summary>Adds a member of the room to the match.</summary>
    public void Add(Seat seat)
    {
        if (seat.Player.IsBot)
            server.Server.BotPool.ChooseLoadout(seat.Player.Account, Mode);

        var fighter = new Fighter(this, seat) { IsLateJoiner = IsRunning, IsReady = seat.Player.IsBot };
        if (SpectatesFirst(fighter))
            fighter.HitPoints = 0;

        leavers.RemoveAll(f => f.Player.Account == seat.Player.Account);
        fighters.Add(fighter);
        seat.Fighter = fighter;
        seat.Player.LastFighter = fighter;
        seat.Status = StatusType.Loading;
    }

    /// <summary>Adds a member of the room to the running match.</summary>
    public void AddLateJoiner(Seat seat)
    {
        Add(seat);
        Announce(seat.Fighter!, KX_USERDBINFO_NOTICE, p => p.WriteFighter(seat, server.Server.Catalogue));
        Announce(seat.Fighter!, KX_WEBITEMLIST_NOTICE, p => p.WritePerks(seat.Player));
        SendIntoMatch(seat);
        // Players are introduced once they have loaded the map.
        if (seat.Player.IsBot)
            Introduce(seat.Fighter!);

        room.SendStates();
        // A bot of the same team may make room for a player now.
        room.SendCount();
        if (seat.Player.IsBot)
            Rules.PlayerJoined(seat.Fighter!);
    }

    /// <summary>
    /// Tells the others about a late joiner. Those who are still loading the match hear of it afterwards.
    /// </summary>
    void Announce(Fighter late, Message message, Action<Packet> write)
    {
        var frame = Link.Pack(message, write);
        foreach (var other in fighters.Where(f => f != late))
            other.Player.Notify(frame);
    }

    /// <summary>In modes with rounds, late joiners spectate until the next one.</summary>
    bool SpectatesFirst(Fighter fighter) => fighter.IsLateJoiner && Mode.HasRounds();

    /// <summary>
    /// Tells a member's client who plays, and with which rules and on which server. The client then loads the map.
    /// </summary>
    public void SendIntoMatch(Seat seat)
    {
        foreach (var fighter in fighters)
        {
            seat.Player.Notify(KX_USERDBINFO_NOTICE, p => p.WriteFighter(fighter.Seat, server.Server.Catalogue));
            seat.Player.Notify(KX_WEBITEMLIST_NOTICE, p => p.WritePerks(fighter.Player));
        }

        seat.Player.Notify(KX_USERREADY_NOTICE, p => p.WriteMatch(room, server));
        seat.Player.Notify(KX_DATALOADINGSTART, p =>
        {
            p.Write(room.Id);
            p.Write((byte)0); // the length of a list, which clients ignore
        });
        seat.Player.StartLoading(ClientScene.Match);
    }

    /// <summary>
    /// Starts a match of bots after a moment, and ends it early. Other matches start when the players' clients have
    /// loaded the map.
    /// </summary>
    public void StartIfOnlyBots()
    {
        if (People.Any())
            return;

        server.Loop.After(BotLoadingTime, StartNow);
        EndWithoutPeople(TimeSpan.FromSeconds(Random.Next(60, 180)));
    }

    /// <summary>Ends a match that has only bots left, after a delay.</summary>
    void EndWithoutPeople(TimeSpan delay) => server.Loop.After(delay, () =>
    {
        if (!isOver && !People.Any() && !IsSimulatedWithoutPeople)
            room.EndMatch();
    });

    /// <summary>Called when a member's client has loaded the map.</summary>
    public void Join(Fighter fighter)
    {
        // In practice mode the clients need no server.
        if (fighter.IsReady || Mode.IsPractice())
            return;

        var wasRunning = IsRunning;
        fighter.IsReady = true;
        if (!SpectatesFirst(fighter))
            fighter.StartLife();

        if (fighter.IsLateJoiner)
            Introduce(fighter);
        else if (IsRunning)
            StartPlaying(fighter);
        else if (fighters.TrueForAll(f => f.IsReady))
            StartNow();

        if (!wasRunning)
            return;

        room.SendStates();
        SendMissedSpawns(fighter);
        SendState(fighter);
        RepeatState(fighter);
        if (fighter.IsLateJoiner)
            Rules.PlayerJoined(fighter);
    }

    /// <summary>
    /// Also called when a player's client has received no datagrams for a while. They were lost, or arrive all at once
    /// with the messages of the other connection, whose respawns then undo what the others have done since.
    /// </summary>
    public void RepeatState(Fighter fighter)
    {
        if (!IsRunning || !fighter.IsReady)
            return;

        SayAgain((Look.Everything, fighter), Repeat);
        // The state is about the others. The player may have missed a hit and all its repetitions.
        RepeatHitPoints(fighter);

        void Repeat()
        {
            // The client may not have heard of this death yet, and would count it twice. If the match ended with it,
            // nothing would correct that any more.
            if (Loop.Time - lastDeath < DeathNoticeDelay)
                RepeatStateAfterDeath(fighter, Loop.Time);
            else
                SendState(fighter);
        }
    }

    /// <summary>Whether somebody in the lobby could join, but only once the match has begun.</summary>
    bool KeepsOthersOut => room.Settings.AllowsLateJoining
        && room.Channel.Players.Any(p => p is { IsBot: false, Seat: null });

    void StartWithoutSlowPlayers()
    {
        var isWaitingForFirst = People.Any() && !People.Any(f => f.IsReady) && !KeepsOthersOut;
        if (isWaitingForFirst && Loop.Time < created + LongestLoadingTime.TotalSeconds)
            loadingTimer = Loop.After(TickInterval, StartWithoutSlowPlayers);
        else
            StartNow();
    }

    void StartNow()
    {
        loadingTimer.Cancel();
        if (isOver || IsRunning || Mode.IsPractice())
            return;

        if (Rules.NeedsArena && !arena.IsCompleted)
        {
            server.Loop.After(TickInterval, StartNow);
            return;
        }

        Status = GameRoom_Status.GAMINGROOM_STATUS;
        Rules.Start();
        SetClock(RoomRules.Duration(Mode));
        foreach (var fighter in fighters)
            fighter.StartLife();

        foreach (var fighter in fighters.Where(f => f.IsReady))
            StartPlaying(fighter);

        RunTick();
        CheckClients();
        room.SendStatus();
        room.SendStates();
        if (leavers.Count > 0)
            Loop.After(ReplacementTime, CheckAfterLeaving);
    }

    void CheckAfterLeaving()
    {
        if (IsRunning)
            Rules.Check();
    }

    /// <summary>
    /// Disconnects players whose client hangs. Their system still answers on the other connection, so nothing else
    /// would notice it, and the others would see them stand there. Clients answer the check in every state.
    /// </summary>
    void CheckClients()
    {
        if (isOver)
            return;

        server.Loop.After(AliveCheckInterval, CheckClients);
        foreach (var fighter in People.Where(f => f is { IsReady: true, Address: not null }))
        {
            if (fighter.SilentChecks >= server.Server.Options.MaxSilentChecks)
                fighter.Player.Close();
            else if (fighter.SilentChecks > 0)
                server.Send([fighter], NG_ALIVE_CHECK_ACK, _ => { });

            fighter.SilentChecks++;
        }
    }

    void StartPlaying(Fighter fighter)
    {
        fighter.Seat.Status = StatusType.Ingame;
        Rules.SendSetup(fighter);
        fighter.Player.Notify(KX_GAMESTART_NOTICE);
        SendClock([fighter]);
    }

    void SetClock(float seconds)
    {
        StopClock();
        end = Loop.Time + seconds;
        clockTimer = Loop.After(TimeSpan.FromSeconds(seconds), Rules.TimeUp);
    }

    /// <summary>Restarts the clock, also on all clients.</summary>
    public void StartClock(float seconds)
    {
        SetClock(seconds);
        SendClock(fighters);
    }

    /// <summary>Stops the clock. Nothing happens when the time is up.</summary>
    public void StopClock() => clockTimer?.Cancel();

    void SendClock(IEnumerable<Fighter> to) => server.Send(to, NG_TIMER_ACK, p => p.Write(SecondsLeft));

    /// <summary>
    /// Tells a late joiner's client that it can start, and the other clients to create its character.
    /// </summary>
    void Introduce(Fighter late)
    {
        late.Seat.Status = StatusType.Ingame;
        late.Player.Notify(KX_ENDDATALOADING_ACK, p => p.Write((byte)0)); // not refused
        Announce(late, KX_INTRUSIONUSERSERIAL_NOTICE, p =>
        {
            p.Write(late.Id);
            p.Write(late.Seat.Slot);
            p.Write(0); // unused
            p.Write((ushort)0); // unused
        });
    }

    /// <summary>Tells a player the time, and where everybody is and how they are doing.</summary>
    void SendState(Fighter fighter)
    {
        SendClock([fighter]);
        // Until the map is loaded, nobody has a place.
        if (!arena.IsCompleted)
        {
            server.Loop.After(TickInterval, () => SendState(fighter));
            return;
        }

        PlaceNewcomers();
        var known = fighters.FindAll(f => f != fighter && f.Position is not null && !f.IsSpectator);
        server.Send([fighter], NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
        {
            p.Write((byte)ALLAROUND_PACKET_ID.USER_DATA_FOR_NEWUSER);
            p.Write(fighter.Id);
            p.Write(SecondsLeft);
            p.Write(known.Count);
            foreach (var other in known)
            {
                p.Write(other.Id);
                p.Write(other.HitPoints);
                p.Write(other.Position!.Value);
                p.WriteInts(other.Kills, other.Deaths);
                p.Write(other.Life.WeaponSlot);
            }
        });
        // Also of those who stand: the player may have missed that they no longer crouch.
        foreach (var other in known)
            SendPosture(other, [fighter]);

        foreach (var other in known.Where(f => f.Life.TakenWeapon is not null))
            SendWeapon(other, [fighter]);

        Rules.SendState(fighter);
        fighter.StateSentAt = Loop.Time;
        RepeatStateAfterDeath(fighter, Loop.Time);
    }

    /// <summary>
    /// Clients hear of deaths over the other connection. If that happens at about the same time as a late joiner
    /// receives the state, the client counts the death twice or not at all. So the state is sent twice more: a datagram
    /// may be lost, and the message about the death may be late.
    /// </summary>
    /// <param name="time">When the state was sent.</param>
    void RepeatStateAfterDeath(Fighter fighter, double time)
    {
        Loop.After(TimeSpan.FromSeconds(DeathNoticeDelay), () =>
        {
            var isOutdated = fighter.StateSentAt > time;
            if (!IsRunning || !fighters.Contains(fighter) || isOutdated || lastDeath < time - 2 * DeathNoticeDelay)
                return;

            // The same as in RepeatState: another death may have followed.
            if (Rules.IsPaused || Loop.Time - lastDeath < DeathNoticeDelay)
                RepeatStateAfterDeath(fighter, time);
            else
                SendState(fighter);
        });
    }

    /// <summary>Sends a datagram to everybody.</summary>
    public void Relay(IngameProtocol message, Action<Packet> write) => server.Send(fighters, message, write);

    /// <summary>Sends a message to all players whose clients show the match.</summary>
    public void NotifyAll(Message message, Action<Packet>? write = null)
    {
        var frame = Link.Pack(message, write);
        foreach (var fighter in fighters.Where(f => f.IsReady))
            fighter.Player.Notify(frame);
    }

    /// <summary>Removes a member from the match. It ends soon after the last player has left.</summary>
    public void Remove(Seat seat)
    {
        if (seat.Fighter is not { } fighter || fighter.Match != this)
            return;

        server.ClearAddress(fighter);
        fighters.Remove(fighter);
        seat.Fighter = null;
        seat.Status = StatusType.None;
        if (isOver)
            return;

        if (!fighter.IsSpectator)
            leavers.Add(fighter);

        server.Send(fighters, NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, p => p.Write(fighter.Id));
        if (fighters.Count == 0)
            room.EndMatch();
        else if (!People.Any())
            EndWithoutPeople(TimeSpan.FromSeconds(Random.Next(10, 40)));
        else if (!IsRunning && fighters.TrueForAll(f => f.IsReady))
        {
            // Opponents who are missing now can still be replaced.
            StartNow();
            return;
        }

        if (!IsRunning)
            return;

        Rules.PlayerLeft(fighter);
        Rules.Check();
    }

    /// <summary>The match is decided. Everybody who has played to the end gets a result.</summary>
    public void Finish()
    {
        if (isOver)
            return;

        foreach (var fighter in Players.Where(f => f.IsReady))
            fighter.Result ??= new MatchResult(fighter);

        room.EndMatch();
        if (room.Settings.SwapsTeams && Mode.HasTeams())
            room.SwapTeams();
    }

    /// <summary>Only the room may call this.</summary>
    public void End()
    {
        isOver = true;
        loadingTimer.Cancel();
        StopClock();
        foreach (var fighter in fighters)
            server.ClearAddress(fighter);
    }
}
