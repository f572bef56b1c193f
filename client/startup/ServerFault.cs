namespace Ironveil.Client;

/// <summary>Why the server that starts together with the game does not run.</summary>
/// <param name="Text">Number of the text that tells the player.</param>
/// <param name="Subject">The file or the port in question, which the text names.</param>
public sealed record ServerFault(int Text, object Subject)
{
    public override string ToString() => string.Format(System.Globalization.CultureInfo.InvariantCulture, TLanguageManager.GetText(Text), Subject);
}
