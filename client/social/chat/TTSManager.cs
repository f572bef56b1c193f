namespace Ironveil.Client;

/// <summary>
/// Speaks the quick messages of a match. It knows them in every language and says them in English; any other text stays
/// unspoken, so that nobody can put words into its mouth.
/// </summary>
public class TTSManager : MonoSingleTon<TTSManager>
{
    /// <summary>The sounds are named after the voice and the text's number, such as "quick_7200".</summary>
    public string VoiceName = "";

    /// <summary>Numbers of the texts that it can say.</summary>
    public int[] phrases = [];

    /// <summary>The sound that says a text; null when there is none.</summary>
    public string? SoundOf(string text) => Array.Find(phrases, known => TLanguageManager.Says(known, text)) is var id and > 0 ? $"{VoiceName}_{id}" : null;

    public void Speak(string text)
    {
        if (SoundOf(text) is { } sound)
            Effect.Radio(sound);
    }
}
