namespace Ironveil.Client;

/// <summary>Lets the host choose the room's map.</summary>
[Later]
public class Popup_SelectMapUI : UIBase
{
    /// <summary>One for each map, in the order of the strip.</summary>
    public MapOption[] mapOption = [];

    /// <summary>The strip that holds them.</summary>
    public UiRect slot = null!;

    /// <summary>Units a second.</summary>
    public float moveSpeed = 100;

    /// <summary>Units that a click on an arrow moves the strip by.</summary>
    public float slotWidthSize;
    [NotStored] public float movePosX;
    [NotStored] public float targetPosX;
    [NotStored] public int nextMoveNum;
    public int maxMoveNum = 3;
    [NotStored] public Lobby_EnterRoomUI? enterRoomUI;
    [NotStored] public MAP_INDEX mapIndex = MAP_INDEX.MAP_REPAIRCENTER;
    [NotStored] public Routine? routine;

    public void Init(Lobby_EnterRoomUI room, byte nowMapNum)
    {
    }

    public void OnClick_MapSelect(int slot)
    {
    }

    public void OnClick_MapSelectOK()
    {
    }

    public void OnClick_Cancel()
    {
    }

    public void OnClick_MapSlotMove(bool isleft)
    {
    }
}
