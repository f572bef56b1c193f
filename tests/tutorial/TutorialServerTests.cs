namespace Ironveil.Tests;

/// <summary>How the server keeps the progress in the tutorial, and gives its gifts.</summary>
public class TutorialServerTests : ServerFixture
{
    [Fact]
    public async Task Stages_only_go_forward_and_each_gift_is_given_once()
    {
        var nora = await Enter("Nora");
        await OnLoop(() => nora.Account.TutorialStage = 0);

        // Reports a stage, asks for each gift twice, and checks what the account contains then.
        async Task Report(int reported, int stage, int emblems, int titles, bool isRewarded)
        {
            await nora.Send(KX_PLATFORM_TUTORIAL_UPDATE_REQ, reported);
            for (var i = 0; i < 2; i++)
            {
                await nora.Send(KX_PLATFORM_TUTORIAL_EMBLEM_COMPLETE_REQ);
                await nora.Send(KX_PLATFORM_TUTORIAL_TITLE_COMPLETE_REQ);
                await nora.Ask(KX_PLATFORM_TUTORIAL_REWARD_REQ, KX_PLATFORM_TUTORIAL_REWARD_ACK);
            }

            var account = nora.Account;
            await OnLoop(() => AssertParts.Equal(
                (stage, emblems, titles, isRewarded),
                (account.TutorialStage, account.Emblems.Count, account.Titles.Count, account.HasTutorialReward)));
        }

        // The stages are those of Tutorial_Type, which ends at 10. The server only gives the emblem at stage 3, the
        // title at stage 4 and the reward at stage 8.
        const int unknownStage = 11;
        await Report(2, stage: 2, emblems: 0, titles: 0, isRewarded: false);
        await Report(unknownStage, stage: 2, emblems: 0, titles: 0, isRewarded: false);
        await Report(3, stage: 3, emblems: 1, titles: 0, isRewarded: false);
        await Report(4, stage: 4, emblems: 1, titles: 1, isRewarded: false);
        await Report(1, stage: 4, emblems: 1, titles: 1, isRewarded: false);
        await Report(8, stage: 8, emblems: 1, titles: 1, isRewarded: true);
    }
}
