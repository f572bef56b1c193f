namespace Ironveil.Client;

/// <summary>Fills a gauge over and over.</summary>
public sealed class Tuto_Slider : Component
{
    /// <summary>Sixtieths of a second for one filling.</summary>
    public float Speed;

    protected override void EveryFrame()
    {
        if (Get<Slider>() is { } slider)
            slider.Value = slider.Value < slider.Max ? slider.Value + slider.Max * Tuto_Pace.ShareOf(Speed) : 0;
    }
}
