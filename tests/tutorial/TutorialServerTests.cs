namespace Ironveil.Tests;

public class TutorialServerTests : ServerFixture
{
    [Fact]
    public async Task Stages_only_go_forward_and_each_gift_is_given_once()
    {
        var nora = await Enter("Nora");
        await OnLoop(() => nora.Account.TutorialStage = 0);

        async Task Expect(int reported, int stage, int emblems, int titles, bool isRewarded)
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

        await Expect(2, 2, 0, 0, false);
        await Expect(11, 2, 0, 0, false);
        await Expect(3, 3, 1, 0, false);
        await Expect(4, 4, 1, 1, false);
        await Expect(1, 4, 1, 1, false);
        await Expect(8, 8, 1, 1, true);
    }
}
