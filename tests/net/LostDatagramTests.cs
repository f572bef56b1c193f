using System.Globalization;
using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;
using State = System.Collections.Generic.Dictionary<string, string>;

namespace Ironveil.Tests;

/// <summary>
/// One datagram that is lost, arrives twice or arrives late never matters for long. In each match, something happens
/// again and again, and each time exactly one message about it is disturbed. A few seconds later, both clients and the
/// server agree.
/// </summary>
/// <remarks>
/// These messages are not in the table: animations last only a moment. Damage without a shot is reported once, like a
/// shot, because a second report could do it twice. The number of survivors is said again a few times. Checks whether
/// a client still responds are repeated. <see cref="LeaverTests"/> loses those about leaving. The local server doesn't
/// use the others.
/// </remarks>
public class LostDatagramTests : TwoClientsFixture
{
    /// <summary>The pause between two rounds, and some time in the next one.</summary>
    const int UntilNextRound = 8;

    /// <summary>Something that happens in a match, and the messages about it.</summary>
    /// <param name="Prepare">Makes it possible. Called before each of the messages is lost.</param>
    /// <param name="Act">Makes it happen, while one message is lost.</param>
    /// <param name="OfNora">The messages between Nora's client and the server.</param>
    /// <param name="OfOtto">The messages between Otto's client and the server.</param>
    sealed record Event(Action Prepare, Action Act, IngameProtocol[] OfNora, IngameProtocol[] OfOtto)
    {
        /// <summary>How long a lost message may matter, in seconds.</summary>
        public double Time { get; init; } = 3;

        /// <summary>Whether it has happened, by Nora's state before and after it.</summary>
        public Func<State, State, bool> IsDone { get; init; } = (_, _) => true;
    }

    public static TheoryData<Mishap> Mishaps => [.. Enum.GetValues<Mishap>()];

    Event[] WithItems =>
    [
        new(Nothing, () => Place(Rader), [NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE], [NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE]),
        new(() => { Play(Nora, "press Survivoer_Item1"); GoTo(Rader); }, () => Play(Nora, "press GetItem"),
            [NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK,
            NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK],
            [NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK]) { IsDone = HasChanged("Nora items") },
        new(() => Take(Rader), () => Play(Nora, "press Survivoer_Item1"),
            [NG_GAME_PROTOCOL_USE_SKILL_REQ, NG_GAME_PROTOCOL_USE_SKILL_ACK, NG_GAME_PROTOCOL_USE_SKILL_NOTICE],
            [NG_GAME_PROTOCOL_USE_SKILL_NOTICE]) { IsDone = HasChanged("Nora items") },
        new(() => Take(Changesafezone), () => Play(Nora, "press Survivoer_Item2", "press Survivoer_Item1"),
            [NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE], [NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE]),
        new(Nothing, Hurt,
            [NG_GAME_PROTOCOL_DAMAGE_ACK], [NG_GAME_PROTOCOL_DAMAGE_ACK]) { IsDone = HasChanged("Nora hit points") },
        // The others see that Nora is hidden.
        new(() => Take(Stealth), () => Play(Nora, "press Survivoer_Item1"),
            [NG_GAME_PROTOCOL_USE_SKILL_NOTICE], [NG_GAME_PROTOCOL_USE_SKILL_NOTICE])
            { IsDone = HasChanged("Nora Stealth time") },
        // Otto is stunned for 2 seconds.
        new(() => { Take(Stun); Play(Nora, "press Survivoer_Item1", "wait 1"); }, HitOtto,
            [NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE], [NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE])
            { IsDone = (_, after) => after["Otto Stuning time"] != "0", Time = 0.7 },
        // Nora has a second potion, which would help her as well.
        new(() => { GivePotion(); GivePotion(); SetHitPoints("Nora", 20); }, () => Play(Nora, "press Potion"),
            [NG_GAME_PROTOCOL_USE_ITEM_REQ, NG_GAME_PROTOCOL_USE_ITEM_ACK, NG_GAME_PROTOCOL_USE_ITEM_NOTICE],
            [NG_GAME_PROTOCOL_USE_ITEM_NOTICE]) { IsDone = HasLost("Nora potions", 1) },
        new(Nothing, GivePotion,
            [NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK], []) { IsDone = HasLost("Nora potions", -1) },
        new(() => GoTo(MainWeapone), () => Play(Nora, "press GetItem", "wait 1.5", "press Digit2", "press Digit2"),
            [NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, NG_GAME_PROTOCOL_BOX_ITEM_INFO_ACK,
            NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK],
            [NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK]) { IsDone = HasChanged("Nora weapon") },
    ];

