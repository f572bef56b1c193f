namespace Ironveil.Client;

/// <summary>An offer of the discount event. The items of its group each have a price and a state.</summary>
public struct Event_Item
{
    public int cid;

    /// <summary>In percent.</summary>
    public int discount;
    public List<int> prices;
    public int group;
    public List<int> state;
}
