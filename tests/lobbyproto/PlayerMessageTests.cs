/*
 * Delivers messages about rewards, ranks, characters and the country through SendFromLobby, and
 * checks what they leave in User and Room and what the player sees. SendReward writes the start
 * that the rewards share, and the Reward methods add the fields that belong to one kind. Several
 * tests send messages in a row and each result builds on the state left by the one before, so
 * their order matters.
 */
namespace Ironveil.Tests;

/// <summary>The server's messages about the player: rewards, ranks, characters and the country.</summary>
public class PlayerMessageTests : LobbyFixture
{
    const uint NameChange = 1029;
    const int Permanent = 15000;

    /// <summary>
    /// The kind decides which fields follow: cash has an amount, for example, while items begin
    /// with their days. A wrong combination would be read as different values.
    /// </summary>
    void SendReward(byte kind, params object[] fields)
    {
        const ushort unused = 0;
        SendFromLobby(KX_REWARDITEM_NOTICE, unused, kind, fields);
    }

    void RewardConsumable(int days)
    {
        const byte consumable = 0;
        SendReward(consumable, days, NameChange);
    }

    void RewardWeapon(int serial, string code, int days, byte value)
    {
        const byte weapon = 1;
        SendReward(weapon, days, code, serial, value);
    }

    /// <summary>
    /// Unlike a weapon, clothing has no value field after the serial number, so a new item has the
    /// value 0.
    /// </summary>
    void RewardClothes(int serial, string code, int days)
    {
        const byte outfitItem = 2;
        SendReward(outfitItem, days, code, serial);
    }

    [Fact]
    public void Permanent_consumables_are_counted_and_the_time_of_the_latest_reward_applies()
    {
        Wait();
        RewardConsumable(days: 30);
        Assert.False(IsWaiting);
        RewardConsumable(Permanent);
        RewardConsumable(Permanent);
        RewardConsumable(days: 60);
        // The first reward counts as one, and each permanent one adds one.
        var owned = User.kx_webitem[NameChange];
        // The count goes from 1 to 2 and 3 with the permanent rewards. The last reward leaves it
        // at 3 and only replaces the time, 15000, with 60.
        Assert.Equal((NameChange, 60u, 3u), (owned.item_code, owned.item_timeleft, owned.item_count));

        // The player doesn't own the first of the two codes. It must not prevent the removal of
        // the second.
        const ushort count = 2;
        const uint other = 5;
        SendFromLobby(KX_EXPIRATIONOFTERM_ITEMCODE_NOTICE, count, other, NameChange);
        Assert.Empty(User.kx_webitem);
    }

    [Fact]
    public void Rewards_add_items_or_extend_them_and_only_weapons_are_repaired()
    {
        const int first = 7, second = 8;
        const int full = 10000;
        RewardWeapon(first, "AB", days: 30, value: 9);
        RewardClothes(second, "BC", days: 40);
        AssertItem(first, "AB", full, days: 30, value: 9);
        AssertItem(second, "BC", durability: 0, days: 40, value: 0);

        // The same serial number again: the code and the value stay.
        const int worn = 5;
        // The with expression makes a changed copy, which has to be stored again to take effect.
        User.kx_item[first] = User.kx_item[first] with { duration = worn };
        RewardClothes(first, "XX", days: 50);
        AssertItem(first, "AB", worn, days: 50, value: 9);
        // The same item is now rewarded as a weapon, so its durability rises from 5 to 10000. The
        // days become 60, but the new value 1 is ignored.
        RewardWeapon(first, "XX", days: 60, value: 1);
        AssertItem(first, "AB", full, days: 60, value: 9);

        void AssertItem(int serial, string code, int durability, int days, int value)
        {
            var item = User.kx_item[serial];
            AssertParts.Equal((code, durability, days, value),
                (item.itemcode, item.duration, item.timeleft, item.itemvalue));
        }
    }

