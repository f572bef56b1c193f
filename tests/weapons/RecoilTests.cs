namespace Ironveil.Tests;

public class RecoilTests : PracticeFixture
{
    readonly Recoil recoil = new()
    {
        Current =
        {
            Incline = 1,
            ImpactMax = 3,
            ImpactDefault = 0.5f,
            ImpactIncrease = 2,
            ImpactDecrease = 1,
            CrossMax = 5,
            CrossIncrease = 4,
            CrossDecrease = 3,
            CrossDiffer = 3,
            Move = 2,
            AddRun = 3,
            AddWalk = 1,
            MoveValueIncrease = 9,
        },
    };

    [Theory]
    [InlineData(600, 0.5, 1)]
    [InlineData(50, 5, 10)]
    public void Slow_guns_have_more_recoil(int rate, float least, float most)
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
    public void Recoil_adds_up_to_a_limit_and_settles()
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
        // The crosshair is twice as large as the sum of Move, here 2, and of AddRun, here 3, for a running player.
        Assert.Equal(2 * 2, recoil.GetCross());
        Player.Press(Key.W);
        for (var i = 0; i < 60; i++)
        {
            Host.Step();
            recoil.Update();
        }

        Assert.Equal(2 * (2 + 3), recoil.GetCross());
    }

    /// <summary>The average result of two seconds of fire, over several magazines.</summary>
    (float Shots, float Cross, float Lift) Fire(int rate)
    {
        const int magazines = 12;
        var delta = 1f / rate;
        var shots = 0f;
        var cross = 0f;
        var lift = 0f;
        for (var i = 0; i < magazines; i++)
        {
            Own.Inven!.Revive();
            Host.Run(2.5, delta);
            View.RotateValue(0, 0);
            var gun = Own.Inven.CurrentWeapon!;
            gun.CurrentMagazine = 100;
            Player.Press(Key.MouseLeft);
            Host.Run(1.5, delta);
            for (var frame = 0; frame < rate / 2; frame++)
            {
                Host.Step(delta);
                cross += View._Recoil.GetCross() / (rate / 2);
            }

            shots += 100 - gun.CurrentMagazine;
            Player.Release(Key.MouseLeft);
            Host.Run(1, delta);
            lift += -Angles.Difference(0, View.Transform.Euler.X);
        }

        return (shots / magazines, cross / magazines, lift / magazines);
    }

    [Theory]
    // KESTREL 7 and MERLIN 3.
    [InlineData(Inventory.TypeValue.A, 20)]
    [InlineData(Inventory.TypeValue.B, 30)]
    public void Fire_rate_and_recoil_do_not_depend_on_the_frame_rate(Inventory.TypeValue set, int expected)
    {
        Own.Inven!.ChangeType(set);
        var usual = Fire(60);
        Assert.InRange(usual.Shots, expected, expected + 1);
        foreach (var rate in (int[])[30, 144])
        {
            var (shots, cross, lift) = Fire(rate);
            Assert.InRange(shots, usual.Shots - 1, usual.Shots + 1);
            Assert.InRange(cross / usual.Cross, 0.75, 1.33);
            Assert.InRange(lift / usual.Lift, 0.75, 1.33);
        }
    }
}

public class SniperKickTests() : PracticeFixture(0, PlatformKind.Desktop, "HERON 50")
{
    [Theory]
    [InlineData(60)]
    [InlineData(144)]
    public void The_view_returns_to_where_a_rifle_was_aimed(int rate)
    {
        var delta = 1f / rate;
        Host.Run(2, delta);
        View.RotateValue(0, 0);
        for (var shot = 0; shot < 5; shot++)
        {
            Player.Press(Key.MouseLeft);
            Host.Run(0.05, delta);
            Assert.NotEqual(0, View.Transform.Euler.X);
            Player.Release(Key.MouseLeft);
            Host.Run(1.8, delta);
            Assert.Equal(0, View.Transform.Euler.X, 0.001f);
        }
    }
}
