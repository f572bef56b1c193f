namespace Ironveil.Client;

/// <summary>A body that can wear outfit items.</summary>
public class Equip3 : Component
{
    /// <summary>The animations outside matches.</summary>
    public AnimatorController Lobby = null!;

    Animator? m_animator;

    /// <summary>The slots, each named after its <see cref="EquipManager.Part"/>. An empty slot is hidden.</summary>
    public SkinnedRenderer[] SMRs { get; set; } = [];

    public Transform[] Bones { get; set; } = [];

    public Character.Gender _Gender { get; set; }

    /// <summary>The weapon held in the lobby.</summary>
    public Weapon? _Weapon { get; set; }

    /// <summary>The character whose head it wears, in lower case.</summary>
    public string _Name { get; set; } = "";

    /// <summary>The bones, and below them the slots.</summary>
    SceneObject Skeleton => Transform.Child(0).Owner;

    /// <summary>Creates the slots.</summary>
    protected override void WhenTemplateRead() => EquipManager.ResetMakeSMRs(Skeleton);

    protected override void WhenCreated()
    {
        SMRs = [.. Transform.Owner.GetAllBelow<SkinnedRenderer>()];
        foreach (var slot in SMRs)
            slot.Owner.SetActive(false);

        Bones = [.. Skeleton.GetAllBelow<Transform>()];
        _Gender = Get<Character>()?._Gender ?? Character.Gender.None;
        if (Util.IsIngame())
            return;

        m_animator = Transform.Owner.GetBelow<Animator>();
        if (m_animator is not null)
            m_animator.Controller = Lobby;
    }

    protected override void WhenEnabled()
    {
        if (!Util.IsIngame())
            SetAni(_Weapon);
    }

    /// <summary>Sets the pose for holding a weapon.</summary>
    public void SetAni(Weapon? weapon)
    {
        var hold = weapon.OrNull()?.WeaponType ?? PlayerAnimator.ThirdType.None;
        m_animator.OrNull()?.SetInt(PlayerAnimator.ParameterType.WeaponType, (int)hold);
    }

    /// <summary>Shows or hides the head.</summary>
    public void EnableHead(bool value)
    {
        Show(EquipManager.Part.Head, value);
        Show(EquipManager.Part.Head2, value);
    }

    public void EnableFace(bool value) => Show(EquipManager.Part.Face, value);

    void Show(EquipManager.Part part, bool isVisible) => Slot(part)?.Owner.SetActive(isVisible);

    public SkinnedRenderer? Slot(EquipManager.Part part)
    {
        var name = part.ToString();
        return Array.Find(SMRs, s => s != null && s.Name == name);
    }
}
