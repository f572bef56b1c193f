namespace Ironveil.Tools;

static class OpeningsBench
{
    /// <summary>The limits for opening a screen for the first time and again, in milliseconds.</summary>
    public const double FirstOpening = 30;
    public const double LaterOpening = 5;

    /// <summary>
    /// The time from opening a page or popup of the lobby to the end of the frame, with the code already compiled: in
    /// a new scene, where the screen has to be created, and when it already exists.
    /// </summary>
    public static void Run()
    {
        var host = StartLobby();
        const int rounds = 9;
        foreach (var page in Enum.GetValues<eUItype>().Where(CanOpen))
        {
            var first = new double[rounds];
            var later = new double[rounds];
            for (var i = 0; i < rounds; i++)
            {
                UIManager.instance.DestroyAll();
                // A new scene has no character from the last one.
                foreach (var figure in SceneObject.FindAll<Character>())
                    SceneObject.Destroy(figure.Owner);

                if (page is not (eUItype.Lobby_MainUI or eUItype.LobbyTopUI))
                    UIManager.instance.Open<Lobby_MainUI>();

                host.Step();
                first[i] = Time(() => Open(page));
                host.Run(0.5);
                UIManager.instance.CloseUI(page);
                host.Run(0.5);
                later[i] = Time(() => Open(page));
            }

            Array.Sort(first);
            Array.Sort(later);
            Print($"screens.{page}.first", first[rounds / 2], "ms", FirstOpening);
            Print($"screens.{page}.later", later[rounds / 2], "ms", LaterOpening);
        }

        Host.Reset();

        void Open(eUItype page)
        {
            SeatMembers(UserInfo.instance.myStats.gameRoomData);
            if (page == eUItype.LobbyShopUI)
                ShopBench.StockShop();

            UIManager.instance.OpenUI(page, bOverlap: false, bGetUI: false);
            host.Step();
        }
    }

    /// <summary>A lobby scene without screens and without a server.</summary>
    public static HeadlessHost StartLobby()
    {
        var host = new HeadlessHost();
        ClientSetup.Prepare();
        CSVManager.instance.ReadAllCsv();
        Scenes.StartEmpty(nameof(eSceneType.Lobby));
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        MonoSingleTon<GameNet>.Load("Core/Core");
        Tutorial.Instance.tutorial_Type = Tutorial_Type.End_AllTutorial;
        GameNet.Instance.Initialize();
        GivePossessions(UserInfo.instance.myStats.lobbyuserData);
        LoadSceneManager.instance.currentScene = eSceneType.Lobby;
        return host;
    }

    /// <summary>Gives the player a dressed character with a weapon.</summary>
    public static void GivePossessions(LobbyUserData player)
    {
        const int serial = 7;
        player.nick = "Recruit";
        player.fg_usn = serial;
        player.kx_character.Add(new KX_CHARACTER { ig_usn = serial, army = 1 });
        player.kx_item[serial] = new KX_ITEM
        {
            iasn = serial,
            itemcode = "A011",
            duration = 10000,
            timeleft = ItemRules.Permanent,
        };
        var loadout = new KX_WARE();
        loadout.iware[LoadoutRules.Primary] = serial;
        player.kx_ware.Add(loadout);
    }

    /// <summary>Fills the room with members.</summary>
    static void SeatMembers(GameRoomData room)
    {
        room.room_type = (byte)EGameModeType.MODETYPE_TEAMSLAYER;
        room.max_user_count = 16;
        for (byte i = 0; i < room.max_user_count; i++)
            room.room_userdata[i] = new KX_GAMEROOM_USERINFO
            {
                id = i,
                pos = i,
                nickname = "Member" + i,
                rank = i,
                title_id = i,
            };
    }

    static bool CanOpen(eUItype page) =>
        page is not (eUItype.LoginUI or eUItype.Popup_Notice)
        && (Assets.Load<SceneObject>("UI/Lobby/" + page) ?? Assets.Load<SceneObject>("UI/PopUp/" + page)) is not null;
}
