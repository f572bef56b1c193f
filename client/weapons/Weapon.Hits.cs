using System.Numerics;

namespace Ironveil.Client;

public partial class Weapon
{
    /// <summary>Finds out what a shot of the own player hits, and reports it.</summary>
    protected void FireSend(float range, Ray[] rays)
    {
    }

    /// <summary>Looks around a ray that met no enemy. True when there is none close by.</summary>
    public bool missHit(Vector3 rayOrigin, Vector3 rayDirection, float range, Vector3[] point, ushort[] attackedId, string[] boxName, int[] damage, int i) => true;

    public Effect? Decal(Vector3 position, Vector3 normal, int layer, string str, Transform? parents) => null;

    public Effect? DecalEffectCreate(string name, Transform? parents) => null;

    public void HitEffect(Vector3 point, Vector3 fireDir)
    {
    }

    /// <summary>The server's answer to a shot, the own player's too.</summary>
    /// <param name="hp">Hit points of each target after the shot; -1 for no harm.</param>
    public void FireReceiveTry(Vector3[] fireDir, Vector3[] point, Vector3[] normal, string[] hitBoxName, ushort[] attackedId, int[] hp, int[] layer, string shotWeapon)
    {
    }
}
