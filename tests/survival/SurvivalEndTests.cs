using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>The result of a survival match.</summary>
public class SurvivalEndTests : SurvivalFixture
{
    /// <summary>The part of the result screen for this mode.</summary>
    Survivor_GameEnd End => Screens.GetOpen<ResultUI>()!.SurvivorEnd.Get<Survivor_GameEnd>()!;

    [Fact]
    public void A_dead_player_gets_rank_and_reward_at_once_and_not_again_at_the_end()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        // SurvivalReward gives 75 SP and 50 experience for places 13 to 18. The hint is that for places from 13 on.
        const int spBefore = 1000, reward = 75, hint = 7643;
        user.salary = spBefore;

        // The player finds a resurrection, uses one of two potions, and kills somebody.
        const int potionsLeft = 1, hp = 100;
        Find(OwnId, Code(Resurrection));
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OwnId, Code(Potion), potionsLeft, hp);
        SendDeath(OwnId, OtherId, killsOfKiller: 1);
        // The killed player leaves, but counts only once. Another one of the 16 was out from the start, so the next
        // rank is 14.
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        // The player dies outside the zone, so there is no killer. This message always means a final death: the server
        // sends KX_USER_STUCK_NOTICE instead if a resurrection saves the player.
        SendDeath(killer: 0, OwnId, killsOfKiller: 0, weapon: "Magnetic");

        // The end of the report: the rank, and the types of the items that the player found and used. The shield (6)
        // and both potions (7) are from the first message of the match; 4 is the resurrection.
        const int rank = 14;
        const string found =
            """{"info" : [{"type":"6","count":"1"},{"type":"7","count":"2"},{"type":"4","count":"1"}]}""";
        const string used = """{"info" : [{"type":"7","count":"1"}]}""";
        Assert.EndsWith(Payload.Hex(rank, found, used),
            Assert.Single(Requests(), r => r.StartsWith("KX_SAVEGAMEPOINTINDB_REQ ")));
        // Survival has no loadouts, so none counts as used.
        Assert.DoesNotContain(true, InGameSend.useType);
        Assert.Equal("#14", End.Player.Value);
        Assert.Equal("/16", End.PlayerCount.Value);
        Assert.Equal("KILL : 1", End.Kill.Value);
        Assert.Equal($"GOLD : {reward}", End.Sp.Value);
        Assert.Equal("EXP : 50", End.Point.Value);
        Assert.Equal(TLanguageManager.GetText(hint), End.LastMention.Value);

        // The player stays until the end of the match, and isn't rewarded again.
        Host.Run(3.5);
        Assert.False(End.ExitButton.Interactable);
        SendFromLobby(KX_GAMEEND_ACK);
        EndWithoutBonus();
        Host.Run(2);
        Assert.Equal(spBefore + reward, user.salary);
        Assert.True(End.ExitButton.Interactable);
        Assert.DoesNotContain(Requests(), r => r.StartsWith("KX_SAVEGAMEPOINTINDB_REQ "));
    }

    [Fact]
    public void A_player_who_leaves_before_the_resurrection_takes_a_place()
    {
        SendFromLobby(KX_USER_STUCK_NOTICE, OwnId, OtherId, "TERN");
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        SendDeath(killer: 0, OwnId, killsOfKiller: 0, weapon: "Magnetic");
        // Another one of the 16 was out from the start.
        Assert.Equal((15, 14), (Status.GetDeadUser_rank(OtherId), Status.GetDeadUser_rank(OwnId)));
    }
}

/// <summary>The rewards for each rank, and the list of items that the server gets.</summary>
public class SurvivalRecordTests
{
    [Theory]
    [InlineData(1, 150, 200, 500)]
    [InlineData(5, 80, 150, 150)]
    [InlineData(6, 60, 90, 90)]
    [InlineData(32, 5, 10, 10)]
    [InlineData(33, 0, 0, -1)]
    [InlineData(0, 0, 0, -1)]
    public void A_rank_earns_this_reward(int rank, int points, int sp, int survivalPoints)
    {
        Assert.Equal(new MatchReward(points, sp), SurvivalReward.Of(rank));
        Assert.Equal(survivalPoints, Survivor_GameEnd.Rank_SurvivorPoint(rank - 1));
    }

    [Fact]
    public void The_hundredth_potion_is_counted_but_not_kept()
    {
        var status = new Survivor_Status();
        for (var i = 0; i < 100; i++)
            status.AddPotionItem();

        Assert.Equal(99, status.GetPotionCount());
        Assert.Equal("""{"info" : [{"type":"7","count":"100"}]}""", status.GetJson(isGet: true));
        Assert.Equal("""{"info" : []}""", status.GetJson(isGet: false));
    }
}
