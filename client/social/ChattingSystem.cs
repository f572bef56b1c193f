namespace Ironveil.Client;

/// <summary>The chat.</summary>
[Later]
public class ChattingSystem : Component
{
    public void OnClick_ChattingWindow(bool open)
    {
    }

    public void IngameChattingWrite(byte kind, string nickname, string text)
    {
    }
}
