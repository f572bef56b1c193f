namespace Ironveil.Client;

/// <summary>The look of characters, weapons and vehicles: switches their materials and layers.</summary>
public class PersonModel : Pooling
{
    /// <summary>The names of layers.</summary>
    public static class LayerName
    {
        public const string Default = "Default";
        public const string FirstPerson = "FirstPerson";
        public const string Ground = "Ground";
        public const string CharacterController = "CharacterController";
        public const string Mine = "Mine";
        public const string Interaction = "Interaction";
        public const string AutoAim = "AutoAim";
        public const string Wood = "Wood";
        public const string Metal = "Metal";
        public const string Ladder = "Ladder";
        public const string Sea = "Sea";
        public const string Glass = "Glass";
        public const string Stone = "Stone";
    }

    /// <summary>The layers that shots hit, as bits.</summary>
    public static int AttackLayer;

    /// <summary>The layers that shots hit, and that of the local player.</summary>
    public static int AllLayer;

    /// <summary>The layers of the map, as bits.</summary>
    public static int ObjectLayer;

    /// <summary>The first of the layers for the parts that show a weapon's enchantment.</summary>
    const int FirstEffectLayer = 24;

    static Material? effect1_material;
    static Material? effect2_material;
    static Material? effect3_material;

    readonly List<Transform> m_childs = [];

    /// <summary>The normal materials of each renderer.</summary>
    Material[][] m_origins = [];

    /// <summary>For each renderer, materials that only cast a shadow.</summary>
    Material[][]? m_invisible_Array;
    Material? m_invisible;

    static PersonModel() => Host.Resetting += () => effect1_material = effect2_material = effect3_material = null;

    public ModelRenderer[] Renderers { get; set; } = [];

    public override void OnAwake()
    {
        ApplyRendererInfo();
        m_invisible = LoadInvisible();
    }

    protected override void WhenDestroyed()
    {
        m_origins = [];
        m_invisible_Array = null;
        m_invisible = null;
    }

    static Material? LoadInvisible() => ResourceManager.Instance.Load<Material>("InvisibleShadowCaster");

    /// <summary>Finds the renderers again after the outfit was changed.</summary>
    public void ApplyRendererInfo()
    {
        PoolingManager.SetShader(this);
        Renderers = [.. Transform.Owner.GetAllBelow<ModelRenderer>()];
        m_origins = Array.ConvertAll(Renderers, r => r.Materials);
        m_invisible_Array = null;
        Transform.Owner.GetAllBelow(m_childs);
    }

    /// <summary>Makes everything except the shadow invisible.</summary>
    public void MaterialInvisible()
    {
        if (m_invisible is not { } invisible)
            return;

        m_invisible_Array ??= Array.ConvertAll(Renderers, r => Array.ConvertAll(r.Materials, _ => invisible));
        for (var i = 0; i < Renderers.Length; i++)
        {
            if (Renderers[i] != null)
                Renderers[i].Materials = m_invisible_Array[i];
        }
    }

    /// <summary>Restores the normal materials.</summary>
    /// <param name="checkShader">Whether to restore the normal shader too.</param>
    public void MaterialOrigin(bool checkShader)
    {
        for (var i = 0; i < Renderers.Length; i++)
        {
            if (Renderers[i] != null)
                Renderers[i].Materials = m_origins[i];
        }

        if (checkShader)
            PoolingManager.SetShader(this);
    }

    /// <summary>
    /// Moves this object and everything below it to a layer, except objects named Model. Currently no template has such
    /// an object.
    /// </summary>
    public void ChangeLayer(string value)
    {
        if (m_childs.Count == 0)
            Transform.Owner.GetAllBelow(m_childs);

        var layer = Layers.NumberOf(value);
        foreach (var child in m_childs)
        {
            if (child != null && child.Owner.Name != "Model")
                child.Owner.Layer = layer;
        }
    }

    /// <summary>Shows or hides the whole model.</summary>
    public void RenderEnable(bool value)
    {
        foreach (var renderer in Renderers)
        {
            if (renderer != null)
                renderer.Enabled = value;
        }
    }

    /// <summary>Shows the enchantment effect of a weapon.</summary>
    public static void ShowWeaponeEnchantEffect(SceneObject? G)
    {
        if (G == null)
            return;

        effect1_material ??= ResourceManager.Instance.Load<Material>("WeaponeEffect_0");
        effect2_material ??= ResourceManager.Instance.Load<Material>("WeaponeEffect_1");
        effect3_material ??= ResourceManager.Instance.Load<Material>("WeaponeEffect_2");
        foreach (var renderer in G.GetAllBelow<ModelRenderer>())
        {
            var material = (renderer.Owner.Layer - FirstEffectLayer) switch
            {
                0 => effect1_material,
                1 => effect2_material,
                2 => effect3_material,
                _ => null,
            };
            if (material is not null)
                renderer.Materials = [material];
        }

        G.GetAllBelow<Particles>().ForEach(sparks => sparks.Enabled = true);
    }

    /// <summary>Hides the enchantment effect of a weapon.</summary>
    /// <param name="G">The object of the effect, which doesn't contain the weapon's own model.</param>
    public void NotShowEnchantEffect(SceneObject? G)
    {
        if (G == null || (m_invisible ??= LoadInvisible()) is not { } invisible)
            return;

        foreach (var renderer in G.GetAllBelow<ModelRenderer>())
            renderer.Materials = [invisible];

        G.GetAllBelow<Particles>().ForEach(sparks => sparks.Enabled = false);
    }

    /// <summary>Prepares a template: finds the hands.</summary>
    public static void SearchWeaponTransform(PersonModel obj)
    {
        if (obj is not InGameObject holder)
            return;

        var bones = obj.Transform.Owner.GetAllBelow<Transform>(includeHidden: true);
        // The first one is the object itself.
        bones.RemoveAt(0);
        bool IsHand(Transform bone, char side) =>
            bone.Owner.Name.Contains(side, StringComparison.OrdinalIgnoreCase)
                && bone.Owner.Name.Contains("hand", StringComparison.OrdinalIgnoreCase);

        holder.RightHand = bones.Find(t => IsHand(t, 'R')) ?? holder.RightHand;
        holder.LeftHand = bones.Find(t => IsHand(t, 'L')) ?? holder.LeftHand;
    }
}
