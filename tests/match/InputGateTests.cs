/*
 * Drives the player's weapons with seeded random actions and checks that firing, reloading and
 * changing become possible again. For each scene, the test calls Act twelve times with short
 * pauses, releases the keys and waits for IsReady. Nothing resets the player between scenes, so
 * each one starts from the state that the last one left.
 */
namespace Ironveil.Tests;

/// <summary>The gates of weapons open again, whatever the player does and however late the server answers.</summary>
public class InputGateTests : PracticeFixture
{
    static readonly Key[] Keys = [Key.MouseLeft, Key.MouseRight, Key.R, Key.Digit1, Key.Digit2, Key.Digit3, Key.C, Key.Space, Key.W];

    /// <summary>
    /// The fixed seed gives both frame rates the same actions and pauses, so a failure can be
    /// repeated.
    /// </summary>
    readonly Random random = new(5);
    readonly List<string> done = [];

    static Inventory Weapons => Own.Inven!;

    /// <summary>
    /// DoReloading is ignored while a knife is held.
    /// </summary>
    static bool IsReady => Own.Status.IsAlive && !InputBlock.Fire && !InputBlock.Reload && !InputBlock.Change
        && (!InputBlock.DoReloading || Weapons.CurrentWeapon is Knife);

    void Act()
    {
        var what = random.Next(40);
        var slot = random.Next(3);
        done.Add($"{what}/{slot}");
        switch (what)
        {
            case 0:
                Own.Damage(1000, default, null, Own, HitBox.Part.Body, "");
                break;
            case 1 or 2:
                // An answer that was long on its way.
                InGameReceiveLate(KeyEvent.Weapon1 + slot);
                break;
            case 3 or 4:
                Weapons.CurrentWeapon.OrNull()?.ReloadReceiveTry();
                break;
            // 35 of the 40 values end here, so key input far outweighs deaths and late answers.
            default:
                var key = Keys[random.Next(Keys.Length)];
                if (random.Next(2) == 0)
                    Player.Press(key);
                else
                    Player.Release(key);

                break;
        }
    }

    static void InGameReceiveLate(KeyEvent key) => Weapons.Receive(key);

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void After_a_thousand_wild_scenes_the_weapon_fires(int rate)
    {
        var delta = 1f / rate;
        Weapons.ChangeType(Inventory.TypeValue.A);
        for (var scene = 0; scene < 1000; scene++)
        {
            done.Clear();
            for (var i = 0; i < 12; i++)
            {
                Act();
                Host.Run(random.NextDouble() * 0.25, delta);
            }

            // Act may leave keys pressed, and their input would go on during the wait below.
            foreach (var key in Keys)
                Player.Release(key);

            // The wait must also cover a respawn, because IsReady requires a living player.
            if (!Host.RunUntil(() => IsReady, 12, delta))
                Assert.Fail($"scene {scene} at {Weapons.CurrentWeapon} alive {Own.Status.IsAlive} fire {InputBlock.Fire} reload {InputBlock.Reload} change {InputBlock.Change} doing {InputBlock.DoReloading}: {string.Join(' ', done)}");
        }

        Assert.Empty(Errors);
    }
}
