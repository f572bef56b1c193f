using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <inheritdoc cref="LostDatagramFixture"/>
public class TeamDatagramTests : LostDatagramFixture
{
    /// <summary>The pause between two rounds, and some time in the next one.</summary>
    const int UntilNextRound = 8;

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

    [Fact]
    public void After_an_outage_the_others_know_where_a_player_has_stopped()
    {
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        NorasNetwork.IsDown = true;
        Play(Nora, "key Forward 1", "wait 0.5");
        NorasNetwork.IsDown = false;
        Play(3);
        Assert.Empty(FindDifferences());
    }

    /// <summary>The outage is so short that it falls between two latency probes.</summary>
    [Fact]
    public void After_a_short_outage_the_others_know_where_a_player_has_stopped()
    {
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        Play(Nora, "hold Forward", "wait 0.3");
        var isDown = true;
        const int enough = 20;
        for (var i = 0; i < enough; i++)
            NorasNetwork.Disturb(Mishap.Lost, NG_GAME_PROTOCOL_MOVE_REQ, which: _ => isDown);

        Play(Nora, "wait 0.3", "release Forward", "wait 0.5");
        isDown = false;
        Play(3);
        Assert.Empty(FindDifferences());
    }

    /// <summary>
    /// Otto misses all three reports at rest, but the outage is too short for his client to ask for the state.
    /// </summary>
    [Fact]
    public void After_an_outage_a_player_sees_where_the_others_have_stopped()
    {
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        var isDown = true;
        const int enough = 40;
        for (var i = 0; i < enough; i++)
            OttosNetwork.Disturb(Mishap.Lost, NG_GAME_PROTOCOL_MOVE_ACK, which: _ => isDown);

        Play(Nora, "key Forward 0.5", "wait 1.7");
        isDown = false;
        Play(3);
        Assert.Empty(FindDifferences());
    }

    /// <summary>The outage is longer than the server repeats the hit.</summary>
    [Fact]
    public void After_a_long_outage_a_player_knows_how_many_hit_points_are_left()
    {
        StartMatch(EGameModeType.MODETYPE_TEAMSLAYER, MAP_INDEX.MAP_REPAIRCENTER, goal: 100);
        NorasNetwork.IsDown = true;
        OnServer(match => match.HurtDirectly(PlayerOnServer("Nora"), damage: 3, cause: "Zone"));
        Play(6);
        NorasNetwork.IsDown = false;
        Play(3);
        Assert.Empty(FindDifferences());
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
