using System.Numerics;

namespace Ironveil.Client;

/// <summary>Moves a shine to and fro over an image: a light band, which shows while it is between the edges at 0 and 1.</summary>
public sealed class ShineAnim : Component
{
    const float Width = 0.3f;

    /// <summary>Seconds before it begins, each time it is shown.</summary>
    public float Offset;

    /// <summary>Its way in a frame, and where it turns.</summary>
    public float TimePlus = 0.02f, Maximum = 5, Minumum = -5;

    [NotStored] public float value = -0.5f;

    UiRect? band;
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

    /// <summary>Beyond the edges it rests, so that the screen is not drawn anew for nothing.</summary>
    void Place(UiRect shine)
    {
        var image = (UiRect)Transform;
        shine.LocalPosition = new Vector3(image.MinX + image.Width * Math.Clamp(value, -Width, 1 + Width), (image.MinY + image.MaxY) / 2, 0);
    }
}