    Event[] WithVehicles =>
    [
        new(() => Play(Nora, "press PickUp", "wait 1", "find Car"), () => Play(Nora, "press GetItem"),
            [NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_REQ, NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_ACK,
            NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE], [NG_GAME_PROTOCOL_RIDE_ON_TRANSPORT_NOTICE])
            { IsDone = (_, after) => IsDriving(after) },
        new(Ride, () => Play(Nora, "key Forward 0.7"),
            [NG_GAME_PROTOCOL_TRANSPORT_MOVE_REQ, NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE],
            [NG_GAME_PROTOCOL_MOVE_TRANSPORT_NOTICE]),
        new(Ride, () => Play(Nora, "press PickUp"),
            [NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_REQ, NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_ACK,
            NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE], [NG_GAME_PROTOCOL_RIDE_OFF_TRANSPORT_NOTICE])
            { IsDone = (_, after) => !IsDriving(after) },
        new(Nothing, WreckVehicle,
            [NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE], [NG_GAME_PROTOCOL_EXPLOSION_TRANSPORT_NOTICE]),
        new(TakeRoad, () => Play(Nora, "key Forward 4.5", "key Jump 2"),
            [NG_GAME_PROTOCOL_CRASH_TRANSPORT_REQ, NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE],
            [NG_GAME_PROTOCOL_CRASH_TRANSPORT_NOTICE]),
    ];

    Event[] WithWeapons =>
    [
        new(() => Play(Nora, "press Weapon1", "wait 1.5"), () => Play(Nora, "press Weapon2"),
            [NG_GAME_PROTOCOL_INPUT_REQ, NG_GAME_PROTOCOL_INPUT_ACK], [NG_GAME_PROTOCOL_INPUT_ACK])
            { IsDone = HasChanged("Nora weapon") },
        new(Nothing, () => Play(Nora, "key Forward 0.5"),
            [NG_GAME_PROTOCOL_MOVE_REQ, NG_GAME_PROTOCOL_MOVE_ACK], [NG_GAME_PROTOCOL_MOVE_ACK]),
        // The new loadout is used from the next life on.
        new(() => Play(Nora, "press Weapon1", "wait 1.5"),
            () => Play(Nora, "die", "wait 1", "press WeaponData", "wait 0.5", "press Digit2"),
            [NG_WEAPONTYPE_REQ], []) { IsDone = HasChanged("Nora weapon"), Time = StatusSystem.ReviveTime },
        new(() => Play(Nora, "press Weapon1", "wait 1.5", "press Fire", "wait 0.5"), () => Play(Nora, "press Reload"),
            [NG_GAME_PROTOCOL_INPUT_REQ, NG_GAME_PROTOCOL_INPUT_ACK], [NG_GAME_PROTOCOL_INPUT_ACK])
            { IsDone = HasChanged("Nora magazine"), Time = 5 },
        new(() => Play(Nora, "release Sit", "wait 1"), () => Play(Nora, "hold Sit"),
            [NG_GAME_PROTOCOL_SIT_WALK_REQ, NG_GAME_PROTOCOL_SIT_WALK_ACK], [NG_GAME_PROTOCOL_SIT_WALK_ACK])
            { IsDone = (_, after) => after["Nora crouches"] == "True" },
        new(() => { Play(Nora, "release Sit"); Meet(); }, () => Play(Nora, "aim Otto", "press Fire"),
            [NG_GAME_PROTOCOL_FIRE_REQ, NG_GAME_PROTOCOL_FIRE_ACK], [NG_GAME_PROTOCOL_FIRE_ACK]),
        // Otto survives a grenade, but a second one would be noticed.
        new(() => { Play(Nora, "die", "wait 6"); Meet(); SetHitPoints("Otto", 300); }, ThrowGrenade,
            [NG_GAME_PROTOCOL_THROW_GRENADE_REQ, NG_GAME_PROTOCOL_THROW_GRENADE_ACK,
            NG_GAME_PROTOCOL_BOMB_REQ, NG_GAME_PROTOCOL_BOMB_ACK],
            [NG_GAME_PROTOCOL_THROW_GRENADE_ACK, NG_GAME_PROTOCOL_BOMB_ACK])
            { IsDone = (_, after) => Number(after, "Otto hit points") is > 50 and < 300,
                Time = StatusSystem.GrenadeDelay + 3 },
        // Nora takes Otto's pistol.
        new(DropPistol, () => Play(Nora, "press PickUp"),
            [NG_GAME_PROTOCOL_ALL_AROUND_REQ, NG_GAME_PROTOCOL_ALL_AROUND_ACK], [NG_GAME_PROTOCOL_ALL_AROUND_ACK])
            { IsDone = HasChanged("Nora weapon") },
    ];

