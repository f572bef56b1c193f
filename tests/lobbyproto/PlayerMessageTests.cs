namespace Ironveil.Tests;

public class PlayerMessageTests : LobbyFixture
{
    [Fact]
    public void Rewards_are_added_to_the_player_s_items()
    {
        Wait();
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)0, 30, 1029u);
        Assert.False(IsWaiting);
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)0, 15000, 1029u);
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)0, 15000, 1029u);
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)0, 60, 1029u);
        Assert.Equal((1029u, 60u, 3u),
            (User.kx_webitem[1029].item_code, User.kx_webitem[1029].item_timeleft, User.kx_webitem[1029].item_count));

        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)1, 30, "AB", 7, (byte)9);
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)2, 40, "BC", 8);
        AssertParts.Equal(("AB", 10000, 30, 9),
            (User.kx_item[7].itemcode, User.kx_item[7].duration, User.kx_item[7].timeleft, User.kx_item[7].itemvalue));
        Assert.Equal(("BC", 0, 40), (User.kx_item[8].itemcode, User.kx_item[8].duration, User.kx_item[8].timeleft));

        User.kx_item[7] = User.kx_item[7] with { duration = 5 };
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)2, 50, "XX", 7);
        Assert.Equal(("AB", 5, 50), (User.kx_item[7].itemcode, User.kx_item[7].duration, User.kx_item[7].timeleft));
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)1, 60, "XX", 7, (byte)1);
        AssertParts.Equal(("AB", 10000, 60, 9),
            (User.kx_item[7].itemcode, User.kx_item[7].duration, User.kx_item[7].timeleft, User.kx_item[7].itemvalue));

        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)3, 100);
        AssertMessage(1146, 1445);
        Show<InventoryUI>();
        SendFromLobby(KX_REWARDITEM_NOTICE, (ushort)0, (byte)4, 100);
        AssertMessage(1146, NoMessage);

        SendFromLobby(KX_EXPIRATIONOFTERM_ITEMCODE_NOTICE, (ushort)2, 5u, 1029u);
        Assert.Empty(User.kx_webitem);
    }

    [Fact]
    public void Ranks_change_for_the_player_and_for_others()
    {
        Room.room_userdata[5] = new KX_GAMEROOM_USERINFO { id = 5, pos = 0, nickname = "Neo" };
        Room.room_userdata[6] = new KX_GAMEROOM_USERINFO { id = 6, pos = 3, nickname = "Trinity" };
        SendFromLobby(KX_INCREASECLASS_NOTICE, 12, (byte)0);
        SendFromLobby(KX_USER_RANK_NOTICE, (byte)3, 13);
        SendFromLobby(KX_USER_RANK_NOTICE, (byte)9, 14);
        Assert.Equal((12, 12, 13), (User.rank, Room.room_userdata[5].rank, Room.room_userdata[6].rank));
    }

    [Fact]
    public void Characters_wear_what_the_player_owns()
    {
        User.kx_item[7] = new KX_ITEM { iasn = 7, itemcode = "BA" };
        User.kx_character.Add(new KX_CHARACTER());
        var worn = new object[20];
        Array.Fill(worn, 0L);
        worn[3] = 7L | 1L << 40;
        worn[4] = 8L;
        SendFromLobby(KX_CHARACTERDATAINDB_NOTICE, (short)1, 900, 1, 2, 3, 4, 5, (ushort)6, (ushort)7, worn, (byte)65);
        var character = Assert.Single(User.kx_character);
        AssertParts.Equal((900, 5, 6, 7, "A"),
            (character.ig_usn, character.death, character.army, character.skin, character.missionf));
        Assert.Equal(["BA"], character.character_equip_item.Select(i => i.itemcode));
    }

    [Fact]
    public void A_new_country_counts_once_it_is_accepted()
    {
        User.nCode = 3;
        SendFromLobby(KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, 0);
        AssertMessage(3310, 3311);
        Assert.Equal(3, User.nCode);
        SendFromLobby(KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, 1);
        Assert.Equal(Popup_Country_Change.saveNcode, User.nCode);
        Assert.Equal(["KX_USER_PROFILE_REQ 4E656F00"], Requests());
        Assert.True(IsWaiting);
    }
}
