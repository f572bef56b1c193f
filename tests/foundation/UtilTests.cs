using System.Numerics;

namespace Ironveil.Tests;

/// <summary>Small helper functions of the client.</summary>
public class UtilTests : EngineFixture
{
    [Fact]
    public void A_player_s_record_is_copied_completely()
    {
        // Before the first login, there is neither a server nor a room.
        const ushort captain = 3, somebodyElse = 4;
        const int rifle = 110;
        var user = UserInfo.instance;
        Assert.Equal(eGameServerType.Unknown, Util.GetGameServerType());
        Assert.False(Util.IsCaptain(captain));

        // The current record starts as a copy of an empty one, which stays empty.
        user.Init();
        var original = user.Set.lobbyuserData;
        var current = user.myStats.lobbyuserData;
        current.kx_item[5] = new KX_ITEM { itemcode = "A011" };
        Assert.Empty(original.kx_item);
        // The server type of an empty record is 0, which means a normal server.
        Assert.True(Util.IsNormalGameServerType());

        var member = new KX_GAMEROOM_USERINFO { id = captain, captain = true, nickname = "Bob" };
        member.kx_equip_weapon_info.Add(new KX_EQUIP_WEAPON_INFO { primary_unique_id = rifle });
        user.myStats.gameRoomData.room_userdata[captain] = member;
        Assert.True(Util.IsCaptain(captain));
        Assert.False(Util.IsCaptain(somebodyElse));
        // Without an id, this asks about the local player's character, which only exists in a match.
        Assert.False(Util.IsCaptain());

        // Later changes don't affect a copy, not even those of lists inside.
        var copy = Util.SerializableDeepClone(user.myStats);
        member.rainbow_pos[0] = 9;
        member.kx_equip_weapon_info.Clear();
        var copied = copy.gameRoomData.room_userdata[captain];
        Assert.Equal(("Bob", 0), (copied.nickname, copied.rainbow_pos[0]));
        Assert.Equal(rifle, copied.kx_equip_weapon_info[0].primary_unique_id);
    }

    /// <summary>An object that can refer to itself.</summary>
    sealed class Node
    {
        public Node? Next;
        public Node?[] Others = [];
    }

    [Fact]
    public void Shared_and_circular_references_are_preserved_in_a_copy()
    {
        var node = new Node();
        node.Next = node;
        node.Others = [node, null, new Node()];
        var copy = Util.DeepClone(node);
        Assert.NotSame(node, copy);
        Assert.Same(copy, copy.Next);
        Assert.Same(copy, copy.Others[0]);
        Assert.NotSame(node.Others[2], copy.Others[2]);
        Assert.Throws<ArgumentException>(() => Util.DeepClone<Node>(null!));
    }

    [Fact]
    public void A_login_resets_the_lobby_data_but_not_the_account()
    {
        var data = new LobbyUserData { platform_id = "me", cash_coin = 4, salary = 10, nick = "Bob", weaponType = 2 };
        Assert.Equal(GradeInClan.GRADE_AWAITER, data.clan_in_grade);
        data.kx_itemKey.Add(1);
        data.Init();
        Assert.Equal(("me", 4u), (data.platform_id, data.cash_coin));
        Assert.Equal((0, "", 0), (data.salary, data.nick, data.weaponType));
        Assert.Equal(GradeInClan.GRADE_NOCLAN, data.clan_in_grade);
        Assert.Empty(data.kx_itemKey);

        var room = new GameRoomData { isObserverUI = true, max_user_count = 8, room_id = 3 };
        room.Init();
        Assert.Equal((true, 8, 0), (room.isObserverUI, room.max_user_count, room.room_id));
        Assert.Equal((byte)MAP_INDEX.MAP_REPAIRCENTER, room.map);
    }

    [Fact]
    public void Channel_types_have_names()
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        // The first channels of their type: 1 to 10 are normal, 11 and 12 for rookies, and all others for clans.
        const int clanChannel = 13, rookieChannel = 11;
        Assert.Equal("CLAN.1", Util.ChangeChannelText(clanChannel, boxtype: true));
        Assert.Equal("ROOKIE Channel 1", Util.ChangeChannelText(rookieChannel, boxtype: false));
    }

    [Theory]
    [InlineData(-180, -180)]
    [InlineData(180, 180)]
    [InlineData(200, -160)]
    [InlineData(600, 240)]
    public void An_angle_is_normalised_by_one_full_turn(float angle, float expected) =>
        Assert.Equal(expected, Util.AngleCheck(angle));

    [Fact]
    public void Layers_can_be_masked_and_changed()
    {
        Assert.Equal(~1, Util.GetLayerExcept("Default"));
        // An unknown layer removes the last one.
        Assert.Equal(int.MaxValue, Util.GetLayerExcept("nowhere"));

        var root = SceneObject.Create("root");
        var child = SceneObject.Create("child", root.Transform);
        var hidden = SceneObject.Create("hidden", root.Transform);
        const int defaultLayer = 0, before = 5;
        root.Layer = child.Layer = hidden.Layer = before;
        hidden.SetActive(false);
        Util.ChangeLayer(root, "Default");
        Assert.Equal((defaultLayer, defaultLayer), (root.Layer, child.Layer));
        Assert.Equal(before, hidden.Layer);
    }

    [Fact]
    public void The_next_value_after_the_last_enum_value_is_the_first()
    {
        Assert.Equal(eTEAMFLAG.REDTEAM, Util.EnumNext(eTEAMFLAG.INDIVIDUAL));
        const EGameModeType noSuchMode = (EGameModeType)99;
        Assert.Equal(EGameModeType.INVALID_MODE_TYPE, Util.EnumNext(noSuchMode));
        Assert.Equal(eUItype.Lobby_MainUI, "lobby_mainui".ToEnum<eUItype>());
        Assert.Throws<ArgumentException>(() => "7".ToEnum<eUItype>());
        Assert.Equal("Argument System.Int32 is not an Enum",
            Assert.Throws<ArgumentException>(() => Util.EnumNext(1)).Message);
    }

    [Fact]
    public void A_smooth_curve_passes_through_its_points()
    {
        Assert.Empty(Util.SmoothLine([], 1));

        // The corner is in the middle of the curve, which swings out before it.
        var corner = new Vector3(2, 0, 0);
        var line = Util.SmoothLine([Vector3.Zero, corner, new(2, 0, 2)], 0.5f);
        Assert.Equal(9, line.Count);
        Assert.Equal(corner, line[4]);
        Assert.True(line[3].Z < 0);
    }
}
