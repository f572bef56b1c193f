namespace Ironveil.Client;

/// <summary>The row of one room in the list.</summary>
public class WaitingRoomOBJ : Component
{
    public Text LocationText = null!;
    public Text ModeText = null!;
    public Text TitleText = null!;
    public Text LeaderText = null!;
    public Text PersonnelText = null!;
    public Text StateText = null!;
    public Text IntrudeText = null!;

    /// <summary>"ON" where auto fire is allowed.</summary>
    public Text Observer = null!;

    /// <summary>Covers a room that can't be joined.</summary>
    public SceneObject roomOutObj = null!;
    public SceneObject lockImage = null!;

    /// <summary>The marks of auto fire on and off.</summary>
    public SceneObject[] autoFire = [];

    [NotStored] public Room_Info info = new();

    /// <summary>Clicked once; a second click soon after joins.</summary>
    [NotStored] public bool clickCheck;
    [NotStored] public float clickCheckTime;

    // What the filters compare.
    [NotStored] public FILTER_GAMEMODE gameMode;
    [NotStored] public FILTER_STATE roomState;
    [NotStored] public FILTER_INTRUSION roomIntrusion;

    public void Init(Room_Info room, int channelNum)
    {
    }

    public void Reset()
    {
    }

    /// <summary>Covers the row when the room can't be joined, or uncovers it.</summary>
    public void RoomOnOffCheck(bool resetCheck)
    {
    }

    public string GetGameTypeName(byte type) => "";

    public string GetGameStateText(byte status) => "";

    public void ChangeIntrude(bool intrude)
    {
    }

    public void OnClick_Select()
    {
    }
}
