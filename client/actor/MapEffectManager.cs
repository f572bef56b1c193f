namespace Ironveil.Client;

/// <summary>Switches the decorations of a map off while the player is far away.</summary>
public class MapEffectManager : Component
{
    [TemplateData]
    public class ParticleObject
    {
        public SceneObject objMapObject = null!;

        /// <summary>Metres.</summary>
        public float fCheckDistance;
    }

    /// <summary>Seconds between two looks.</summary>
    public float fCheckTime = 1;
    public ParticleObject[] myParticleObj = [];
}