    Event[] WithBomb =>
    [
        new(NextRound, Plant,
            [NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_REQ, NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK],
            [NG_GAME_PROTOCOL_MISSIONOBJ_INSTALL_ACK]) { IsDone = (_, after) => after["bomb site"] == "1" },
        new(() => { NextRound(); Plant(); }, Defuse,
            [NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK],
            [NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_REQ, NG_GAME_PROTOCOL_MISSIONOBJ_DISMANTLING_ACK])
            { IsDone = HasChanged("score of BLUETEAM"), Time = UntilNextRound },
        new(() => { NextRound(); Plant(); }, () => Play(MapMissions.BombFuse),
            [NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_REQ, NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK],
            [NG_GAME_PROTOCOL_MISSIONOBJ_EXPLOSION_ACK])
            { IsDone = HasChanged("score of REDTEAM"), Time = UntilNextRound },
    ];

    Event[] WithCase =>
    [
        new(NextRound, TakeCase, [NG_GAME_PROTOCOL_ALL_AROUND_REQ, NG_GAME_PROTOCOL_ALL_AROUND_ACK],
            [NG_GAME_PROTOCOL_ALL_AROUND_ACK]) { IsDone = (_, after) => after["case is carried"] == "True" },
        new(() => { NextRound(); TakeCase(); Play(0.5); }, () => StandAt(Nora, eMISSIONMODE.PLUNDER, 1, distance: 0.8f),
            [NG_GAME_PROTOCOL_ALL_AROUND_REQ, NG_GAME_PROTOCOL_ALL_AROUND_ACK], [NG_GAME_PROTOCOL_ALL_AROUND_ACK])
            { IsDone = HasChanged("score of REDTEAM"), Time = UntilNextRound },
    ];

    Event[] WithExit =>
    [
        new(() => Play(3), () => StandAt(Nora, eMISSIONMODE.ESCAPE, 0, distance: 0.8f),
            [NG_GAME_PROTOCOL_ALL_AROUND_REQ, NG_GAME_PROTOCOL_ALL_AROUND_ACK], [NG_GAME_PROTOCOL_ALL_AROUND_ACK])
            { IsDone = HasChanged("score of REDTEAM"), Time = UntilNextRound },
    ];

    static void Nothing()
    {
    }

    static Func<State, State, bool> HasChanged(string name) =>
        (before, after) => before.GetValueOrDefault(name) != after.GetValueOrDefault(name);

    static Func<State, State, bool> HasLost(string name, int count) => (before, after) =>
        Number(before, name) - Number(after, name) == count;

