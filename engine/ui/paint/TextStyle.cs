namespace Ironveil.Engine;

/// <summary>
/// Font and measurements of one kind of text, in design units. Thai needs more height and has its own sizes.
/// </summary>
sealed record TextStyle(string Name)
{
    public required FontRole Font { get; init; }

    public float Size { get; init; }

    /// <summary>Line height.</summary>
    public float Line { get; init; }

    public float ThaiSize { get; init; }

    public float ThaiLine { get; init; }

    /// <summary>Whether Latin letters are drawn as capitals.</summary>
    public bool Capitals { get; init; }

    /// <summary>Extra space after each letter that is not Thai, as a fraction of the size.</summary>
    public float Spacing { get; init; }

    /// <summary>Whether all digits have the same width, so that changing numbers don't move.</summary>
    public bool EvenDigits { get; init; }

    /// <summary>Replaces the text colour set by the plate below.</summary>
    public Color? Color { get; init; }
}
