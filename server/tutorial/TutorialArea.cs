using Ironveil.Client;

namespace Ironveil.Server;

public sealed partial class Account
{
    public bool HasTutorialReward { get; set => field = Touch(value); }
}

/// <summary>Stores the progress of new players, and gives each reward of the tutorial once.</summary>
public sealed class TutorialArea
{
    /// <summary>The reward for finishing the first tutorial, an ITEMID of the table Gifts.</summary>
    const int RewardId = 21300;

    readonly LocalServer server;

    public TutorialArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_TUTORIAL_UPDATE_REQ, SaveStage);
        lobby.On(KX_PLATFORM_TUTORIAL_EMBLEM_COMPLETE_REQ,
            (player, _) => GiveDecoration(player.Account, Tutorial_Type.Emblem, Goods.Emblem(TutorialGifts.Emblem)));
        lobby.On(KX_PLATFORM_TUTORIAL_TITLE_COMPLETE_REQ,
            (player, _) => GiveDecoration(player.Account, Tutorial_Type.Title, Goods.Title(TutorialGifts.Title)));
        lobby.On(KX_PLATFORM_TUTORIAL_REWARD_REQ, SendReward);
    }

    /// <summary>int32 stage. There is no answer, and the stage never decreases.</summary>
    static void SaveStage(Player player, Packet packet)
    {
        packet.Read(out int stage);
        if (stage > player.Account.TutorialStage && stage <= (int)Tutorial_Type.End_AllTutorial)
            player.Account.TutorialStage = stage;
    }

    void GiveDecoration(Account account, Tutorial_Type stage, Goods decoration)
    {
        var isOwned = account.Decorations(decoration.Kind).Exists(d => d.Id == decoration.Id);
        if (account.TutorialStage == (int)stage && !isOwned)
            server.Transactions.Give(account, decoration);
    }

    /// <summary>
    /// At the end of the first tutorial, the client reports the stage Release and then sends this request. The empty
    /// answer makes it check its mail.
    /// </summary>
    void SendReward(Player player, Packet packet)
    {
        var account = player.Account;
        if (account is { TutorialStage: (int)Tutorial_Type.Release, HasTutorialReward: false })
        {
            account.HasTutorialReward = true;
            server.Post.Send(account, MailTitle.Tutorial, RewardId);
        }

        player.Send(KX_PLATFORM_TUTORIAL_REWARD_ACK, _ => { });
    }
}
