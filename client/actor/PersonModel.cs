namespace Ironveil.Client;

/// <summary>What characters, weapons and vehicles look like: switches their materials and layers.</summary>
public class PersonModel : Pooling
{
    /// <summary>Layers by name.</summary>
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

    /// <summary>Masks: what shots hit, the same with the own player, and what feet stand on.</summary>
    public static int AttackLayer;
    public static int AllLayer;
    public static int ObjectLayer;

    public ModelRenderer[] Renderers { get; set; } = [];

    /// <summary>Collects the renderers again after the model was dressed.</summary>
    public void ApplyRendererInfo()
    {
    }

    /// <summary>Only the shadow stays.</summary>
    public void MaterialInvisible()
    {
    }

    public void MaterialOrigin(bool checkShader)
    {
    }

    public void ChangeLayer(string value)
    {
    }

    public void RenderEnable(bool value)
    {
    }

    public static void ShowWeaponeEnchantEffect(SceneObject G)
    {
    }

    public void NotShowEnchantEffect(SceneObject G)
    {
    }

    /// <summary>Prepares a template: finds the hands.</summary>
    public static void SearchWeaponTransform(PersonModel obj)
    {
    }
}
