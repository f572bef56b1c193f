namespace Ironveil.Client;

/// <summary>The boosters of the survival mode, on the lobby's first page.</summary>
[Later]
public class Lobby_Survivor_Booster : Component
{
    public void Init()
    {
    }

    /// <summary>Says how long a booster still runs, or offers it.</summary>
    public void TouchBoosterIcon(int k)
    {
    }
}
