namespace Ironveil.Client;

/// <summary>
/// Speaks the quick messages of a match. It recognises them in every language and always speaks English. Other texts
/// are not spoken, so that nobody can make it say anything else.
/// </summary>
public class TTSManager : MonoSingleTon<TTSManager>
{
    /// <summary>Sounds are named after the voice and the text number, such as "quick_7200".</summary>
    public string VoiceName = "";

    /// <summary>The numbers of the texts that it can speak.</summary>
    public int[] phrases = [];

    /// <summary>The sound for a text, or null.</summary>
    public string? SoundOf(string text)
    {
        var id = Array.Find(phrases, phrase => TLanguageManager.Says(phrase, text));
        return id > 0 ? $"{VoiceName}_{id}" : null;
    }

    public void Speak(string text)
    {
        if (SoundOf(text) is { } sound)
            Effect.Radio(sound);
    }
}
