namespace Ironveil.Client;

/// <summary>Shows quick messages that are spoken.</summary>
[Later]
public class TextToSpeechUI : Component
{
    public void ShowTTSMsg(string text)
    {
    }
}
