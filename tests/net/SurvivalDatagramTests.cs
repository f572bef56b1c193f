/*
 * Checks that the pick-ups, skills, potions, vehicles and zone of survival matches end in the same
 * state for the server and for two clients, Nora and Otto, when the network between them
 * misbehaves. The two theories start a match with one kind of mishap and pass a table of events to
 * Check; an event joins a preparation and an action with the messages involved. The two facts
 * stall or cut Nora's network themselves and judge the result with FindDifferences. Helpers change
 * the server's state inside OnServer and drive the clients with scripted lines through Play.
 */
using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;
using State = System.Collections.Generic.Dictionary<string, string>;

namespace Ironveil.Tests;

/// <inheritdoc cref="LostDatagramFixture"/>
public class SurvivalDatagramTests : LostDatagramFixture
{
    /// <summary>
    /// Potions are checked with HasLost, not HasChanged: if a repeated request used up the second
    /// potion too, the count would also have changed, but not by exactly one.
    /// </summary>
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

    /// <summary>
    /// Several preparations use Ride, which works whether or not the event before left Nora at the
    /// wheel. The first one presses PickUp, the key that also leaves a vehicle, so that she gets in
    /// from outside.
    /// </summary>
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

    /// <summary>
    /// Holds only for the exact difference. With 2 before and 1 after, a count of 1 fits, but 0
    /// after doesn't. A negative count means a gain: from 1 to 2 is -1.
    /// </summary>
    static Func<State, State, bool> HasLost(string name, int count) => (before, after) =>
        Number(before, name) - Number(after, name) == count;

    /// <summary>Puts a pick-up next to Nora. Its guns are new to her, so that she changes her weapon.</summary>
    void Place(SurvivorItemType kind) => OnServer(match =>
    {
        var nora = PlayerOnServer("Nora");
        var rules = (SurvivalRules)match.Rules;
        // The index of the item place nearest to Nora, or nearest to the origin while she has no
        // position. A map without item places makes MinBy throw.
        var place = Enumerable.Range(0, match.Arena!.Items.Count)
            .MinBy(i => Vector3.Distance(nora.Position ?? default, match.Arena.Items[i].Position));
        var guns = rules.SurvivorOf(nora)!.Guns;
        Loot.PickUp pickUp;
        // Places again until no code of the pick-up belongs to a gun that Nora owns; slots without
        // a gun are skipped. Otherwise she could receive a gun she already has, and waiting for a
        // changed weapon would fail.
        do
            pickUp = rules.Loot.Place(place, kind);
        while (guns.Any(gun => gun.Kind is { } owned && pickUp.Codes.Contains(owned.Number)));

        // Only the pick-up that passed the loop is announced, not the rejected ones.
        rules.Loot.Announce([pickUp]);
    });

    void GoTo(SurvivorItemType kind)
    {
        Place(kind);
        // The announcement needs a moment to reach Nora's client before she can look for the item.
        Play(0.2);
        Play(Nora, $"find {kind}");
    }

    void Take(SurvivorItemType kind)
    {
        GoTo(kind);
        // The second of waiting lets the request and its answer pass, so that the item is in her
        // slots when the next step uses it.
        Play(Nora, "press GetItem", "wait 1");
    }

    void Hurt() => OnServer(match => match.HurtDirectly(PlayerOnServer("Nora"), damage: 3, cause: "Zone"));

    void HitOtto() => OnServer(match =>
        match.Hit(PlayerOnServer("Nora"), PlayerOnServer("Otto").Id, damage: 1, weapon: "", isHead: false));

    /// <summary>
    /// Looks through the driver entries of all vehicles, so that the caller needn't know which car
    /// Nora has taken.
    /// </summary>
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
        // Searches downwards from 3 metres above the height of the start, at (-33, 3.43, 95), so
        // that Otto stands on the ground even if the road rises a little.
        OnServer(match => place = match.Arena!.FloorBelow(start + new Vector3(0, 3, distance))!.Value);
        SetHitPoints("Otto", Fighter.FullHealth);
        // Nora must be driving before she is moved, as otherwise the vehicle would stay behind.
        Ride();
        StandAt(Nora, start);
        StandAt(Otto, place);
        Play(2);
    }

    void WreckVehicle() => OnServer(match =>
    {
        // Skips wrecks and cars with a driver, so Nora's own vehicle is spared. Last throws if no
        // such car is left.
        var car = ((SurvivalRules)match.Rules).Cars.All.Last(c => c.IsIntact && c.Driver is null);
        // The damage equals the hit points that are left, so one hit is enough whatever happened
        // to the car before.
        match.Hit(PlayerOnServer("Otto"), car.Id, car.HitPoints, weapon: "", isHead: false);
    });

    /// <summary>Gives Nora a potion, as for a kill.</summary>
    void GivePotion() => OnServer(match =>
    {
        var rules = (SurvivalRules)match.Rules;
        rules.Loot.Reward(rules.SurvivorOf(PlayerOnServer("Nora"))!, Potion);
    });

    /// <summary>Nothing arrives for 0.6 seconds, as on weak Wi-Fi.</summary>
    [Fact]
    public void In_a_stall_everything_happens_once()
    {
        StartMatch(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT, goal: 0);
        GoTo(Rader);
        PlayInStall("press GetItem");
        // A pick-up that counted twice would show up in a second slot.
        Assert.Equal("Rader Non Non Non", Nora.DescribeMatch()["Nora items"]);

        GivePotion();
        GivePotion();
        SetHitPoints("Nora", 20);
        PlayInStall("press Potion");
        // One potion heals from 20 to 70 and leaves one of two. A second use would leave none.
        Assert.Equal(("1", "70"), (Nora.DescribeMatch()["Nora potions"], Nora.DescribeMatch()["Nora hit points"]));

        void PlayInStall(string line)
        {
            // The stall begins before the key press, so that the request itself is caught in it.
            NorasNetwork.Stall(0.6);
            Play(Nora, line);
            Play(4);
            Assert.Empty(FindDifferences());
        }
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
        // Nora must have known that Otto drives and crouches. Otherwise the comparison at the end
        // couldn't show that she learned of the change.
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
            // MoveTo changes only the server's zone here, so the notice is sent separately, with
            // radius, X and Z in this order. Nora's network is down at that time.
            match.Relay(NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE,
                p => { p.Write(zone.Radius); p.Write(zone.Centre.X); p.Write(zone.Centre.Z); });
        });
        Play(7);
        NorasNetwork.IsDown = false;
        Play(8);
        // She still sees what Otto has taken, until she tries to take it.
        Assert.Contains(FindDifferences(), line => line.EndsWith($"| {Stealth} | "));
        // Differences list the server, Nora and Otto in this order, so only her column still named
        // the item. Her failed attempt corrects it, and then nothing may differ.
        Play(Nora, "find Stealth", "press GetItem", "wait 1");
        Assert.Empty(FindDifferences());
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Items(Mishap mishap)
    {
        // The start involves the enter request here, and the enter answer in Vehicles.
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
}
