using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client against the local server and its bots, from the title into a match and back.</summary>
public class PlayTests : NetFixture
{
    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static bool IsInLobby =>
        Scenes.Active.Name == nameof(eSceneType.Lobby) && UIManager.instance.IsOpen<Lobby_MainUI>();

    [Fact]
    public void A_quick_match_and_back_to_the_lobby_twice()
    {
        // The client's frames run faster than real time, and so does the server's clock.
        using var server =
            new LocalServer(Options(Data) with { ComputerPlayers = 12, Clock = ManualClock.Running(pace: 5) });
        // A player without a nickname would first have to choose one.
        OnServer(server, () => server.Accounts.Rename(server.Accounts.FindOrCreate("neo"), "Neo"));
        CSVManager.instance.ReadAllCsv();
        DemandExactReading();
        Title.Initialize();
        SignIn("neo");

        // A quick match has 16 slots. If the channel has too few bots for them, the server adds more.
        const int botsInMatch = 15;
        for (var round = 0; round < 2; round++)
        {
            PlayUntil(() => IsInLobby);
            Assert.Equal(0, Room.room_id);
            Assert.False(InGameSend.ReadyToSend);

            // The lobby's player list also tells the client its own id.
            var look = GameNet.TCP!.GetPacketForSend();
            look.Write(User.my_channel);
            look.Write(true);
            GameNet.TCP.SendPacket(GameServer_Client_ProtocolList.KX_USERLISTINCHANNEL_REQ);
            PlayUntil(() => User.id != 0);

            // The match has begun when all bots move.
            Room.isquick_match = true;
            GameNet.TCP.SendEmpty(GameServer_Client_ProtocolList.KX_SEARCHINSERVER_REQ);
            PlayUntil(() => Ingame.Instance != null && Ingame.Instance.IsConnectedDedicate && !InputBlock.All);
            var others = PoolingManager.Character
                .GetList()
                .Where(c => !c.IsMine)
                .ToDictionary(c => c, c => c.Transform.Position);
            Assert.Equal(botsInMatch, others.Count);
            PlayUntil(() => others.All(o => Vector3.Distance(o.Key.Transform.Position, o.Value) > 2));

            // Back to the lobby.
            Network_Ingame.DisconnectDedicate();
            InGameSend.ExitGame();
            Room.Init();
            LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
        }

        PlayUntil(() => IsInLobby);
        Assert.Empty(Errors);
    }
}
