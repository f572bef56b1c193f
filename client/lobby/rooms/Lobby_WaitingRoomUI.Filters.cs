namespace Ironveil.Client;

// The filters of the room list. They don't hide anything: matching rooms move to the top, and the others are dimmed.
public partial class Lobby_WaitingRoomUI
{
    const float DimmedOpacity = 0.35f;

    /// <summary>The mode of each button.</summary>
    static readonly FILTER_GAMEMODE[] FilterModes =
    [
        FILTER_GAMEMODE.ALL, FILTER_GAMEMODE.DEATHMATCH, FILTER_GAMEMODE.TEAMMATCH, FILTER_GAMEMODE.TEAMDEATHMATCH,
        FILTER_GAMEMODE.PRACTICE,
    ];

    public SceneObject filterPage = null!;

    /// <summary>Opens and closes the filters on a phone.</summary>
    public SceneObject filterButton = null!;

    /// <summary>All, solo, team, team deathmatch, practice.</summary>
    public Button[] filterGameModeBtn = [];

    /// <summary>One button for each <see cref="FILTER_STATE"/> except the last.</summary>
    public Button[] filterStatusBtn = [];

    /// <summary>One button for each <see cref="FILTER_INTRUSION"/>.</summary>
    public Button[] filterIntrusionBtn = [];

    /// <summary>Whether the filters are visible on a phone. On a desktop they always are.</summary>
    [NotStored] public bool filterOnCheck;

    /// <summary>Whether <see cref="DivisionRoomList"/> is running. Nothing calls it again while it runs.</summary>
    [NotStored] public bool isSorting;

    // The matching rows, best first. Only filled while sorting.
    readonly List<WaitingRoomOBJ> first = [];
    readonly List<WaitingRoomOBJ> second = [];
    readonly List<WaitingRoomOBJ> third = [];
    readonly List<WaitingRoomOBJ> remainder = [];

    /// <summary>Set when rooms or filters have changed. The rows are sorted at most once per frame.</summary>
    bool isUnsorted;

    /// <summary>Counts the clicks that change the order of the states.</summary>
    int stateOrder;

    /// <summary>Whether rooms that can be joined late come first.</summary>
    bool intrusionOrder;

    protected override void AfterFrame()
    {
        joinButton.Interactable = selectRoomObj is not null;
        if (!isUnsorted)
            return;

        isUnsorted = false;
        if (selectRoomObj is { Owner.Active: false })
            Select(null);

        noRooms.SetActive(Room_Dictionary.Count == 0);
        DivisionRoomList();
        foreach (var row in roomList)
            ((UiRect)row.Transform).Opacity = Matches(row) ? 1 : DimmedOpacity;
    }

    static bool Matches(WaitingRoomOBJ row) =>
        (User.filter_GameMode == FILTER_GAMEMODE.ALL || User.filter_GameMode == row.gameMode)
        && (User.filter_State == FILTER_STATE.ALL || User.filter_State == row.roomState)
        && (User.filter_Intrusion == FILTER_INTRUSION.ALL || User.filter_Intrusion == row.roomIntrusion);

    /// <summary>Sorts the rows by the filters. Without a filter they keep their order.</summary>
    public void DivisionRoomList()
    {
        var user = User;
        var byMode = user.filter_GameMode != FILTER_GAMEMODE.ALL;
        var byState = user.filter_State != FILTER_STATE.ALL;
        var byIntrusion = user.filter_Intrusion != FILTER_INTRUSION.ALL;
        if (isSorting || !(byMode || byState || byIntrusion))
            return;

        isSorting = true;
        foreach (var row in roomList)
        {
            if (!row.Owner.Active)
                continue;

            var hasMode = row.gameMode == user.filter_GameMode;
            var hasState = row.roomState == user.filter_State;
            var hasIntrusion = row.roomIntrusion == user.filter_Intrusion;
            // With all three filters, the mode has to match, and the other two decide the order.
            var group = (byMode, byState, byIntrusion) switch
            {
                (true, true, true) => hasMode ? GroupOf(hasState, hasIntrusion) ?? remainder : null,
                (true, true, false) => GroupOf(hasMode, hasState),
                (true, false, true) => GroupOf(hasMode, hasIntrusion),
                (false, true, true) => GroupOf(hasState, hasIntrusion),
                _ => (byMode && hasMode) || (byState && hasState) || (byIntrusion && hasIntrusion) ? first : null,
            };
            group?.Add(row);
        }

        foreach (var group in new[] { remainder, third, second, first })
        {
            foreach (var row in group)
                row.Transform.SetAsFirstSibling();

            group.Clear();
        }

        isSorting = false;
    }

