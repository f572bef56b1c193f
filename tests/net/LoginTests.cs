/*
 * Lets the game's client log in to a LocalServer in the same process and compares what the client
 * then knows with what the server stored. Title.Initialize and SignIn start the login, and
 * PlayUntil keeps the client running until a popup or the lobby appears. Account data has to be
 * prepared through OnServer before the sign-in, because the client receives it on the way to the
 * lobby. The test about the clan needs no server.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client signs in to the real server.</summary>
public class LoginTests : NetFixture
{
    /// <summary>
    /// xUnit creates a new instance for each test, so this applies to all of them.
    /// </summary>
    public LoginTests() => DemandExactReading();

    [Fact]
    public void A_new_player_chooses_a_name_and_keeps_it()
    {
        using var server = new LocalServer(Options(Data));
        Title.Initialize();
        SignIn("neo");

        // The popup fills in the name that the server suggests.
        PlayUntil(() => UIManager.instance.GetUI<Popup_Create_Nickname>(false)?.inputfield.Text.Length > 1);
        var popup = UIManager.instance.GetUI<Popup_Create_Nickname>(false)!;
        popup.inputfield.Text = "Neo1";
        // The name has to be checked before it can be used. The client reports the server's
        // approval in create_ready, and only then does the test press the button to create.
        popup.OnClick_NicknameCheck();
        PlayUntil(() => popup.create_ready);
        popup.OnClick_Create();
        PlayUntil(() => IsLobbyLoadingOrOpen);

        // The data folder is new, so the first player gets number 1.
        const int firstAccount = 1;
        Assert.Equal((firstAccount, "Neo1"), (User.my_usn, User.nick));
        Assert.Equal((ChannelRules.ForBeginners[0], (int)CHANNEL_TYPE.CT_RANK_CHANNEL),
            (User.my_channel, User.my_channel_type));
    }

    [Fact]
    public void The_clan_of_the_previous_account_is_cleared()
    {
        // Puts a clan into the client's shared state, as an earlier login would leave it.
        // Title.Prepare alone has to empty it.
        var clan = UserInfo.instance.myStats.clanData;
        clan.clan_name = "Zion";
        clan.clan_member["Ann"] = default;
        Title.Prepare();
        Assert.Equal(("", 0), (clan.clan_name, clan.clan_member.Count));
    }

    [Fact]
    public void A_returning_player_has_all_items()
    {
        // The numbers differ from each other, so that a mixed-up field is noticed.
        const int weapon = 900, emblem = 12, title = 13;
        // The client ignores consumables that it has no use for.
        const uint nameChange = 1029, ignoredItem = 1703;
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
                Serial = weapon,
                Code = "AB",
                Condition = 5000,
                Ends = server.Loop.Now.AddDays(30),
                Grade = 4,
            });
            // The loadout and the character refer to the weapon by its serial. The client has to
            // resolve both to the item itself, which the last assertions check.
            account.Loadouts[0].Slots[LoadoutRules.Primary] = weapon;
            account.Characters[0].Worn[^1] = weapon;
            account.Emblems.Add(new Decoration { Id = emblem });
            account.Emblem = emblem;
            account.Titles.Add(new Decoration { Id = title, Ends = server.Loop.Now.AddDays(5) });
            // Both consumables are stored the same way, so only the code can be the reason why one
            // is missing afterwards.
            foreach (var code in (uint[])[nameChange, ignoredItem])
                account.Consumables.Add(new Consumable { Code = code, Ends = server.Loop.Now.AddDays(10), Count = 2 });
        });

        Title.Initialize();
        SignIn("trinity");
        PlayUntil(() => IsLobbyLoadingOrOpen);

        AssertParts.Equal((4100, 31, 42, 53), (User.salary, User.clan_coin, User.core_coin, User.normal_coin));
        AssertParts.Equal(("Trinity", 3, 77, 2, 1), (User.nick, User.rank, User.cash, User.nCode, User.my_channel));
        Assert.Equal(GradeInClan.GRADE_NOCLAN, User.clan_in_grade);
        // The title is owned but not worn, so the current one stays 0 while the list contains it.
        Assert.Equal((emblem, 0), (User.current_emblem_define_id, User.current_title_define_id));
        Assert.Equal((title, 5), (User.kx_title[0].define_id, User.kx_title[0].timeleft));
        Assert.Equal([nameChange], User.kx_webitem.Keys);
        Assert.Equal(2u, User.kx_webitem[nameChange].item_count);
        // The servers of tests have no tutorial, so their players have finished it from the start.
        Assert.Equal(Tutorial_Type.End_AllTutorial, Tutorial.Instance.tutorial_Type);

        var item = User.kx_ware[0].ware_info![weapon];
        // The server stores an end date, and the client shows whole days: 30 days from now arrive
        // as 30.
        AssertParts.Equal(("AB", 5000, 30, 4), (item.itemcode, item.duration, item.timeleft, item.enchant_grade));
        Assert.Equal("AB", User.kx_character[0].character_equip_item[^1].itemcode);
        Assert.Equal(User.fg_usn, User.kx_character[0].ig_usn);
    }
}
