/*
 * Compares what client and server know by turning both into lines of text. CheckPossessions calls
 * CheckRelations, which sets DescribeUser and DescribeRoom against DescribeAccount and
 * DescribeSeats. The two sides must yield the same lines in the same order and wording, so a
 * change to one needs the same change in its counterpart.
 */
namespace Ironveil.Tests;

// What client and server both know about the player and others.
public partial class WildLobbyTests
{
    /// <summary>The inventory saves the loadouts, and the emblem page the emblem and the title, when it closes.</summary>
    static bool HasUnsavedChoice => Screens.IsOpen<InventoryUI>() || Screens.IsOpen<EmbleUI>();

    void CheckRelations()
    {
        // Others may have done something since the last answer.
        OnServer(() => { });
        // The client has to take in what the server has just sent, or a deed still on its way
        // would count as a disagreement.
        Settle();
        // The match of the room may have begun.
        if (!IsInLobby)
            return;

        string[] client = [.. DescribeUser(), .. DescribeRoom()];
        // The iterators are lazy. Spreading them into an array inside the callback makes them read
        // the server's objects there and not later in the test.
        var server = FromServer<string[]>(() => [.. DescribeAccount(), .. DescribeSeats()]);
        // SequenceEqual minds order and repeats, but Except ignores both. If only the order
        // differs, the message below shows two empty lists.
        Demand(client.SequenceEqual(server), $"""
            the client knows: {string.Join("; ", client.Except(server))}
            the server knows: {string.Join("; ", server.Except(client))}
            """);
    }

    IEnumerable<string> DescribeUser()
    {
        yield return $"name {User.nick}";
        yield return $"clan {User.clan_name} {User.clan_in_grade}";
        // Sorted on both sides, as a dictionary promises no order.
        yield return $"friends {string.Join(' ', User.kx_friend.Keys.Order())}";
        yield return $"room {UserInfo.instance.myStats.gameRoomData.room_id}";
        if (HasUnsavedChoice)
            yield break;

        yield return $"emblem {User.current_emblem_define_id}, title {User.current_title_define_id}";
        foreach (var loadout in User.kx_ware)
            yield return $"loadout {string.Join(' ', loadout.iware)}";
    }

    IEnumerable<string> DescribeAccount()
    {
        var clan = Server.Community.Clans.Of(Account);
        var friends = Server.Community.Friendships.Find(Account.Friends).Select(friend => friend.Nick);
        yield return $"name {Account.Nick}";
        // Without a clan the name prints as nothing and the grade as GRADE_NOCLAN.
        yield return $"clan {clan?.Name} {clan?.Find(Account)?.Grade ?? GradeInClan.GRADE_NOCLAN}";
        yield return $"friends {string.Join(' ', friends.Order())}";
        // A player without a seat counts as being in room 0, which the client's room_id has to
        // match.
        yield return $"room {Server.FindPlayer(Account)?.Seat?.Room.Id ?? 0}";
        // Asks the client's screens, just as DescribeUser does, so that both lists stop at the
        // same point.
        if (HasUnsavedChoice)
            yield break;

        yield return $"emblem {Account.Emblem}, title {Account.Title}";
        foreach (var loadout in Account.Loadouts)
            yield return $"loadout {string.Join(' ', loadout.Slots)}";
    }

    /// <summary>The page of the room, which may be below others.</summary>
    static IEnumerable<string> DescribeRoom()
    {
        if (Screens.GetOpen<Lobby_EnterRoomUI>() is not { } page)
            yield break;

        var room = UserInfo.instance.myStats.gameRoomData;
        // The cast prints the mode by its name instead of a number, as the server's line does.
        yield return $"{(EGameModeType)room.room_type} on map {room.map} until {room.condition}";
        yield return $"auto fire {room.autoFire}, late joining {room.intrude}, host {page.host}";
        // Inactive rows are left out, and sorting by player id gives the order that DescribeSeats
        // uses.
        foreach (var row in page.slotObjs.Where(row => row.Owner.Active).OrderBy(row => row.userdata.id))
        {
            var member = row.userdata;
            yield return $"{member.nickname} in slot {member.pos}: {(StatusType)member.ready}";
        }
    }

    IEnumerable<string> DescribeSeats()
    {
        // Without a seat there are no lines, which only agrees with a client whose room page is
        // closed.
        if (Server.FindPlayer(Account)?.Seat is not { Room: var room } own)
            yield break;

        var settings = room.Settings;
        yield return $"{settings.Mode} on map {settings.Map} until {settings.Condition}";
        yield return $"auto fire {settings.AutoFire}, late joining {settings.AllowsLateJoining}, host {own.IsHost}";
        foreach (var seat in room.Seats.OrderBy(seat => seat.Player.Id))
            yield return $"{seat.Player.Account.Nick} in slot {seat.Slot}: {seat.Status}";
    }
}
