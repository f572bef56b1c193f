namespace Ironveil.Client;

/// <summary>A player's points and grenades in the event mode. Bought grenades are kept for the whole match.</summary>
public class EventGrenade
{
    public const int KILLPOINT = 100;

    /// <summary>Everybody starts with the points for this many kills.</summary>
    const int FreeKills = 7;

    public int Point { get; private set; }

    public GrenadeInfo[] GrenadeInfos { get; } =
    [
        new(0, 1, 0), new(5, 3, GrenadeModeUI.CRAZYMONKEYPRICE), new(1, 7, GrenadeModeUI.SICKSHEEPPRICE),
        new(1, 15, GrenadeModeUI.DEATHGRENADEPRICE),
    ];

    /// <summary>Indexed by <see cref="GrenadeType"/>.</summary>
    public bool[] buys { get; } = [true, false, false, false];

    public void Init()
    {
        for (var i = 0; i < FreeKills; i++)
            Kill();
    }

    /// <summary>Called when the player has killed somebody.</summary>
    public void Kill()
    {
        Point += KILLPOINT;
        InGameUI.instance?.grenadeModeUI.RefreshPoint();
    }

    public bool Buy(GrenadeType type)
    {
        var price = GrenadeInfos[(int)type].Price;
        if (Point < price)
            return false;

        Point -= price;
        buys[(int)type] = true;
        if (Character.MyPlayer.OrNull()?.Inven?.Weapons[(int)type].OrNull() is { } grenade)
            grenade.CurrentMagazine = grenade._Data.Magazine = 1;

        return true;
    }
}
