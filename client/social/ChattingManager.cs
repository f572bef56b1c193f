namespace Ironveil.Client;

/// <summary>What was said, for the chat in the lobby after a match.</summary>
[Later]
public class ChattingManager : Singleton<ChattingManager>
{
    /// <summary>Whispers by partner.</summary>
    public readonly Dictionary<string, List<SaveChattingInfo>> saveWhispers = [];

    /// <summary>Who whispered during a match.</summary>
    public readonly List<string> IngameDuringWhisper = [];
    public readonly List<SaveChattingInfo> saveClanChatting = [];
}
