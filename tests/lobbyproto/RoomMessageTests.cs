/*
 * Checks how the client's message handlers change the state of a room. A test passes the fields of
 * one message to SendFromLobby in their wire order, then looks at Room, the popups, the open pages
 * or the requests sent in return. Member and Settings supply the fields of the member list, Enter
 * sends them, and Of fetches a member's record by player id. Most tests of single members call
 * Enter first, because the later messages only make sense against a filled Room.room_userdata. The
 * casts belong to the message format: a value's type decides how wide its field is.
 */
using System.Text;

namespace Ironveil.Tests;

/// <summary>
/// The server's messages about rooms and their members, written field by field. Each field has another value, so that
/// a mix-up is noticed. What a value means is shown by the assertion that expects it.
/// </summary>
public class RoomMessageTests : LobbyFixture
{
    /// <summary>
    /// Stranger is never listed as a member. The id serves to check messages about a player whom
    /// the room doesn't hold.
    /// </summary>
    const ushort Neo = 5, Trinity = 6, Cypher = 7, Stranger = 77;

    /// <param name="pairs">The number of colours in the name, each with its position.</param>
    static object[] Member(byte place, ushort id, string name, bool isHost = false, int effect = 0, int pairs = 0) =>
    [
        place, id, name, "7", "Clan", "8", (byte)3, "mark", (byte)41, true, (ushort)12, 100u, 200u, (byte)9,
        isHost, (byte)0,
        false, 5, 332, 390, effect, 2, (byte)1, pairs,
        Enumerable.Range(1, pairs).SelectMany(i => new object[] { (uint)i, -i }).ToArray(), true,
    ];

    /// <summary>
    /// These fields follow the last member in the list message. In order they end up as room_type,
    /// condition, autoFire, enemy, intrude, map, teamswap and observer.
    /// </summary>
    static readonly object[] Settings = [(byte)9, (byte)100, true, false, true, (byte)57, true, true];

    /// <summary>
    /// The count goes first and is taken from the array, so it agrees with the members that follow.
    /// A test that needs a wrong count has to send the message itself.
    /// </summary>
    void Enter(params object[][] members) =>
        SendFromLobby(KX_USERLISTINROOM_ACK, (byte)members.Length, members, Settings);

    KX_GAMEROOM_USERINFO Of(ushort id) => Room.room_userdata[id];

