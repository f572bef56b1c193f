namespace Ironveil.Client;

/// <summary>Fades the light of an effect in and out each time the effect is shown.</summary>
[Unused]
public class EffectLightsFade : Component
{
    /// <summary>In seconds.</summary>
    public float totalTime = 1;
    public float fadeInTime;
    public float fadeOutTime = 1;

    /// <summary>The light to fade. Without one, the light on the same object is used.</summary>
    [Optional] public Light? dynamicLight;

    float peak;
    double shownAt;

    protected override void WhenCreated()
    {
        dynamicLight ??= Get<Light>();
        // An animator on the object would also control the light.
        if (dynamicLight is null || Get<Animator>() is not null)
        {
            Enabled = false;
            return;
        }

        peak = dynamicLight.Intensity;
        totalTime = MathF.Max(0, totalTime);
        fadeInTime = Math.Clamp(fadeInTime, 0, totalTime);
        fadeOutTime = Math.Clamp(fadeOutTime, 0, totalTime);
        if (fadeInTime + fadeOutTime > totalTime)
            fadeInTime = 0;
    }

    protected override void WhenEnabled()
    {
        shownAt = Clock.Now;
        EveryFrame();
    }

    protected override void EveryFrame()
    {
        if (dynamicLight == null)
            return;

        var age = (float)(Clock.Now - shownAt);
        var brightness = 1f;
        if (age < fadeInTime)
            brightness = age / fadeInTime;
        else if (fadeOutTime > 0 && age > totalTime - fadeOutTime)
            brightness = MathF.Max(0, (totalTime - age) / fadeOutTime);

        dynamicLight.Intensity = peak * brightness;
    }
}
