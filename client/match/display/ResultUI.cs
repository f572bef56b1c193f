namespace Ironveil.Client;

/// <summary>The end of a match.</summary>
[Later]
public class ResultUI : UIBase
{
    /// <summary>Where each row stands.</summary>
    public Transform[] itemPos = [];

    public void Init(EGameModeType gameMode, Dictionary<eTEAMFLAG, List<Character>> Info, Dictionary<eTEAMFLAG, int>? team)
    {
    }

    public void OnClick_Exit()
    {
    }

    public void StatusChange(StatusType _statusT)
    {
    }
}
