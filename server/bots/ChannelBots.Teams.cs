using Ironveil.Client;

namespace Ironveil.Server;

// How bots keep the teams even in rooms with people. The same rule applies before and during a match: a bot joins the
// smaller team. One slot of each team stays free, so that people can join or come back. If no other is left, a bot of
// the larger team leaves instead. If none of them can leave (Seat.CanBeSpared), a bot also takes the last slot. People
// can still enter: in a full room, they get the slot of a bot (Room.FindBotToReplace).
public sealed partial class ChannelBots
{
    void EvenOutTeams(Room room)
    {
        if (!room.Settings.Mode.HasTeams())
            return;

        if (room.Match is not null)
            EvenOutMatch(room);
        else if (IsClanMatch(room))
            EvenOutClans(room);
        else
            EvenOutRoom(room);
    }

    /// <summary>Whether a bot may take the next free slot, which is in the smaller team.</summary>
    static bool HasSpaceForBot(Room room)
    {
        var slots = room.Settings.HasSpectators ? GameModes.FirstSpectatorSlot : room.Settings.Size;
        // With free slots, too few would play in a small room.
        var free = slots > 4 ? 1 : 0;
        if (!room.Settings.Mode.HasTeams())
            return room.Seats.Count(s => !s.IsSpectator) < slots - free;

        var members = Math.Min(room.CountPlayers(eTEAMFLAG.REDTEAM), room.CountPlayers(eTEAMFLAG.BLUETEAM));
        if (members < slots / 2 - free)
            return true;

        // The last slot is only needed if no bot can leave the larger team. In clan matches, it always stays free.
        return members < slots / 2 && Room.LargerTeam(room.Seats) is not null && SurplusBots(room).Count == 0
            && !IsClanMatch(room);
    }

    /// <summary>The bots that can leave the larger team, starting with the one that fits best.</summary>
    static List<Seat> SurplusBots(Room room)
    {
        var team = Room.LargerTeam(room.Seats);
        return [.. room.Seats
            .Where(s => !s.IsSpectator && s.Team == team && s.CanBeSpared)
            .OrderBy(s => LeadWith(s.Player.Account, room))];
    }

    /// <summary>
    /// By how much one team is stronger after this bot has joined the smaller team, or left the larger one.
    /// </summary>
    static float LeadWith(Account bot, Room room)
    {
        // The larger team is not always the stronger one.
        var sign = Room.LargerTeam(room.Seats) == eTEAMFLAG.BLUETEAM ? -1 : 1;
        return MathF.Abs(sign * RedLead(room) - StrengthOf(bot));
    }

    /// <summary>
    /// Before a match, bots also change sides, and are exchanged until both teams are about equally good.
    /// </summary>
    void EvenOutRoom(Room room)
    {
        var difference = room.CountPlayers(eTEAMFLAG.REDTEAM) - room.CountPlayers(eTEAMFLAG.BLUETEAM);
        var largerTeam = difference > 0 ? eTEAMFLAG.REDTEAM : eTEAMFLAG.BLUETEAM;
        if (Math.Abs(difference) > 1 && room.FindBotToMove(largerTeam) is { } bot)
            room.Move(bot, room.FreeSlot()!.Value);
        else if (!HasSpaceForBot(room) && SurplusBots(room) is [var surplus, ..])
            room.Leave(surplus.Player);
        else
            EvenOutSkill(room);
    }

    void EvenOutMatch(Room room)
    {
        if (room is not { Match: { IsRunning: true, IsAlmostOver: false } match, Settings.AllowsLateJoining: true }
            || IsClanMatch(room) || !CanFill(room))
            return;

        // Members who wait in the room or are loading may join the match or not, so they must make no difference.
        var playing = room.Seats.Where(s => s.Fighter is { IsReady: true }).ToList();
        var largerTeam = Room.LargerTeam(playing);
        if (largerTeam is null || largerTeam != Room.LargerTeam(room.Seats))
            return;

        if (HasSpaceForBot(room))
        {
            var bot = Available(room).MinBy(b => LeadWith(b.Player.Account, room)) ?? FindOrAdd(room);
            if (bot is null)
                return;

            Enter(bot, room);
            match.AddLateJoiner(bot.Player.Seat!);
            return;
        }

        // A bot leaves right after a respawn. If it left after a death, a client could hear of that before the death,
        // and would not count the kill. In modes with rounds, late joiners are dead until the next one. Until then,
        // their team needs all its bots.
        var surplus = SurplusBots(room).Find(s => s.Fighter is { IsAlive: true } f && match.IsProtected(f));
        if (surplus is not null && largerTeam == Room.LargerTeam(playing.Where(s => s.Fighter!.IsAlive)))
            room.Leave(surplus.Player);
    }

