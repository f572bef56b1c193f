using System.Collections;
using System.Numerics;

namespace Ironveil.Client;

// The wall around the safe zone.
public partial class Ingame
{
    /// <summary>The scale of the wall per metre of the zone's radius.</summary>
    public const float MagneticScale = 0.484f;

    Routine? MagneticSizeController;

    /// <summary>The object whose x and y scale is the size of the wall.</summary>
    public Transform? MagSize => Magnetic.OrNull()?.Transform.Find("position")?.Find("Scale");

    /// <summary>The zone shrinks within a second, but grows at once.</summary>
    /// <param name="y">The z position in the world.</param>
    public void Set_Magnatic_Effect(float x, float y, float r)
    {
        const float hillHeight = 23.2f;
        Magnetic ??= PoolingManager.Effect.Create("eff_magnetic_field", search: true)?.Owner;
        if (MagSize is not { } node)
            return;

        var size = r * MagneticScale;
        MagneticSizeController?.Stop();
        if (node.LocalScale.X > size)
            MagneticSizeController = StartRoutine(ChangeMagnetic(node.LocalScale.X, size, node));
        else
            Resize(node, size);

        // One of the desert's zones is on a hill.
        var isOnHill = Util.IsScene(nameof(eSceneType.ffa_Desert)) && x == -154.8f && y == 253;
        Magnetic!.Transform.Position = new Vector3(x, isOnHill ? hillHeight : 0, y);
    }

    static IEnumerator ChangeMagnetic(float startSize, float endSize, Transform node)
    {
        var time = 0f;
        while (time < 1)
        {
            yield return null;
            time = MathF.Min(time + Clock.Delta, 1);
            Resize(node, float.Lerp(startSize, endSize, time));
        }
    }

    static void Resize(Transform node, float size) => node.LocalScale = node.LocalScale with { X = size, Y = size };
}
