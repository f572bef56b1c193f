using System.Numerics;

namespace Ironveil.Client;

/// <summary>The picture of a player's title.</summary>
public static class TitlePlate
{
    /// <summary>Titles are as wide as their text.</summary>
    public static void Show(Image place, Sprite? plate)
    {
        place.Sprite = plate;
        place.Owner.SetActive(plate is not null);
        if (plate is { Size: { Y: > 0 } size })
            place.Rect.Size = new Vector2(size.X / size.Y * place.Rect.Height, place.Rect.Height);
    }
}
