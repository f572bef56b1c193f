namespace Ironveil.Client;

/// <summary>The grenades of the event mode.</summary>
public enum GrenadeType
{
    Grenade = 0,
    CrazyMoneky = 1,
    SickSheep = 2,
    Death = 3,
    None = 4,
}
