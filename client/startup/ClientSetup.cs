namespace Ironveil.Client;

/// <summary>
/// Connects the engine's texts with the game's language table: a number in a template shows the text with that number.
/// This must run before the first template is read.
/// </summary>
public static class ClientSetup
{
    public static void Prepare()
    {
        Text.IdGiven = static (text, id) => text.Owner.Add<TextLanguage>().value = id;
        Text.IdIsKnown = TLanguageManager.HasText;
        Interactive.Used = ButtonAnimation.OnControlUsed;
    }
}
