namespace Ironveil.Tests;

/// <summary>What happens when the player enters the lobby.</summary>
public class LobbyEntryTests : LobbyFixture
{
    /// <summary>Serial numbers. The last one belongs to an item that the player no longer owns.</summary>
    const int Rifle = 11, Broken = 12, Pistol = 13, Helmet = 21, Gone = 99;

    const int MonthlyPackage1 = 252633, MonthlyPackage2 = 252634;

    const int Character = 7;

    const byte Channel = 3;

    public LobbyEntryTests()
    {
        User.fg_usn = Character;
        User.my_channel = Channel;
        User.login_client_loading = true;
        foreach (var (serial, duration) in new[] { (Rifle, 10000), (Broken, 0), (Pistol, 500), (Helmet, 10000) })
            User.kx_item[serial] = new KX_ITEM { iasn = serial, itemcode = "A0" + serial, duration = duration };

        var character = new KX_CHARACTER { ig_usn = Character, army = 1 };
        character.equip_status[0] = Helmet;
        character.equip_status[3] = Gone;
        character.character_equip_item.Add(new KX_ITEM { iasn = Gone, itemcode = "B001" });
        User.kx_character.Add(character);
    }

    void AddLoadout(int serial, params (int Slot, int Item)[] items)
    {
        var loadout = new KX_WARE { iwsn = serial };
        foreach (var (slot, item) in items)
            loadout.iware[slot] = item;

        User.kx_ware.Add(loadout);
    }

    void Enter(eSceneType from = eSceneType.Title) => SceneObject.Create("Lobby").Add<Lobby>().Initialize([from]);

    static string Hex(params int[] numbers) => Payload.Hex(numbers);

    static int[] Slots(params (int Slot, int Item)[] items)
    {
        var slots = new int[LoadoutRules.SlotCount];
        foreach (var (slot, item) in items)
            slots[slot] = item;

        return slots;
    }

    [Fact]
    public void Entering_the_lobby_saves_what_the_player_owns_and_requests_the_rest_in_order()
    {
        AddLoadout(501, (LoadoutRules.Primary, Broken), (LoadoutRules.Secondary, Pistol), (LoadoutRules.Melee, Gone));
        AddLoadout(502, (LoadoutRules.Primary, Rifle));
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        Enter();

        // Broken and missing items are removed from the loadouts and the character.
        const int characterCount = 1, loadoutCount = 2;
        // 20 slots of 64 bits.
        var worn = new int[40];
        worn[0] = Helmet;
        Assert.Equal(
        [
            "KX_SAVEBASICCHARACTERINDB_REQ " + Hex(Character),
            "KX_SAVECHARACTERDATAINDB_REQ " + Hex(characterCount, Character) + Hex(worn),
            "KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ",
            "KX_PLATFORM_MAIL_CHECK_REQ",
            "KX_USERLISTINCHANNEL_REQ " + Payload.Hex(Channel, true),
            "KX_MESSENGER_EX_MESSENGER_OPEN",
            "KX_CLAN_INFO_REQ",
            "KX_CLAN_USERLIST_REQ 0100",
            "KX_EMBLEM_STATE_REQ",
            "KX_PLATFORM_DEVICENUMBER_REQ " + Payload.Hex(JavaPlugin.instance.GetUniqueIdntifier()!),
            "KX_ENDCLIENTLOADING_REQ 00",
            "KX_ATTENDANCE_INFO_REQ",
            "KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ",
            "KX_SAVEWAREDATAINDB_REQ " + Hex(loadoutCount)
                + Hex(501) + Hex(Slots((LoadoutRules.Secondary, Pistol)))
                + Hex(502) + Hex(Slots((LoadoutRules.Primary, Rifle))),
            "KX_PLATFORM_DISCOUNT_ITEM_LIST_REQ",
            "KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ " + Hex(MonthlyPackage1),
            "KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ " + Hex(MonthlyPackage2),
        ], Requests());
        Assert.Equal([Helmet], User.kx_character[0].character_equip_item.Select(i => i.iasn));
        Assert.False(UIManager.instance.IsOpen<LoadingUI>());
    }

