namespace Ironveil.Tests;

/// <summary>
/// The input locks of weapons are always released, whatever the player does and however late the server answers.
/// </summary>
public class InputGateTests() : PracticeFixture(dummies: 0, PlatformKind.Desktop, Guns)
{
    static readonly string[] Guns = ["KESTREL 7", "TWIN MERLIN 3", "HERON 50", "CRAKE 12"];

    const int Situations = 1000;

    static readonly Key[] Keys =
    [
        Key.MouseLeft, Key.MouseRight, Key.R, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5, Key.Digit6,
        Key.C, Key.Space, Key.W,
    ];

    readonly Random random = new(5);

    static Inventory Weapons => Own.Inven!;

    /// <summary>
    /// <see cref="InputBlock.DoReloading"/> doesn't affect a knife or a grenade; drawing the next gun releases it.
    /// </summary>
    static bool IsReady => Own.Status.IsAlive && !InputBlock.Fire && !InputBlock.Reload && !InputBlock.Change
        && (!InputBlock.DoReloading || Weapons.CurrentWeapon is Knife or Grenade);

    /// <summary>Something happens to the player, or a key is pressed or released.</summary>
    void Act()
    {
        switch (random.Next(40))
        {
            case 0:
                Own.Damage(1000, default, null, Own, HitBox.Part.Body, "");
                break;
            case 1:
                Weapons.ChangeType((Inventory.TypeValue)random.Next(4));
                break;

            // Answers that arrive late.
            case 2 or 3:
                Weapons.Receive(KeyEvent.Weapon1 + random.Next(6));
                break;
            case 4 or 5:
                Weapons.CurrentWeapon.OrNull()?.ReloadReceiveTry();
                break;
            case 6:
                const ushort playerWhoHasLeft = 0;
                Own.ReceivePickUp(playerWhoHasLeft, Guns[random.Next(Guns.Length)]);
                break;
            case < 23:
                Player.Press(Keys[random.Next(Keys.Length)]);
                break;
            default:
                Player.Release(Keys[random.Next(Keys.Length)]);
                break;
        }
    }

    /// <summary>
    /// Whether a click throws the grenade. If an earlier grenade kills the player first, there is no throw to check.
    /// </summary>
    bool Throws(float delta)
    {
        var part = ((Grenade)Weapons.CurrentWeapon!).GrenadeObjects[0];
        Host.Run(0.1, delta);
        Player.Press(Key.MouseLeft);
        Host.Run(0.1, delta);
        Player.Release(Key.MouseLeft);
        return Host.RunUntil(() => !part.Active || Own.Status.IsDeath, 3, delta);
    }

    /// <summary>An action must not block the input for good, even if its animation is replaced at once.</summary>
    [Theory]
    [InlineData(Inventory.TypeValue.A, Key.Digit1, Key.MouseLeft)]
    [InlineData(Inventory.TypeValue.A, Key.Digit1, Key.R)]
    [InlineData(Inventory.TypeValue.A, Key.Digit1, Key.Digit2)]
    [InlineData(Inventory.TypeValue.A, Key.Digit3, Key.MouseLeft)]
    [InlineData(Inventory.TypeValue.A, Key.Digit4, Key.MouseLeft)]
    [InlineData(Inventory.TypeValue.B, Key.Digit1, Key.MouseLeft)]
    [InlineData(Inventory.TypeValue.C, Key.Digit1, Key.MouseLeft)]
    public void The_hands_get_free_without_an_animation(Inventory.TypeValue set, Key weapon, Key action)
    {
        Weapons.ChangeType(set);
        Weapons.Revive();
        Host.Run(1);
        Weapons.Receive(KeyEvent.Weapon1 + (weapon - Key.Digit1));
        Host.Run(2);
        Weapons.CurrentWeapon!.CurrentMagazine--;

        Player.Press(action);
        Host.Step();
        Player.Release(action);
        // Releasing the key throws a grenade.
        if (Weapons.CurrentWeapon is Grenade)
            Host.Step();

        Assert.False(IsReady);
        var isFree = Host.RunUntil(() =>
        {
            Weapons.CurrentWeapon!.Get<Animator>()!.Play(PlayerAnimator.AniType.Idle);
            return IsReady;
        }, seconds: 5);
        Assert.True(isFree, $"{Weapons.CurrentWeapon!.name} keeps the input blocked");
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void After_a_thousand_random_situations_the_weapon_still_fires(int rate)
    {
        var delta = 1f / rate;
        for (var situation = 0; situation < Situations; situation++)
        {
            for (var i = 0; i < 8; i++)
            {
                Act();
                Host.Run(random.NextDouble() * 0.16, delta);
            }

            foreach (var key in Keys)
                Player.Release(key);

            Assert.True(Host.RunUntil(() => IsReady, 12, delta),
                $"situation {situation}: a gate of {Weapons.CurrentWeapon?.name} stays shut");
            if (Weapons.CurrentWeapon is Grenade && !Throws(delta))
                Assert.Fail($"situation {situation}: {Weapons.CurrentWeapon?.name} is not thrown");

            // After the last grenade, the player holds a gun, which has to fire.
            if (Weapons.CurrentWeapon is Grenade)
                continue;

            Player.Press(Key.MouseLeft);
            Assert.True(
                Host.RunUntil(() => Own.Status.IsDeath
                    || Weapons.CurrentWeapon is { m_fireCooldownRight: > 0 }, 6, delta),
                $"situation {situation}: {Weapons.CurrentWeapon?.name} does not fire");
        }

        Assert.Empty(Errors);
    }
}
