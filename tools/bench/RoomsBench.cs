namespace Ironveil.Tools;

/// <summary>Measures the room list of the lobby: scrolling it, and receiving many notices at once.</summary>
static class RoomsBench
{
    const int RoomCount = 300;
    const int RoomNotices = 10000;

    public static void Run()
    {
        TakeNotices();
        if (CanDraw("rooms"))
        {
            var host = new WindowHost("Bench", ScreenWidth, ScreenHeight);
            // The limit leaves time for a machine without a graphics card.
            Print("rooms.scroll", ScrollRooms(host), "ms", limit: 33);
            host.Close();
        }
    }

    /// <summary>Opens the room list with a filter and fills it.</summary>
    static Network_Lobby FillRooms(Random random, Action step)
    {
        ClientSetup.Prepare();
        Scenes.StartEmpty(nameof(eSceneType.Lobby));
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        MonoSingleTon<GameNet>.Load("Core/Core");
        Tutorial.Instance.tutorial_Type = Tutorial_Type.End_AllTutorial;
        var lobby = SceneObject.Create("Network_Lobby").Add<Network_Lobby>();
        step();
        lobby.handlers.Handle(Message(KX_ROOMLIST_ACK, p =>
        {
            p.Write((ushort)RoomCount);
            for (var i = 1; i <= RoomCount; i++)
                WriteRoom(p, i, random);
        }));
        step();
        var list = UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!;
        list.OnClick_Filter_GameMode((int)FILTER_GAMEMODE.TEAMDEATHMATCH);
        list.OnClick_Filter_Status((int)FILTER_STATE.WAITING);
        return lobby;
    }

    /// <summary>
    /// Scrolls the list in every frame while rooms are created, closed and changed, about as often as in a busy
    /// channel.
    /// </summary>
    public static double ScrollRooms(WindowHost host)
    {
        const int frames = 300, framesPerNotice = 3;
        App.TargetFrameRate = 1000;
        var random = new Random(7);
        var lobby = FillRooms(random, () => host.Frame());
        for (var i = 0; i < 60; i++)
            host.Frame();

        var view = UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!.Owner.GetBelow<ScrollView>()!;
        var times = Enumerable.Range(0, frames).Select(i =>
        {
            view.VerticalPosition = 1 - (float)i / frames;
            if (i % framesPerNotice == 0)
                lobby.handlers.Handle(MakeNotice(random));

            return Time(() => host.Frame());
        }).Order().ToArray();
        return times[frames / 2];
    }

    /// <summary>Delivers all of the server's notices at once.</summary>
    static void TakeNotices()
    {
        var host = new HeadlessHost();
        var random = new Random(7);
        var lobby = FillRooms(random, () => host.Step());

        // Each notice can only be read once.
        var notices = new Packet[RoomNotices];
        var times = new double[7];
        foreach (ref var time in times.AsSpan())
        {
            for (var i = 0; i < notices.Length; i++)
                notices[i] = MakeNotice(random);

            time = Time(() =>
            {
                foreach (var notice in notices)
                    lobby.handlers.Handle(notice);

                host.Step();
            });
        }

        Array.Sort(times);
        Print("rooms.notices", times[times.Length / 2], "ms", limit: 500);
        Host.Reset();
    }

    static Packet MakeNotice(Random random)
    {
        var room = random.Next(RoomCount) + 1;
        return random.Next(6) switch
        {
            0 => Message(KX_CREATEROOM_NOTICE, p => WriteRoom(p, room, random)),
            1 => Message(KX_DELETEROOM_NOTICE, p => p.Write((ushort)room)),
            2 => Message(KX_CHANGEROOMSTATUS_NOTICE, p =>
            {
                p.Write((ushort)room);
                p.Write((byte)random.Next(3));
            }),
            3 => Message(KX_CHANGEINTRUDE_NOTICE, p => // late joining
            {
                p.Write((ushort)room);
                p.Write(random.Next(2) == 0);
            }),
            _ => Message(KX_CHANGEROOMCOUNT_NOTICE, p => // number of players
            {
                p.Write((byte)random.Next(17));
                p.Write((ushort)room);
            }),
        };
    }

    static void WriteRoom(Packet p, int id, Random random)
    {
        p.Write((ushort)id);
        p.Write((byte)(random.Next(2) * 8 + 1)); // mode
        p.Write(false); // super
        p.Write((byte)0); // color_index
        p.Write("Room " + id);
        p.Write("Host " + id);
        p.Write(""); // color_captain
        p.Write((byte)random.Next(16)); // players
        p.Write((byte)16); // maximum
        p.Write(random.Next(8) == 0); // has a password
        p.Write((byte)random.Next(3)); // status
        p.Write(random.Next(2) == 0); // allows late joining
        p.Write(false); // teamswap
        p.Write(true); // autoFire
        p.Write(332); // emblem
        p.Write(390); // title
        p.Write((byte)0); // rainbow_type
        p.Write(0); // number of rainbow colours
        p.Write((byte)0); // spectators
        p.Write((byte)0); // maximum of spectators
        p.Write(false); // spectators need a password
    }

    public static Packet Message(GameServer_Client_ProtocolList id, Action<Packet> write)
    {
        var packet = new Packet { CommandID = (ushort)id };
        packet.SetBufferForSending(0);
        write(packet);
        packet.SetBufferForParsing(packet.StreamBuffer);
        return packet;
    }
}
