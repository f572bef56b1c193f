namespace Ironveil.Client;

/// <summary>Numbers of the language texts that screens of every kind use. A text of one screen is a constant there.</summary>
public static class Texts
{
    /// <summary>Title of a message.</summary>
    public const int Notice = 18;

    /// <summary>Title of a message that tells of a failure.</summary>
    public const int Error = 1953;
}