    /// <summary>survivor_island is the last scene with matches. Ingame_end, the value after it, is no scene.</summary>
    [Theory]
    [InlineData(eSceneType.Lobby, false)]
    [InlineData(eSceneType.Ingame_end, false)]
    [InlineData(eSceneType.survivor_island, true)]
    public void The_main_page_opens_only_after_the_title_and_after_matches(eSceneType from, bool opens)
    {
        Enter(from);
        Assert.Equal(opens, UIManager.instance.IsOpen<Lobby_MainUI>());
    }

    /// <summary>
    /// With the item, a player has four loadouts, and otherwise two at most. If the server has sent none, it stays at
    /// none.
    /// </summary>
    [Theory]
    [InlineData(0, true, 0)]
    [InlineData(1, true, 4)]
    [InlineData(2, true, 4)]
    [InlineData(3, true, 4)]
    [InlineData(2, false, 2)]
    [InlineData(3, false, 2)]
    [InlineData(4, false, 2)]
    public void The_extra_loadouts_depend_on_their_item(int before, bool ownsItem, int after)
    {
        for (var i = 0; i < before; i++)
            AddLoadout(i + 1, (LoadoutRules.Grenade, i == 0 ? Rifle : Pistol));

        if (ownsItem)
            User.kx_webitem[LoadoutRules.ExtraItem] = new KX_WEBITEM_DATA();

        Enter();
        Assert.Equal(after, User.kx_ware.Count);

        // The extra loadouts get the grenades of the first one. Any item will do here.
        Assert.All(User.kx_ware.Skip(LoadoutRules.DefaultCount),
            loadout => Assert.Equal(Rifle, loadout.iware[LoadoutRules.Grenade]));
    }

    [Fact]
    public void After_the_tutorial_s_match_invitations_are_shown_again()
    {
        // The match has ended, and the player has left its room.
        LoadSceneManager.instance.tutorialCheck = true;
        Enter(eSceneType.Shanghai);
        const ushort room = 5;
        const byte unused = 0;
        const bool canJoinLate = true;
        SendFromLobby(KX_INVITATION_ACK, room, "Ann", "", "Join us", "", (byte)EGameModeType.MODETYPE_TEAM, unused,
            (byte)MAP_INDEX.MAP_DESERTCAMP, unused, canJoinLate, false);
        Assert.True(UIManager.instance.GetUI<LobbyTopUI>(true)!.invitePopupUI.Active);
    }

    [Fact]
    public void After_a_quick_match_the_player_leaves_its_room()
    {
        Room.room_id = 5;
        Room.isquick_match = true;
        // Without this flag, arriving in the lobby doesn't send KX_ENDCLIENTLOADING_REQ. Leaving the room of the quick
        // match does.
        User.login_client_loading = false;
        Enter(eSceneType.Shanghai);
        Assert.Equal(["KX_ENDCLIENTLOADING_REQ 00", "KX_LEAVEROOM_REQ", "KX_PLATFORM_DISCOUNT_ITEM_LIST_REQ"],
            Requests().SkipWhile(r => !r.StartsWith("KX_ENDCLIENTLOADING_REQ", StringComparison.Ordinal)).Take(3));
        Assert.False(Room.isquick_match);
        Assert.False(UIManager.instance.IsOpen<LoadingUI>());
    }

    [Fact]
    public void After_a_room_s_match_the_player_returns_to_it_and_keeps_the_monthly_packages()
    {
        // Each match is followed by a new lobby page, which asks again for the packages. The list of rooms leads back
        // to the player's room.
        Room.room_id = 5;
        Enter(eSceneType.Shanghai);
        Assert.Equal(
            [
                "KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ " + Hex(MonthlyPackage1),
                "KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_REQ " + Hex(MonthlyPackage2),
                "KX_ROOMLIST_REQ",
            ],
            Requests().TakeLast(3));
        Assert.True(IsWaiting);
    }

    /// <summary>Rank 1 needs 3499 points, and rank 2 another 556. The highest rank is 74.</summary>
    [Theory]
    [InlineData(0, 1000, 1000f / 3499)]
    [InlineData(1, 4000, 501f / 556)]
    [InlineData(74, 300000000, 1)]
    [InlineData(90, 5, 1)]
    public void The_progress_bar_shows_the_progress_to_the_next_rank(int rank, long experience, float share) =>
        Assert.Equal(share, ExperienceUI.ShareOfRank(rank, experience), 5);
}
