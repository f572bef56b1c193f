using Ironveil.Server;

namespace Ironveil.Tests;

public class LoginTests : NetFixture
{
    public LoginTests() => DemandExactReading();

    [Fact]
    public void A_new_player_chooses_a_name_and_keeps_it()
    {
        using var server = new LocalServer(Options(Data));
        Title.Initialize();
        SignIn("neo");

        PlayUntil(() => UIManager.instance.GetUI<Popup_Create_Nickname>(false)?.inputfield.Text.Length > 1);
        var popup = UIManager.instance.GetUI<Popup_Create_Nickname>(false)!;
        popup.inputfield.Text = "Neo1";
        popup.OnClick_NicknameCheck();
        PlayUntil(() => popup.create_ready);
        popup.OnClick_Create();
        PlayUntil(() => IsLobbyLoadingOrOpen);

        Assert.Equal((1, "Neo1", 8), (User.my_usn, User.nick, User.my_channel_type));
        Assert.Equal(11, User.my_channel);
    }

    [Fact]
    public void The_clan_of_the_previous_account_is_cleared()
    {
        var clan = UserInfo.instance.myStats.clanData;
        clan.clan_name = "Zion";
        clan.clan_member["Ann"] = default;
        Title.Prepare();
        Assert.Equal(("", 0), (clan.clan_name, clan.clan_member.Count));
    }

    [Fact]
    public void A_returning_player_has_all_items()
    {
        using var server = new LocalServer(Options(Data));
        OnServer(server, () =>
        {
            var account = server.Accounts.FindOrCreate("trinity");
            server.Accounts.Rename(account, "Trinity");
            account.Rank = 3;
            account.Cash = 77;
            account.Sp = 4100;
            account.ClanCoins = 31;
            account.CoreCoins = 42;
            account.NormalCoins = 53;
            account.Country = 2;
            account.Items.Add(new Item
            {
                Serial = 900,
                Code = "AB",
                Condition = 5000,
                Ends = server.Loop.Now.AddDays(30),
                Grade = 4,
            });
            account.Loadouts[0].Slots[0] = 900;
            account.Characters[0].Worn[19] = 900;
            account.Emblems.Add(new Decoration { Id = 12 });
            account.Emblem = 12;
            account.Titles.Add(new Decoration { Id = 13, Ends = server.Loop.Now.AddDays(5) });
            account.Consumables.Add(new Consumable { Code = 1029, Ends = server.Loop.Now.AddDays(10), Count = 2 });
            // The client ignores this item.
            account.Consumables.Add(new Consumable { Code = 1703, Ends = server.Loop.Now.AddDays(10), Count = 2 });
        });

        Title.Initialize();
        SignIn("trinity");
        PlayUntil(() => IsLobbyLoadingOrOpen);

        AssertParts.Equal((4100, 31, 42, 53), (User.salary, User.clan_coin, User.core_coin, User.normal_coin));
        AssertParts.Equal(("Trinity", 3, 77, 2, 1), (User.nick, User.rank, User.cash, User.nCode, User.my_channel));
        Assert.Equal(GradeInClan.GRADE_NOCLAN, User.clan_in_grade);
        Assert.Equal((12, 0), (User.current_emblem_define_id, User.current_title_define_id));
        Assert.Equal((13, 5), (User.kx_title[0].define_id, User.kx_title[0].timeleft));
        Assert.Equal([1029u], User.kx_webitem.Keys);
        Assert.Equal(2u, User.kx_webitem[1029].item_count);
        Assert.Equal(Tutorial_Type.End_AllTutorial, Tutorial.Instance.tutorial_Type);

        var item = User.kx_ware[0].ware_info![900];
        AssertParts.Equal(("AB", 5000, 30, 4), (item.itemcode, item.duration, item.timeleft, item.enchant_grade));
        Assert.Equal("AB", User.kx_character[0].character_equip_item[^1].itemcode);
        Assert.Equal(User.fg_usn, User.kx_character[0].ig_usn);
    }
}
