namespace Ironveil.Client;

/// <summary>A weapon in a loadout of another room member.</summary>
public struct KX_PROFILE_WARE
{
    public string itemcode;
    public byte enchantgrade;
    public byte enchantgrade2;
    public byte enchanttype;
}

/// <summary>An item of another room member.</summary>
public struct KX_PROFILE_ITEM
{
    public string itemcode;
    public byte itemvalue;
}
