namespace Ironveil.Client;

/// <summary>What the host sets in one mode: how it is won and, where there are teams, whether they swap sides.</summary>
public class GameRoom_Mode : Component
{
    /// <summary>Win condition and, where there are teams, team swap.</summary>
    public DropDown[] onDropDown = [];

    /// <param name="captainCheck">Guests only see what is set.</param>
    public void Init(bool captainCheck, EGameModeType room_type, bool teamSwap, byte condition)
    {
        ReadOnlySpan<int> entries = [WinConditions.SwitchCondition(room_type, condition, clientConvert: true), teamSwap ? 0 : 1];
        for (var i = 0; i < onDropDown.Length; i++)
        {
            onDropDown[i].Interactable = captainCheck;
            onDropDown[i].SetWithoutNotify(entries[i]);
        }
    }
}
