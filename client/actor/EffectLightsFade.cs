namespace Ironveil.Client;

/// <summary>Lets the light of an effect come up and go out.</summary>
public class EffectLightsFade : Component
{
    /// <summary>Seconds.</summary>
    public float totalTime = 1;
    public float fadeInTime;
    public float fadeOutTime = 1;
    public Light dynamicLight = null!;
}
