using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The battle passes of the table BattlePassReward. The first one is free, but players have to take it. The client
/// can't request the others, so everybody owns them. Rewards are unlocked by rank and arrive by mail.
/// </summary>
public sealed class PassArea
{
    const int Done = 1, Unknown = -1, AlreadyDone = -2, RankTooLow = -3, NeedsPass = -4;
    const int FirstPass = 1, RewardsPerRow = 5;

    readonly LocalServer server;
    readonly TableRow[] rows = [.. Table.Read("BattlePassReward").Where(row => row.Int("ITEM_AMOUNT") > 0)];

    public PassArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_BATTLEPASS_INFO_REQ, SendPasses);
        lobby.On(KX_PLATFORM_BATTLEPASS_BUY_REQ, BuyPass);
        lobby.On(KX_PLATFORM_BATTLEPASS_REWARD_REQ, Claim);
    }

    static bool Owns(Account account, TableRow row) => row.Int("PASSNUM") != FirstPass || account.Events.HasFirstPass;

    static bool HasClaimed(Account account, int rank, int reward) =>
        account.Events.PassRewards.GetValueOrDefault(rank)?.Contains(reward) == true;

    /// <summary>
    /// Answer: uint16 count, and for each row int32 pass, rank, five reward states, and whether the pass is owned.
    /// </summary>
    void SendPasses(Player player, Packet packet) => player.Send(KX_PLATFORM_BATTLEPASS_INFO_ACK, p =>
    {
        p.Write((ushort)rows.Length);
        foreach (var row in rows)
        {
            p.WriteInts(row.Int("PASSNUM"), row.Int("RANKNUM"));
            for (var reward = 0; reward < RewardsPerRow; reward++)
                p.Write(HasClaimed(player.Account, row.Int("RANKNUM"), reward) ? 1 : 0);

            p.Write(Owns(player.Account, row) ? 1 : 0);
        }
    });

    /// <summary>Request: int32 pass. Answer: int32 result.</summary>
    static void BuyPass(Player player, Packet packet)
    {
        packet.Read(out int pass);
        var events = player.Account.Events;
        var result = Done;
        if (pass != FirstPass)
            result = Unknown;
        else if (events.HasFirstPass)
            result = AlreadyDone;
        else
            events.HasFirstPass = true;

        player.Send(KX_PLATFORM_BATTLEPASS_BUY_ACK, p => p.Write(result));
    }

    /// <summary>Request: int32 rank, int32 reward. Answer: int32 result.</summary>
    void Claim(Player player, Packet packet)
    {
        packet.Read(out int rank);
        packet.Read(out int reward);
        var account = player.Account;
        var row = Array.Find(rows, row => row.Int("RANKNUM") == rank);
        var result = Check(account, row, reward);
        if (result == Done)
        {
            account.Events.PassRewards[rank] = [.. account.Events.PassRewards.GetValueOrDefault(rank, []), reward];
            server.Post.Send(account, MailTitle.BattlePass, row!.Int($"REWARD{reward}_GIFT"));
        }

        player.Send(KX_PLATFORM_BATTLEPASS_REWARD_ACK, p => p.Write(result));
    }

    static int Check(Account account, TableRow? row, int reward)
    {
        if (row is null || reward < 0 || reward >= row.Int("ITEM_AMOUNT"))
            return Unknown;

        var rank = row.Int("RANKNUM");
        if (HasClaimed(account, rank, reward))
            return AlreadyDone;

        if (account.Rank < rank)
            return RankTooLow;

        // This column doesn't contain an id: 1 marks a reward for everybody. All others need the pass.
        var isFree = row[$"REWARD{reward}_ITEMID"] == "1";
        return isFree || Owns(account, row) ? Done : NeedsPass;
    }
}