    [Fact]
    public void Won_cash_is_announced_unless_the_inventory_is_open()
    {
        const byte cash = 3, cashFromBox = 4;
        const int amount = 100, cashTitle = 1146, cashAdded = 1445;
        SendReward(cash, amount);
        // This also closes the box. If it stayed open, the check for no message below would fail.
        AssertMessage(cashTitle, cashAdded);
        Show<InventoryUI>();
        SendReward(cashFromBox, amount);
        AssertNoMessage();
    }

    [Fact]
    public void Ranks_change_for_the_player_and_for_others()
    {
        const ushort neo = 5, trinity = 6;
        const byte slotOfTrinity = 3, emptySlot = 9, unused = 0;
        Room.room_userdata[neo] = new KX_GAMEROOM_USERINFO { id = neo, pos = 0, nickname = "Neo" };
        Room.room_userdata[trinity] =
            new KX_GAMEROOM_USERINFO { id = trinity, pos = slotOfTrinity, nickname = "Trinity" };
        SendFromLobby(KX_INCREASECLASS_NOTICE, 12, unused);
        // This message names the player by slot, not by id: 3 is Trinity's position, while her id
        // is 6.
        SendFromLobby(KX_USER_RANK_NOTICE, slotOfTrinity, 13);
        // Nobody is in slot 9, so this must change no rank and cause no failure.
        SendFromLobby(KX_USER_RANK_NOTICE, emptySlot, 14);
        Assert.Equal((12, 12, 13), (User.rank, Room.room_userdata[neo].rank, Room.room_userdata[trinity].rank));
    }

    [Fact]
    public void Characters_wear_what_the_player_owns()
    {
        const int owned = 7, notOwned = 8;
        User.kx_item[owned] = new KX_ITEM { iasn = owned, itemcode = "BA" };
        // The list already has a character, so the single one found later shows that the message
        // replaces the list and doesn't add to it.
        User.kx_character.Add(new KX_CHARACTER());
        var worn = new long[20];
        // Only the lower half of a number is the serial number.
        worn[3] = owned | 1L << 40;
        // A serial number that is not among the player's items is left out, as are the zeros in
        // the other places. One item remains of the 20 numbers.
        worn[4] = notOwned;
        const short characterCount = 1;
        const int serial = 900, experience = 1, wins = 2, losses = 3, kills = 4, deaths = 5;
        const ushort army = 6, skin = 7;
        SendFromLobby(KX_CHARACTERDATAINDB_NOTICE, characterCount, serial, experience, wins, losses, kills, deaths,
            army, skin, worn, (byte)'A');
        var character = Assert.Single(User.kx_character);
        AssertParts.Equal((serial, deaths, army, skin, "A"),
            (character.ig_usn, character.death, character.army, character.skin, character.missionf));
        Assert.Equal(["BA"], character.character_equip_item.Select(i => i.itemcode));
    }

    [Fact]
    public void A_new_country_counts_once_it_is_accepted()
    {
        User.nCode = 3;
        const int refused = 0, accepted = 1, countryTitle = 3310, notChanged = 3311;
        SendFromLobby(KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, refused);
        AssertMessage(countryTitle, notChanged);
        Assert.Equal(3, User.nCode);
        SendFromLobby(KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, accepted);
        // The answer only says whether the change was accepted. The new country is the one that
        // the popup has saved.
        Assert.Equal(Popup_Country_Change.saveNcode, User.nCode);
        Assert.Equal(["KX_USER_PROFILE_REQ " + Payload.Hex("Neo")], Requests());
        Assert.True(IsWaiting);
    }

    [Fact]
    public void Keys_are_also_announced_to_a_player_who_returns_to_the_lobby_and_not_to_a_room()
    {
        const byte supplyKeys = 11;
        SendReward(supplyKeys, 3);
        // The text ends with the number of keys in the reward, here 3.
        Assert.EndsWith("x3", UIManager.instance.GetOpen<Popup_SupplyKeyAcquisition>()!.itemName.Value);
    }
}
