namespace Ironveil.Client;

/// <summary>Marks a cell of a <see cref="recycleScrollView"/>.</summary>
public sealed class recycleCcrollItem : Component
{
    /// <summary>The index of the entry that it shows; -1 if it has none yet.</summary>
    [NotStored] public int MyInfoNum = -1;

    /// <summary>Its position in the list, which can show the entries in another order; -1 if it has none yet.</summary>
    [NotStored, Unused] public int Slot = -1;

    [Unused]
    public UiRect MyRect => (UiRect)Transform;
}
