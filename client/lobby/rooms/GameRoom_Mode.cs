namespace Ironveil.Client;

/// <summary>The settings of a game mode: the goal and, with teams, whether they swap sides.</summary>
public class GameRoom_Mode : Component
{
    /// <summary>The lists for the goal and, with teams, for the team swap.</summary>
    public DropDown[] onDropDown = [];

    /// <param name="captainCheck">Whether the player is the host. Guests can only see the settings.</param>
    public void Init(bool captainCheck, EGameModeType room_type, bool teamSwap, byte condition)
    {
        var goalEntry = WinConditions.SwitchCondition(room_type, condition, clientConvert: true);
        // The list for the team swap contains "On" and "Off".
        int[] entries = [goalEntry, teamSwap ? 0 : 1];
        for (var i = 0; i < onDropDown.Length; i++)
        {
            onDropDown[i].Interactable = captainCheck;
            onDropDown[i].SetWithoutNotify(entries[i]);
        }
    }
}
