using System.Collections;

namespace Ironveil.Client;

/// <summary>Lets the host choose the room's map, from a strip that the wheel or an arrow at each end moves.</summary>
public class Popup_SelectMapUI : UIBase, IScroll
{
    const int ChooseText = 2318, CountText = 4484;

    /// <summary>Maps that a step moves the strip by: as many as are in view.</summary>
    const int InView = 4;

    /// <summary>The strip's places.</summary>
    static readonly MAP_INDEX[] Maps =
    [
        MAP_INDEX.MAP_DESERTCAMP, MAP_INDEX.MAP_NERVEGAS, MAP_INDEX.MAP_SHANGHAI, MAP_INDEX.MAP_MISSILE,
        MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_CLASSICDESERTCAMP,
        MAP_INDEX.MAP_CLASSICSHANGHAI, MAP_INDEX.MAP_TOY, MAP_INDEX.MAP_SNIPER_VALLEY, MAP_INDEX.MAP_VENEZIA,
        MAP_INDEX.MAP_SURVIVAL_DESERT, MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS, MAP_INDEX.MAP_SURVIVAL_SHANGHA, MAP_INDEX.MAP_SURVIVAL_ISLAND,
    ];

    /// <summary>Not for matches in rounds.</summary>
    static readonly MAP_INDEX[] NotForRounds = [MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_TOY, MAP_INDEX.MAP_SNIPER_VALLEY];

    /// <summary>How far the strip is moved when the popup opens on a map; others leave it where it was.</summary>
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

    /// <summary>One for each map, in the order of the strip.</summary>
    public MapOption[] mapOption = [];

    /// <summary>The strip that holds them.</summary>
    public UiRect slot = null!;

    /// <summary>Which of how many maps are in view.</summary>
    public Text countText = null!;

    /// <summary>What there is to do on the chosen map: teams play another game on each.</summary>
    public Text goalText = null!;

    /// <summary>Units a second.</summary>
    public float moveSpeed = 3000;

    /// <summary>Units that a click on an arrow moves the strip by.</summary>
    public float slotWidthSize = 1440;

    /// <summary>Steps that the strip was moved by, and the last of them.</summary>
    [NotStored] public int nextMoveNum;
    public int maxMoveNum = 3;
    [NotStored] public Lobby_EnterRoomUI? enterRoomUI;
    [NotStored] public MAP_INDEX mapIndex;
    [NotStored] public Routine? routine;

    /// <summary>Where the strip is, and where it goes.</summary>
    float movePosX
    {
        get => slot.AnchoredPosition.X;
        set => slot.AnchoredPosition = slot.AnchoredPosition with { X = value };
    }

    float targetPosX => -slotWidthSize * nextMoveNum;

    public override void OnCreate()
    {
        base.OnCreate();
        foreach (var map in mapOption)
            map.mapButton.DoubleClicked.Listeners += OnClick_MapSelectOK;
    }

    protected override void AfterFrame()
    {
        var before = (int)MathF.Round(-movePosX / slotWidthSize * InView);
        countText.Value = string.Format(GetLanguageText(CountText), before + 1, before + InView, mapOption.Length);
    }

    /// <summary>A touchpad sends many small turns: they count as one while the strip moves.</summary>
    public void OnScroll(PointerEvent pointer, float notches)
    {
        if (routine is not { IsRunning: true })
            OnClick_MapSlotMove(notches < 0);
    }

    /// <param name="nowMapNum">The map that the room has.</param>
    public void Init(Lobby_EnterRoomUI room, byte nowMapNum)
    {
        enterRoomUI = room;
        for (var i = 0; i < mapOption.Length; i++)
            mapOption[i].Init(this, Maps[i], IsBlocked(Maps[i], room));

        Choose((MAP_INDEX)nowMapNum);
        if (!Offsets.TryGetValue(mapIndex, out var offset))
            return;

        movePosX = offset;
        nextMoveNum = (int)(-offset / slotWidthSize);
    }

    static bool IsBlocked(MAP_INDEX map, Lobby_EnterRoomUI room) =>
        room.modeNum is EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_CLAN && NotForRounds.Contains(map)
        || room.modeNum == EGameModeType.MODETYPE_SURVIVOR && map < MAP_INDEX.MAP_SURVIVAL_DESERT
        || room.IsLeft(map);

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
        if (mapIndex == 0)
        {
            UIManager.instance.OpenTextUI(Texts.Notice, ChooseText);
            return;
        }

        enterRoomUI?.MapChange_REQ(mapIndex);
        OnClose();
    }

    public void OnClick_Cancel() => OnClose();

    public override void OnClose()
    {
        movePosX = targetPosX;
        base.OnClose();
    }

    /// <param name="isleft">The strip moves left: later maps come into view.</param>
    public void OnClick_MapSlotMove(bool isleft)
    {
        nextMoveNum = Math.Clamp(nextMoveNum + (isleft ? 1 : -1), 0, maxMoveNum);
        if (routine is not { IsRunning: true })
            routine = StartRoutine(MoveImage());
    }

    /// <summary>Moves the strip to its step, also when that changes on the way.</summary>
    IEnumerator MoveImage()
    {
        while (movePosX != targetPosX)
        {
            var way = Clock.Delta * moveSpeed;
            movePosX += Math.Clamp(targetPosX - movePosX, -way, way);
            yield return null;
        }
    }
}
