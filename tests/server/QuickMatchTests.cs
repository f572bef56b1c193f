/*
 * Lets two friends search for a survival match and checks when it starts, what the players are
 * told and which map the room gets. EnterAsFriends has to run first, because it fills the two
 * players that RoomOf and the tests use. Search yields the room number from the server's notice,
 * and RoomOf turns it into the server's own room, which the tests touch inside OnLoop. Two tests
 * stop the clock before they search; in the others, real time runs on as well.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>How the server gathers players for a survival match.</summary>
public class QuickMatchTests : ServerFixture
{
    /// <summary>
    /// The server takes this into its options when it is first used, which the first Enter does, so
    /// the constructor is early enough.
    /// </summary>
    public QuickMatchTests() => BotCount = 16;

    static async Task<ushort> Search(Guest guest)
    {
        (await guest.Ask(KX_SEARCHINSERVER_REQ, KX_GAMEROOM_ID_NOTICE)).Read(out ushort room);
        return room;
    }

    /// <summary>
    /// Looks only in the channel in which neo is now.
    /// </summary>
    Room RoomOf(ushort number) => Server.FindPlayer(neo.Account)!.Channel!.FindRoom(number)!;

    Guest neo = null!, trinity = null!;

    async Task EnterAsFriends()
    {
        neo = await Enter("neo");
        trinity = await Enter("trinity");
        await OnLoop(() =>
        {
            neo.Account.Friends.Add(trinity.Account.Number);
            trinity.Account.Friends.Add(neo.Account.Number);
        });
    }

    [Fact]
    public async Task A_match_waits_for_a_friend_in_the_channel()
    {
        await EnterAsFriends();
        await StopTime();
        var room = await Search(neo);
        (await neo.Receive(KX_ENTIREMSG_NOTICE)).Read(out string notice);
        Assert.Equal("$$4257$$15", notice);
        SkipTime(12);
        await OnLoop(() => Assert.Null(RoomOf(room).Match));

        // Once nobody else can join, the match starts.
        Assert.Equal(room, await Search(trinity));
        await Pass(2, neo.Receive(KX_USERREADY_NOTICE));
    }

    [Fact]
    public async Task Friends_in_different_channels_are_both_told_why_they_do_not_meet()
    {
        await EnterAsFriends();
        await trinity.Ask(KX_ENTERCHANNEL_REQ, KX_ENTERCHANNEL_ACK, (byte)3);
        await StopTime();
        // The first one already waits in a room when the second one starts to search.
        foreach (var player in new[] { neo, trinity })
        {
            await Search(player);
            (await player.Receive(KX_ENTIREMSG_NOTICE)).Read(out string notice);
            Assert.Equal("$$4258", notice);
        }
    }

    [Fact]
    public async Task A_match_does_not_wait_for_long_or_for_friends_elsewhere()
    {
        await EnterAsFriends();
        await Search(neo);
        // The clock was not stopped, so real time counts on top of the 16 seconds that Pass adds
        // at most. The friend is in the channel but doesn't search.
        await Pass(16, neo.Receive(KX_USERREADY_NOTICE));

        // Now the friend is in a match.
        await Search(trinity);
        await Pass(5, trinity.Receive(KX_USERREADY_NOTICE));
    }

    [Fact]
    public async Task Who_was_alone_gets_another_map_in_the_match_of_a_friend()
    {
        await EnterAsFriends();
        for (var i = 0; i < 20; i++)
        {
            // The index wraps around, so with no more than 20 survival maps each one is the last
            // map of neo at least once.
            var map = (byte)RoomRules.SurvivalMaps[i % RoomRules.SurvivalMaps.Length];
            await OnLoop(() => neo.Account.LastSurvivalMap = map);
            var number = await Search(trinity);
            await OnLoop(() =>
            {
                var room = RoomOf(number);
                Assert.NotEqual(map, room.Settings.Map);
                room.Leave(Server.FindPlayer(trinity.Account)!);
            });
        }
    }

    [Fact]
    public async Task The_next_match_is_on_another_map()
    {
        await EnterAsFriends();
        byte last = 0;
        for (var i = 0; i < 20; i++)
        {
            // Sometimes one of them opens the room, and sometimes the other.
            var (first, second) = i % 3 == 0 ? (neo, trinity) : (trinity, neo);
            // neo opens the room in rounds 0, 3, 6 and so on up to 18, which makes 7 of 20.
            var number = await Search(first);
            Assert.Equal(number, await Search(second));
            await OnLoop(() =>
            {
                var room = RoomOf(number);
                Assert.NotEqual(last, room.Settings.Map);
                last = room.Settings.Map;
                room.Leave(Server.FindPlayer(neo.Account)!);
                room.Leave(Server.FindPlayer(trinity.Account)!);
            });
        }
    }
}
