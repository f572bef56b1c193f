using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>Three players in a survival match on the real server.</summary>
public partial class SurvivalRulesTests : ServerFixture
{
    Guest neo = null!, trinity = null!, tank = null!;
    Match match = null!;

    SurvivalRules Rules => (SurvivalRules)match.Rules;

    async Task Begin(params int[] boosters)
    {
        await Gather(boosters);
        await StartMatch((byte)EGameModeType.MODETYPE_SURVIVOR, neo, trinity, tank);
        match = Server.Lobbies[0].FindPlayer(neo.Id)!.Seat!.Room.Match!;
    }

    async Task Gather(params int[] boosters)
    {
        (neo, trinity, tank) = (await Enter("neo"), await Enter("trinity"), await Enter("tank"));
        Task reading = Task.CompletedTask;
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

    async Task Use(Guest guest, SurvivorItemType item)
    {
        await OnLoop(() => Of(guest).AddItem(item));
        await Do(guest, NG_GAME_PROTOCOL_USE_SKILL_REQ, 0, Vector3.Zero);
    }

    async Task<Loot.PickUp> Put(SurvivorItemType kind)
    {
        Loot.PickUp made = null!;
        await OnLoop(() => made = Rules.Loot.Place(0, kind));
        return made;
    }

    static async Task<(int Result, byte Grade)> Take(Guest guest, int code, byte grade = 0)
    {
        guest.Match.TakeAll();
        guest.SendToMatch(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_REQ, guest.Id, 0, code, grade);
        var answer = await guest.Match.Receive(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK);
        answer.Read(out int result);
        // The ids of player, place and item.
        answer.ReadText(10);
        answer.Read(out byte given);
        return (result, given);
    }

    [Fact]
    public async Task A_pick_up_is_given_once_to_a_nearby_player_who_was_offered_it()
    {
        const int refused = 1;
        await Begin();
        var box = await Put(MainWeapone);
        await Go(neo, box.Position + Vector3.UnitX * 20);
        await Do(neo, NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, 0);
        await Go(neo, box.Position);
        Assert.Equal(refused, (await Take(neo, box.Codes[0])).Result);

        await Do(neo, NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, 0);
        await Go(trinity, box.Position);
        await Do(trinity, NG_GAME_PROTOCOL_BOX_ITEM_INFO_REQ, 0);
        Assert.Equal(refused, (await Take(neo, SurvivorCodes.CodeOf(Nuclear))).Result);
        await Go(neo, box.Position + Vector3.UnitX * 20);
        Assert.Equal(refused, (await Take(neo, box.Codes[0])).Result);

        Assert.Equal((0, 0), await Take(trinity, box.Codes[2], grade: 9));
        await Go(neo, box.Position);
        Assert.Equal(refused, (await Take(neo, box.Codes[0])).Result);
        Assert.Equal([null, box.Codes[2]], new[] { neo, trinity }.Select(g => (int?)Of(g).Guns[0].Kind?.Number));
    }

    [Fact]
    public async Task Players_own_guns_are_not_used_and_do_not_wear()
    {
        await Begin();
        var gun = neo.Account.FindItem(neo.Account.Loadouts[0].Slots[LoadoutRules.Primary])!;
        var before = gun.Condition;
        await neo.Send(KX_SAVEEQUIPDURATIONINDB_REQ, (byte)1, gun.Serial, (ushort)1000);
        await neo.ReceiveAll();
        Assert.Equal((true, before), (Of(neo).Fighter.IsWearApplied, gun.Condition));
    }

    [Fact]
    public async Task A_loading_player_can_not_be_hit_for_a_limited_time()
    {
        await Gather();
        var room = await BeginLoading((byte)EGameModeType.MODETYPE_SURVIVOR, null, [neo, trinity, tank]);
        await neo.LoadMatch(room);
        await trinity.LoadMatch(room);
        SkipTime(61);
        await neo.Receive(KX_GAMESTART_NOTICE);
        match = Server.Lobbies[0].FindPlayer(neo.Id)!.Seat!.Room.Match!;
        await Hit(neo, tank, 40);
        Assert.Equal(100, HitPoints(tank));
        SkipTime(60);
        await Hit(neo, tank, 40);
        Assert.Equal(60, HitPoints(tank));
    }

    [Fact]
    public async Task Boosters_give_an_item_speed_a_potion_and_slots()
    {
        const int itemBoost = 3000, hasteBoost = 3001, potionBoost = 3002, bagBoost = 3003, backpackBoost = 3004;
        var potion = SurvivorCodes.CodeOf(Potion);
        await Begin(itemBoost, hasteBoost, potionBoost, bagBoost, backpackBoost);
        Assert.All([neo, trinity], guest => Assert.Equal(guest == neo ? (7, 1, true, true) : (4, 0, false, false),
            (Of(guest).Slots.Length, Of(guest).Potions, Of(guest).Slots[0] != Non, Of(guest).Has(SpeedUp))));

        // Without a wound, the potion is kept. There is no second one.
        await Do(neo, NG_GAME_PROTOCOL_USE_ITEM_REQ, potion);
        await Hit(trinity, neo, 90);
        await Do(neo, NG_GAME_PROTOCOL_USE_ITEM_REQ, potion);
        await Do(neo, NG_GAME_PROTOCOL_USE_ITEM_REQ, potion);
        Assert.Equal(60, HitPoints(neo));
    }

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
        await Hit(trinity, neo, 40);
        Assert.Equal((left, attackerLeft), (HitPoints(neo), HitPoints(trinity)));

        SkipTime(25);
        await Hit(trinity, neo, 40);
        Assert.Equal((left - 40, attackerLeft), (HitPoints(neo), HitPoints(trinity)));
    }

