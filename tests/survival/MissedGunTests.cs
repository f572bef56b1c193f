using System.Numerics;
using Ironveil.Server;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Tests;

/// <summary>Otto doesn't receive the messages about the guns that Nora finds, and still sees them in her hand.</summary>
public class MissedGunTests : TwoClientsFixture
{
    /// <summary>Nora takes a gun from a box, and draws it.</summary>
    void FindGun(SurvivorItemType kind)
    {
        OnServer(match =>
        {
            var position = PlayerOnServer("Nora").Position ?? default;
            var loot = ((SurvivalRules)match.Rules).Loot;
            var place = Enumerable.Range(0, match.Arena!.Items.Count)
                .MinBy(i => Vector3.Distance(position, match.Arena.Items[i].Position));
            loot.Announce([loot.Place(place, kind)]);
        });
        Play(0.2);
        Play(Nora, $"find {kind}", "press GetItem", "wait 1.5", "press Digit2", "press Digit2", "wait 1");
    }

    /// <summary>Otto has no connection until the server has stopped repeating its messages.</summary>
    void DuringOutage(Action action)
    {
        OttosNetwork.IsDown = true;
        action();
        Play(5);
        OttosNetwork.IsDown = false;
        Play(3);
    }

    void AssertSeen(string? weapon = null)
    {
        var inHand = Nora.DescribeMatch()["Nora weapon"];
        Assert.Equal(inHand, Otto.DescribeMatch()["Nora weapon"]);
        Assert.Equal(weapon ?? inHand, inHand);
    }

    [Fact]
    public void After_an_outage()
    {
        const string knife = "TERN";
        StartMatch(EGameModeType.MODETYPE_SURVIVOR, MAP_INDEX.MAP_SURVIVAL_DESERT, goal: 0);
        AssertSeen(knife);
        DuringOutage(() =>
        {
            FindGun(MainWeapone);
            FindGun(SubWeapone);
        });
        AssertSeen();
        var pistol = Otto.DescribeMatch()["Nora weapon"];
        Play(Nora, "press Weapon1", "wait 2");
        AssertSeen();
        Assert.DoesNotContain(Otto.DescribeMatch()["Nora weapon"], new[] { knife, pistol });

        // A resurrected player holds the knife.
        OnServer(match => ((SurvivalRules)match.Rules).SurvivorOf(PlayerOnServer("Nora"))!.AddItem(Resurrection));
        DuringOutage(() => OnServer(match => match.HurtDirectly(PlayerOnServer("Nora"), Fighter.FullHealth, "Zone")));
        AssertSeen(knife);
    }

    [Fact]
    public void After_loading_for_a_long_time()
    {
        Play(Nora, $"room {(int)EGameModeType.MODETYPE_SURVIVOR} {(int)MAP_INDEX.MAP_SURVIVAL_DESERT} 0");
        Play(Otto, "join Nora");
        Nora.Begin("start");
        Play(1);
        IsOttoHanging = true;
        // The match starts without him after a minute.
        Finish(Nora);
        FindGun(MainWeapone);
        Play(5);
        IsOttoHanging = false;
        Play(Otto, "start");
        Play(1);
        AssertSeen();
    }
}
