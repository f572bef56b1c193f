namespace Ironveil.Tests;

public class RecoilTests : PracticeFixture
{
    readonly Recoil recoil = new() { Current = { Incline = 1, ImpactMax = 3, ImpactDefault = 0.5f, ImpactIncrease = 2, ImpactDecrease = 1, CrossMax = 5, CrossIncrease = 4, CrossDecrease = 3, CrossDiffer = 3, Move = 2, AddRun = 3, AddWalk = 1, MoveValueIncrease = 9 } };

    [Theory]
    [InlineData(600, 0.5, 1)]
    [InlineData(50, 5, 10)]
    public void Slow_guns_kick_harder(int rate, float least, float most)
    {
        Own.Inven!.CurrentWeapon!._Data.FireDelay = rate;
        for (var i = 0; i < 50; i++)
        {
            recoil.Rot = default;
            recoil.Fire();
            Assert.InRange(-recoil.Rot.goal.Y, least, most);
            Assert.InRange(recoil.Rot.goal.X, -0.5f, 0.5f);
        }
    }

    [Fact]
    public void Shots_add_up_to_a_limit_and_settle()
    {
        Assert.Equal(default, recoil.GetImpact());
        recoil.Fire();
        Assert.InRange(recoil.Impact.current, -0.5f, 0.5f);
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            recoil.Update();
            if (i % 6 > 0)
                continue;

            recoil.Fire();
            Assert.True(recoil.Impact.goal <= 3 && recoil.CrossFire.goal <= 5);
        }

        Assert.InRange(recoil.Impact.current, 1.5f, 3);
        var off = recoil.GetImpact();
        Assert.True(MathF.Abs(off.X) <= 0.03f && MathF.Abs(off.Y) <= 0.03f && off.Z == 0);
        for (var i = 0; i < 120; i++)
        {
            Host.Step();
            recoil.Update();
        }

        Assert.Equal((0, 0, default), (recoil.Impact.current, recoil.CrossFire.current, recoil.GetRot()));
        // Upright and still.
        Assert.Equal(4, recoil.GetCross());
        Player.Press(Key.W);
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            recoil.Update();
        }

        Assert.Equal(10, recoil.GetCross());
    }

    [Fact]
    public void A_magazine_lifts_the_view_alike_at_every_frame_rate()
    {
        float Lift(int rate)
        {
            Own.Inven!.Revive();
            Host.Run(1, 1f / rate);
            var before = View.Transform.Euler.X;
            Player.Press(Key.MouseLeft);
            Host.RunUntil(() => Own.Inven.CurrentWeapon!.CurrentMagazine == 0, 5, 1f / rate);
            Player.Release(Key.MouseLeft);
            return Angles.Difference(View.Transform.Euler.X, before);
        }

        Assert.InRange(Lift(60), 4, 10);
        Assert.InRange(Lift(144), 4, 12);
    }
}
