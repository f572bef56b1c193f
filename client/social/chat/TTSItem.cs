/*
 * Fills a row with a message and its digit; a click sends the text it shows through the
 * TextToSpeechUI above it and then closes the list.
 */
namespace Ironveil.Client;

/// <summary>The row of a quick message.</summary>
public sealed class TTSItem : Component
{
    public Text text = null!;
    public Text key = null!;

    public void SetText(string msg, int digit)
    {
        text.Value = msg;
        key.Value = Numbers.Whole(digit);
    }

    public void OnClick() => ReqTTS(text.Value);

    void ReqTTS(string message)
    {
        var texttospeech = Owner.GetAbove<TextToSpeechUI>()!;
        texttospeech.Send(message);
        texttospeech.ToggleTTS(false);
    }
}
