namespace Ironveil.Client;

/// <summary>Fills a gauge repeatedly.</summary>
public sealed class Tuto_Slider : Component
{
    /// <summary>How long one filling takes, in 1/60 seconds.</summary>
    public float Speed;

    protected override void EveryFrame()
    {
        if (Get<Slider>() is { } slider)
            slider.Value = slider.Value < slider.Max ? slider.Value + slider.Max * Tuto_Pace.ShareOf(Speed) : 0;
    }
}
