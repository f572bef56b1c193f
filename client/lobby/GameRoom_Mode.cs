namespace Ironveil.Client;

/// <summary>The options of one mode in the room: what wins, and whether the sides swap.</summary>
public class GameRoom_Mode : Component
{
    /// <summary>The host's lists.</summary>
    public DropDown[] onDropDown = [];

    /// <summary>The lists of all others, which only show.</summary>
    public DropDown[] offDropdown = [];
    public SceneObject[] onArrowObj = [];
    public SceneObject[] offArrowObj = [];
    [NotStored] public byte modeNum;

    public void Init(bool captainCheck, byte room_type, bool teamSwap, byte condition)
    {
    }

    /// <summary>The place in the list of what the server says wins.</summary>
    public byte SwitchCondition(int value) => 0;
}
