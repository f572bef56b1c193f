using System.Globalization;

namespace Ironveil.Client;

/// <summary>Names and pictures of the prizes. A prize that is missing in the table is shown by its code.</summary>
public static class CapsulePrize
{
    /// <summary>The endings that the table adds to names to mark the duration.</summary>
    static readonly string[] Endings = [" (1)", "(30DAYS)", "(30)", "(7)", "(1)"];

    /// <summary>The server sends 1 or 4 for weapons, and other numbers for consumables.</summary>
    public static bool IsWeapon(byte kind) => kind is 1 or 4;

    public static ItemLook Of(SUB_CAPSULE_INFO prize) =>
        Find("CID", prize.cid.ToString(CultureInfo.InvariantCulture), prize.type);

    public static ItemLook Of(CAPSULE_RESULT_INFO prize) => IsWeapon(prize.itemType)
        ? Find("ITEMCODE", prize.item_code, prize.itemType)
        : Find("CID", prize.web_ID.ToString(CultureInfo.InvariantCulture), prize.itemType);

    /// <summary>Permanent weapons are the top prizes.</summary>
    public static Rarity RarityOf(bool isWeapon, int days)
    {
        if (!isWeapon)
            return Rarity.Normal;

        return days is >= 1 and <= 30 ? Rarity.Rare : Rarity.Top;
    }

    public static string WithoutEnding(string name) =>
        Endings.Aggregate(name, (text, ending) => text.Replace(ending, "")).TrimEnd();

    static ItemLook Find(string column, string key, byte kind)
    {
        var entry = CSVManager.instance.GetStringItem(CSVManager.CSVList.CapsuleShopList, column, key, "NAME");
        var name = WithoutEnding(entry ?? key);
        return new ItemLook(name, ItemLook.Load(IsWeapon(kind) ? "Shop/Weapon" : "Shop/Item", name));
    }
}