    static int Number(State state, string name) =>
        int.Parse(state.GetValueOrDefault(name, "0"), CultureInfo.InvariantCulture);

    /// <summary>Puts a pick-up next to Nora.</summary>
    void Place(SurvivorItemType kind) => OnServer(match =>
    {
        var position = PlayerOnServer("Nora").Position ?? default;
        var loot = ((SurvivalRules)match.Rules).Loot;
        var place = Enumerable.Range(0, match.Arena!.Items.Count)
            .MinBy(i => Vector3.Distance(position, match.Arena.Items[i].Position));
        loot.Announce([loot.Place(place, kind)]);
    });

    void GoTo(SurvivorItemType kind)
    {
        Place(kind);
        Play(0.2);
        Play(Nora, $"find {kind}");
    }

    void Take(SurvivorItemType kind)
    {
        GoTo(kind);
        Play(Nora, "press GetItem", "wait 1");
    }

    void Hurt() => OnServer(match => match.HurtDirectly(PlayerOnServer("Nora"), damage: 3, cause: "Zone"));

    void HitOtto() => OnServer(match =>
        match.Hit(PlayerOnServer("Nora"), PlayerOnServer("Otto").Id, damage: 1, weapon: "", isHead: false));

    static bool IsDriving(State state) => state.Any(entry => entry.Key.EndsWith("driver") && entry.Value == "Nora");

    void Ride()
    {
        if (!IsDriving(Nora.DescribeMatch()))
            Play(Nora, "find Car", "press GetItem", "wait 1");
    }

    /// <summary>
    /// Moves Nora's vehicle to a long road. Otto stands so far away that it is fast enough to hurt him.
    /// </summary>
    void TakeRoad()
    {
        const int distance = 36;
        var start = new Vector3(-33, 0.43f, 59);
        var place = default(Vector3);
        OnServer(match => place = match.Arena!.FloorBelow(start + new Vector3(0, 3, distance))!.Value);
        SetHitPoints("Otto", Fighter.FullHealth);
        Ride();
        StandAt(Nora, start);
        StandAt(Otto, place);
        Play(2);
    }

    void WreckVehicle() => OnServer(match =>
    {
        var car = ((SurvivalRules)match.Rules).Cars.All.Last(c => c.IsIntact && c.Driver is null);
        match.Hit(PlayerOnServer("Otto"), car.Id, car.HitPoints, weapon: "", isHead: false);
    });

    /// <summary>Both stand at a bomb site, which is an open place, and Nora looks at Otto.</summary>
    void Meet()
    {
        StandAtSite(Otto, distance: 2);
        StandAtSite(Nora, distance: 5);
    }

    void StandAtSite(ClientCopy client, float distance) => StandAt(client, eMISSIONMODE.BLASTING, 0, distance);

    /// <summary>Moves a player in front of a place of a mission.</summary>
    void StandAt(ClientCopy client, eMISSIONMODE mission, int number, float distance, float pitch = 0)
    {
        var place = default(Vector3);
        OnServer(match => place = match.Arena!.PlacesOf(mission)![number]);
        StandAt(client, place - Vector3.UnitZ * distance, pitch);
    }

    void StandAt(ClientCopy client, Vector3 place, float pitch = 0) => Play(client,
        string.Create(CultureInfo.InvariantCulture, $"stand {place.X} {place.Y} {place.Z} 0 {pitch}"));

    /// <summary>Ends the round, unless the next one has just begun.</summary>
    void NextRound()
    {
        var state = Nora.DescribeMatch();
        if (state.GetValueOrDefault("bomb site", "0") != "0")
            Defuse();
        else if (state.GetValueOrDefault("case is carried") == "True")
            Play(Nora, "die");
        else
            return;

        Play(UntilNextRound);
    }

    void Plant()
    {
        StandAtSite(Nora, distance: 1.3f);
        Play(Nora, "key Interaction 5.3");
    }

    void Defuse()
    {
        StandAtSite(Otto, distance: 1.3f);
        Play(Otto, "key Interaction 5.3");
    }

