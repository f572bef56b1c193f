namespace Ironveil.Client;

/// <summary>The reason why the server that starts together with the game isn't running.</summary>
/// <param name="Text">The number of the text for the player.</param>
/// <param name="Subject">The file or port named in the text.</param>
public sealed record ServerFault(int Text, object Subject)
{
    public override string ToString() =>
        string.Format(System.Globalization.CultureInfo.InvariantCulture, TLanguageManager.GetText(Text), Subject);
}