    /// <summary>
    /// The list replaces the members instead of adding to them, and its arrival ends the wait that
    /// began before it.
    /// </summary>
    [Fact]
    public void A_list_of_members_fills_the_room()
    {
        // A leftover member from an earlier room. The ids expected below don't include 99, so the
        // handler has to drop it.
        Room.room_userdata[99] = new();
        Wait();
        Enter(Member(0, Neo, "Neo", isHost: true, effect: -1, pairs: 7), Member(13, Trinity, "Trinity"));

        Assert.Equal([Neo, Trinity], Room.room_userdata.Keys.Select(k => (int)k));
        var neo = Of(Neo);
        AssertParts.Equal(("Neo", "7", "Clan", "8", 3, "mark", 41), (neo.nickname, neo.color_nickname, neo.clan_name,
            neo.color_clan_name, neo.clan_mark_pos, neo.clan_mark, neo.rank));
        AssertParts.Equal((true, 12, 100u, 200u, 9, true, 5), (neo.redcap, neo.force_define_id, neo.team_kill,
            neo.total_game, neo.out_rate, neo.captain, neo.kick_count));
        // The emblem has no effect: the client stores the -1 in this list as 0.
        AssertParts.Equal((332, 390, 0, 2, 1, true),
            (neo.emblem_id, neo.title_id, neo.emblem_effect, neo.nCode, neo.rainbow_type, neo.team_viproom));
        // Only the first five of the seven colours are stored.
        Assert.Equal(5, neo.rainbow_count);
        // Member writes pair i as colour i and position -i, so the kept pairs are 1 to 5 and -1 to
        // -5. Swapped fields would show at once by their sign.
        Assert.Equal([1u, 2, 3, 4, 5], neo.rainbow_color);
        Assert.Equal([-1, -2, -3, -4, -5], neo.rainbow_pos);
        // Trinity comes after Neo's seven pairs. Her fields are only right if the handler also
        // reads the two pairs it doesn't store; otherwise their 16 bytes would be taken for the
        // start of her record.
        Assert.Equal((13, "Trinity", false), (Of(Trinity).pos, Of(Trinity).nickname, Of(Trinity).captain));
        AssertParts.Equal((9, 100, true, false, true, 57, true, true),
            (Room.room_type, Room.condition, Room.autoFire, Room.enemy, Room.intrude, Room.map,
                Room.teamswap, Room.observer));
        Assert.False(IsWaiting);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Follows one room through several messages that build on each other, so the order of the
    /// steps matters.
    /// </summary>
    [Fact]
    public void Members_join_leave_and_change()
    {
        Enter(Member(0, Neo, "Neo", isHost: true));
        SendFromLobby(KX_ENTERROOM_NOTICE, new NewMember(Trinity, "Trinity", Slot: 1)
        {
            NameColour = "3",
            Clan = "Clan",
            ClanColour = "4",
            ClanMarkPlace = 2,
            ClanMark = "mark",
            Rank = 40,
            HasRedCap = true,
            Character = 11,
            TeamKills = 1,
            Matches = 2,
            LeaveRate = 3,
            Kicks = 4,
            Emblem = 5,
            Title = 6,
            EmblemEffect = -7,
            RainbowType = 8,
            Country = 9,
            Rainbow = [(10, 11)],
        }.Fields);
        var trinity = Of(Trinity);
        Assert.Equal(("Trinity", 1), (trinity.nickname, trinity.pos));
        Assert.Equal(("3", "4"), (trinity.color_nickname, trinity.color_clan_name));
        Assert.Equal((40, 11), (trinity.rank, trinity.force_define_id));
        Assert.Equal((4, 5, 6), (trinity.kick_count, trinity.emblem_id, trinity.title_id));
        // Unlike the -1 in the member list, the negative effect is kept here. The lobby sends
        // RainbowType before Country, so reading them in the order used during a match would give
        // 9 and 8.
        Assert.Equal((-7, 8, 9), (trinity.emblem_effect, trinity.rainbow_type, trinity.nCode));
        Assert.Equal((1, 10u, 11), (trinity.rainbow_count, trinity.rainbow_color[0], trinity.rainbow_pos[0]));

        const byte ready = (byte)StatusType.Ready, inInventory = (byte)StatusType.Inventory, memberCount = 3;
        // The count of three includes Stranger, whose entry has to be skipped without adding a
        // member. The check of the ids at the end of this test would reveal one.
        SendFromLobby(KX_ALLUSERSTATE_NOTICE, memberCount, Neo, ready, Trinity, inInventory, Stranger, ready);
        SendFromLobby(KX_CLIENTLOADING_NOTICE, Trinity, true);
        Assert.Equal((ready, inInventory, true), (Of(Neo).ready, Of(Trinity).ready, Of(Trinity).client_loading));

        // The role moves rather than spreads: Neo has to lose it when Trinity gets it.
        SendFromLobby(KX_CHANGEORDER_NOTICE, Trinity, true);
        Assert.Equal((false, true, true), (Of(Neo).captain, Of(Trinity).captain, Of(Trinity).team_viproom));
        // Even if the new host is unknown, the old one is cleared first, so the room is left
        // without a host.
        SendFromLobby(KX_CHANGEORDER_NOTICE, Stranger, true);
        Assert.DoesNotContain(Room.room_userdata.Values, m => m.captain);

        // The second notice concerns a player who is already gone and has to change nothing.
        SendFromLobby(KX_LEAVEROOM_NOTICE, Trinity);
        SendFromLobby(KX_LEAVEROOM_NOTICE, Trinity);
        Assert.Equal([Neo], Room.room_userdata.Keys.Select(k => (int)k));
    }

    /// <summary>
    /// Neo is in the list beforehand and Trinity is not, so the same message is tried on an
    /// existing record and on a missing one.
    /// </summary>
    [Fact]
    public void Equipment_messages_complete_a_member_or_create_one()
    {
        // Two loadouts with the numbers 100 and 101 in their first fields, and 20 pieces of clothing.
        void Equip(ushort id, string name) =>
            SendFromLobby(KX_USERDBINFO_NOTICE, (byte)1, (ushort)3, id, (ushort)2, (byte)1,
            (byte)4, "Clan", (byte)5, "mark", (byte)42, (byte)6, (byte)7,
            332, 390, 1, 2, Encoding.UTF8.GetBytes(name.PadRight(16, '\0')), (ushort)2,
            Enumerable.Range(0, 2).Select(i => new object[]
            {
                (ushort)(100 + i), (ushort)2, (ushort)3, (ushort)4, (ushort)5, 6, (ushort)7, (ushort)8, (ushort)9,
                (ushort)10, (ushort)11, 12,
                (ushort)13, (ushort)14, (ushort)15, (ushort)16, (ushort)17, (ushort)18, (ushort)19,
            }).ToArray(),
            Enumerable.Range(1, 20).Cast<object>().ToArray());

        Enter(Member(0, Neo, "Neo", isHost: true));
        Equip(Neo, "Neo");
        // The name field has a fixed size of 16 bytes, padded with zeros. This name fills it
        // completely, so no zero marks its end.
        Equip(Trinity, "sixteen letters!");
        var neo = Of(Neo);
        // The position was 0 and the rank 41 in the list. The equipment message overwrites them
        // with 4 and 42.
        AssertParts.Equal((3, 2, 1, 4, 42, 6, 7), (neo.id_in_room, neo.country, neo.character_type, neo.pos, neo.rank,
            neo.league_rank, neo.league_placement_grade));
        // The equipment message carries none of these three, so they have to survive from the
        // list.
        Assert.Equal((true, "7", 100u), (neo.captain, neo.color_nickname, neo.team_kill));
        Assert.Equal([100, 101], neo.kx_equip_weapon_info.Select(w => (int)w.primary_unique_id));
        // Only the first field differs between the loadouts. Checking the second one up to its
        // last field shows that the first was read with the right length.
        AssertParts.Equal((6, 12, 13, 16, 19), (neo.kx_equip_weapon_info[1].primary_bullet_mark_type,
            neo.kx_equip_weapon_info[1].secondary_bullet_mark_type,
            neo.kx_equip_weapon_info[1].throw1_unique_id, neo.kx_equip_weapon_info[1].melee_unique_id,
            neo.kx_equip_weapon_info[1].melee_enchant_2nd_category));
        Assert.Equal(Enumerable.Range(1, 20), neo.character_equip_itemcode);
        // Texts that the message lacks are empty in a new record, not null.
        Assert.Equal(("sixteen letters!", 6, ""), (Of(Trinity).nickname, Of(Trinity).id, Of(Trinity).color_nickname));

        // For a quick match, the host is announced beforehand.
        SendFromLobby(KX_GAMEROOM_ID_NOTICE, (ushort)8, "Trinity", false);
        // The notice names the host by nickname and has no player id, while player 6 is still
        // called "sixteen letters!" from above. The role can therefore only be settled when the
        // equipment arrives with the names: Neo loses it and Trinity gains it.
        Equip(Neo, "Neo");
        Equip(Trinity, "Trinity");
        Assert.Equal((8, false, true), (Room.room_id, Of(Neo).captain, Of(Trinity).captain));
    }

    /// <summary>
    /// Both messages update a part of a record. They differ for an unknown player: item effects
    /// create a record, buffs don't.
    /// </summary>
    [Fact]
    public void Item_effects_and_buffs_change_nothing_else_about_a_member()
    {
        // The 16 flags alternate, beginning with true, so reading them one place off would invert
        // each of them. Six colours are sent, one more than a record holds.
        void Effects(ushort id) => SendFromLobby(KX_WEBITEMLIST_NOTICE, id, (ushort)0, "5", true, false, "dot",
            Enumerable.Range(0, 16).Select(i => (object)(i % 2 == 0)).ToArray(), (ushort)21, (ushort)22, (byte)2, 6,
            Enumerable.Range(1, 6).SelectMany(i => new object[] { (uint)i, i }).ToArray());

        const ushort unknown = 9;
        Enter(Member(0, Neo, "Neo"));
        // Neo was listed without colours, so the first colour of this copy is 0. It has to stay 0
        // although the message brings colour 1.
        var before = Of(Neo);
        Effects(Neo);
        Effects(unknown);
        var neo = Of(Neo);
        AssertParts.Equal(("Neo", "5", true, "dot", 21, 22),
            (neo.nickname, neo.color_nickname, neo.double_up, neo.crosshair, neo.spray_id, neo.disguise_character));
        AssertParts.Equal((true, false, true, false),
            (neo.pickup_weapon, neo.change_speed, neo.point_x2, neo.add_type));
        // The record copied before the message must not share its array of colours with the new one.
        Assert.Equal((5, 0u), (neo.rainbow_count, before.rainbow_color[0]));
        // Both values come from the list. The message doesn't carry them and must not reset them.
        Assert.Equal((true, 2), (neo.team_viproom, neo.nCode));
        // The record is stored under the key 9 but its own id stays 0, so the two can't be assumed
        // to agree after this message.
        Assert.Equal(("", 0, "5"), (Of(unknown).nickname, Of(unknown).id, Of(unknown).color_nickname));

        // Of twelve buffs, ten are kept. The last element of the array is 10, which also shows
        // that the array ends there.
        SendFromLobby(KX_BUFFITEMLIST_NOTICE, Neo, (ushort)0, 12u,
            Enumerable.Range(1, 12).Cast<object>().ToArray());
        SendFromLobby(KX_BUFFITEMLIST_NOTICE, Stranger, (ushort)0, 1u, 1);
        Assert.Equal((10u, 10), (Of(Neo).buff_count, Of(Neo).buffitem_define_id[^1]));
        // An empty list has to clear the old entries as well as the count, hence the sum over the
        // whole array.
        SendFromLobby(KX_BUFFITEMLIST_NOTICE, Neo, (ushort)0, 0u);
        Assert.Equal((0u, 0), (Of(Neo).buff_count, Of(Neo).buffitem_define_id.Sum()));
        Assert.False(Room.room_userdata.ContainsKey(Stranger));
    }

    /// <summary>
    /// A count in a message is only an upper limit. Reading stops where the bytes end, and what was
    /// complete by then is kept.
    /// </summary>
    [Fact]
    public void A_truncated_message_with_a_huge_count_ends_with_its_bytes()
    {
        // Announces 255 members but contains two, and the settings of the room are missing too.
        SendFromLobby(KX_USERLISTINROOM_ACK, byte.MaxValue, Member(0, Neo, "Neo"), Member(1, Trinity, "Trinity"));
        Assert.Equal([Neo, Trinity], Room.room_userdata.Keys.Select(k => (int)k));

        // The message announces a huge number of colours for the name, but ends one byte after the first.
        const int colourCountField = 23;
        var cut = Member(0, Cypher, "Cypher");
        // Index 23 is the place of the number of pairs in Member, so the constant has to follow
        // any change to the order of the fields there. The slice below keeps the fields 0 to 23
        // and drops the rest.
        cut[colourCountField] = int.MaxValue;
        SendFromLobby(KX_USERLISTINROOM_ACK, (byte)1, cut[..(colourCountField + 1)], 1u, 2, (byte)1);
        // The stored count is the number of complete pairs, here 1. It is neither the announced
        // number nor the limit of five.
        Assert.Equal((1, 1u), (Of(Cypher).rainbow_count, Of(Cypher).rainbow_color[0]));
        // The same with buffs: 4,294,967,295 are announced and one is present. It also needs
        // Cypher's record, which has to exist although his own message was cut off.
        SendFromLobby(KX_BUFFITEMLIST_NOTICE, Cypher, (ushort)0, uint.MaxValue, 4);
        Assert.Equal((1u, 4), (Of(Cypher).buff_count, Of(Cypher).buffitem_define_id[0]));
    }

    /// <summary>The numbers of texts about creating a room.</summary>
    const int CreateRoom = 1920, NotCreated = 1961, TooManyRooms = 3207;

    /// <summary>
    /// A room only counts as created if the result is 0 and the id isn't. The second row has the
    /// result 0 with the id 0 and is treated as a failure.
    /// </summary>
    [Theory]
    [InlineData(0, 4, 0, NoMessage, true)]
    [InlineData(0, 0, CreateRoom, NotCreated, false)]
    [InlineData(2, 4, NotCreated, TooManyRooms, false)]
    [InlineData(1, 4, CreateRoom, NotCreated, false)]
    public void Creating_a_room_opens_it_or_explains_why_not(byte result, ushort id, int title, int body, bool isIn)
    {
        Wait();
        SendFromLobby(KX_CREATEROOM_ACK, result, id);
        AssertMessage(title, body);
        Assert.Equal(isIn ? ["KX_USERLISTINROOM_REQ"] : [], Requests());
        // The busy popup stays open until the list of members arrives. After joining a room, it closes at once.
        Assert.Equal((isIn, isIn ? id : 0), (IsWaiting, Room.room_id));
    }

    /// <summary>The reasons why a player can't join a room, as numbers of texts.</summary>
    const int Unavailable = 2026, IsGone = 2027, WrongPassword = 2028, CantJoinNow = 1959, IsAboutToStart = 1985,
        ChannelIsFull = 2031, RoomIsFull = 2030, CantJoin = 2029;

    /// <summary>
    /// Each refusal has its own text, and result 4 has two, chosen by whether the selected room can
    /// be joined late.
    /// </summary>
    [Theory]
    [InlineData(0, NoMessage)]
    [InlineData(1, Unavailable)]
    [InlineData(2, IsGone)]
    [InlineData(3, WrongPassword)]
    [InlineData(4, CantJoinNow)]
    [InlineData(4, IsAboutToStart, true)]
    [InlineData(5, ChannelIsFull)]
    [InlineData(6, RoomIsFull)]
    // The client has no text for this one.
    [InlineData(7, NoMessage)]
    [InlineData(11, CantJoin)]
    public void Joining_a_room_opens_it_or_explains_why_not(byte result, int body, bool canJoinLate = false)
    {
        var list = UIManager.instance.GetUI<Lobby_WaitingRoomUI>(true)!;
        list.SelectRoomInfo.room_intrude = canJoinLate;
        const ushort room = 4;
        const int unused = 0;
        // The fields around the result are ignored, so the client has to take the id of the room
        // from its own request. Without this line, Room.room_id couldn't become 4.
        list.requestedRoom = room;
        Wait();
        SendFromLobby(KX_ENTERROOM_ACK, unused, result, unused);
        AssertMessage(Texts.Notice, body);
        var isIn = result == 0;
        Assert.Equal(isIn ? ["KX_USERLISTINROOM_REQ"] : [], Requests());
        Assert.Equal((false, isIn ? room : 0), (IsWaiting, Room.room_id));
    }

    /// <summary>
    /// The server accepts, but the selected room is a practice room that is already playing. The
    /// client then doesn't ask for the list of members, as it does after any other result of 0
    /// tested here.
    /// </summary>
    [Fact]
    public void A_running_practice_room_can_not_be_entered()
    {
        const int playing = 2, unused = 0;
        const byte accepted = 0;
        UIManager.instance.GetUI<Lobby_WaitingRoomUI>(true)!.SelectRoomInfo.room_status = playing;
        Room.room_type = (byte)EGameModeType.MODETYPE_TRAINING;
        SendFromLobby(KX_ENTERROOM_ACK, unused, accepted, unused);
        Assert.Empty(Requests());
    }

    [Theory]
    [InlineData(KX_LEAVEROOM_ACK)]
    [InlineData(KX_FORCEDLEAVEROOM_ACK)]
    public void Leaving_clears_the_room_whatever_is_open(Enum message)
    {
        // Both values differ from their defaults, so that the reset is visible.
        Room.room_id = 4;
        Room.isquick_match = true;
        Show<LoadingUI>();
        SendFromLobby(message);
        Assert.Equal((0, false), (Room.room_id, Room.isquick_match));
        // Only the answer to a normal leave also closes the loading screen.
        Assert.Equal(message is KX_LEAVEROOM_ACK, !UIManager.instance.IsOpen<LoadingUI>());
    }

    /// <summary>
    /// The kick is known from User.isKicked, which has to be set before the answer arrives.
    /// </summary>
    [Fact]
    public void Being_kicked_from_a_room_also_closes_the_pages_above_it()
    {
        var screens = UIManager.instance;
        Show<Lobby_EnterRoomUI>();
        User.isKicked = true;
        Show<RankingUI>();
        // The list holds the pages from bottom to top. Ranking lies above the room and has to
        // vanish both from the screen and from this list.
        screens.nowUI.AddRange([eUItype.Lobby_MainUI, eUItype.Lobby_EnterRoomUI,
            eUItype.LobbyMailUI, eUItype.RankingUI]);
        SendFromLobby(KX_LEAVEROOM_ACK);
        Assert.False(screens.IsOpen<Lobby_EnterRoomUI>());
        Assert.False(screens.IsOpen<RankingUI>());
        Assert.DoesNotContain(eUItype.RankingUI, screens.nowUI);
    }

    /// <summary>
    /// The answer holds only a result. The slot isn't 0, so a position that was reset by mistake
    /// would be noticed.
    /// </summary>
    [Fact]
    public void A_refused_slot_change_moves_nobody()
    {
        const byte slot = 2, refused = 1;
        const int slotTaken = 2316;
        Enter(Member(slot, Neo, "Neo"));
        SendFromLobby(KX_USERLOCATION_ACK, refused);
        AssertMessage(Texts.Notice, slotTaken);
        Assert.Equal(slot, Of(Neo).pos);
    }
}
