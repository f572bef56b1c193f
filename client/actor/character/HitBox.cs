using System.Numerics;

namespace Ironveil.Client;

/// <summary>A body part that can be hit.</summary>
public partial class HitBox : Component
{
    /// <summary>Body parts by words in the names of bones. Later entries take precedence.</summary>
    static readonly (string Word, Part Part)[] PartsByBoneName =
    [
        ("Head", Part.Head), ("Arm", Part.Arm), ("Thigh", Part.Leg), ("Calf", Part.Leg),
        ("Hip", Part.Body), ("Spine", Part.Body), ("Pelvis", Part.Body),
    ];

    public Part Part_;

    /// <summary>
    /// Takes the damage. Other components call their scene object Owner; in this class, that is Transform.Owner.
    /// </summary>
    [Optional] public new InGameObject? Owner;

    /// <summary>The body that a hit pushes.</summary>
    Body? rig;

    protected override void WhenStarted() => rig = Transform.Owner.GetAbove<Body>();

    /// <summary>The damage that a hit by the local player does to this body part.</summary>
    /// <param name="group">The kind of weapon.</param>
    public int CalculateDamage(int _damage, Weapon.Group group = Weapon.Group.None)
    {
        var armour = Owner.OrNull()?.Status.Current.Armour ?? default;
        var share = Character.MyPlayer.OrNull()?._AutoFire is { m_set: true } ? HitRules.AutoFire : 1;
        return HitRules.Damage((int)group, _damage, Part_, armour, share);
    }

    public void Damage(int hp, Vector3 force, Character? shooter, string shotWeapon) =>
        Owner.OrNull()?.Damage(hp, force, rig.OrNull(), shooter, Part_, shotWeapon);

    /// <summary>Prepares a template: sets the body part of each bone, and the size of its first collider.</summary>
    public static void SetHitBox(InGameObject owner)
    {
        foreach (var collider in owner.Transform.Owner.GetAllBelow<Collider>())
        {
            if (owner is not Character)
            {
                AddHitBox(collider, Part.None, owner);
                continue;
            }

            // The other colliders of a bone have their size in the template.
            var isFirst = collider == collider.Get<Collider>();
            if (isFirst)
                SetSize(collider);

            foreach (var (word, part) in PartsByBoneName)
            {
                if (collider.Name.Contains(word, StringComparison.OrdinalIgnoreCase))
                    AddHitBox(collider, part, owner);
            }
        }
    }

    static void AddHitBox(Collider collider, Part part, InGameObject owner)
    {
        var box = collider.Get<HitBox>() ?? collider.Add<HitBox>();
        box.Part_ = part;
        box.Owner = owner;
    }

    /// <summary>Sizes are in the unit of the bones, which extend along their x axis.</summary>
    static void SetSize(Collider collider)
    {
        switch (collider.Name, collider)
        {
            case ("Bip01 Head", BallCollider ball):
                ball.Centre = new Vector3(-0.5f, 0, 0);
                ball.Radius = 0.7f;
                break;
            case ("Bip01 R UpperArm" or "Bip01 L UpperArm", CapsuleCollider bone):
                bone.Centre = new Vector3(-0.4f, 0, 0);
                bone.Height = 2;
                bone.Radius = 0.4f;
                break;
            case ("Bip01 R Forearm" or "Bip01 L Forearm", CapsuleCollider bone):
                bone.Centre = new Vector3(-1.3f, 0, 0);
                bone.Height = 2;
                bone.Radius = 0.4f;
                break;
            case ("Bip01 R Thigh" or "Bip01 L Thigh", CapsuleCollider bone):
                bone.Centre = new Vector3(-1, 0, 0);
                bone.Height = 2.1f;
                bone.Radius = 0.6f;
                break;
            case ("Bip01 R Calf" or "Bip01 L Calf", CapsuleCollider bone):
                bone.Centre = new Vector3(-1.6f, 0, 0);
                bone.Height = 3.1f;
                bone.Radius = 0.6f;
                break;
            case ("Bip01 Pelvis", BoxCollider trunk):
                trunk.Centre = new Vector3(-0.5f, 0, 0);
                trunk.Size = new Vector3(1, 1, 2);
                break;
            case ("Bip01 Spine2", BoxCollider trunk):
                trunk.Centre = Vector3.Zero;
                trunk.Size = new Vector3(2.5f, 1.5f, 2);
                break;
        }
    }
}
