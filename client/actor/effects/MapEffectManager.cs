using System.Numerics;

namespace Ironveil.Client;

/// <summary>Turns off the decorations of a map while the player is far away.</summary>
[Unused]
public class MapEffectManager : Component
{
    [TemplateData]
    public class ParticleObject
    {
        public SceneObject objMapObject = null!;

        /// <summary>In metres.</summary>
        public float fCheckDistance;
    }

    /// <summary>Seconds between two checks.</summary>
    public float fCheckTime = 1;
    public ParticleObject[] myParticleObj = [];

    /// <summary>Seconds until the next check.</summary>
    float fDecreaseTime;
    SceneObject? objPlayer;

    protected override void WhenCreated() => fDecreaseTime = fCheckTime;

    protected override void EveryFrame()
    {
        if (objPlayer == null)
        {
            objPlayer = SceneObject.FindByTag("Player");
            return;
        }

        fDecreaseTime -= Clock.Delta;
        if (fDecreaseTime >= 0)
            return;

        fDecreaseTime = fCheckTime;
        foreach (var decoration in myParticleObj)
        {
            // The list ends at the first entry without an object.
            if (decoration.objMapObject == null)
                return;

            var position = decoration.objMapObject.Transform.Position;
            var isNear = Vector3.Distance(position, objPlayer.Transform.Position) <= decoration.fCheckDistance;
            foreach (var part in decoration.objMapObject.GetAllBelow<Component>())
            {
                if (part is Particles or ModelRenderer)
                    part.Enabled = isNear;
            }
        }
    }
}
