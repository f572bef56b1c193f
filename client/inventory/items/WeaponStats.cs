namespace Ironveil.Client;

/// <summary>The values of the bars beside a weapon.</summary>
public static class WeaponStats
{
    /// <summary>The value of a full bar.</summary>
    public const float MaxValue = 100;

    const int DamageText = 1151, AccuracyText = 1152, RecoilText = 1153, WeightText = 1154, FireRateText = 1155;
    const int SwingText = 1156, ReachText = 1157;

    /// <summary>The label and value of each bar: five bars, or four for a melee weapon.</summary>
    public static (int Label, int Value)[] Of(string code)
    {
        var kind = ItemLook.WeaponClass(code);
        // The divisors below bring the values of the table to the scale of the bars. Grenades have empty bars.
        int Read(string column) =>
            kind == weaponType.ThrowingWeapon ? 0 : Math.Max(0, ItemLook.WeaponNumber(code, column));

        if (kind == weaponType.MeleeWeapon)
        {
            return
            [
                (DamageText, Read("DAMAGE") / 3),
                (SwingText, Read("DIST_RATE") / 2),
                (ReachText, Read("LIMIT_DISTANCE")),
                (FireRateText, Read("firing_rate") / 10),
            ];
        }

        // Despite its name, FIRE_DELAY is higher for faster weapons. All secondary weapons have the same bar, and so
        // do all sniper rifles.
        var rate = kind switch
        {
            weaponType.SecondaryWeapon => 41,
            weaponType.SniperRifle => 5,
            _ => Read("FIRE_DELAY"),
        };
        return
        [
            (DamageText, Read("DAMAGE") / 3),
            (AccuracyText, Read("ACCURACY_INFO")),
            (RecoilText, Read("RECOIL_INFO")),
            (WeightText, Read("WEIGHT")),
            (FireRateText, rate),
        ];
    }
}
