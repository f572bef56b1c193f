using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// Moves a band of light back and forth over an image. It is visible while its position is between 0 and 1.
/// </summary>
[Unused]
public sealed class ShineAnim : Component
{
    const float Width = 0.3f;

    /// <summary>Delay in seconds each time it is shown.</summary>
    public float Offset;

    /// <summary>The movement per frame.</summary>
    public float TimePlus = 0.02f;

    /// <summary>The positions at which the light turns round.</summary>
    public float Maximum = 5;
    public float Minumum = -5;

    [NotStored] public float value = -0.5f;

    UiRect? band;

    /// <summary>Whether the light moves towards <see cref="Maximum"/>.</summary>
    bool isPlus = true;
    float time;

    protected override void WhenStarted()
    {
        if (Get<Image>() is not { } image || Assets.Load<SceneObject>("UI/Part/Shine") is not { } template)
            return;

        image.Rect.Clips = true;
        band = (UiRect)SceneObject.Copy(template, Transform).Transform;
        band.Size = image.Rect.Size * new Vector2(Width, 1);
        Place(band);
    }

    protected override void WhenEnabled() => time = 0;

    protected override void EveryFrame()
    {
        if (band is null)
            return;

        if (time < Offset)
        {
            time += Clock.Delta;
            return;
        }

        Place(band);
        value += isPlus ? TimePlus : -TimePlus;
        isPlus = isPlus ? value <= Maximum : value < Minumum;
    }

    /// <summary>Outside the image the band stays still, so that the screen isn't redrawn for nothing.</summary>
    void Place(UiRect shine)
    {
        var image = (UiRect)Transform;
        shine.LocalPosition = new Vector3(image.MinX + image.Width * Math.Clamp(value, -Width, 1 + Width),
            (image.MinY + image.MaxY) / 2, 0);
    }
}
