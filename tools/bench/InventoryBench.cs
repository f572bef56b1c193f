namespace Ironveil.Tools;

static class InventoryBench
{
    const int ItemCount = 500;

    /// <summary>
    /// An inventory tab with many weapons: the slowest frame while it opens for the first time, compared with a quiet
    /// one, and scrolling it in every frame, compared with the room list.
    /// </summary>
    public static void Run()
    {
        if (!CanDraw("inventory"))
            return;

        var host = new WindowHost("Bench", ScreenWidth, ScreenHeight);
        var roomListTime = RoomsBench.ScrollRooms(host);
        var screens = UIManager.instance;
        screens.DestroyAll();
        CSVManager.instance.ReadAllCsv();
        GameNet.Instance.Initialize();
        var player = UserInfo.instance.myStats.lobbyuserData;
        OpeningsBench.GivePossessions(player);
        var codes = CSVManager.instance.GetCSV(CSVManager.CSVList.Weapon)!
            .Where(row => !row.IsBlank)
            .Select(row => row["ITEMCODE"]!)
            .ToArray();
        for (var i = 100; player.kx_item.Count < ItemCount; i++)
            player.kx_item[i] = new KX_ITEM
            {
                iasn = i,
                itemcode = codes[i % codes.Length],
                duration = 10000,
                timeleft = (ushort)(i % 3 * 7500),
                enchant_grade = (byte)(i % 11),
            };

        // The times of frames in ascending order.
        double[] Frames(int count, Action<int> before) => [.. Enumerable.Range(0, count).Select(i => Time(() =>
        {
            before(i);
            host.Frame();
        })).Order()];

        screens.Open<Lobby_MainUI>();
        var inventory = screens.Open<InventoryUI>()!;
        screens.GetUI<Lobby_MainUI>(false)!.CharacterObjSetting(PageState.Inventory, true);
        const int meleeSlot = 2, allWeapons = 0;
        inventory.TouchLeftWeaponeButton(meleeSlot);
        var quiet = MedianOf(Frames(61, _ => { }));

        // As many as the inventory adds in each frame.
        const int rowsPerFrame = 10;
        var listing = Frames(ItemCount / rowsPerFrame + 1, i =>
        {
            if (i == 0)
                inventory.WeaponTab.TouchButton(allWeapons);
        });
        Print("inventory.quiet", quiet, "ms");
        // If the busy popup is still open, the list isn't complete and the time is too short. NaN is over every limit.
        Print("inventory.listing", screens.IsWaiting ? double.NaN : listing[^1] / quiet, "times", limit: 2);

        // Let the list settle.
        Frames(30, _ => { });
        const int frames = 300;
        var scrolling = Frames(frames, i => inventory.ScrollRects[0].VerticalPosition = 1 - (float)i / frames);
        Print("inventory.scroll", MedianOf(scrolling) / roomListTime, "times", limit: 1.2);
        host.Close();

        static double MedianOf(double[] sorted) => sorted[sorted.Length / 2];
    }
}
