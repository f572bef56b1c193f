namespace Ironveil.Client;

/// <summary>Fades a text to half its opacity and back, once per second.</summary>
[Unused]
public sealed class BlinkAnim : Component
{
    float time;

    protected override void EveryFrame()
    {
        Get<Text>()?.Color = Color.White.WithAlpha(time < 0.5f ? 1 - time : Math.Min(time, 1));
        time = (time > 1 ? 0 : time) + Clock.Delta;
    }
}
