using static Ironveil.Client.EGameModeType;

namespace Ironveil.Tests;

/// <summary>The values of a player in a match: hit points, speed, armour and bonuses.</summary>
public class StatusTests : MatchFixture
{
    readonly StatusManager status = new();

    public StatusTests()
    {
        Provide("CSV/Equipitems.csv", """
            CID,SPEED,PROTECT_HEAD_2,PROTECT_UPPERBODY_2,PROTECT_LEGS_2,ADD_POINT_2
            1,0.5,10,,3,
            2,-0.25,5,7,none,4
            """);
        Provide("CSV/TitleList.csv", "ID,SPEED,ADD_POINT_2\n3,1,2\n");
        Provide("CSV/EmblemList.csv", "ID,SPEED,PROTECT_HEAD_2\n3,0.5,1\n");
        CSVManager.instance.ReadAllCsv();
    }

    [Fact]
    public void The_effects_of_worn_items_add_up()
    {
        // Both pieces of clothing, the title and the emblem of the tables above. There is no clothing 99.
        status.Set(new KX_GAMEROOM_USERINFO
        {
            character_equip_itemcode = [1, 0, 2, 99],
            title_id = 3,
            emblem_id = 3,
            change_speed = true,
            double_up = true,
        });
        status.Init();
        var now = status.Current;
        const float speed = 0.5f - 0.25f + 1 + 0.5f, headArmour = 10 + 5 + 1, points = 4 + 2;
        // Without bonuses, a player has the values of a new StatusCharacter, such as a speed of 7.
        Assert.Equal(100, now.HP);
        Assert.Equal(7 + speed, now.MoveSpeed);
        Assert.Equal((5, 7), (now.MoveAccel, now.JumpPower));
        Assert.Equal((headArmour, 7, 3), (now.ProtectHead, now.ProtectUpper, now.ProtectLeg));
        Assert.Equal(points, now.AddPoint);
        Assert.True(now is { IsWeaponChangeSpeedUp: true, IsDoubleUp: true });
        Assert.False(now.IsPointUp || now.Invincibility);
    }

    [Fact]
    public void Every_life_starts_with_fresh_values()
    {
        status.Default.HP = 80;
        status.Set(new KX_GAMEROOM_USERINFO());
        status.Init();
        Assert.Equal(status.Default, status.Current);

        // A late joiner learns the hit points of a player.
        status.Current.Invincibility = true;
        status.Current.AddSP = 5;
        status.CheckForIntrusion = true;
        status.Init(40);
        Assert.Equal(status.Default with { HP = 40 }, status.Current);
        Assert.False(status.CheckForIntrusion);
    }

    [Theory]
    [InlineData(100, 30, false, 70)]
    [InlineData(100, 150, false, 0)]
    [InlineData(50, -20, false, 70)]
    [InlineData(0, 10, false, 0)]
    [InlineData(100, int.MinValue, false, int.MaxValue)]
    [InlineData(30, 50, true, 30)]
    [InlineData(0, 50, true, 0)]
    public void Hits_do_damage_but_not_between_rounds(int before, int damage, bool isBetweenRounds, int after)
    {
        InGameObject.DeathBlock = isBetweenRounds;
        status.Current.HP = before;
        status.Damage(damage);
        Assert.Equal(after, status.Current.HP);
        Assert.Equal(after > 0, status.IsAlive);
        Assert.NotEqual(status.IsAlive, status.IsDeath);
    }

    [Fact]
    public void A_new_match_keeps_only_the_mission()
    {
        var play = new GamePlayData
        {
            eMISSIONMODE = eMISSIONMODE.PLUNDER,
            KillCount = 4,
            RoundWin = 2,
            RewardSP = 9,
            IsBackground = true,
        };
        play.InitPlayData(true, eTEAMFLAG.BLUETEAM);
        Assert.Equal(new GamePlayData
        {
            eMISSIONMODE = eMISSIONMODE.PLUNDER,
            IsCaptain = true,
            TeamFlag = eTEAMFLAG.BLUETEAM,
        }, play);
    }

    [Fact]
    public void Mode_and_slot_decide_who_is_an_enemy()
    {
        var modes = Enum.GetValues<EGameModeType>();
        Assert.Equal([MODETYPE_SINGLE, MODETYPE_TRAINING, MODETYPE_TUTORIAL, MODETYPE_SURVIVOR],
            modes.Where(m => m.IsIndividual()));
        Assert.Equal([MODETYPE_TEAM, MODETYPE_CLAN, MODETYPE_SNIPER], modes.Where(m => m.HasRounds()));
        Assert.Equal([MODETYPE_TEAMSLAYER, MODETYPE_EVENT], modes.Where(m => m.HasPoints()));
        Assert.Equal([MODETYPE_TRAINING, MODETYPE_TUTORIAL], modes.Where(m => m.IsPractice()));

        Assert.Equal(eTEAMFLAG.BLUETEAM, eTEAMFLAG.REDTEAM.OtherTeam());
        Assert.Equal(eTEAMFLAG.REDTEAM, eTEAMFLAG.BLUETEAM.OtherTeam());
        Assert.Equal(eTEAMFLAG.REDTEAM, eTEAMFLAG.INDIVIDUAL.OtherTeam());

        // In a room for spectators, the slots from 12 on are theirs.
        var room = new GameRoomData { observer = true, isObserverUI = true, max_user_count = 16, map = 3 };
        var watcher = new KX_GAMEROOM_USERINFO { pos = 13 };
        Assert.True(room.IsSpectator(watcher));
        // Leaving the room calls Init. It resets observer, but not isObserverUI and max_user_count.
        room.Init();
        Assert.False(room.IsSpectator(watcher));
        // Odd slots belong to the blue team.
        Assert.Equal(eTEAMFLAG.BLUETEAM, GameModes.TeamOfSlot(watcher.pos));
        // The map is the default one again.
        Assert.Equal((byte)MAP_INDEX.MAP_REPAIRCENTER, room.map);
        Assert.Equal((true, 16, ""), (room.isObserverUI, room.max_user_count, room.quickmatch_captin_nick));
    }
}
