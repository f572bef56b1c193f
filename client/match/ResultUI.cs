/*
 * Declares the result screen, whose Init accepts a null team dictionary for modes where everybody
 * plays alone.
 */
namespace Ironveil.Client;

/// <summary>The end of a match.</summary>
[Later]
public class ResultUI : UIBase
{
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
