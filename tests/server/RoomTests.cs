/*
 * Plays through the life of a room with the messages of two or three clients, and compares the
 * answers and notices field by field, in the order in which they are read from the packet. The
 * fixture signs the players in, creates rooms and joins them; LookInside adds the list of members.
 * Receive skips other messages until the wanted one comes, so a check that nothing was sent needs
 * ReceiveAll instead. Where the tests need the server's own state, they reach it inside OnLoop.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Rooms of the local server: entering, changing and leaving them, and starting a match.</summary>
public class RoomTests : ServerFixture
{
    /// <summary>The results of entering a room.</summary>
    const byte Entered = 0, NoSuchRoom = 2, WrongPassword = 3;

    /// <summary>The size of the mode, the win condition, the options and the map, which follow the members.</summary>
    const int SettingsSize = 8;

    /// <summary>The members as the room screen shows them.</summary>
    static async Task<List<KX_GAMEROOM_USERINFO>> LookInside(Guest guest)
    {
        // The guest must be in a room. Anyone else gets KX_LEAVEROOM_ACK instead of the list, and
        // Ask would wait until its timeout.
        var list = await guest.Ask(KX_USERLISTINROOM_REQ, KX_USERLISTINROOM_ACK);
        list.Read(out byte count);
        var members = new List<KX_GAMEROOM_USERINFO>();
        for (; count > 0; count--)
            members.Add(list.ReadMember());

        // Exactly the settings may remain. If an entry were read with a wrong size, this number
        // would be off, even if the members looked plausible.
        Assert.Equal(SettingsSize, list.BytesLeft);
        return members;
    }

    [Fact]
    public async Task A_client_that_stopped_reading_leaves_its_room_when_its_account_signs_in_again()
    {
        var stuck = await Enter("neo");
        var guest = await Enter("trinity");
        await JoinRoom(guest, await CreateRoom(stuck));
        await OnLoop(() =>
        {
            // More than the system buffers for a client that reads nothing, but too little for the server to drop
            // the connection.
            var player = Server.FindPlayer(stuck.Account)!;
            player.Send(new Ironveil.Server.Message(1), p => p.Write(new string('x', 3_900_000)));
        });
        // The server does this when the account signs in again.
        await OnLoop(() => Server.Disconnect(stuck.Account));
        // Disconnect has to free the seat although the client never takes the 3.9 million
        // characters. If the server waited for them, this notice would not come before the timeout
        // of Receive.
        await guest.Receive(KX_LEAVEROOM_NOTICE);
        Assert.Single(await LookInside(guest));
    }

    [Fact]
    public async Task A_private_room_opens_with_the_password()
    {
        var host = await Enter("neo");
        var guest = await Enter("trinity");
        var room = await CreateRoom(host, password: "rabbit");
        var listed = (await guest.Receive(KX_CREATEROOM_NOTICE)).ReadRoom();
        // Equals the default size in CreateRoom, which this test doesn't override.
        const byte defaultSize = 8;
        AssertParts.Equal((room, "Evening match", host.Nick), (listed.room_id, listed.room_name, listed.captain));
        Assert.Equal((1, defaultSize), (listed.currentuser_count, listed.maxuser_count));
        Assert.True(listed.room_private);

        // The two refusals come first, so the third attempt also shows that a failed one doesn't
        // keep the player out. The next number is free because this is the only room.
        Assert.Equal(WrongPassword, await JoinRoom(guest, room, "fox"));
        Assert.Equal(NoSuchRoom, await JoinRoom(guest, (ushort)(room + 1), "rabbit"));
        Assert.Equal(Entered, await JoinRoom(guest, room, "rabbit"));
        var newcomer = (await host.Receive(KX_ENTERROOM_NOTICE)).ReadNewMember();
        // Teams stay even: the second player joins the other team.
        Assert.Equal((guest.Id, guest.Nick, 1), (newcomer.id, newcomer.nickname, newcomer.pos));

        var members = await LookInside(guest);
        const byte hostSlot = 0, guestSlot = 1;
        // The guest's slot 1 is odd and the host's slot 0 is even, which puts them in different
        // teams. Only the host has the captain's mark.
        Assert.Equal([(host.Id, hostSlot, true), (guest.Id, guestSlot, false)],
            members.Select(m => (m.id, m.pos, m.captain)));
        var list = await guest.Ask(KX_ROOMLIST_REQ, KX_ROOMLIST_ACK);
        list.Read(out ushort roomCount);
        Assert.Equal(1, roomCount);
        Assert.Equal(2, list.ReadRoom().currentuser_count);
        // With the count and one room read, nothing may be left over; otherwise the entry has
        // another size than ReadRoom expects.
        Assert.Equal(0, list.BytesLeft);
    }

    [Fact]
    public async Task Members_change_slots_and_only_the_host_can_change_the_room_and_kick()
    {
        var host = await Enter("neo");
        var guest = await Enter("trinity");
        var room = await CreateRoom(host);
        await JoinRoom(guest, room);

        const byte takenByHost = 0, freeSlot = 5, behindLast = 8;
        // The room has the slots 0 to 7, so 8 is the first one outside and 255 the largest that a
        // byte can name. Slot 0 is valid but occupied.
        foreach (var slot in new[] { takenByHost, behindLast, byte.MaxValue })
        {
            (await guest.Ask(KX_USERLOCATION_REQ, KX_USERLOCATION_ACK, slot)).Read(out byte refused);
            Assert.NotEqual(0, refused);
        }

        // Send instead of Ask, because the loop below reads the answer of both players, and Ask
        // would already have taken the guest's.
        await guest.Send(KX_USERLOCATION_REQ, freeSlot);
        foreach (var one in new[] { host, guest })
        {
            var moved = await one.Receive(KX_USERLOCATION_ACK);
            moved.Read(out byte result);
            moved.Read(out ushort id);
            moved.Read(out byte slot);
            Assert.Equal((0, guest.Id, freeSlot), (result, id, slot));
        }

        // Only the host can change the room.
        await guest.Send(KX_FORCEDLEAVEROOM_REQ, host.Id);
        await guest.Send(KX_CHANGEGAMEMAP_REQ, (byte)MAP_INDEX.MAP_DESERTCAMP);
        await guest.Send(KX_CHANGEGAMETYPE_REQ, (byte)EGameModeType.MODETYPE_SINGLE);
        await guest.Send(KX_GAMESTART_REQ);
        // ReceiveAll sends one more request and collects what arrives before its answer, so a
        // reply to any of the four requests above would show up here.
        Assert.Empty(await guest.ReceiveAll());

        // The host can remove others, but not themselves. The removed player may come back.
        await host.Send(KX_FORCEDLEAVEROOM_REQ, host.Id);
        await host.Send(KX_FORCEDLEAVEROOM_REQ, guest.Id);
        await guest.Receive(KX_FORCEDLEAVEROOM_ACK);
        (await host.Receive(KX_LEAVEROOM_NOTICE)).Read(out ushort gone);
        // This is the first leave notice that the host gets. If the request to remove the host had
        // worked, it would name the host.
        Assert.Equal(guest.Id, gone);
        Assert.Equal(Entered, await JoinRoom(guest, room));
        Assert.Equal(2, (await LookInside(host)).Count);
    }

    [Fact]
    public async Task All_members_are_told_about_the_host_s_changes()
    {
        var host = await Enter("neo");
        var guest = await Enter("trinity");
        var passerBy = await Enter("morpheus");
        await JoinRoom(guest, await CreateRoom(host));
        // Takes the notices about the new room out of the way, so that later ones can only come
        // from the changes.
        await passerBy.ReceiveAll();

        // Sends a change as the host and waits until both members have heard of it, and the player
        // outside too if toChannel is given. Null means that nothing is checked there, not that
        // nothing may arrive.
        async Task Change(Enum request, object value, Enum toMembers, Enum? toChannel)
        {
            await host.Send(request, value);
            await host.Receive(toMembers);
            await guest.Receive(toMembers);
            if (toChannel is not null)
                await passerBy.Receive(toChannel);
        }

        await Change(KX_CHANGEGAMETYPE_REQ, (byte)EGameModeType.MODETYPE_TEAM, KX_CHANGEGAMETYPE_ACK,
            KX_CHANGEROOMTYPE_NOTICE);
        const byte rounds = 9;
        (await guest.Receive(KX_CHANGEVICTORYCONDITION_ACK)).Read(out byte condition);
        // A new mode brings its own default win condition, which the members get as a separate
        // message. That is why the rounds are set only after the mode.
        Assert.Equal(EGameModeType.MODETYPE_TEAM.Info().DefaultCondition, condition);
        await Change(KX_CHANGEVICTORYCONDITION_REQ, rounds, KX_CHANGEVICTORYCONDITION_ACK, null);
        await Change(KX_CHANGEGAMEMAP_REQ, (byte)MAP_INDEX.MAP_DESERTCAMP, KX_CHANGEMAP_NOTICE, null);
        await Change(KX_CHANGETHIRDVIEW_REQ, false, KX_CHANGETHIRDVIEW_ACK, KX_PLATFORM_CHANGETHIRDVIEW_NOTICE);
        await Change(KX_CHANGEINTRUDE_REQ, false, KX_CHANGEINTRUDE_ACK, KX_CHANGEINTRUDE_NOTICE);
        await Change(KX_CHANGETEAMSWAP_REQ, true, KX_CHANGETEAMSWAP_ACK, KX_CHANGETEAMSWAP_NOTICE);

        // Values that the mode doesn't have are ignored.
        await host.ReceiveAll();
        const byte tooManyRounds = 150, noSuchMode = 99, noSuchMap = 1;
        await host.Send(KX_CHANGEVICTORYCONDITION_REQ, tooManyRounds);
        await host.Send(KX_CHANGEGAMETYPE_REQ, noSuchMode);
        await host.Send(KX_CHANGEGAMEMAP_REQ, noSuchMap);
        Assert.Empty(await host.ReceiveAll());
        var inside = await host.Ask(KX_USERLISTINROOM_REQ, KX_USERLISTINROOM_ACK);
        // Skips the members. The settings follow them.
        inside.Skip(inside.BytesLeft - SettingsSize);
        inside.Read(out byte mode);
        inside.Read(out condition);
        // Silence alone could hide a value that was stored without a notice. The settings begin
        // with the mode and the condition, and they must still hold the team mode and 9 rounds,
        // not 99 and 150.
        Assert.Equal(((byte)EGameModeType.MODETYPE_TEAM, rounds), (mode, condition));
    }

    [Fact]
    public async Task When_the_host_leaves_the_next_member_takes_over_and_the_last_one_closes_the_room()
    {
        var host = await Enter("neo");
        var guest = await Enter("trinity");
        var passerBy = await Enter("morpheus");
        var room = await CreateRoom(host);
        await JoinRoom(guest, room);
        // Waits for the answer, so the host is out before the test looks at the successor.
        await host.Ask(KX_LEAVEROOM_REQ, KX_LEAVEROOM_ACK);
        (await guest.Receive(KX_CHANGEORDER_NOTICE)).Read(out ushort next);
        Assert.Equal(guest.Id, next);
        // The clients haven't heard of any other status.
        await OnLoop(() => Assert.Equal(StatusType.None, Server.FindPlayer(guest.Account)!.Seat!.Status));

        // A lost connection counts as leaving.
        guest.Dispose();
        (await passerBy.Receive(KX_DELETEROOM_NOTICE)).Read(out ushort closed);
        // The guest was the last member, so the room closes, and its number no longer leads
        // anywhere.
        Assert.Equal(room, closed);
        Assert.Equal(NoSuchRoom, await JoinRoom(passerBy, room));
        // A player who asks about a room without being in it is told to leave.
        await passerBy.Ask(KX_USERLISTINROOM_REQ, KX_LEAVEROOM_ACK);
    }

    [Theory]
    [InlineData(Team, 2, false, null)]
    [InlineData(Team, 1, false, StartFault.Uneven)]
    [InlineData(Team, 2, true, StartFault.Uneven)]
    [InlineData((byte)EGameModeType.MODETYPE_SINGLE, 2, true, null)]
    [InlineData((byte)EGameModeType.MODETYPE_TRAINING, 1, false, null)]
    public async Task A_match_only_starts_when_it_can_be_played(byte mode, int members, bool isOnOneSide,
        StartFault? fault)
    {
        // The team mode needs both sides to be even: one against one starts, but one against none
        // and two against none don't. The other two modes start with everyone on one side or with
        // a single player.
        var host = await Enter("neo");
        var room = await CreateRoom(host, mode);
        if (members > 1)
        {
            var guest = await Enter("trinity");
            await JoinRoom(guest, room);
            // Slots with an even number, such as the host's slot 0, belong to one team.
            const byte slotBesideHost = 2;
            // The guest joins in slot 1. Moving to slot 2 makes it two against none.
            if (isOnOneSide)
                await guest.Ask(KX_USERLOCATION_REQ, KX_USERLOCATION_ACK, slotBesideHost);

            (await host.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK)).Read(out bool startsTooEarly);
            // The guest hasn't reported ready yet, so this first attempt must fail in each case
            // with two members, even in those that can start later.
            Assert.False(startsTooEarly);
            await guest.GetReady();
        }

        var answer = await host.Ask(KX_GAMESTART_REQ, KX_GAMESTART_ACK);
        answer.Read(out bool isStarted);
        answer.Read(out byte error);
        // Without a fault, the expected pair is true and 0; with one, it is false and the number
        // of the fault.
        Assert.Equal((fault is null, (byte)(fault ?? 0)), (isStarted, error));
        if (isStarted)
            await host.Receive(KX_DATALOADINGSTART);
    }

    [Fact]
    public async Task Players_of_the_channel_can_be_invited()
    {
        var host = await Enter("neo");
        var guest = await Enter("trinity");
        var room = await CreateRoom(host, password: "rabbit");
        await host.Send(KX_INVITATION_REQ, guest.Id, "Follow me");
        var invitation = await guest.Receive(KX_INVITATION_ACK);
        invitation.Read(out ushort id);
        invitation.Read(out string from);
        // Not compared, but it has to be read: a text has no fixed size, and the message begins
        // only after its end.
        invitation.Read(out string _);
        invitation.Read(out string message);
        invitation.Read(out string password);
        // The host sent only the guest's id and the text. The server adds the room, the host's
        // name and the password.
        AssertParts.Equal((room, host.Nick, "Follow me", "rabbit"), (id, from, message, password));
        // The settings of the room.
        Assert.Equal(6, invitation.BytesLeft);
    }
}
