namespace Ironveil.Client;

/// <summary>What the bars beside a weapon say.</summary>
public static class WeaponFigures
{
    /// <summary>A full bar.</summary>
    public const float Most = 100;

    const int DamageText = 1151, AccuracyText = 1152, RecoilText = 1153, WeightText = 1154, FireRateText = 1155;
    const int SwingText = 1156, ReachText = 1157;

    /// <summary>The text of each bar's label, and its value up to <see cref="Most"/>: five bars, for a melee weapon four.</summary>
    public static (int Label, int Value)[] Of(string code)
    {
        var kind = ItemLook.WeaponClass(code);
        int Read(string column) => kind == weaponType.ThrowingWeapon ? 0 : Math.Max(0, ItemLook.WeaponNumber(code, column));

        if (kind == weaponType.MeleeWeapon)
            return [(DamageText, Read("DAMAGE") / 3), (SwingText, Read("DIST_RATE") / 2), (ReachText, Read("LIMIT_DISTANCE")), (FireRateText, Read("firing_rate") / 10)];

        var rate = kind switch
        {
            weaponType.SecondaryWeapon => 41,
            weaponType.SniperRifle => 5,
            _ => Read("FIRE_DELAY"),
        };
        return [(DamageText, Read("DAMAGE") / 3), (AccuracyText, Read("ACCURACY_INFO")), (RecoilText, Read("RECOIL_INFO")), (WeightText, Read("WEIGHT")), (FireRateText, rate)];
    }
}
