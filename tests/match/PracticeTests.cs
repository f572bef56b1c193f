using System.Reflection;

namespace Ironveil.Tests;

public class PracticeTests() : PracticeFixture(dummies: 200)
{
    [Fact]
    public void Targets_stand_at_all_spawn_points_except_the_player_s()
    {
        var places = Ingame.Instance!.IndividualSpawnPosition;
        var dummies = PoolingManager.Character.GetList().Where(c => c.IsDummy).OrderBy(c => c.Id).ToArray();
        Assert.Equal(Enumerable.Range(65000, places.Length - 1), dummies.Select(d => (int)d.Id));
        Assert.Equal(places[1..].Select(p => p.Position), dummies.Select(d => d.Transform.Position));
        Assert.Equal("dummy0", dummies[0].Nickname);
        Assert.DoesNotContain(dummies[0], Ingame.Instance.TeamInfo[eTEAMFLAG.INDIVIDUAL]);
    }

    [Fact]
    public void The_player_s_requests_are_answered_without_a_server()
    {
        Network_Ingame.ReceiveElapsed = 1;
        InGameSend.SitWalk(true, true);
        Assert.Equal((true, true, 0f), (Own._PlayerSit!.IsSit, Own.Move!.IsWalk, Network_Ingame.ReceiveElapsed));
        Host.Run(5);
        Assert.InRange(Network_Ingame.ReceiveElapsed, 0, 1.1f);
        Assert.Empty(Errors);
    }

    /// <summary>Ingame subscribes to the events in one list and unsubscribes in another.</summary>
    [Fact]
    public void A_match_hears_all_events_until_its_scene_is_gone()
    {
        static IEnumerable<string> Heard() => typeof(InGameReceive).GetEvents()
            .Where(e => typeof(InGameReceive).GetField(e.Name, BindingFlags.Static | BindingFlags.NonPublic)!
                .GetValue(null) is Delegate handlers && handlers.GetInvocationList().Any(h => h.Target is Ingame))
            .Select(e => e.Name);

        Assert.Equal(typeof(InGameReceive).GetEvents().Select(e => e.Name), Heard());
        SceneObject.Destroy(Ingame.Instance!.Owner);
        Host.Step();
        Assert.Empty(Heard());
    }
}
