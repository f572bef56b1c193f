namespace Ironveil.Client;

/// <summary>How prices are written, and whether the player can pay one.</summary>
public static class Price
{
    const int NotBoughtText = 12;
    const int NoCashText = 1163;
    const int NoSpText = 1164;

    public static string Word(bool isCash) => isCash ? "CASH" : "SP";

    /// <summary>"SP 12,500".</summary>
    public static string WithWord(long amount, bool isCash) => $"{Word(isCash)} {Figures.Grouped(amount)}";

    /// <summary>Shows one of a pair of coins: that of cash, or the one behind it, that of SP.</summary>
    public static void ShowCoin(SceneObject[] coins, bool isCash, int pair = 0)
    {
        coins[2 * pair].SetActive(isCash);
        coins[2 * pair + 1].SetActive(!isCash);
    }

    /// <summary>Tells the player when he has too little.</summary>
    public static bool CanPay(long amount, bool isCash)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        if ((isCash ? user.cash : user.salary) >= amount)
            return true;

        Refuse(isCash ? NoCashText : NoSpText);
        return false;
    }

    /// <summary>Says why nothing was ordered.</summary>
    public static void Refuse(int reason) => UIManager.instance.OpenTextUI(NotBoughtText, reason);
}
