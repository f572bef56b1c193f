namespace Ironveil.Client;

/// <summary>The pools of a match.</summary>
[Later]
public class PoolingManager : MonoSingleTon<PoolingManager>
{
    /// <summary>At each start-up: tells hit tests which layers count.</summary>
    public void Init()
    {
    }

    /// <summary>Empties all pools: the scene changes.</summary>
    public static void ClearAll()
    {
    }
}
