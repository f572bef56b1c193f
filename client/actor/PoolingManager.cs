namespace Ironveil.Client;

/// <summary>The pools of a match.</summary>
public class PoolingManager : MonoSingleTon<PoolingManager>
{
    public static EffectPoolingList Effect { get; } = new();

    /// <summary>Players, dummies and spectators.</summary>
    public static PoolingList<Character> Character { get; } = new();

    /// <summary>Thrown grenades, the object of a plunder mission, rows of the server and channel pickers.</summary>
    public static PoolingList<Pooling> Pooling { get; } = new();

    /// <summary>Weapon models in hands and before the eye.</summary>
    public static PoolingList<Weapon> Weapon { get; } = new();

    public static PoolingList<InGameObject> InGameObject { get; } = new();

    public static PoolingList<SurvivorCar> SurvivorCar { get; } = new();

    /// <summary>While <see cref="PreLoad"/> runs.</summary>
    public static bool IsLoad { get; private set; }

    /// <summary>Tells hit tests which layers count.</summary>
    public void Init()
    {
    }

    /// <summary>Fills the effect pool: a map scene starts.</summary>
    public static void PreLoad()
    {
    }

    /// <summary>Empties all pools: the scene changes.</summary>
    public static void ClearAll()
    {
    }

    /// <summary>Gives a model the shader of the map's own solids, as the options want it.</summary>
    public static void SetShader(Component model)
    {
    }

    /// <summary>Makes a model see-through, or solid again.</summary>
    public static void SetSimple_TransShader(Component model, bool isTransparency)
    {
    }
}
