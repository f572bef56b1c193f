namespace Ironveil.Client;

/// <summary>A player's points and grenades in the event mode. Bought grenades are kept for the whole match.</summary>
public class EventGrenade
{
    public const int KILLPOINT = 100;

    /// <summary>Everybody starts with the points for this many kills.</summary>
    const int FreeKills = 7;

    public int Point { get; private set; }

    /// <summary>Indexed by <see cref="GrenadeType"/>. Nothing reads Bullet: a bought grenade is always one.</summary>
    public GrenadeInfo[] GrenadeInfos { get; } =
    [
        new(Bullet: 0, CoolTime: 1, Price: 0),
        new(Bullet: 5, CoolTime: 3, GrenadeModeUI.CRAZYMONKEYPRICE),
        new(Bullet: 1, CoolTime: 7, GrenadeModeUI.SICKSHEEPPRICE),
        new(Bullet: 1, CoolTime: 15, GrenadeModeUI.DEATHGRENADEPRICE),
    ];

    /// <summary>Whether the player has each <see cref="GrenadeType"/>.</summary>
    public bool[] buys { get; } = [true, false, false, false];

    /// <summary>Gives the player the initial points.</summary>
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

    /// <summary>Pays for a grenade. Returns false if the player has too few points.</summary>
    public bool Buy(GrenadeType type)
    {
        var price = GrenadeInfos[(int)type].Price;
        if (Point < price)
            return false;

        Point -= price;
        buys[(int)type] = true;
        // In this mode, the weapon slots have the grenades in the order of their types.
        if (Character.MyPlayer.OrNull()?.Inven?.Weapons[(int)type].OrNull() is { } grenade)
            grenade.CurrentMagazine = grenade._Data.Magazine = 1;

        return true;
    }
}
