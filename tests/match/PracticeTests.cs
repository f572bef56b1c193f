using System.Reflection;

namespace Ironveil.Tests;

/// <summary>Practice mode with more dummies than the map has places.</summary>
public class PracticeTests() : PracticeFixture(dummies: 200)
{
    [Fact]
    public void Targets_stand_at_all_spawn_points_except_the_player_s()
    {
        var places = Ingame.Instance!.IndividualSpawnPosition;
        var dummies = PoolingManager.Character.GetList().Where(c => c.IsDummy).OrderBy(c => c.Id).ToArray();
        const int firstId = 65000;
        Assert.Equal(Enumerable.Range(firstId, places.Length - 1), dummies.Select(d => (int)d.Id));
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
        // The client sends something at least every second, and each answer resets the time.
        Host.Run(5);
        Assert.InRange(Network_Ingame.ReceiveElapsed, 0, 1.1f);
        Assert.Empty(Errors);
    }

    /// <summary>Ingame subscribes to the events in one list and unsubscribes in another.</summary>
    [Fact]
    public void A_match_subscribes_to_all_events_until_its_scene_is_gone()
    {
        static bool IsSubscribed(string name)
        {
            // An event is stored in a private field of the same name.
            var field = typeof(InGameReceive).GetField(name, BindingFlags.Static | BindingFlags.NonPublic)!;
            return field.GetValue(null) is Delegate handlers
                && handlers.GetInvocationList().Any(handler => handler.Target is Ingame);
        }

        var events = typeof(InGameReceive).GetEvents().Select(e => e.Name).ToArray();
        Assert.NotEmpty(events);
        Assert.All(events, name => Assert.True(IsSubscribed(name), name));
        SceneObject.Destroy(Ingame.Instance!.Owner);
        Host.Step();
        Assert.DoesNotContain(events, IsSubscribed);
    }
}
