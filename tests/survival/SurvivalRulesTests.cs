using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>Three players in a survival match on the real server.</summary>
public partial class SurvivalRulesTests : ServerFixture
{
    /// <summary>The number of a pick-up that the tests place themselves.</summary>
    const int PickUp = 0;

    /// <summary>The results of taking a pick-up.</summary>
    const int Taken = 0, Refused = 1;

    Guest neo = null!, trinity = null!, tank = null!;
    Match match = null!;

    SurvivalRules Rules => (SurvivalRules)match.Rules;

    /// <summary>Starts a match. The first player owns these boosters.</summary>
    async Task Begin(params int[] boosters)
    {
        await Gather(boosters);
        await StartMatch((byte)EGameModeType.MODETYPE_SURVIVOR, neo, trinity, tank);
        match = Server.Lobbies[0].FindPlayer(neo.Id)!.Seat!.Room.Match!;
        await StopTime();
    }

    /// <summary>Lets the players enter the lobby, and the server read the map.</summary>
    async Task Gather(params int[] boosters)
    {
        neo = await Enter("neo");
        trinity = await Enter("trinity");
        tank = await Enter("tank");
        var reading = Task.CompletedTask;
        await OnLoop(() =>
        {
            reading = Server.Arenas.Get((byte)MAP_INDEX.MAP_SURVIVAL_DESERT);
            foreach (var booster in boosters)
                Server.Transactions.Give(neo.Account, Goods.Timed(booster, 30));
        });
        await reading;
    }

    Survivor Of(Guest guest) => Rules.SurvivorOf(match.Fighters.First(f => f.Id == guest.Id))!;

    int HitPoints(Guest guest) => Of(guest).Fighter.HitPoints;

    /// <summary>
    /// Sends a message, and waits until the server has handled it and everything that follows at once.
    /// </summary>
    async Task Do(Guest guest, Enum message, params object[] fields)
    {
        guest.SendToMatch(message, [guest.Id, .. fields]);
        guest.SendToMatch(NG_PLAY_LATENCY_REQ, guest.Id);
        await guest.Match.Receive(NG_PLAY_LATENCY_ACK);
        await OnLoop(() => { });
    }

    Task Go(Guest guest, Vector3 place) => Do(guest, NG_GAME_PROTOCOL_MOVE_REQ, place, 0f, 0f, 0f, 0f);

    Task Hit(Guest attacker, Guest target, int damage) =>
        Do(attacker, NG_GAME_PROTOCOL_DAMAGE_REQ, target.Id, damage, "TERN");

    /// <summary>
    /// Gives a player an item, which the player uses at once. Using the same slot again within a second would count as
    /// a repetition.
    /// </summary>
    async Task Use(Guest guest, SurvivorItemType item)
    {
        SkipTime(RequestRules.RepetitionTime);
        const int slot = 0;
        await OnLoop(() => Of(guest).AddItem(item));
        await Do(guest, NG_GAME_PROTOCOL_USE_SKILL_REQ, slot, Vector3.Zero);
    }

    async Task<Loot.PickUp> Put(SurvivorItemType kind)
    {
        Loot.PickUp made = null!;
        await OnLoop(() => made = Rules.Loot.Place(PickUp, kind));
        return made;
    }

    /// <summary>A player opens the pick-up, and is told what it contains.</summary>
    Task Open(Guest guest) => Do(guest, NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, PickUp);

