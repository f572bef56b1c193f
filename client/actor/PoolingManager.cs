namespace Ironveil.Client;

/// <summary>The pools of a match.</summary>
[Later]
public class PoolingManager : MonoSingleTon<PoolingManager>
{
    /// <summary>Empties all pools: the scene changes.</summary>
    public static void ClearAll()
    {
    }
}
