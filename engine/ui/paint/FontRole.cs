using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// A purpose of fonts, such as headings. It chooses from the fonts of the game and of the system for Latin and Thai,
/// and finds another font for characters that neither has. Fonts are looked up when a text first needs them.
/// </summary>
/// <param name="latin">Fonts in order of preference, each as "family:weight:width" of OpenType.</param>
sealed class FontRole(string latin, string thai)
{
    static readonly Dictionary<int, FontFace> Others = [];

    FontFace? latinFace;
    FontFace? thaiFace;

    public FontFace Latin => latinFace ??= Find(latin, 'A') ?? new FontFace(SKTypeface.Default);

    FontFace Thai => thaiFace ??= Find(thai, 'ก') ?? Latin;

    public static bool IsThai(int codePoint) => codePoint is >= 0x0E00 and <= 0x0E7F;

    public FontFace FaceFor(int codePoint)
    {
        if (IsThai(codePoint))
            return Thai;

        // Every Latin font has the letters of Western and Central Europe.
        const int firstRareLetter = 0x250;
        return codePoint < firstRareLetter || Latin.Has(codePoint) ? Latin : Other(codePoint);
    }

    FontFace Other(int codePoint)
    {
        if (Others.TryGetValue(codePoint, out var cached))
            return cached;

        var found = SKFontManager.Default.MatchCharacter(codePoint);
        var face = found is null
            ? Latin
            : Others.Values.FirstOrDefault(f => f.Typeface.PostScriptName == found.PostScriptName)
                ?? new FontFace(found);
        return Others[codePoint] = face;
    }

    static FontFace? Find(string candidates, int letter)
    {
        var fonts = candidates.Split('|', StringSplitOptions.TrimEntries);
        foreach (var font in fonts)
        {
            if ((FindIncluded(font) ?? FindInstalled(font, letter)) is { } face)
                return face;
        }

        var fallback = SKFontManager.Default.MatchCharacter(letter);
        var other = fallback is null ? FindAny(letter) : new FontFace(fallback);
        var result = other is null ? "some texts can't be read" : $"the game uses {other.Typeface.FamilyName}";
        Log.Info($"the font {fonts[0].Split(':')[0]} is not installed, so {result}");
        return other;
    }

    /// <summary>
    /// A published game contains the theme's fonts. The font "Roboto:500" is the file "Fonts/Roboto 500.ttf".
    /// </summary>
    static FontFace? FindIncluded(string font)
    {
        if (Assets.BuiltIn.Find("Fonts/" + font.Replace(':', ' '), ".ttf") is not { } file)
            return null;

        using var data = SKData.CreateCopy(file.ReadBytes());
        return SKTypeface.FromData(data) is { } typeface ? new FontFace(typeface) : null;
    }

    /// <summary>For a missing family the system returns another font, so check the name and one letter.</summary>
    static FontFace? FindInstalled(string font, int letter)
    {
        const int normalWeight = 400, normalWidth = 5;
        var parts = font.Split(':');
        var weight = parts.Length > 1 ? int.Parse(parts[1]) : normalWeight;
        var width = parts.Length > 2 ? int.Parse(parts[2]) : normalWidth;
        var found = SKFontManager.Default.MatchFamily(parts[0],
            new SKFontStyle(weight, width, SKFontStyleSlant.Upright));
        if (found?.FamilyName.Equals(parts[0], StringComparison.OrdinalIgnoreCase) != true)
            return null;

        var face = new FontFace(found);
        return face.Has(letter) ? face : null;
    }

    /// <summary>For systems that don't know which font has a letter, such as Wine.</summary>
    static FontFace? FindAny(int letter) => SKFontManager.Default.FontFamilies
        .Select(family => new FontFace(SKFontManager.Default.MatchFamily(family)))
        .FirstOrDefault(face => face.Has(letter));
}
