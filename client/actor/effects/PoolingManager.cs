namespace Ironveil.Client;

/// <summary>The object pools of a match. They exist as long as the game and are cleared at each scene change.</summary>
public class PoolingManager : MonoSingleTon<PoolingManager>
{
    /// <summary>Frequently used effects, of which several are created before the match starts.</summary>
    static readonly HashSet<string> Frequent = new(StringComparer.OrdinalIgnoreCase)
    {
        "DecalGun0", "DecalMelee", "DecalMetalGun0", "DecalMetalMelee", "Sound3D",
        "spps_glass_impact", "spps_land_impact",
        "spps_metal_Impact", "spps_stone_impact", "spps_water_impact", "spps_wood_impact", "Cartridge", "CartridgeBig",
        "AttackCharacter",
    };

    /// <summary>How many of each frequent effect are created.</summary>
    const int FrequentCount = 7;

    /// <summary>The shader of invisible models, which is never replaced.</summary>
    const string m_invi = "Invisible/InvisibleShadowCaster";

    /// <summary>Layers 24 to 27: parts that keep their own look.</summary>
    const int EffectLayers = 0b1111 << 24;

    /// <summary>Players, dummies and spectators.</summary>
    public static PoolingList<Character> Character { get; private set; } = new();

    public static EffectPoolingList Effect { get; private set; } = new();

    /// <summary>Thrown grenades, the case of a plunder mission, and rows of the server and channel lists.</summary>
    public static PoolingList<Pooling> Pooling { get; private set; } = new();

    /// <summary>Weapon models in hands and in the first-person view.</summary>
    public static PoolingList<Weapon> Weapon { get; private set; } = new();

    public static PoolingList<InGameObject> InGameObject { get; private set; } = new();

    public static PoolingList<SurvivorCar> SurvivorCar { get; private set; } = new();

    /// <summary>Whether <see cref="PreLoad"/> is running. It creates and hides effects without playing them.</summary>
    public static bool IsLoad { get; private set; }

    protected override void WhenCreated()
    {
        Character = new();
        Character.SetTransform(Transform);
        Effect = new();
        Effect.SetTransform(Transform);
        Pooling = new();
        Pooling.SetTransform(Transform);
        Weapon = new();
        Weapon.SetTransform(Transform);
        InGameObject = new();
        InGameObject.SetTransform(Transform);
        SurvivorCar = new();
        SurvivorCar.SetTransform(Transform);
    }

    /// <summary>Sets the layers for hit tests.</summary>
    public void Init()
    {
        PersonModel.ObjectLayer = Layers.Mask("Ground", "Wood", "Metal", "Sea", "Stone", "Glass");
        PersonModel.AttackLayer = PersonModel.ObjectLayer | Layers.Mask("Default");
        PersonModel.AllLayer = PersonModel.AttackLayer | Layers.Mask("Mine");
    }

    /// <summary>Fills the effect pool at the start of a map scene.</summary>
    public static void PreLoad()
    {
        IsLoad = true;
        try
        {
            foreach (var template in ResourceManager.Instance.LoadAll<Effect>("Effect"))
            {
                var isFrequent = Frequent.Contains(template.Name);
                var count = isFrequent ? FrequentCount : 1;
                // A search would find the hidden effect of the previous turn instead of creating another one.
                for (var i = 0; i < count; i++)
                    Effect.Create(template.Name, search: !isFrequent)?.Transform.Owner.SetActive(false);
            }
        }
        finally
        {
            IsLoad = false;
        }
    }

    /// <summary>Clears all pools when the scene changes.</summary>
    public static void ClearAll()
    {
        Effect.Clear();
        Character.Clear();
        Pooling.Clear();
        Weapon.Clear();
        InGameObject.Clear();
        SurvivorCar.Clear();
    }

    /// <summary>Gives a character, weapon, grenade or vehicle its normal look, according to the options.</summary>
    public static void SetShader(Component model)
    {
        var owner = model.Get<Character>() ?? model.Get<Weapon>()?.Owner ?? model.Get<ProjectileGrenade>()?.Owner;
        var isLocalPlayer = owner != null && owner == Client.Character.MyPlayer;
        var hasNoTexture = Ingame.isNoTexture && !isLocalPlayer;
        SwitchShader(model, hasNoTexture ? "ukx/NoWork" : NormalShader(), alpha: null);
    }

    /// <summary>Makes a model transparent or opaque. The normal shaders ignore the opacity.</summary>
    public static void SetSimple_TransShader(Component model, bool isTransparency) =>
        SwitchShader(model, isTransparency ? "Custom/Simple_Trans" : NormalShader(), alpha: 0.3f);

    static string NormalShader() => Game_Optione.instance.GetIsOptimizeMode() != 0 ? "Mobile/Diffuse" : "Standard";

    /// <summary>Trails and glows, whose look could not be restored after a change.</summary>
    public static bool KeepsItsLook(ModelRenderer renderer) =>
        renderer.Name.Contains("trail") || (EffectLayers >> renderer.Owner.Layer & 1) != 0;

    /// <summary>
    /// Changes the shader of a model, and its opacity if one is given. Renderers whose materials are already right
    /// keep sharing them with other models.
    /// </summary>
    static void SwitchShader(Component model, string shader, float? alpha)
    {
        bool IsRight(Material material)
        {
            var hasAlpha = alpha is null || material.GetNumber("_Alpha") == alpha;
            return material.Shader == m_invi || (material.Shader == shader && hasAlpha);
        }

        foreach (var renderer in model.Transform.Owner.GetAllBelow<ModelRenderer>())
        {
            if (KeepsItsLook(renderer) || Array.TrueForAll(renderer.Materials, IsRight))
                continue;

            foreach (var material in renderer.OwnMaterials())
            {
                if (material.Shader == m_invi)
                    continue;

                material.Shader = shader;
                if (alpha is { } value)
                    material.SetNumber("_Alpha", value);
            }
        }
    }
}