    void TakeCase()
    {
        StandAt(Nora, eMISSIONMODE.PLUNDER, 0, distance: 1.3f, pitch: 45);
        Play(Nora, "press Interaction");
    }

    void SetHitPoints(string nick, int count)
    {
        OnServer(match =>
        {
            PlayerOnServer(nick).HitPoints = count;
            match.RepeatHitPoints(PlayerOnServer(nick));
        });
        Play(1);
    }

    /// <summary>Gives Nora a potion, as for a kill.</summary>
    void GivePotion() => OnServer(match =>
    {
        var rules = (SurvivalRules)match.Rules;
        rules.Loot.Reward(rules.SurvivorOf(PlayerOnServer("Nora"))!, Potion);
    });

    /// <summary>Throws a grenade at Otto's feet, and leaves.</summary>
    void ThrowGrenade()
    {
        Play(Nora, "press Weapon4", "wait 1", "look 0 -30", "press Fire", "wait 1.5");
        StandAtSite(Nora, distance: 15);
    }

    void GiveNora(Perk perk) => Server.Loop
        .Do(() => Server.Transactions.Give(Server.Accounts.FindNick("Nora")!, Goods.Consumable((int)perk, 1)))
        .GetAwaiter().GetResult();

    /// <summary>Otto dies with a pistol in the hand, and Nora stands beside him in a new life.</summary>
    void DropPistol()
    {
        Play(Nora, "die", $"wait {StatusSystem.ReviveTime + 1}");
        Meet();
        SetHitPoints("Otto", Fighter.FullHealth);
        Play(Otto, "press Weapon2", "wait 1.5", "die");
        StandAtSite(Nora, distance: 2.5f);
    }

    void Check(Event[] events, Mishap mishap)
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
    void Start(EGameModeType mode, MAP_INDEX map, Mishap mishap, IngameProtocol ofNora, IngameProtocol ofOtto)
    {
        NorasNetwork.Disturb(mishap, ofNora);
        OttosNetwork.Disturb(mishap, ofOtto);
        StartMatch(mode, map, mode.Info().WinConditions[^1]);
        Play(3);
        Assert.False(NorasNetwork.HasMoreToDisturb || OttosNetwork.HasMoreToDisturb);
        Assert.Empty(FindDifferences());
    }

    /// <summary>Nothing arrives for 0.6 seconds, as on weak Wi-Fi.</summary>
    [Fact]
    public void In_a_stall_everything_happens_once()
    {
        StartMatch(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT, goal: 0);
        GoTo(Rader);
        PlayInStall("press GetItem");
        Assert.Equal("Rader Non Non Non", Nora.DescribeMatch()["Nora items"]);

        GivePotion();
        GivePotion();
        SetHitPoints("Nora", 20);
        PlayInStall("press Potion");
        Assert.Equal(("1", "70"), (Nora.DescribeMatch()["Nora potions"], Nora.DescribeMatch()["Nora hit points"]));

        void PlayInStall(string line)
        {
            NorasNetwork.Stall(0.6);
            Play(Nora, line);
            Play(4);
            Assert.Empty(FindDifferences());
        }
    }

    /// <summary>The others see the new weapon as soon as the server has answered.</summary>
    [Fact]
    public void A_weapon_can_be_picked_up_in_a_long_stall()
    {
        GiveNora(Perk.WeaponPickUp);
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        DropPistol();
        var before = Nora.DescribeMatch();
        NorasNetwork.Stall(2.5);
        Play(Nora, "press PickUp");
        Play(7);
        Assert.Empty(FindDifferences());
        Assert.NotEqual(before["Nora weapon"], Nora.DescribeMatch()["Nora weapon"]);
    }

    /// <summary>
    /// The hit, the death and the respawn arrive at the same time. The hit uses another connection, and must not count
    /// in the new life. On fast screens, several frames follow each other without a physics step.
    /// </summary>
    [Fact]
    public void A_player_who_dies_and_respawns_in_a_long_stall_is_alive()
    {
        const double stall = StatusSystem.ReviveTime + 1;
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        NorasNetwork.Stall(stall);
        Play(Otto, "die");
        Play(stall - 0.4);
        FrameTime = 0.001f;
        Play(0.2);
        Assert.Empty(FindDifferences());
    }

