namespace Ironveil.Client;

/// <summary>A weapon in a loadout of another room member.</summary>
public struct KX_PROFILE_WARE
{
    public string itemcode;
    [Unused] public byte enchantgrade;
    [Unused] public byte enchantgrade2;
    [Unused] public byte enchanttype;
}

/// <summary>An item of another room member.</summary>
public struct KX_PROFILE_ITEM
{
    public string itemcode;
    [Unused] public byte itemvalue;
}
