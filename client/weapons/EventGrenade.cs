namespace Ironveil.Client;

/// <summary>Points and grenades of a player in the event mode.</summary>
[Later]
public class EventGrenade
{
    public const int KILLPOINT = 100;

    public int Point { get; private set; }

    public GrenadeInfo[] GrenadeInfos { get; } = [new(0, 1, 0), new(5, 3, 300), new(1, 7, 700), new(1, 15, 1000)];

    /// <summary>By <see cref="GrenadeType"/>.</summary>
    public bool[] buys { get; } = [true, false, false, false];

    public void Init()
    {
    }

    /// <summary>The player killed somebody.</summary>
    public void Kill()
    {
    }

    public bool Buy(GrenadeType type) => false;
}
