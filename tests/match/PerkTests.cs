using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Boosts that the shop sells for matches, with the real server and the real client.</summary>
public class PerkTests() : SignedInFixture(computerPlayers: 12)
{
    [Theory]
    [InlineData(Perk.AllLoadouts, Perk.QuickDraw, Perk.NoDeathPenalty, Perk.DoubleSp)]
    [InlineData(Perk.AllLoadouts, Perk.WeaponPickUp, Perk.NoDeathPenalty, Perk.DoublePoints)]
    [InlineData(Perk.BlastGuard, Perk.WeaponPickUp, Perk.DoubleSp)]
    public void Perks_work_in_a_match_and_increase_its_reward(params Perk[] owned)
    {
        Give([.. owned.Select(perk => Goods.Timed((int)perk, 7))]);
        // An upgraded rifle increases the reward, too.
        OnServer(() => Account.FindItem(Account.Loadouts[0].Slots[LoadoutRules.Primary])!.Grade = 10);
        Enter();
        JoinTeamMatch();
        var own = Character.MyPlayer!;
        var status = own.Status.Current;
        (Perk Perk, bool IsOn)[] flags =
        [
            (Perk.AllLoadouts, status.IsAddWeaponType), (Perk.WeaponPickUp, status.IsWeaponSupport),
            (Perk.QuickDraw, status.IsWeaponChangeSpeedUp),
            (Perk.BlastGuard, status.IsTeamKillPrevention), (Perk.NoDeathPenalty, status.IsDeathPenaltyPrevention),
            (Perk.DoublePoints, status.IsPointUp), (Perk.DoubleSp, status.IsDoubleUp),
        ];
        Assert.Equal(owned.Order(), flags.Where(f => f.IsOn).Select(f => f.Perk).Order());

        // The player's part in the match, with the reward that the server has paid.
        var part = FromServer(() => Server.FindPlayer(Account)!.LastFighter!);
        Hurry(secondsPerFrame: 3, Screens.IsOpen<ResultUI>);
        PlayUntil(() => FromServer(() => part.Result?.Paid is not null));
        Assert.Equal((20, 20), (status.AddPoint, status.AddSP));
        // The client has added the bonuses of the perks and the rifle. The server pays no more than it has computed
        // itself, so it has counted them too.
        Assert.Equal(new MatchReward(own.PlayData.RewardPoint, own.PlayData.RewardSP), part.Result!.Paid);
    }
}
