namespace Ironveil.Client;

/// <summary>The row of one quick message.</summary>
public sealed class TTSItem : Component
{
    public Text text = null!;
    public Text key = null!;

    public void SetText(string msg, int digit)
    {
        text.Value = msg;
        key.Value = Figures.Whole(digit);
    }

    public void OnClick()
    {
        var texttospeech = Owner.GetAbove<TextToSpeechUI>()!;
        texttospeech.Send(text.Value);
        texttospeech.ToggleTTS(false);
    }
}
