namespace Ironveil.Client;

// What the room plays. Only the host changes it, and it shows only once the server has answered.
public partial class Lobby_EnterRoomUI
{
    /// <summary>A panel for each mode that has options, by the mode's number.</summary>
    public GameRoom_Mode?[] gameModeOption = [];

    /// <summary>The lists of what wins, for the modes 0, 1, 9, 14 and 30.</summary>
    public DropDown[] conditionBox = [];

    /// <summary>The lists of whether sides swap, for the modes 1, 2, 9, 0, 7, 14 and 30.</summary>
    public DropDown[] modeOptionBox = [];

    /// <summary>The list of modes in normal channels.</summary>
    public DropDown uiNormalGameType = null!;
    [Optional] public DropdownEx? uiClanGameType;
    [Optional] public DropdownEx? uiClanModeCondition;
    public Text mapNameText = null!;
    public Image mapImage = null!;
    public Text missionText = null!;

    /// <summary>The map that is shown.</summary>
    [NotStored] public byte selectMap;

    /// <summary>The mode that is shown, an <see cref="EGameModeType"/>.</summary>
    [NotStored] public byte modeNum;
    [NotStored] public int preModeNum;

    /// <param name="entry">Place in the list.</param>
    public void OnClick_ModeChange(int entry)
    {
    }

    /// <param name="entry">Place in the list.</param>
    public void OnClick_ModeConditionChange(int entry)
    {
    }

    /// <param name="entry">0 lets the sides swap.</param>
    public void OnClick_ModeOptionChange(int entry)
    {
    }

    /// <summary>Allows auto fire or forbids it.</summary>
    public void OnClick_Third(bool on)
    {
    }

    /// <summary>Allows late joining or forbids it.</summary>
    public void OnClick_Intrude(bool on)
    {
    }

    public void OnClick_ModeChange_Clan()
    {
    }

    public void OnClick_ModeConditionChange_Clan()
    {
    }

    [LeadsTo(typeof(Popup_SelectMapUI))]
    public void OnClick_MapChange()
    {
    }

    public void MapChange_REQ(byte map)
    {
    }

    public void ModeChange_ACK(byte mode)
    {
    }

    public void ModeConditionChange_ACK(byte condition)
    {
    }

    public void ModeOptionChange_ACK(bool swap)
    {
    }

    public void Change_Room_ThirdOption(bool on)
    {
    }

    public void Change_Room_IntrudeOption(bool on)
    {
    }

    public void MapChange_Notice(byte map)
    {
    }

    public void MapStateSetting(byte map)
    {
    }

    /// <summary>Writes the chosen map's name again, in the current language.</summary>
    public void MapNameChange()
    {
    }

    /// <summary>Writes the mode's mission again, in the current language.</summary>
    public void ModeMissionTextSet()
    {
    }

    /// <summary>Shows the panel of the current mode.</summary>
    public void GameModeOptionSettion()
    {
    }

    /// <summary>What wins: from the server's value to the place in the list, or back.</summary>
    public byte SwitchCondition(int value, bool clientConvert) => 0;
}
