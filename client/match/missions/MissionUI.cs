namespace Ironveil.Client;

/// <summary>The mission panel of the match display.</summary>
[Later]
public class MissionUI : Component
{
    public static void ShowResoultMessage(int text)
    {
    }
}
