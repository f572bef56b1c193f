using System.Numerics;

namespace Ironveil.Client;

/// <summary>The picture of a player's title.</summary>
public static class TitlePlate
{
    /// <summary>Titles are as wide as their text.</summary>
    public static void Show(Image image, Sprite? plate)
    {
        image.Sprite = plate;
        image.Owner.SetActive(plate is not null);
        if (plate is { Size: { Y: > 0 } size })
            image.Rect.Size = new Vector2(size.X / size.Y * image.Rect.Height, image.Rect.Height);
    }
}
