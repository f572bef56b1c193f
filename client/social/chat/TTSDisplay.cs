namespace Ironveil.Client;

/// <summary>The list of quick messages. A click or a digit key sends one.</summary>
public sealed class TTSDisplay : Component
{
    /// <summary>The numbers of their texts, from the top.</summary>
    public int[] useFPSMsg = [];

    /// <summary>The template of a row.</summary>
    public TTSItem item = null!;

    /// <summary>Receives the digit keys for this list.</summary>
    public FreePointer keys = null!;

    TextToSpeechUI Banner => Transform.Parent!.Owner.GetAbove<TextToSpeechUI>()!;

    protected override void WhenEnabled() =>
        Rows.Show(Transform, item, useFPSMsg.Index(),
            (row, message) => row.SetText(TLanguageManager.GetText(message.Item), message.Index + 1));

    protected override void EveryFrame()
    {
        var message = keys.TakeChoice(useFPSMsg.Length);
        if (message < 0)
            return;

        ReqTTS(message);
        Banner.ToggleTTS(false);
    }

    public void ReqTTS(int index) => Banner.Send(TLanguageManager.GetText(useFPSMsg[index]));
}
