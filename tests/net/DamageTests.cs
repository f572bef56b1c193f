using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Random bytes in place of messages, for the client and for the server.</summary>
public class DamageTests : NetFixture
{
    /// <summary>These connect to other servers, whose addresses would be random too.</summary>
    static readonly int[] Excepted = [(int)KX_SERVERIP_ACK, (int)KX_PLATFORM_RECONNECT_NOTICE];

    [Fact]
    public void Random_answers_neither_block_nor_break_the_login()
    {
        Title.Initialize();
        var random = new Random(5);
        Type[] protocols =
        [
            typeof(SessionServer_Client_ProtocolList), typeof(GameServer_Client_ProtocolList),
            typeof(GameServer_Client_ProtocolList_Expansion), typeof(GameServer_Client_ProtocolList_LobbyRenewel),
            typeof(GameServer_Client_ProtocolList_InGameClan), typeof(GameServer_Client_PlatformLogin),
        ];
        var messages = protocols
            .SelectMany(protocol => Enum.GetValues(protocol).Cast<object>())
            .Select(Convert.ToInt32);
        foreach (var message in messages.Except(Excepted))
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

        Assert.Empty(Errors);
    }

    [Fact]
    public async Task Random_requests_do_not_break_the_server()
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        await Fuzzer.FuzzServer(Address, options.AddressKey, 20000);
        Assert.Empty(Errors);

        // Players can still sign in. The first account was the one with the random requests.
        using var player = await RawClient.LogIn(Address, "after", options.AddressKey);
        const int secondAccount = 2;
        Assert.True(server.Accounts.Find(secondAccount)!.HasName);
    }

    [Fact]
    public void Random_frames_and_datagrams_do_not_break_the_sessions()
    {
        Fuzzer.FuzzSession(20000);
        Fuzzer.FuzzDatagramSession(20000);
        Assert.Empty(Errors);
    }
}
