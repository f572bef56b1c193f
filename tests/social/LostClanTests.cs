/*
 * Plays two real clients, Nora and Otto, against a server whose state the tests change directly.
 * The constructor founds a clan for each of them, the clients join and meet in a room or a match,
 * and RemoveNoraFromClan then takes hers away. CheckNorasWay follows the messages on her screen
 * and finally asks the server where she is.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Players lose their clan while they are in the clan channel.</summary>
public class LostClanTests : TwoClientsFixture
{
    const string NorasClan = "Night Shift", OttosClan = "Pinoy Lakas";
    const string Moved = "You are no longer in a clan, so you have left the clan channel.";

    /// <summary>
    /// The masters are accounts of their own, named like their clans, so Nora is an ordinary member
    /// who can be removed. The clans are open, so the clients can join without anybody accepting
    /// them.
    /// </summary>
    public LostClanTests() => OnServer(() =>
    {
        foreach (var name in new[] { NorasClan, OttosClan })
        {
            var master = Server.Accounts.FindOrCreate(name);
            Server.Community.Clans.Create(master, name, Server.Loop.Now).IsOpen = true;
        }
    });

    Player Find(string nick) => Server.FindPlayer(Server.Accounts.FindNick(nick))!;

    /// <summary>
    /// Blocks until the server's loop has run the action, so the next step of a test finds its
    /// effect in place.
    /// </summary>
    void OnServer(Action action) => Server.Loop.Do(action).GetAwaiter().GetResult();

    void RemoveNoraFromClan() => OnServer(() =>
    {
        var clans = Server.Community.Clans;
        var clan = clans.Find(NorasClan)!;
        clans.Remove(clan, clan.Find(Find("Nora").Account)!, REWARD_REASON.RR_KICK_NOTICE);
    });

    /// <summary>Nora reads the messages, and is in an ordinary channel.</summary>
    void CheckNorasWay(params string[] messages)
    {
        // The messages appear one after another, so their order counts. Each has to be confirmed
        // before the next one can be checked.
        foreach (var message in messages)
            Play(Nora, "wait TextUI", $"check TextUI/text \"{message}\"", "call TextUI.Onclick_OK", "wait 0.5");

        OnServer(() =>
        {
            var player = Find("Nora");
            Assert.Equal((null, (int)CHANNEL_TYPE.CT_RANK_CHANNEL), (player.Seat, player.Channel!.Type));
        });
    }

    [Fact]
    public void A_host_who_loses_their_clan_leaves_the_room_to_the_others()
    {
        Play(Nora, $"clan \"{NorasClan}\"", "room 2 59");
        Play(Otto, $"clan \"{OttosClan}\"", "join Nora");
        RemoveNoraFromClan();
        // Nora isn't playing, so she has to leave at once: first she reads about the removal, then
        // about the channel.
        CheckNorasWay(" You were removed from the clan.", Moved);
        OnServer(() => Assert.Equal("Otto", Find("Otto").Seat!.Room.Host!.Player.Account.Nick));
    }

    [Fact]
    public void A_player_who_loses_their_clan_in_a_match_can_finish_it()
    {
        StartMatch(EGameModeType.MODETYPE_CLAN, MAP_INDEX.MAP_DESERTCAMP, goal: 5);
        RemoveNoraFromClan();
        Play(2);
        OnServer(() =>
        {
            var match = Find("Otto").Seat!.Room.Match!;
            // The removal must not take Nora out of the running match, so both fighters are still
            // there before it is finished.
            Assert.Equal(2, match.Fighters.Count);
            match.Finish();
        });
        foreach (var client in new[] { Nora, Otto })
            Play(client, "wait ResultUI 60", "wait 1", "call ResultUI.OnClick_Exit");

        // Otto returns to the room as usual, while Nora is sent to another channel when the match
        // is over. He is the host from then on.
        Play(Otto, "wait Lobby_EnterRoomUI 60");
        // The first match earns an emblem. The client waits until the player has seen it.
        Play(Nora, "wait Popup_Emblem_TItle_RewardUI", "call Popup_Emblem_TItle_RewardUI.OnClose");
        CheckNorasWay(Moved);
        OnServer(() => Assert.True(Find("Otto").Seat!.IsHost));
    }
}
