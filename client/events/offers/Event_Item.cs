namespace Ironveil.Client;

/// <summary>
/// An item of the discount event. It has one or two options, which differ in how long the item lasts.
/// </summary>
public struct Event_Item
{
    public int cid;

    /// <summary>In percent.</summary>
    public int discount;

    /// <summary>The reduced price of each option.</summary>
    public List<int> prices;

    /// <summary>The server sends each option separately. Those with the same number belong together.</summary>
    public int group;

    /// <summary>For each option: not 0 if the player already owns it.</summary>
    public List<int> state;
}
