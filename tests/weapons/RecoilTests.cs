namespace Ironveil.Tests;

/// <summary>How shots lift the view, spread, and widen the crosshair.</summary>
public class RecoilTests : PracticeFixture
{
    const float MaxImpact = 3, MaxCross = 5;

    readonly Recoil recoil = new()
    {
        Current =
        {
            Incline = 1,
            ImpactMax = MaxImpact,
            ImpactDefault = 0.5f,
            ImpactIncrease = 2,
            ImpactDecrease = 1,
            CrossMax = MaxCross,
            CrossIncrease = 4,
            CrossDecrease = 3,
            CrossDiffer = 3,
            Move = 2,
            AddRun = 3,
            AddWalk = 1,
            MoveValueIncrease = 9,
        },
    };

    /// <summary>Runs some frames, and updates the recoil in each.</summary>
    void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            Host.Step();
            recoil.Update();
        }
    }

    // A shot kicks by half of Incline, here 1, up to all of it, and ten times as much below 60 rounds per minute.
    [Theory]
    [InlineData(600, 0.5, 1)]
    [InlineData(50, 5, 10)]
    public void Slow_guns_have_more_recoil(int rate, float least, float most)
    {
        // Despite its name, this is the number of rounds per minute.
        Own.Inven!.CurrentWeapon!._Data.FireDelay = rate;
        for (var i = 0; i < 50; i++)
        {
            recoil.Rot = default;
            recoil.Fire();
            // Negative is up.
            Assert.InRange(-recoil.Rot.goal.Y, least, most);
            Assert.InRange(recoil.Rot.goal.X, -0.5f, 0.5f);
        }
    }

    [Fact]
    public void Recoil_adds_up_to_a_limit_and_settles()
    {
        Assert.Equal(default, recoil.GetImpact());
        recoil.Fire();
        // The first shot sets a random scatter of at most ImpactDefault, which can be negative.
        Assert.InRange(recoil.Impact.current, -0.5f, 0.5f);

        // Ten shots in a second.
        for (var shot = 0; shot < 10; shot++)
        {
            Run(shot == 0 ? 1 : 6);
            recoil.Fire();
            Assert.True(recoil.Impact.goal <= MaxImpact && recoil.CrossFire.goal <= MaxCross);
        }

        Run(5);
        Assert.InRange(recoil.Impact.current, MaxImpact / 2, MaxImpact);
        // Impact is in hundredths, so its maximum of 3 allows a deviation of 0.03.
        var off = recoil.GetImpact();
        Assert.True(MathF.Abs(off.X) <= 0.03f && MathF.Abs(off.Y) <= 0.03f && off.Z == 0);

        Run(120);
        Assert.Equal((0, 0, default), (recoil.Impact.current, recoil.CrossFire.current, recoil.GetRot()));

        // The crosshair is twice as wide as Move, here 2. For a running player, AddRun is added first, here 3.
        const float crossWhenStanding = 2 * 2, crossWhenRunning = 2 * (2 + 3);
        Assert.Equal(crossWhenStanding, recoil.GetCross());
        Player.Press(Key.W);
        Run(60);
        Assert.Equal(crossWhenRunning, recoil.GetCross());
    }

    /// <summary>
    /// The average result of two seconds of fire, over several magazines: the number of shots, the width of the
    /// crosshair in the last half second, and by how many degrees the view has been lifted.
    /// </summary>
    (float Shots, float Cross, float Lift) Fire(int rate)
    {
        const int magazines = 36, enoughRounds = 100;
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
            gun.CurrentMagazine = enoughRounds;
            Player.Press(Key.MouseLeft);
            Host.Run(1.5, delta);
            for (var frame = 0; frame < rate / 2; frame++)
            {
                Host.Step(delta);
                cross += View._Recoil.GetCross() / (rate / 2);
            }

            shots += enoughRounds - gun.CurrentMagazine;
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
    public void Fire_rate_and_recoil_do_not_depend_on_the_frame_rate(Inventory.TypeValue set, int expectedShots)
    {
        Own.Inven!.ChangeType(set);
        var usual = Fire(60);
        Assert.InRange(usual.Shots, expectedShots, expectedShots + 1);
        foreach (var rate in (int[])[30, 144])
        {
            var (shots, cross, lift) = Fire(rate);
            Assert.InRange(shots, usual.Shots - 1, usual.Shots + 1);
            // Shots that fall between two steps of the recoil lift the view by up to a fifth more, and kicks are random.
            Assert.InRange(cross / usual.Cross, 0.67, 1.5);
            Assert.InRange(lift / usual.Lift, 0.67, 1.5);
        }
    }
}

/// <summary>The kick of a single shot.</summary>
public class SniperKickTests() : PracticeFixture(dummies: 0, PlatformKind.Desktop, "HERON 50")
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

    [Fact]
    public void A_kick_does_not_turn_the_view_of_the_next_life()
    {
        Host.Run(2);
        View.RotateValue(-20, 77);
        Player.Press(Key.MouseLeft);
        Host.Run(0.1);
        Player.Release(Key.MouseLeft);
        Own.ReceiveOtherDeath(isHeadshot: false, shooter: 0);
        Host.Run(1);
        Own.Revive(0);
        Host.Run(0.5);
        var spawnPoint = Ingame.Instance!.IndividualSpawnPosition[0].Euler;
        Assert.Equal(0, Angles.Difference(spawnPoint.Y, View.Transform.Euler.Y), 0.01f);
    }
}
