using System.Numerics;

namespace Ironveil.Client;

/// <summary>Anything in a match with an id and hit points.</summary>
public class InGameObject : PersonModel
{
    /// <summary>Set between rounds, when living characters take no damage.</summary>
    public static bool DeathBlock;

    /// <summary>The bones that hold weapons, found when the template is read.</summary>
    [Optional] public Transform? RightHand;
    [Optional] public Transform? LeftHand;

    /// <summary>The member's id in the room; 65000 and above for dummies.</summary>
    [NotStored] public ushort Id;
    public StatusManager Status = new();

    /// <summary>Whether it belongs to the local player.</summary>
    [NotStored] public bool IsMine;

    static InGameObject() => Host.Resetting += () => DeathBlock = false;

    public override void OnAwake()
    {
        base.OnAwake();
        // Players get a new status when their life starts (StatusManager.Init). Spectators keep this one, and fly at
        // its speed.
        Status.Current = Status.Default with { };
    }

    /// <summary>Prepares a template: finds body parts and hands.</summary>
    public virtual void Reset()
    {
        HitBox.SetHitBox(this);
        SearchWeaponTransform(this);
    }

    protected override void WhenTemplateRead() => Reset();

    public virtual void Damage(int damage, Vector3 force, Body? rig, Character? shooter,
        HitBox.Part part, string shotWeapon)
    {
        if (damage != 0)
            Status.Damage(damage);
    }
}
