namespace Ironveil.Client;

/// <summary>Finds the picture of a weapon by the name of its model.</summary>
public static class WeaponPicture
{
    /// <summary>The only variant that has a picture of its own.</summary>
    const string GoldenRifle = "GOLD M4A1 MOD0_1";

    /// <summary>Other variants look like the weapon they come from. Grenades have small pictures for the match.</summary>
    public static Sprite? Of(string model) => Load(IsGrenade(model) ? "Weapon" : "Shop/Weapon", model == GoldenRifle ? model : Family(model));

    /// <summary>The shop's picture, of grenades too.</summary>
    public static Sprite? OfShop(string model) => Load("Shop/Weapon", Family(model));

    static Sprite? Load(string folder, string model) => ItemLook.Load(folder, WeaponNames.Plain(model));

    static string Family(string model) => model.Replace(" MOD0", "").Replace(" SILENCE", "");

    static bool IsGrenade(string model) =>
        model.Contains("Grenade") || model.Contains("Smoke") || model.Contains("Flashbang") || model is "HONOUR M67_1" or "HONOUR M18 SMOKE_1";
}
