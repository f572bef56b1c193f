namespace Ironveil.Tools;

static class LoginsBench
{
    const int LoginCount = 500;

    /// <summary>Five hundred new players sign in at the same time and stay online.</summary>
    public static void Many()
    {
        using var server = new ServerProcess();
        var key = Settings.Get("AddressKey");
        RawClient[] players = [];
        var time = Time(() => players = Task.WhenAll(Enumerable.Range(0, LoginCount)
            .Select(i => RawClient.LogIn(ServerProcess.Address, "player" + i, key))).GetAwaiter().GetResult());

        Print("logins", time / 1000, "s", limit: 10);
        Print("logins-memory", server.Memory, "MB", limit: 200);
        foreach (var player in players)
            player.Dispose();
    }

    /// <summary>The time from signing in to entering a channel, with the real client at 60 frames per second.</summary>
    public static void One()
    {
        using var server = new ServerProcess();
        // Creates the account, so that the measured login doesn't stop to ask for a name.
        RawClient.LogIn(ServerProcess.Address, "bench", Settings.Get("AddressKey")).GetAwaiter().GetResult().Dispose();

        Environment.SetEnvironmentVariable("KX_SessionServer", ServerProcess.Address);
        ClientSetup.Prepare();
        var host = new HeadlessHost();
        Scenes.StartEmpty("Title");
        UserInfo.instance.Init();
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Core")!);
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        var title = SceneObject.Create("Network_Title").Add<Network_Title>();
        var user = UserInfo.instance.myStats.lobbyuserData;
        title.Initialize();
        PlayUntil(host, () => user.session_server_connect);

        user.platform_id = "bench";
        user.platform_type = PlatformType.Google;
        var request = GameNet.TCP!.GetPacketForSend();
        request.Write((int)user.platform_type);
        request.Write(user.platform_id);
        request.Write(0); // country
        GameNet.TCP.SendPacket(GameServer_Client_PlatformLogin.KX_PLATFORM_LOGIN_REQ);
        // Counted in frames, because a frame that a busy machine delays says nothing about the login.
        var start = Clock.Now;
        PlayUntil(host, () => LoadSceneManager.instance.currentScene == eSceneType.Lobby);

        Print("login", Clock.Now - start, "s", limit: 1.3);
        GameNet.Instance.Destroy();
        Scenes.StartEmpty("");
        Environment.SetEnvironmentVariable("KX_SessionServer", null);
    }

    /// <summary>Runs frames in real time.</summary>
    static void PlayUntil(HeadlessHost host, Func<bool> condition)
    {
        var end = Clock.Now + 30;
        while (!condition())
        {
            if (Clock.Now > end)
                throw new TimeoutException("the login takes too long");

            var frame = System.Diagnostics.Stopwatch.StartNew();
            host.Step();
            var remaining = TimeSpan.FromSeconds(1 / 60.0) - frame.Elapsed;
            if (remaining > TimeSpan.Zero)
                Thread.Sleep(remaining);
        }
    }
}