    static async Task<(int Result, byte Grade)> Take(Guest guest, int code, byte grade = 0)
    {
        guest.Match.TakeAll();
        guest.SendToMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, guest.Id, PickUp, code, grade);
        var answer = await guest.Match.Receive(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK);
        answer.Read(out int result);
        // The player, the pick-up and the code.
        answer.Skip(2 + 4 + 4);
        answer.Read(out byte given);
        return (result, given);
    }

    [Fact]
    public async Task A_pick_up_is_given_once_to_a_nearby_player_who_was_offered_it()
    {
        await Begin();
        var box = await Put(MainWeapone);
        var farAway = box.Position + Vector3.UnitX * 20;

        // A player who wasn't near isn't offered anything.
        await Go(neo, farAway);
        await Open(neo);
        await Go(neo, box.Position);
        Assert.Equal(Refused, (await Take(neo, box.Codes[0])).Result);

        // Two players are offered the guns. The first one asks for something else, and then from too far away.
        await Open(neo);
        await Go(trinity, box.Position);
        await Open(trinity);
        Assert.Equal(Refused, (await Take(neo, SurvivorCodes.CodeOf(Nuclear))).Result);
        await Go(neo, farAway);
        Assert.Equal(Refused, (await Take(neo, box.Codes[0])).Result);
        // The refusal hides the box on this player's client, so it is announced again.
        const ushort count = 1;
        Assert.Equal(Payload.Of(count, PickUp, (int)MainWeapone),
            (await neo.Match.Receive(NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE)).BufferRead!.Data.ToArray());
        Assert.DoesNotContain(trinity.Match.TakeAll(),
            p => p.CommandID == (ushort)NG_GAME_PROTOCOL_SPAWN_ITEM_NOTICE);

        // The second one gets a gun, but not the grade that the message asks for. Then the box is empty.
        Assert.Equal((Taken, 0), await Take(trinity, box.Codes[2], grade: 9));
        await Go(neo, box.Position);
        Assert.Equal(Refused, (await Take(neo, box.Codes[0])).Result);
        Assert.Null(Of(neo).Guns[0].Kind);
        Assert.Equal(box.Codes[2], (int?)Of(trinity).Guns[0].Kind?.Number);
    }

    /// <summary>The client may have asked while another item was still on its way to the last free slot.</summary>
    [Theory]
    [InlineData(Rader, Refused)]
    [InlineData(Potion, Taken)]
    [InlineData(Bomb, Taken)]
    public async Task With_full_slots_only_an_item_stays_where_it_is(SurvivorItemType kind, int result)
    {
        await Begin();
        await OnLoop(() => Array.Fill(Of(neo).Slots, Stun));
        var pickUp = await Put(kind);
        await Go(neo, pickUp.Position);
        await Open(neo);
        Assert.Equal(result, (await Take(neo, pickUp.Codes[0])).Result);
        Assert.Equal(result == Refused, Rules.Loot.PickUps.Contains(pickUp));
    }

    [Theory]
    [InlineData(MainWeapone)]
    [InlineData(SubWeapone)]
    public async Task A_weapon_box_contains_three_different_guns(SurvivorItemType kind)
    {
        await Begin();
        await OnLoop(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                var codes = Rules.Loot.Place(PickUp, kind).Codes;
                var guns = Server.Catalogue.Weapons.Where(w => codes.Contains(w.Number)).Select(w => w.Base);
                Assert.Equal(3, guns.Distinct().Count());
            }
        });
    }

    [Fact]
    public async Task Players_own_guns_are_not_used_and_do_not_wear()
    {
        await Begin();
        var gun = neo.Account.FindItem(neo.Account.Loadouts[0].Slots[LoadoutRules.Primary])!;
        var before = gun.Condition;
        const byte gunCount = 1;
        const ushort wear = 1000;
        await neo.Send(KX_SAVEEQUIPDURATIONINDB_REQ, gunCount, gun.Serial, wear);
        await neo.ReceiveAll();
        // The server has handled the message, but ignored the wear in it.
        Assert.True(Of(neo).Fighter.HasReportedWear);
        Assert.Equal(before, gun.Condition);
    }

    [Fact]
    public async Task A_loading_player_can_not_be_hit_for_a_limited_time()
    {
        await Gather();
        var room = await BeginLoading((byte)EGameModeType.MODETYPE_SURVIVOR, null, [neo, trinity, tank]);
        // The match starts after a minute without the third player.
        await neo.LoadMatch(room);
        await trinity.LoadMatch(room);
        SkipTime(90);
        await neo.Receive(KX_GAMESTART_NOTICE);
        match = Server.Lobbies[0].FindPlayer(neo.Id)!.Seat!.Room.Match!;
        SkipTime(150);
        await Hit(neo, tank, 40);
        Assert.Equal(Fighter.FullHealth, HitPoints(tank));
        // The protection ends five minutes after loading began.
        SkipTime(60);
        await Hit(neo, tank, 40);
        Assert.Equal(Fighter.FullHealth - 40, HitPoints(tank));
    }

    [Fact]
    public async Task A_gun_that_is_found_again_and_again_reaches_the_top_grade_and_keeps_it()
    {
        await Begin();
        var gun = Server.Catalogue.Weapons.First();
        var grades = new List<byte>();
        await OnLoop(() =>
        {
            // The client asks for one grade more each time.
            for (byte claimed = 0; claimed <= ItemRules.TopGrade + 2; claimed++)
                grades.Add(Of(neo).GiveGun(gun, MatchSlot.Primary, claimed));
        });
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 10, 10], grades);
    }

    /// <summary>Bots spare players without a gun at first, so the server has to know who has one.</summary>
    [Theory]
    [InlineData("WREN 9", true)]
    [InlineData("TERN", false)]
    public async Task A_player_with_the_gun_of_a_dead_player_counts_as_armed(string weapon, bool isGun)
    {
        await Begin((int)Perk.WeaponPickUp);
        Assert.False(Of(neo).IsArmed);
        neo.SendToMatch(NG_GAME_PROTOCOL_ALL_AROUND_REQ, (byte)ALLAROUND_PACKET_ID.PickUp, neo.Id, tank.Id, weapon);
        await Go(neo, Vector3.Zero);
        Assert.Equal(isGun, Of(neo).IsArmed);
    }

    [Fact]
    public async Task A_request_that_arrives_again_counts_once_and_is_answered_again()
    {
        await Begin();
        await OnLoop(() => Of(neo).Potions = 3);
        // A healthy player keeps the potion.
        await Drink(copies: 1);
        Assert.Equal(3, Of(neo).Potions);
        SkipTime(RequestRules.RepetitionTime);
        await Hit(trinity, neo, damage: 90);

        // The network delivers it twice. Then the client repeats it, because the answer may be lost.
        Assert.Equal(1, await Drink(copies: 2));
        SkipTime(RequestRules.AnswerTimeout);
        Assert.Equal(1, await Drink(copies: 1));
        Assert.Equal((2, 60), (Of(neo).Potions, HitPoints(neo)));

        // From now on, the same request means another potion.
        SkipTime(RequestRules.AnswerTimeout);
        Assert.Equal(1, await Drink(copies: 1));
        Assert.Equal((1, Fighter.FullHealth), (Of(neo).Potions, HitPoints(neo)));

        // Nobody can drink what they don't have.
        await OnLoop(() => Of(neo).Potions = 0);
        SkipTime(RequestRules.RepetitionTime);
        await Hit(trinity, neo, damage: 90);
        await Drink(copies: 1);
        Assert.Equal((0, 10), (Of(neo).Potions, HitPoints(neo)));

        // Returns the number of answers.
        async Task<int> Drink(int copies)
        {
            neo.Match.TakeAll();
            for (var i = 0; i < copies; i++)
                neo.SendToMatch(NG_GAME_PROTOCOL_USE_ITEM_REQ, neo.Id, SurvivorCodes.CodeOf(Potion));

            neo.SendToMatch(NG_PLAY_LATENCY_REQ, neo.Id);
            var received = await neo.Match.ReceiveUntil(NG_PLAY_LATENCY_ACK);
            return received.Count(p => p.CommandID == (ushort)NG_GAME_PROTOCOL_USE_ITEM_ACK);
        }
    }

    /// <param name="left">The hit points of a player with this item after a hit of 40.</param>
    /// <param name="attackerLeft">The hit points of the attacker.</param>
    [Theory]
    [InlineData(Shield, 80, 100)]
    [InlineData(Immune, 100, 100)]
    [InlineData(Reflex, 60, 60)]
    public async Task An_item_changes_hits_while_it_lasts(SurvivorItemType item, int left, int attackerLeft)
    {
        await Begin();
        await Use(neo, item);
        // Two players who both reflect damage don't send it back and forth.
        await Use(trinity, Reflex);
        const int damage = 40;
        await Hit(trinity, neo, damage);
        Assert.Equal((left, attackerLeft), (HitPoints(neo), HitPoints(trinity)));

        SkipTime(25);
        await Hit(trinity, neo, damage);
        Assert.Equal((left - damage, attackerLeft), (HitPoints(neo), HitPoints(trinity)));
    }

    [Fact]
    public async Task A_stun_affects_the_next_target_and_the_big_explosion_everybody_nearby()
    {
        await Begin();
        await Use(neo, Stun);
        await Hit(neo, trinity, 1);
        await Hit(neo, tank, 1);
        tank.SendToMatch(NG_PLAY_LATENCY_REQ, tank.Id);
        Assert.Equal([trinity.Id], (await tank.Match.ReceiveUntil(NG_PLAY_LATENCY_ACK))
            .Where(p => p.CommandID == (ushort)NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE)
            .Select(p => BitConverter.ToUInt16(p.BufferRead!.Data[2..])));

        // The explosion does up to 140 damage within 45 metres, so half of it here. It doesn't hurt its owner.
        const int leftAfterHit = Fighter.FullHealth - 1, left = leftAfterHit - 140 / 2;
        await Go(neo, Vector3.Zero);
        await Go(trinity, Vector3.UnitX * 22.5f);
        await Go(tank, Vector3.UnitX * 50);
        await Use(neo, Nuclear);
        await Pass(10, () => HitPoints(trinity) < leftAfterHit);
        Assert.Equal(Fighter.FullHealth, HitPoints(neo));
        Assert.Equal(left, HitPoints(trinity));
        Assert.Equal(leftAfterHit, HitPoints(tank));
        await tank.Match.Receive(NG_GAME_PROTOCOL_BOMB_ACK);
        Assert.Equal(Payload.Of(neo.Id, trinity.Id, left, GrenadeRules.Frag),
            (await tank.Match.Receive(NG_GAME_PROTOCOL_DAMAGE_ACK)).BufferRead!.Data.ToArray());
    }

    [Fact]
    public async Task The_big_explosion_does_not_happen_if_its_owner_is_killed_in_time_and_resurrected()
    {
        await Begin();
        await OnLoop(() => Of(neo).AddItem(Resurrection));
        await Use(neo, Nuclear);
        await Hit(trinity, neo, Fighter.FullHealth);
        await Pass(5, neo.Receive(KX_USER_STUCK_RECOVER_NOTICE));
        await Go(trinity, Of(neo).Fighter.Position!.Value);
        SkipTime(5);
        // After a turn, even an empty one, the loop runs all timers that are due.
        await OnLoop(() => { });
        await OnLoop(() => Assert.Equal(Fighter.FullHealth, HitPoints(trinity)));
    }

    [Fact]
    public async Task Ranks_count_deaths_and_leaving_but_not_resurrections()
    {
        await Begin();
        var first = Of(neo).Fighter;
        var second = Of(trinity).Fighter;
        var third = Of(tank);

        // The first player dies and is resurrected. Meanwhile the third one leaves.
        await OnLoop(() => Of(neo).AddItem(Resurrection));
        await Hit(trinity, neo, Fighter.FullHealth);
        await neo.Receive(KX_USER_STUCK_NOTICE);
        tank.SendToMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, tank.Id);
        await neo.Match.Receive(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK);
        await Pass(5, neo.Receive(KX_USER_STUCK_RECOVER_NOTICE));
        Assert.Equal(Fighter.FullHealth, first.HitPoints);
        Assert.Equal(3, third.FinalRank);
        Assert.True(match.IsRunning);

        // The first player kills the second one with two hits.
        await Hit(neo, trinity, 60);
        neo.Match.TakeAll();
        neo.SendToMatch(NG_GAME_PROTOCOL_DAMAGE_REQ, neo.Id, trinity.Id, 60, "TERN");
        // A kill earns a potion.
        const int noPickUp = -2;
        const byte noGrade = 0;
        Assert.Equal(Payload.Of(Taken, neo.Id, noPickUp, SurvivorCodes.CodeOf(Potion), noGrade),
            (await neo.Match.Receive(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK)).BufferRead!.Data.ToArray());
        Assert.Equal(1, Of(neo).Potions);
        await neo.Receive(KX_GAMEEND_ACK);
        // The SP are those of SurvivalReward for the first and the second place.
        Assert.Equal((1, eResultType.Win, 200), (first.Result!.Rank, first.Result.Outcome, first.Result.Earned.Sp));
        Assert.Equal((2, eResultType.Lose, 150),
            (second.Result!.Rank, second.Result.Outcome, second.Result.Earned.Sp));
    }

    [Fact]
    public async Task A_player_respawns_where_they_died_and_not_where_their_client_has_moved_the_body()
    {
        await Begin();
        var place = Of(neo).Fighter.Position!.Value;
        await OnLoop(() => Of(neo).AddItem(Resurrection));
        await Hit(trinity, neo, Fighter.FullHealth);
        await Go(neo, place + Vector3.UnitX * 5);
        await Pass(5, neo.Receive(KX_USER_STUCK_RECOVER_NOTICE));
        Assert.Equal(place.X, Of(neo).Fighter.Position!.Value.X);
    }

    [Fact]
    public async Task The_zone_does_damage_when_the_clock_runs_out_and_can_be_moved()
    {
        await Begin();
        var far = new Vector3(1500, 0, 0);
        await Go(neo, far);
        SkipTime(SurvivalRules.SafeTime - 60);
        await trinity.Match.Receive(NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE);

        // A player outside the zone moves it, so that the others are outside. A minute later it does damage.
        await Use(neo, Changesafezone);
        Assert.Equal(far, Rules.Zone.Centre);
        Assert.Equal(Fighter.FullHealth, HitPoints(trinity));

        SkipTime(60);
        await Pass(5, () => HitPoints(trinity) < Fighter.FullHealth);
        Assert.Equal(Fighter.FullHealth, HitPoints(neo));
        await OnLoop(() => Of(tank).Fighter.HitPoints = 1);
        var death = neo.Receive(KX_USER_DEAD_NOTICE);
        await Pass(5, death);
        const ushort noKiller = 0;
        const bool isHeadshot = false;
        const int killsOfKiller = 0;
        Assert.Equal(Payload.Of(noKiller, tank.Id, "Magnetic", isHeadshot, killsOfKiller),
            (await death).BufferRead!.Data.ToArray());
    }

    /// <summary>Otherwise, hiding outside would be the best way to win.</summary>
    [Fact]
    public async Task The_zone_leaves_time_to_run_but_potions_do_not_help_for_long()
    {
        const int timeToRun = 30, maxTime = 90, damage = 2;
        await Begin();
        await Go(neo, new Vector3(1500, 0, 0));
        await Go(trinity, Rules.Zone.FinalCentre);
        await Go(tank, Rules.Zone.FinalCentre);
        SkipTime(SurvivalRules.SafeTime);
        await OnLoop(() => { });
        await OnLoop(() => Of(neo).Potions = 12);
        var lost = new List<int>();
        while (lost.Count < maxTime && Of(neo).Fighter.IsAlive)
        {
            var before = HitPoints(neo);
            SkipTime(1);
            await OnLoop(() => { });
            await OnLoop(() =>
            {
                lost.Add(before - HitPoints(neo));
                if (HitPoints(neo) <= 50)
                    Rules.Drink(Of(neo));

                // Otherwise, the server disconnects the silent clients.
                foreach (var fighter in match.Fighters)
                    fighter.SilentChecks = 0;
            });
        }

        Assert.All(lost.Take(timeToRun), loss => Assert.Equal(damage, loss));
        Assert.False(Of(neo).Fighter.IsAlive);
    }
}