    /// <summary>
    /// Bots of other clans leave a team, unless it needs them against many people. If the smaller team gets no more
    /// members, the larger one has to shrink. The host, who was there first, stays as long as possible: otherwise a
    /// player would have to start the match.
    /// </summary>
    void EvenOutClans(Room room)
    {
        var bots = room.Seats.Where(s => s.Player.IsBot && !s.IsSpectator).ToList();
        var difference = room.CountPlayers(eTEAMFLAG.REDTEAM) - room.CountPlayers(eTEAMFLAG.BLUETEAM);
        var leaving = bots.FindLast(s => !Fits(s.Player.Account, room, s.Team)
            && room.CountPlayers(s.Team) >= CountPeople(room, s.Team.OtherTeam()));
        // Once no more bots are wanted, one team may have one member more.
        var allowedDifference = WantsPlayers(room) ? 0 : 1;
        if (leaving is null && Math.Abs(difference) > allowedDifference && !CanGrow(room))
            leaving = bots.FindLast(s => s.Team == Room.LargerTeam(room.Seats));

        if (leaving is not null)
            room.Leave(leaving.Player);
    }

    /// <summary>Makes the next match close, however well or badly its players play.</summary>
    void EvenOutSkill(Room room)
    {
        while (SwapBots(room))
        {
        }

        // While more bots are coming, they can make the difference. With teams of equal size, the new bot joins the
        // team that the old one leaves, because that is the smaller one then.
        if (!WantsPlayers(room) && Room.LargerTeam(room.Seats) is null)
            ReplaceBot(room);
    }

    /// <summary>By how much red is stronger than blue.</summary>
    static float RedLead(Room room) => room.Seats
        .Where(s => !s.IsSpectator)
        .Sum(s => StrengthOf(s.Player.Account) * (s.Team == eTEAMFLAG.REDTEAM ? 1 : -1));

    /// <summary>What a member adds to a team. One more member counts for more than any level.</summary>
    static float StrengthOf(Account account) => 1 + Skill.Of(account).Level;

    /// <summary>
    /// Swaps two bots, but none that a player has invited. False if no swap makes the teams more even.
    /// </summary>
    static bool SwapBots(Room room)
    {
        const float minGain = 0.1f;
        var lead = RedLead(room);
        var botsByTeam = room.Seats
            .Where(s => s.Player.IsBot && !s.IsSpectator && !s.IsInvited)
            .ToLookup(s => s.Team);
        // One team loses what the other one gains, so the difference of the levels counts twice.
        var swaps =
            from red in botsByTeam[eTEAMFLAG.REDTEAM]
            from blue in botsByTeam[eTEAMFLAG.BLUETEAM]
            let newLead = MathF.Abs(lead - 2 * (StrengthOf(red.Player.Account) - StrengthOf(blue.Player.Account)))
            where newLead < MathF.Abs(lead) - minGain
            orderby newLead
            select (red, blue);
        // The pair is empty if no swap helps.
        if (swaps.FirstOrDefault() is not ({ } redBot, { } blueBot))
            return false;

        room.SwapSlots(redBot, blueBot);
        return true;
    }

    /// <summary>
    /// Replaces a bot where swapping is not enough to make the teams even. If nobody in the channel is good or bad
    /// enough, another bot comes online.
    /// </summary>
    void ReplaceBot(Room room)
    {
        var present = Available(room).Select(b => b.Player.Account);
        var replacement = FindReplacement(room, present) ?? FindReplacement(room, OfflineBots());
        if (replacement is not var (oldSeat, account))
            return;

        var newBot = BotOf(account);
        room.Leave(oldSeat.Player);
        Enter(newBot, room);
    }

    /// <summary>
    /// Finds the member of a room to replace, and the candidate who then makes the teams most even. Null if nobody
    /// helps.
    /// </summary>
    static (Seat OldSeat, Account Bot)? FindReplacement(Room room, IEnumerable<Account> candidates)
    {
        const float minGain = 0.2f;
        var lead = RedLead(room);
        var changes =
            from seat in room.Seats
            where !seat.IsSpectator && seat.CanBeSpared
            from bot in candidates
            let gain = StrengthOf(bot) - StrengthOf(seat.Player.Account)
            let newLead = MathF.Abs(lead + (seat.Team == eTEAMFLAG.REDTEAM ? gain : -gain))
            where newLead < MathF.Abs(lead) - minGain
            orderby newLead
            select ((Seat, Account)?)(seat, bot);
        return changes.FirstOrDefault();
    }
}
