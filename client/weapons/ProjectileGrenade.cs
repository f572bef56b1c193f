using System.Numerics;

namespace Ironveil.Client;

/// <summary>A grenade in the air.</summary>
[Later]
public class ProjectileGrenade : Pooling
{
    /// <summary>The explosion.</summary>
    public string EffectName = "";
    public Grenade.Type _Type;

    [NotStored] public int Damage;

    /// <summary>Who threw it. The scene object is that of <see cref="Component.Transform"/>.</summary>
    [NotStored] public new Character? Owner;

    /// <summary>The server says that somebody threw a grenade.</summary>
    public static void Create(Vector3 pos, Vector3 velocity, string _name, int damage, Character owner)
    {
    }

    public void Fire(Vector3 velocity)
    {
    }

    /// <summary>The server says that a grenade went off.</summary>
    /// <param name="list">Who was hit; null for somebody who is gone.</param>
    /// <param name="damages">Of each in the list, then of each vehicle.</param>
    public static void Bomb(Character? shooter, Vector3 bomb, string effect, List<InGameObject?> list, List<int> damages, Grenade.Type type, List<SurvivorCar> hitcar)
    {
    }
}