    /// <summary>
    /// The respawn arrives over another connection than all that follows. That must count nevertheless, even if it was
    /// lost.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_long_stall_a_player_knows_what_has_happened_since_a_respawn(bool isLost)
    {
        const double stall = StatusSystem.ReviveTime + 8;
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        NorasNetwork.IsDown = isLost;
        NorasNetwork.Stall(stall);
        Play(Otto, "die", $"wait {StatusSystem.ReviveTime}", "press Weapon2", "key Forward 1", "hold Sit");
        OnServer(match => match.HurtDirectly(PlayerOnServer("Otto"), damage: 3, cause: "Zone"));
        Play(6);
        NorasNetwork.IsDown = false;
        Play(6);
        Assert.Empty(FindDifferences());
    }

    /// <summary>Also what is over by then: Otto would stay invisible in the vehicle, and crouched.</summary>
    [Fact]
    public void After_an_outage_a_player_knows_what_has_changed_in_a_survival_match()
    {
        StartMatch(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT, goal: 0);
        Place(Stealth);
        var start = default(Vector3);
        OnServer(_ => start = PlayerOnServer("Nora").Position!.Value);
        Play(Otto, "hold Sit", "wait 1", "find Car", "press GetItem", "wait 2");
        var before = Nora.DescribeMatch();
        Assert.Contains(before, entry => entry.Key.EndsWith("driver") && entry.Value == "Otto");
        Assert.Equal("True", before["Otto crouches"]);

        NorasNetwork.IsDown = true;
        Play(Otto, "release Sit", "press PickUp", "wait 1");
        StandAt(Otto, start);
        Play(Otto, "find Stealth", "press GetItem", "wait 1");
        OnServer(match =>
        {
            var rules = (SurvivalRules)match.Rules;
            rules.Loot.Announce([rules.Loot.Place(index: 1, Rader)]);
            var zone = rules.Zone;
            zone.MoveTo(new Vector3(20, 0, 30));
            match.Relay(NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE,
                p => { p.Write(zone.Radius); p.Write(zone.Centre.X); p.Write(zone.Centre.Z); });
        });
        Play(7);
        NorasNetwork.IsDown = false;
        Play(8);
        // She still sees what Otto has taken, until she tries to take it.
        Assert.Contains(FindDifferences(), line => line.EndsWith($"| {Stealth} | "));
        Play(Nora, "find Stealth", "press GetItem", "wait 1");
        Assert.Empty(FindDifferences());
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Items(Mishap mishap)
    {
        Start(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT, mishap, NG_TIMER_ACK, NG_ENTER_REQ);
        Check(WithItems, mishap);
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Vehicles(Mishap mishap)
    {
        Start(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT, mishap, NG_ENTER_ACK, NG_TIMER_ACK);
        Check(WithVehicles, mishap);
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Weapons(Mishap mishap)
    {
        GiveNora(Perk.WeaponPickUp);
        Start(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, mishap, NG_PLAY_LATENCY_REQ,
            NG_PLAY_LATENCY_ACK);
        Check(WithWeapons, mishap);
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Bomb(Mishap mishap)
    {
        Start(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_REPAIRCENTER, mishap, NG_TIMER_ACK, NG_ENTER_ACK);
        Check(WithBomb, mishap);
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Case(Mishap mishap)
    {
        Start(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_NERVEGAS, mishap, NG_ENTER_REQ, NG_TIMER_ACK);
        Check(WithCase, mishap);
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Escape(Mishap mishap)
    {
        Start(EGameModeType.MODETYPE_TEAM, MAP_INDEX.MAP_SHANGHAI, mishap, NG_TIMER_ACK, NG_TIMER_ACK);
        Check(WithExit, mishap);
    }
}
