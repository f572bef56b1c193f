using System.Numerics;

namespace Ironveil.Client;

public partial class Character
{
    /// <summary>A hit to a zone.</summary>
    /// <param name="damage">The hit points after the hit; in practice and in the tutorial the damage.</param>
    public override void Damage(int damage, Vector3 force, Body? rig, Character? shooter, HitBox.Part part, string shotWeapon)
    {
    }

    /// <summary>A hit without a zone.</summary>
    /// <param name="hp">The hit points after the hit.</param>
    public void NormalDamage(int hp, Vector3 force, Character? shooter)
    {
    }

    /// <summary>The server says that this character died.</summary>
    /// <param name="shooter">Id of the killer; 0 for none.</param>
    public void ReceiveOtherDeath(bool isHeadshot, ushort shooter)
    {
    }

    /// <summary>Comes back at a spawn point.</summary>
    public void Revive(int index)
    {
    }

    /// <summary>Comes back at a place in the world: it was stuck, or got a new life.</summary>
    public void ReCover_Stuck(float a, float b, float c, int hp)
    {
    }

    public void Off_Buff_Effect_All()
    {
    }
}
