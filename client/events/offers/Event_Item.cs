namespace Ironveil.Client;

/// <summary>One offer of the discount event: an item with a price and a state for each of its group.</summary>
public struct Event_Item
{
    public int cid;

    /// <summary>Percent.</summary>
    public int discount;
    public List<int> prices;
    public int group;
    public List<int> state;
}
