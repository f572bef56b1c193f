namespace Ironveil.Client;

public partial class InGameUI
{
    /// <summary>The fire button's pictures, and its texts in the survival mode.</summary>
    public List<Image> ShootImages = [];
    public List<Text> ShootText = [];

    /// <summary>Controls that the survival mode has no use for.</summary>
    public List<SceneObject> SurvivorOffButton = [];

    /// <summary>Controls that a driver has no use for.</summary>
    public List<SceneObject> RideUIOFfItems = [];

    /// <summary>Something can be picked up.</summary>
    [NotStored] public bool isSurvivorItem_ready;
    [NotStored] public bool isCarRide_ready;
    [NotStored] public SurvivorItem.SurvivorItemType Survivoe_Item_type;
    [NotStored] public int Survivoe_Item_pos = -1;

    /// <summary>The display opens in the survival mode.</summary>
    void SetSurvivor()
    {
        TurnOn_Survivor_ItemGetText(false, null, SurvivorItem.SurvivorItemType.Non);
        foreach (var control in SurvivorOffButton)
            control.SetActive(false);

        isSurvivorItem_ready = isCarRide_ready = false;
        if (miniScoreUI.SurvivorUI.OrNull() is { } survivor)
            survivor.car_to_board = null;

        foreach (var control in RideUIOFfItems)
            control.SetActive(true);
    }

    [Later]
    public void Ready_Survivor_Item(SurvivorItem.SurvivorItemType _Item_type, int pos, Sprite? S)
    {
    }

    [Later]
    public void Off_Survivor_Item()
    {
    }

    [Later]
    public void Use_Survivor_Item()
    {
    }

    [Later]
    public void Open_Box_Item(List<int> cidList, int pos)
    {
    }

    [Later]
    public void Ready_Car_Ride(SurvivorCar C)
    {
    }

    [Later]
    public void OFf_Car_RideButton()
    {
    }

    [Later]
    public void Send_Ride_Car(ushort Cha_id)
    {
    }

    [Later]
    public void RideCar()
    {
    }

    [Later]
    public void RideOffCar()
    {
    }

    [Later]
    public void Survivor_User_Check(int CurrentUSer, int TotalUser)
    {
    }

    [Later]
    public void TurnOn_Survivor_ItemGetText(bool isShow, Sprite? S, SurvivorItem.SurvivorItemType T)
    {
    }
}
