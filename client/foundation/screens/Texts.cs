namespace Ironveil.Client;

/// <summary>Text numbers that several screens use. A text that only one screen uses is a constant there.</summary>
public static class Texts
{
    /// <summary>The title of a message.</summary>
    public const int Notice = 18;

    /// <summary>The title of an error message.</summary>
    public const int Error = 1953;
}
