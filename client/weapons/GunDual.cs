namespace Ironveil.Client;

/// <summary>A gun in each hand; they fire in turn.</summary>
[Later]
public class GunDual : Gun
{
    [TemplateData]
    public class Info
    {
        public Transform obj = null!;
        public Transform Muzzle = null!;
        public Transform Cartridge = null!;
    }

    public Info Right = new();
    public Info Left = new();

    [Optional] public SceneObject? WeaponBody2;
    [NotStored] public SceneObject? EnchantEffect2;

    /// <summary>The next shot is the left gun's.</summary>
    [NotStored] public bool m_isLeft;

    /// <summary>Seconds until the next shot.</summary>
    public float m_fireCooldownLeft { get; set; }

    public void FireLeft()
    {
    }

    /// <summary>Puts the left gun into a left hand.</summary>
    public void SetEnable(Transform parent)
    {
    }
}
