using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

public class SurvivalEndTests : SurvivalFixture
{
    Survivor_GameEnd End => Screens.GetOpen<ResultUI>()!.SurvivorEnd.Get<Survivor_GameEnd>()!;

    [Fact]
    public void A_dead_player_gets_rank_and_reward_at_once_and_not_again_at_the_end()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.salary = 1000;
        Find(OwnId, Code(Resurrection));
        SendFromMatch(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, OwnId, Code(Potion), 1, 100);
        SendDeath(OwnId, OtherId, killsOfKiller: 1);
        // One player was out before the local player joined, and one leaves.
        SendFromMatch(NG_GAME_PROTOCOL_EXIT_DURINGPLAY_ACK, OtherId);
        SendFromLobby(KX_USER_DEAD_NOTICE, (ushort)0, OwnId, "Magnetic", false, 0);
        // The rank, the found items (a shield, two potions and a resurrection) and the used ones (a potion).
        const int rank = 14, tryHarder = 7643;
        const string found =
            """{"info" : [{"type":"6","count":"1"},{"type":"7","count":"2"},{"type":"4","count":"1"}]}""";
        Assert.EndsWith(Payload.Hex(rank, found, """{"info" : [{"type":"7","count":"1"}]}"""),
            Assert.Single(Requests(), r => r.StartsWith("KX_SAVEGAMEPOINTINDB_REQ ")));
        Assert.DoesNotContain(true, InGameSend.useType);
        Assert.Equal(["#14", "/16", "KILL : 1", "GOLD : 75", "EXP : 50", TLanguageManager.GetText(tryHarder)],
            new[] { End.Player, End.PlayerCount, End.Kill, End.Sp, End.Point, End.LastMention }.Select(t => t.Value));

        Host.Run(3.5);
        Assert.False(End.ExitButton.Interactable);
        SendFromLobby(KX_GAMEEND_ACK);
        SendNoBonus();
        Host.Run(2);
        Assert.Equal((1075, true), (user.salary, End.ExitButton.Interactable));
        Assert.DoesNotContain(Requests(), r => r.StartsWith("KX_SAVEGAMEPOINTINDB_REQ "));
    }
}

public class SurvivalRecordTests
{
    [Theory]
    [InlineData(1, 150, 200, 500)]
    [InlineData(5, 80, 150, 150)]
    [InlineData(6, 60, 90, 90)]
    [InlineData(32, 5, 10, 10)]
    [InlineData(33, 0, 0, -1)]
    [InlineData(0, 0, 0, -1)]
    public void A_rank_earns_this_reward(int rank, int points, int sp, int survivalPoints) =>
        Assert.Equal((new MatchReward(points, sp), survivalPoints),
            ((MatchReward)SurvivalReward.Of(rank), Survivor_GameEnd.Rank_SurvivorPoint(rank - 1)));

    [Fact]
    public void The_hundredth_potion_is_counted_but_not_kept()
    {
        var status = new Survivor_Status();
        for (var i = 0; i < 100; i++)
            status.AddPotionItem();

        Assert.Equal((99, """{"info" : [{"type":"7","count":"100"}]}""", """{"info" : []}"""),
            (status.GetPotionCount(), status.GetJson(true), status.GetJson(false)));
    }
}
