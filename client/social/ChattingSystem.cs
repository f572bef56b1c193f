namespace Ironveil.Client;

/// <summary>The chat.</summary>
[Later]
public class ChattingSystem : Component
{
    /// <summary>The large window of the lobby's chat.</summary>
    [Optional] public SceneObject? chattingWindow;

    public void OnClick_ChattingWindow(bool open)
    {
    }

    public void IngameChattingWrite(byte kind, string nickname, string text)
    {
    }

    /// <summary>Somebody says something in the channel.</summary>
    public void ChattingSet_All(int type, string id, string msg)
    {
    }

    /// <summary>Somebody says something in the room.</summary>
    public void ChattingSet_GameRoom(int type, string id, string msg)
    {
    }

    public void ChattingButtonSetting(bool gameRoomCheck, bool chattingCheck)
    {
    }

    /// <summary>The player may chat again.</summary>
    public void DisabledChatReset()
    {
    }

    /// <summary>Hides all lines.</summary>
    /// <param name="allRefreshCheck">The whispers too.</param>
    public void RefreshChat(bool allRefreshCheck)
    {
    }

    /// <summary>Begins or ends chatting in the large window.</summary>
    public void ChattingStart(bool check)
    {
    }

    public void TextBestFitSetting()
    {
    }
}
