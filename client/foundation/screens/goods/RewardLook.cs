using System.Numerics;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>The picture of a reward, as named by the event tables.</summary>
/// <param name="Kind">The folder of the shop's pictures that contains it.</param>
public readonly record struct RewardLook(Sprite? Picture, string? Kind)
{
    /// <summary>Weapons and clothes are marked as rare.</summary>
    public Rarity Rarity => Kind is "Weapon" or "Equipment" ? Rarity.Rare : Rarity.Normal;

    /// <summary>A value from the row with that ITEMID; null if it is missing or empty.</summary>
    public static string? Cell(CSVList table, int itemId, string column) =>
        Cell(table, "ITEMID", Numbers.Whole(itemId), column);

    public static string? Cell(CSVList table, string keyColumn, string key, string column) =>
        CSVManager.instance.GetStringItem(table, keyColumn, key, column) is { Length: > 0 } cell ? cell : null;

    public static RewardLook Of(CSVList table, int itemId) => Of(table, "ITEMID", Numbers.Whole(itemId));

    public static RewardLook Of(CSVList table, string keyColumn, string key) =>
        Named(Cell(table, keyColumn, key, "IMAGE_LOAD_NAME"), Cell(table, keyColumn, key, "IMAGE_TYPE") ?? "");

    /// <summary>Uses the first of the given folders that contains the picture.</summary>
    public static RewardLook Named(string? name, params string[] kinds) =>
        kinds.Select(kind => new RewardLook(ItemLook.Load("Shop/" + kind, name), kind))
            .FirstOrDefault(look => look.Picture is not null);

    public static string Coloured(string text, Rarity rarity) => rarity switch
    {
        Rarity.Top => $"<color=#fff700>{text}</color>",
        Rarity.Rare => $"<color=#00fffc>{text}</color>",
        _ => $"<color=#ffffff>{text}</color>",
    };

    /// <summary>Weapons are rotated to fit the card.</summary>
    public void ShowOn(RewardCard card, Rarity rarity)
    {
        card.Show(Picture, rarity);
        var (tilt, scale) = Kind == "Weapon" ? FitWeapon(((UiRect)card.Transform).Size) : (0, 1);
        card.picture.Transform.LocalEuler = new Vector3(0, 0, tilt);
        card.picture.Transform.LocalScale = new Vector3(scale);
    }

    /// <summary>The narrower the card, the more a weapon is tilted.</summary>
    static (float Tilt, float Scale) FitWeapon(Vector2 card)
    {
        if (card.X < card.Y)
            return (40, 1.3f);

        return card.X < 1.5f * card.Y ? (20, 1.1f) : (8, 1);
    }

    /// <summary>Uses the reward's own rarity. A normal reward is highlighted while it can be claimed.</summary>
    public void ShowOn(RewardCard card, bool isClaimable) =>
        ShowOn(card, isClaimable && Rarity == Rarity.Normal ? Rarity.Ready : Rarity);
}
