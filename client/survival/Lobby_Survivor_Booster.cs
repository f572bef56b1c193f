namespace Ironveil.Client;

/// <summary>The boosters of the survival mode, on the lobby's first page.</summary>
[Later]
public class Lobby_Survivor_Booster : Component
{
    /// <summary>With a booster's name, the preference that is 1 while the player wants to be reminded of it.</summary>
    public const string BoosterKey = "CHEK_BOOSTR_";

    public static readonly string[] BossterNames = ["Item Boost", "Haste Boost", "Potion Boost", "Bag Boost", "Backpack Boost"];

    /// <summary>The item's details were closed: the next reminder may come, and the icons show what the player has now.</summary>
    public void DetailClosed()
    {
    }

    public void result_buy_survivorboost(sbyte result)
    {
    }

    public void Init()
    {
    }

    /// <summary>Says how long a booster still runs, or offers it.</summary>
    public void TouchBoosterIcon(int k)
    {
    }
}
