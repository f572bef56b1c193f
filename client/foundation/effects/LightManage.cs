namespace Ironveil.Client;

/// <summary>
/// A flash of light that fades each time it is shown. Scenes are only lit by the sun, so this has no visible effect.
/// </summary>
[Unused]
public sealed class LightManage : Component
{
    const float FadePerSecond = 5;

    Light? m_light;
    float m_intensity;

    protected override void WhenCreated()
    {
        m_light = Owner.GetBelow<Light>(includeHidden: true);
        m_intensity = m_light?.Intensity ?? 0;
    }

    protected override void WhenEnabled() => m_light?.Intensity = m_intensity;

    protected override void EveryFrame() =>
        m_light?.Intensity = m_light.Intensity > 0 ? m_light.Intensity - FadePerSecond * Clock.Delta : 0;
}