    [Fact]
    public async Task A_stun_affects_the_next_target_and_the_big_explosion_everybody_nearby()
    {
        await Begin();
        await Use(neo, Stun);
        await Hit(neo, trinity, 1);
        await Hit(neo, tank, 1);
        Assert.Equal([trinity.Id], tank.Match
            .TakeAll()
            .Where(p => p.CommandID == NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE.Number())
            .Select(p => BitConverter.ToUInt16(p.BufferRead!.Data[2..])));

        await Go(neo, Vector3.Zero);
        await Go(trinity, Vector3.UnitX * 22.5f);
        await Go(tank, Vector3.UnitX * 50);
        await Use(neo, Nuclear);
        // Trinity is half as far away as the explosion reaches, and gets half of its damage of 140.
        await Pass(10, () => HitPoints(trinity) < 99);
        Assert.Equal([100, 29, 99], [HitPoints(neo), HitPoints(trinity), HitPoints(tank)]);
        await tank.Match.Receive(NG_GAME_PROTOCOL_BOMB_ACK);
        Assert.Equal(Payload.Of(neo.Id, trinity.Id, 29, GrenadeRules.Frag),
            (await tank.Match.Receive(NG_GAME_PROTOCOL_DAMAGE_ACK)).BufferRead!.Data.ToArray());
    }

    [Fact]
    public async Task Ranks_count_deaths_and_leaving_but_not_resurrections()
    {
        await Begin();
        var first = Of(neo).Fighter;
        var second = Of(trinity).Fighter;
        var third = Of(tank);
        await OnLoop(() => Of(neo).AddItem(Resurrection));
        await Hit(trinity, neo, 100);
        await neo.Receive(KX_USER_STUCK_NOTICE);
        tank.SendToMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_REQ, tank.Id);
        await neo.Match.Receive(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK);
        await Pass(5, neo.Receive(KX_USER_STUCK_RECOVER_NOTICE));
        Assert.Equal((100, 3, true), (first.HitPoints, third.FinalRank, match.IsRunning));

        await Hit(neo, trinity, 60);
        neo.Match.TakeAll();
        neo.SendToMatch(NG_GAME_PROTOCOL_DAMAGE_REQ, neo.Id, trinity.Id, 60, "TERN");
        // A kill earns a potion.
        Assert.Equal(Payload.Of(0, neo.Id, -1, SurvivorCodes.CodeOf(Potion), (byte)0),
            (await neo.Match.Receive(NG_GAME_PROTOCOL_GET_SPAWN_ITEM_ACK)).BufferRead!.Data.ToArray());
        Assert.Equal(1, Of(neo).Potions);
        await neo.Receive(KX_GAMEEND_ACK);
        Assert.Equal([(1, eResultType.Win, 200), (2, eResultType.Lose, 150)],
            new[] { first, second }.Select(f => (f.Result!.Rank, f.Result.Outcome, f.Result.Earned.Sp)));
    }

    [Fact]
    public async Task The_zone_does_damage_when_the_clock_runs_out_and_can_be_moved()
    {
        await Begin();
        var far = new Vector3(1500, 0, 0);
        await Go(neo, far);
        SkipTime(SurvivalRules.SafeTime - 60);
        await trinity.Match.Receive(NG_GAME_PROTOCOL_MAGNETIC_FILED_INFO_NOTICE);
        await Use(neo, Changesafezone);
        Assert.Equal((far, 100), (Rules.Zone.Centre, HitPoints(trinity)));

        SkipTime(60);
        await Pass(5, () => HitPoints(trinity) < 100);
        Assert.Equal(100, HitPoints(neo));
        await OnLoop(() => Of(tank).Fighter.HitPoints = 1);
        var death = neo.Receive(KX_USER_DEAD_NOTICE);
        await Pass(5, death);
        Assert.Equal(Payload.Of((ushort)0, tank.Id, "Magnetic", false, 0), (await death).BufferRead!.Data.ToArray());
    }
}
