namespace Ironveil.Client;

/// <summary>A row that only contains the name of an army.</summary>
[Unused]
public sealed class Item_Ieven_Force : ScrollerItem
{
    public new Text Name = null!;
    [NotStored] public ushort forceNum;
    [NotStored] public int ig_usn;
    [NotStored] public InventoryUI? inven;

    /// <param name="args">The number of the army, the serial number of the character, and the screen.</param>
    public override void GetmyInfo(object[] args)
    {
        forceNum = (ushort)args[0];
        ig_usn = (int)args[1];
        inven = (InventoryUI)args[2];
        Name.Value = ItemLook.Character(forceNum).Name;
    }
}
