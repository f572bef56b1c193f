namespace Ironveil.Client;

/// <summary>Formats prices, and checks whether the player can pay them.</summary>
public static class Price
{
    const int NotBoughtText = 12;
    const int NoCashText = 1163;
    const int NoSpText = 1164;

    public static string Word(bool isCash) => isCash ? "CASH" : "SP";

    /// <summary>For example "SP 12,500".</summary>
    public static string WithWord(long amount, bool isCash) => $"{Word(isCash)} {Numbers.Grouped(amount)}";

    /// <summary>Shows the icon for cash or for SP. They are next to each other in the array.</summary>
    public static void ShowCoin(SceneObject[] coins, bool isCash, int pair = 0)
    {
        coins[2 * pair].SetActive(isCash);
        coins[2 * pair + 1].SetActive(!isCash);
    }

    /// <summary>Returns whether the player has enough money, and shows a message if not.</summary>
    public static bool CanPay(long amount, bool isCash)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        if ((isCash ? user.cash : user.salary) >= amount)
            return true;

        Refuse(isCash ? NoCashText : NoSpText);
        return false;
    }

    /// <summary>Shows why a purchase wasn't possible.</summary>
    public static void Refuse(int reason) => UIManager.instance.OpenTextUI(NotBoughtText, reason);
}
