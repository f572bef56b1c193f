namespace Ironveil.Client;

/// <summary>A grenade of the event mode.</summary>
/// <param name="Bullet">Not used.</param>
/// <param name="CoolTime">Seconds between two throws.</param>
/// <param name="Price">In points.</param>
public readonly record struct GrenadeInfo(int Bullet, float CoolTime, int Price);
