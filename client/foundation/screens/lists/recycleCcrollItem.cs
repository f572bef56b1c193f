namespace Ironveil.Client;

/// <summary>Marks a cell of a <see cref="recycleScrollView"/>.</summary>
public sealed class recycleCcrollItem : Component
{
    /// <summary>The entry of the data that it shows; -1 for none yet.</summary>
    [NotStored] public int MyInfoNum = -1;

    /// <summary>The place in the list that it stands for.</summary>
    [NotStored] public int Slot = -1;

    public UiRect MyRect => (UiRect)Transform;
}
