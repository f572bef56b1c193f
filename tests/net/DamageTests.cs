using Ironveil.Server;

namespace Ironveil.Tests;

public class DamageTests : NetFixture
{
    /// <summary>These connect to other servers, whose addresses would be random too.</summary>
    static readonly int[] Excepted = [55, 30010];

    [Fact]
    public void Random_answers_neither_block_nor_break_the_login()
    {
        Title.Initialize();
        var random = new Random(5);
        var messages = new[]
        {
            typeof(SessionServer_Client_ProtocolList), typeof(GameServer_Client_ProtocolList),
            typeof(GameServer_Client_ProtocolList_Expansion), typeof(GameServer_Client_ProtocolList_LobbyRenewel),
            typeof(GameServer_Client_ProtocolList_InGameClan), typeof(GameServer_Client_PlatformLogin),
        }.SelectMany(t => Enum.GetValues(t).Cast<object>().Select(Convert.ToInt32)).Except(Excepted).ToArray();

        foreach (var message in messages)
        {
            for (var i = 0; i < 200; i++)
            {
                var payload = new byte[random.Next(i < 100 ? 12 : 400)];
                random.NextBytes(payload);
                // Every other message starts with the highest counts that fit.
                if (i % 2 == 0)
                    payload.AsSpan(0, Math.Min(payload.Length, 8)).Fill(i % 4 == 0 ? (byte)0x7F : (byte)0xFF);

                var packet = new Packet { CommandID = (ushort)message };
                packet.SetBufferForParsing(payload);
                Title.handlers.Handle(packet);
            }
        }

        Assert.DoesNotContain(Errors, e => e.StartsWith("message"));
    }

    [Fact]
    public async Task Random_requests_do_not_break_the_server()
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        await Fuzzer.FuzzServer(Address, options.AddressKey, 20000);
        Assert.Empty(Errors);

        using var player = await RawClient.LogIn(Address, "after", options.AddressKey);
        Assert.True(server.Accounts.Find(2)!.HasName);
    }

    [Fact]
    public void Random_frames_and_datagrams_do_not_break_the_sessions()
    {
        Fuzzer.FuzzSession(20000);
        Fuzzer.FuzzDatagramSession(20000);
        Assert.Empty(Errors);
    }
}