    /// <summary>
    /// Rooms that match both filters come first, then those that match only the first one, then those that match only
    /// the other one. Null for rooms that match neither.
    /// </summary>
    List<WaitingRoomOBJ>? GroupOf(bool hasOne, bool hasOther)
    {
        if (hasOne)
            return hasOther ? first : second;

        return hasOther ? third : null;
    }

    public void OnClick_Filter_GameMode(int num)
    {
        User.filter_GameMode = (FILTER_GAMEMODE)num;
        Mark(filterGameModeBtn, Array.IndexOf(FilterModes, User.filter_GameMode));
    }

    public void OnClick_Filter_Status(int num)
    {
        User.filter_State = (FILTER_STATE)num;
        Mark(filterStatusBtn, num);
    }

    public void OnClick_Filter_Intrusion(int num)
    {
        User.filter_Intrusion = (FILTER_INTRUSION)num;
        Mark(filterIntrusionBtn, num);
    }

    /// <summary>The filters stay visible, so that the effect of a click can be seen at once.</summary>
    void Mark(Button[] buttons, int selected)
    {
        for (var i = 0; i < buttons.Length; i++)
            buttons[i].IsSelected = i == selected;

        isUnsorted = true;
    }

    /// <summary>Called by the filter button, which only phones have, and when the page closes.</summary>
    /// <param name="waitingRoomOff">Whether the page closes. On a phone, this hides the filters.</param>
    public void OnClick_DivisionRoomFilter(bool waitingRoomOff)
    {
        filterOnCheck = !waitingRoomOff && !filterOnCheck;
        filterPage.SetActive(filterOnCheck || Util.IsPC);
        // The headings of the list may have changed the order.
        if (!waitingRoomOff && !filterOnCheck)
            DivisionRoomList();
    }

    public void FilterReset()
    {
        OnClick_Filter_GameMode((int)FILTER_GAMEMODE.ALL);
        OnClick_Filter_Status((int)FILTER_STATE.ALL);
        OnClick_Filter_Intrusion((int)FILTER_INTRUSION.ALL);
    }

    /// <summary>Changes the order of the states: waiting, loading or playing rooms first.</summary>
    public void OnClick_NextStatus() => OnClick_SortStatus(stateOrder++ % 3);

    /// <summary>Changes the order: rooms that can be joined late first or last.</summary>
    public void OnClick_NextIntrusion()
    {
        intrusionOrder = !intrusionOrder;
        OnClick_SortIntrusion(intrusionOrder);
    }

    /// <param name="num">The rooms that come first: 0 for waiting, 1 for loading, 2 for playing.</param>
    public void OnClick_SortStatus(int num)
    {
        var (top, bottom) = num switch
        {
            0 => (FILTER_STATE.WAITING, FILTER_STATE.PLAYING),
            1 => (FILTER_STATE.LOADING, FILTER_STATE.PLAYING),
            _ => (FILTER_STATE.PLAYING, FILTER_STATE.WAITING),
        };
        Sort(row => row.roomState == top, row => row.roomState == bottom);
    }

    public void OnClick_SortIntrusion(bool check)
    {
        var top = check ? FILTER_INTRUSION.POSSIBLE : FILTER_INTRUSION.IMPOSSIBLE;
        Sort(row => row.roomIntrusion == top, row => row.roomIntrusion != top);
    }

    void Sort(Func<WaitingRoomOBJ, bool> isTop, Func<WaitingRoomOBJ, bool> isBottom)
    {
        foreach (var row in roomList.Where(r => r.Owner.Active))
        {
            if (isTop(row))
                row.Transform.SetAsFirstSibling();
            else if (isBottom(row))
                row.Transform.SetAsLastSibling();
        }
    }
}
