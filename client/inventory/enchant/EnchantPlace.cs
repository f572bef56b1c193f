using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The position of the enchantment sparks on a weapon's picture. X and Y are the distance from its centre, y up, for
/// a picture of 380 by 230. A size of 37 by 44 covers the whole picture.
/// </summary>
/// <param name="Turn">The angle in degrees. Null means 0, or in a table, that the angle stays as it was.</param>
public readonly record struct EnchantPlace(float X, float Y, float Width, float Height, float? Turn = null)
{
    static readonly Vector2 PictureSize = new(380, 230), FullSize = new(37, 44);

    /// <summary>
    /// Applies the position that a table contains for a name. If several entries match, the last one is used.
    /// </summary>
    public static void Adjust(ref EnchantPlace place, string name, (string Text, EnchantPlace Place)[] table)
    {
        foreach (var (text, found) in table)
        {
            if (name.Contains(text, StringComparison.Ordinal))
                place = found with { Turn = found.Turn ?? place.Turn };
        }
    }

    /// <summary>
    /// Whether this is one of the two DUAL MP9 whose pictures show them horizontally. The others are tilted. The
    /// current weapon table has none of them.
    /// </summary>
    public static bool IsLevelPair(string name) => name.Contains("DUAL MP9", StringComparison.Ordinal)
        && (name == "DUAL MP9" || name.Contains("HONOUR", StringComparison.Ordinal));

    /// <summary>Places the sparks on a holder with the size of the picture.</summary>
    public void Put(UiRect sparks, UiRect holder)
    {
        sparks.PlaceFrom(new Vector2(0.5f), Vector2.Zero, holder.Size * new Vector2(Width, Height) / FullSize);
        sparks.AnchoredPosition += holder.Size * new Vector2(X, Y) / PictureSize;
        sparks.LocalEuler = new Vector3(0, 0, Turn ?? 0);
    }
}
