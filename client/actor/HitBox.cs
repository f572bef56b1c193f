using System.Numerics;

namespace Ironveil.Client;

/// <summary>A part of a character that can be hit.</summary>
public class HitBox : Component
{
    public enum Part
    {
        None = 0,
        Head = 1,
        Arm = 2,
        Leg = 3,
        Body = 4,
    }

    public Part Part_;

    /// <summary>Whom the hits count for. The scene object is that of <see cref="Component.Transform"/>.</summary>
    [Optional] public new InGameObject? Owner;

    /// <summary>What a weapon's damage becomes in this place, with armour.</summary>
    public int CalculateDamage(int _damage) => 0;

    public void Damage(int hp, Vector3 force, Character? shooter, string shotWeapon)
    {
    }

    /// <summary>Prepares a template: gives each bone collider its zone and size.</summary>
    public static void SetHitBox(InGameObject owner)
    {
    }
}
