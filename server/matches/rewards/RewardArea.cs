using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Adds the rewards of a match to the account, each only once. The client reports the reward that its result screen
/// shows, and gets that much up to the limit that the server has counted.
/// </summary>
public sealed class RewardArea
{
    /// <summary>The maximum wear that a match adds to a gun.</summary>
    const int MaxWear = 1000;

    /// <summary>The type number of the notice about keys.</summary>
    const byte KeyReward = 11;

    readonly LocalServer server;
    readonly Bonuses bonuses;

    public RewardArea(LobbyServer lobby)
    {
        server = lobby.Server;
        bonuses = new Bonuses(server.Catalogue);
        lobby.On(KX_SAVEGAMEPOINTINDB_REQ, PayReward);
        lobby.On(KX_SAVEEQUIPDURATIONINDB_REQ, ApplyWear);
        lobby.On(KX_ENDCLIENTLOADING_REQ, (player, _) => SendRankAndKeys(player));
        // The server counts kills itself, and gives the keys for them with the other rewards.
        lobby.On(KX_SUPPLYBOX_KEY_REQ, (_, _) => { });
    }

    /// <summary>
    /// bool unused, int32 character, int32 unused, int32 a constant minus the points, four int16 rounds and kills, two
    /// int32 unused, int32 SP, uint16 unused, uint8 assists, int32 that constant, uint16 hits, uint8 rounds, uint8
    /// unused, uint16 hits to the head or chest, and more figures that the server also counts itself.
    /// </summary>
    void PayReward(Player player, Packet packet)
    {
        // The numbers of bytes to skip.
        const int beforePoints = 9, beforeSp = 16, beforeConstant = 3;
        packet.Skip(beforePoints);
        packet.Read(out int hiddenPoints);
        packet.Skip(beforeSp);
        packet.Read(out int sp);
        packet.Skip(beforeConstant);
        packet.Read(out int constant);
        packet.Read(out ushort hits);
        packet.Read(out ushort _);
        packet.Read(out ushort goodHits);
        if (player.LastFighter?.Result is not { Paid: null } result)
            return;

        var (pointBonus, spBonus) = bonuses.PercentagesOf(player.Account);
        var maximum = result.Earned.WithBonus(pointBonus, spBonus);
        var paid = new MatchReward(Math.Clamp(unchecked(constant - hiddenPoints), 0, maximum.Points),
            Math.Clamp(sp, 0, maximum.Sp));
        result.Paid = paid;
        result.Hits = hits;
        result.GoodHits = Math.Min(goodHits, hits);
        Record(player.Account, result, paid.Points);
        player.Account.UpdateLevel(result);
        player.Account.UpdateSoloChallenge(result);
        player.Account.UpdateSurvivalHandicap(result);
        // Given separately, so that a player who can't hold more keys still gets the SP.
        server.Transactions.Give(player.Account, Goods.Sp(paid.Sp));
        if (result.Keys > 0)
            server.Transactions.Give(player.Account, new Goods(GoodsKind.SupplyKeys, result.Keys));

        server.RaiseMatchEnded(player, result);
    }

    internal static void Record(Account account, MatchResult result, int experience)
    {
        if (account.Character is not { } character)
            return;

        character.Exp += experience;
        character.Kills += result.Fighter.Kills;
        character.Deaths += result.Fighter.Deaths;
        character.Wins += result.Outcome == eResultType.Win ? 1 : 0;
        character.Losses += result.Outcome == eResultType.Lose ? 1 : 0;

        var total = account.Characters.Sum(c => (long)c.Exp);
        var rank = Ranks.Of(total);
        result.IsPromotion = rank > account.Rank;
        account.Rank = Math.Max(account.Rank, rank);
    }

    /// <summary>
    /// uint8 count, then for each gun of each loadout: int32 serial, uint16 wear. Players who leave early send this
    /// too.
    /// </summary>
    static void ApplyWear(Player player, Packet packet)
    {
        const int entryLength = 6;
        packet.Read(out byte count);
        if (player.LastFighter is not { HasReportedWear: false, IsSpectator: false } fighter)
            return;

        if (!packet.CanHold(count, entryLength))
            return;

        fighter.HasReportedWear = true;
        // In survival, players fight with what they find, so their own guns don't wear.
        if (fighter.Match.Mode == EGameModeType.MODETYPE_SURVIVOR)
            return;

        var carried = player.Account.Loadouts.SelectMany(l => l.Slots).ToList();
        for (; count > 0; count--)
        {
            packet.Read(out int serial);
            packet.Read(out ushort wear);
            if (carried.Remove(serial) && player.Account.FindItem(serial) is { } item)
                item.Condition = Math.Max(0, item.Condition - Math.Min((int)wear, MaxWear));
        }
    }

    /// <summary>
    /// Tells a client about a new rank and new keys. The room's screen announces them, so this is called when the
    /// client is back in its room. Players who leave or are removed don't return there, so it is called before that.
    /// </summary>
    public static void SendRankAndKeys(Player player)
    {
        if (player.LastFighter?.Result is not { Paid: not null, IsAnnounced: false } result)
            return;

        result.IsAnnounced = true;
        if (result.IsPromotion)
        {
            player.NotifyInLobby(KX_INCREASECLASS_NOTICE, p =>
            {
                p.Write(player.Account.Rank);
                p.Write((byte)0); // unused
            });
            player.Seat?.Room.Notify(KX_USER_RANK_NOTICE, p =>
            {
                p.Write(player.Seat.Slot);
                p.Write(player.Account.Rank);
            }, player.Seat);
        }

        if (result.Keys > 0)
        {
            player.NotifyInLobby(KX_REWARDITEM_NOTICE, p =>
            {
                p.Write((ushort)0); // unused
                p.Write(KeyReward);
                p.Write(result.Keys);
            });
        }
    }
}
