using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// Lets the host select the room's map from a row, which is moved with the mouse wheel or the arrow buttons.
/// </summary>
public class Popup_SelectMapUI : UIBase, IScroll
{
    const int ChooseText = 2318, CountText = 4484;

    /// <summary>How many maps one step moves the row, which is the number of visible maps.</summary>
    const int VisibleMaps = 4;

    /// <summary>The maps in the order of the row.</summary>
    static readonly MAP_INDEX[] Maps =
    [
        MAP_INDEX.MAP_DESERTCAMP, MAP_INDEX.MAP_NERVEGAS, MAP_INDEX.MAP_SHANGHAI, MAP_INDEX.MAP_MISSILE,
        MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_CLASSICDESERTCAMP,
        MAP_INDEX.MAP_CLASSICSHANGHAI, MAP_INDEX.MAP_TOY, MAP_INDEX.MAP_SNIPER_VALLEY, MAP_INDEX.MAP_VENEZIA,
        MAP_INDEX.MAP_SURVIVAL_DESERT, MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS, MAP_INDEX.MAP_SURVIVAL_SHANGHA,
        MAP_INDEX.MAP_SURVIVAL_ISLAND,
    ];

    /// <summary>
    /// The initial position of the row for the room's map, which is then among the visible ones. Each map takes up 360
    /// units. If the room has no map yet, the row stays where it was.
    /// </summary>
    static readonly Dictionary<MAP_INDEX, float> Offsets = new()
    {
        [MAP_INDEX.MAP_DESERTCAMP] = 0,
        [MAP_INDEX.MAP_NERVEGAS] = 0,
        [MAP_INDEX.MAP_SHANGHAI] = -360,
        [MAP_INDEX.MAP_MISSILE] = -1080,
        [MAP_INDEX.MAP_REPAIRCENTER] = -720,
        [MAP_INDEX.MAP_CARGOSHIP] = -1440,
        [MAP_INDEX.MAP_WAREHOUSE] = -1440,
        [MAP_INDEX.MAP_CLASSICDESERTCAMP] = -1800,
        [MAP_INDEX.MAP_CLASSICSHANGHAI] = -2160,
        [MAP_INDEX.MAP_TOY] = -2520,
        [MAP_INDEX.MAP_SNIPER_VALLEY] = -2880,
        [MAP_INDEX.MAP_VENEZIA] = -2880,
        [MAP_INDEX.MAP_SURVIVAL_DESERT] = -4320,
        [MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS] = -4320,
        [MAP_INDEX.MAP_SURVIVAL_SHANGHA] = -4320,
        [MAP_INDEX.MAP_SURVIVAL_ISLAND] = -4320,
    };

    /// <summary>One for each map, in the order of the row.</summary>
    public MapOption[] mapOption = [];

    /// <summary>The row with all maps.</summary>
    public UiRect slot = null!;

    /// <summary>The buttons that move the row.</summary>
    public Button[] arrows = [];

    /// <summary>Shows which maps are visible, and the total number.</summary>
    public Text countText = null!;

    /// <summary>The goal on the selected map, because team matches have a different mission on each map.</summary>
    public Text goalText = null!;

    /// <summary>In units per second.</summary>
    public float moveSpeed = 3000;

    /// <summary>How far a click on an arrow moves the row, in units.</summary>
    public float slotWidthSize = 1440;

    /// <summary>The current step.</summary>
    [NotStored] public int nextMoveNum;

    /// <summary>The last step.</summary>
    public int maxMoveNum = 3;
    [NotStored] public Lobby_EnterRoomUI? enterRoomUI;
    [NotStored] public MAP_INDEX mapIndex;
    [NotStored] public Routine? routine;

    /// <summary>The current position of the row.</summary>
    float movePosX
    {
        get => slot.AnchoredPosition.X;
        set => slot.AnchoredPosition = slot.AnchoredPosition with { X = value };
    }

    /// <summary>The position of the current step.</summary>
    float targetPosX => -slotWidthSize * nextMoveNum;

    public override void OnCreate()
    {
        base.OnCreate();
        foreach (var map in mapOption)
            map.mapButton.DoubleClicked.Listeners += OnClick_MapSelectOK;
    }

    protected override void AfterFrame()
    {
        var first = (int)MathF.Round(-movePosX / slotWidthSize * VisibleMaps);
        Rows.ShowArrows(arrows, first, mapOption.Length - VisibleMaps + 1);
        countText.Value = string.Format(GetLanguageText(CountText), first + 1, first + VisibleMaps, mapOption.Length);
    }

    /// <summary>A touchpad sends many small movements, which count as one while the row is moving.</summary>
    public void OnScroll(PointerEvent pointer, float notches)
    {
        if (routine is not { IsRunning: true })
            OnClick_MapSlotMove(notches < 0);
    }

    /// <param name="nowMapNum">The current map of the room.</param>
    public void Init(Lobby_EnterRoomUI room, byte nowMapNum)
    {
        enterRoomUI = room;
        for (var i = 0; i < mapOption.Length; i++)
            mapOption[i].Init(this, Maps[i], !MapRules.IsSelectable(room.modeNum, Maps[i]));

        Choose((MAP_INDEX)nowMapNum);
        if (!Offsets.TryGetValue(mapIndex, out var offset))
            return;

        // The arrows continue from the last full step before this position.
        movePosX = offset;
        nextMoveNum = (int)(-offset / slotWidthSize);
    }

    void Choose(MAP_INDEX map)
    {
        mapIndex = map;
        for (var i = 0; i < mapOption.Length; i++)
            mapOption[i].mapButton.IsSelected = Maps[i] == map;

        goalText.Value = GetLanguageText(GoalTexts.Of(enterRoomUI!.modeNum, (byte)map));
    }

    public void OnClick_MapSelect(int slot)
    {
        if (slot < Maps.Length)
            Choose(Maps[slot]);
    }

    public void OnClick_MapSelectOK()
    {
        const MAP_INDEX none = 0;
        if (mapIndex == none)
        {
            UIManager.instance.OpenTextUI(Texts.Notice, ChooseText);
            return;
        }

        enterRoomUI?.MapChange_REQ(mapIndex);
        OnClose();
    }

    public void OnClick_Cancel() => OnClose();

    /// <summary>Ends a movement of the row, because a closed page can't continue it.</summary>
    public override void OnClose()
    {
        movePosX = targetPosX;
        base.OnClose();
    }

    /// <param name="isleft">Whether the row moves left and shows later maps.</param>
    public void OnClick_MapSlotMove(bool isleft)
    {
        nextMoveNum = Math.Clamp(nextMoveNum + (isleft ? 1 : -1), 0, maxMoveNum);
        if (routine is not { IsRunning: true })
            routine = StartRoutine(MoveImage());
    }

    /// <summary>Moves the row to the current step, which may change during the movement.</summary>
    IEnumerator MoveImage()
    {
        while (movePosX != targetPosX)
        {
            var maxStep = Clock.Delta * moveSpeed;
            movePosX += Math.Clamp(targetPosX - movePosX, -maxStep, maxStep);
            yield return null;
        }
    }
}
