namespace Ironveil.Client;

/// <summary>A place or thing of a map that a mission is about.</summary>
public class MissionItem : Component
{
    public enum Type
    {
        None = 0,
        Bomb = 1,
        Escape = 2,
        Plunder = 3,
    }

    public Type _Type;
    public int index;

    /// <summary>Looks of a bomb area: waiting, and with the bomb.</summary>
    [Optional] public Material? _BombReady;
    [Optional] public Material? _BombInstall;
}
