namespace Ironveil.Client;

/// <summary>One weapon in a loadout of another member of the room.</summary>
public struct KX_PROFILE_WARE
{
    public string itemcode;
    public byte enchantgrade;
    public byte enchantgrade2;
    public byte enchanttype;
}

/// <summary>One item of another member of the room.</summary>
public struct KX_PROFILE_ITEM
{
    public string itemcode;
    public byte itemvalue;
}
