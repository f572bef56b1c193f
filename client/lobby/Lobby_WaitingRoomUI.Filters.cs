namespace Ironveil.Client;

// Filters hide nothing: they bring the rooms that match to the top.
public partial class Lobby_WaitingRoomUI
{
    public SceneObject filterPage = null!;

    // Each button has a child "Select" and a child "Text".
    public Button[] filterGameModeBtn = [];
    public Button[] filterStatusBtn = [];
    public Button[] filterIntrusionBtn = [];

    /// <summary>The filters are shown.</summary>
    [NotStored] public bool filterOnCheck;

    /// <summary>The rows are being ordered.</summary>
    [NotStored] public bool isSorting;

    /// <summary>Orders the rows by the filters.</summary>
    public void DivisionRoomList()
    {
    }

    public void OnClick_Filter_GameMode(int num)
    {
    }

    public void OnClick_Filter_Status(int num)
    {
    }

    public void OnClick_Filter_Intrusion(int num)
    {
    }

    /// <summary>Shows or hides the filters; hides them in any case when the page is left.</summary>
    public void OnClick_DivisionRoomFilter(bool waitingRoomOff)
    {
    }

    public void FilterReset()
    {
    }

    public void OnClick_SortStatus(int num)
    {
    }

    public void OnClick_SortIntrusion(bool check)
    {
    }
}
