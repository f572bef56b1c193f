namespace Ironveil.Engine;

/// <summary>Font and measures of one kind of text, in design units. Thai needs more height and has sizes of its own.</summary>
sealed record TextStyle(string Name)
{
    public required FontRole Font { get; init; }

    public float Size { get; init; }

    /// <summary>Height of a line.</summary>
    public float Line { get; init; }

    public float ThaiSize { get; init; }

    public float ThaiLine { get; init; }

    /// <summary>Latin letters are drawn as capitals.</summary>
    public bool Capitals { get; init; }

    /// <summary>Space after each letter that is not Thai, as a share of the size.</summary>
    public float Spacing { get; init; }

    /// <summary>Digits of one width, so that counting numbers stand still.</summary>
    public bool EvenDigits { get; init; }

    /// <summary>Takes the place of the colour that the plate below the text asks for.</summary>
    public Color? Color { get; init; }
}
