namespace Ironveil.Client;

/// <summary>Finds the picture of a weapon by the name of its model.</summary>
public static class WeaponPicture
{
    /// <summary>A golden rifle has its own picture. No weapon uses this model now.</summary>
    const string GoldenRifle = "GOLD M4A1 MOD0_1";

    /// <summary>The picture for matches. Grenades have a small one.</summary>
    public static Sprite? Of(string model) =>
        Load(IsGrenade(model) ? "Weapon" : "Shop/Weapon", model == GoldenRifle ? model : OriginalOf(model));

    /// <summary>The picture from the shop, also for grenades.</summary>
    public static Sprite? OfShop(string model) => Load("Shop/Weapon", OriginalOf(model));

    static Sprite? Load(string folder, string model) => ItemLook.Load(folder, WeaponNames.BaseName(model));

    /// <summary>Variants use the picture of the original weapon.</summary>
    static string OriginalOf(string model) => model.Replace(" MOD0", "").Replace(" SILENCE", "");

    static bool IsGrenade(string model) =>
        model.Contains("Grenade") || model.Contains("Smoke") || model.Contains("Flashbang")
            || model is "HONOUR M67_1" or "HONOUR M18 SMOKE_1";
}
