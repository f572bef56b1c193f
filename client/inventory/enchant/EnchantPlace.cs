using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// How the sparks of an enchant level lie on a weapon's picture: how far from its middle, y up, in a picture of 380 by 230;
/// how large, 37 by 44 being the whole picture; and the angle in degrees, or null for the one they have.
/// </summary>
public readonly record struct EnchantPlace(float X, float Y, float Width, float Height, float? Turn = null)
{
    static readonly Vector2 Picture = new(380, 230), Whole = new(37, 44);

    /// <summary>Takes the place that a table has for a name: of the entries whose text the name contains, the last one.</summary>
    public static void Adjust(ref EnchantPlace place, string name, (string Text, EnchantPlace Place)[] table)
    {
        foreach (var (text, found) in table)
        {
            if (name.Contains(text, StringComparison.Ordinal))
                place = found with { Turn = found.Turn ?? place.Turn };
        }
    }

    /// <summary>Two of these guns lie level in their picture; all others of the name lie askew.</summary>
    public static bool IsLevelPair(string name) => name.Contains("DUAL MP9", StringComparison.Ordinal) && (name == "DUAL MP9" || name.Contains("HONOUR", StringComparison.Ordinal));

    /// <summary>Puts the sparks into a holder as large as the picture.</summary>
    public void Put(UiRect sparks, UiRect holder)
    {
        sparks.PlaceFrom(new Vector2(0.5f), Vector2.Zero, holder.Size * new Vector2(Width, Height) / Whole);
        sparks.AnchoredPosition += holder.Size * new Vector2(X, Y) / Picture;
        sparks.LocalEuler = new Vector3(0, 0, Turn ?? 0);
    }
}
