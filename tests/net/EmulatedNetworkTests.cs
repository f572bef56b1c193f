using System.Net;

namespace Ironveil.Tests;

/// <summary>The real client and the real server with an emulated network between them.</summary>
public class EmulatedNetworkTests : SignedInFixture
{
    readonly EmulatedNetwork network;

    public EmulatedNetworkTests()
    {
        network = UseNetwork();
        Enter();
        network.RoundTrip = 0.15;
    }

    /// <summary>Gives the player 5 cash and asks for the new balance. Returns the balance that will arrive.</summary>
    int AskForBalance()
    {
        OnServer(() => Account.Cash += 5);
        GameNet.TCP!.SendEmpty(KX_CHECKBALANCE_REQ);
        return User.cash + 5;
    }

    /// <summary>Plays for some seconds without waiting for anything.</summary>
    void Play(double seconds)
    {
        var end = Clock.Now + seconds;
        PlayUntil(() => Clock.Now > end);
    }

    [Fact]
    public void After_an_outage_everything_is_delivered()
    {
        network.IsDown = true;
        var balance = AskForBalance();
        Play(20);
        Assert.NotEqual(balance, User.cash);

        network.IsDown = false;
        PlayUntil(() => User.cash == balance);
    }

    [PacketFilterFact]
    public void Nothing_arrives_over_dead_connections_but_they_stay_open()
    {
        network.DropConnections();
        var balance = AskForBalance();
        Play(20);
        Assert.NotEqual(balance, User.cash);
        Assert.True(GameNet.TCP!.IsConnected());
        Assert.False(SessionErrorChecker.isRecvError);
    }

    [Fact]
    public async Task Match_servers_can_be_added_while_the_network_delivers()
    {
        const int count = 500;
        using var other = new EmulatedNetwork(OwnAddress.OfNetwork(1), Address, addressKey: "", runsByItself: false);
        var adding = Task.Run(() =>
        {
            for (var port = 1; port <= count; port++)
                other.AddressFor(new IPEndPoint(IPAddress.Loopback, port));
        });
        while (!adding.IsCompleted)
            other.Deliver();

        await adding;
    }
}
