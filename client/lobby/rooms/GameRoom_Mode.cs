namespace Ironveil.Client;

/// <summary>The settings of a game mode: the goal and, with teams, whether they swap sides.</summary>
public class GameRoom_Mode : Component
{
    /// <summary>The goal and, with teams, the team swap.</summary>
    public DropDown[] onDropDown = [];

    /// <param name="captainCheck">Whether the player is the host. Guests can only see the settings.</param>
    public void Init(bool captainCheck, EGameModeType room_type, bool teamSwap, byte condition)
    {
        var goal = WinConditions.SwitchCondition(room_type, condition, clientConvert: true);
        // The entries for the team swap are "On" and "Off".
        int[] entries = [goal, teamSwap ? 0 : 1];
        for (var i = 0; i < onDropDown.Length; i++)
        {
            onDropDown[i].Interactable = captainCheck;
            onDropDown[i].SetWithoutNotify(entries[i]);
        }
    }
}
