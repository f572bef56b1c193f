/*
 * Names the numbers that the inventory passes as title and text of a message, and shows such a
 * message through UIManager.
 */
namespace Ironveil.Client;

/// <summary>The titles and texts of the inventory's messages.</summary>
static class InventoryTexts
{
    public const int Repair = 1413, IsWhole = 1417, Repaired = 1418, Unrepairable = 1419,
        TooLittleSp = 1438, RepairFailed = 1439;
    public const int TooLittleCash = 1440, NothingToRepair = 1441;
    public const int Broken = 1436, RepairFirst = 1437, InOtherLoadout = 1430, SnipersOnly = 3323;
    public const int InUse = 1421, UnequipToSell = 1427, Sale = 1423, Sold = 1424, Unsellable = 1443, SaleFailed = 2910;
    /// <summary>
    /// Reasons why an item can't be dismantled, each for a weapon or a costume: the first two while
    /// it is equipped, the last two while its limited time is still running.
    /// </summary>
    public const int UnequipWeapon = 1426, TakeOffCostume = 2652, WeaponIsTimed = 2662, CostumeIsTimed = 2663;
    public const int Use = 1432, Used = 1433, UseFailed = 1434, NotUsable = 1435, NotNow = 1619, TooManyKeys = 1460;
    public const int Enchant = 3600, NoKit = 3618, AtTopGrade = 3619;

    /// <summary>
    /// The title of the dismantling messages, 1407 for a weapon and 2650 otherwise.
    /// </summary>
    public static int Dismantling(bool isWeapon) => isWeapon ? 1407 : 2650;

    /// <summary>Closes the busy popup and shows a message.</summary>
    public static void ShowMessage(int title, int text)
    {
        UIManager.instance.StopWaiting();
        UIManager.instance.OpenTextUI(title, text);
    }
}
