namespace Ironveil.Client;

// The part of the display for survival: pick-ups, boxes and vehicles.
public partial class InGameUI
{
    /// <summary>How often a request about a pick-up or a vehicle is sent.</summary>
    const int Attempts = 4;

    const int FullSlotsText = 7618;

    /// <summary>The pictures of the fire button.</summary>
    public List<Image> ShootImages = [];

    /// <summary>Texts on the fire button, which other modes hide. The template has none.</summary>
    public List<Text> ShootText = [];

    /// <summary>Controls that aren't used in survival.</summary>
    public List<SceneObject> SurvivorOffButton = [];

    /// <summary>Controls that a driver doesn't use.</summary>
    public List<SceneObject> RideUIOFfItems = [];

    /// <summary>Whether there is something to pick up.</summary>
    [NotStored] public bool isSurvivorItem_ready;

    /// <summary>Whether there is a vehicle to get into.</summary>
    [NotStored] public bool isCarRide_ready;

    /// <summary>The kind of the pick-up beside the player.</summary>
    [NotStored] public SurvivorItemType Survivoe_Item_type;

    /// <summary>The number of the pick-up beside the player; -1 for none.</summary>
    [NotStored] public int Survivoe_Item_pos = -1;

    readonly RepeatedRequest contentRequest = new();
    readonly RepeatedRequest rideRequest = new();

    /// <summary>The requests for prizes, by the number of the pick-up.</summary>
    readonly Dictionary<int, RepeatedRequest> prizeRequests = [];

    MIniSurvivorScoreUI? Survivor => miniScoreUI.SurvivorUI.OrNull();

    /// <summary>Called when the display opens in survival.</summary>
    void SetSurvivor()
    {
        TurnOn_Survivor_ItemGetText(isShow: false, S: null, SurvivorItemType.Non);
        prizeRequests.Clear();
        foreach (var control in SurvivorOffButton)
            control.SetActive(false);

        isSurvivorItem_ready = isCarRide_ready = false;
        if (Survivor is { } survivor)
            survivor.car_to_board = survivor.requestedCar = null;

        foreach (var control in RideUIOFfItems)
            control.SetActive(true);
    }

    /// <summary>Called when the local player is next to a pick-up.</summary>
    public void Ready_Survivor_Item(SurvivorItemType _Item_type, int pos, Sprite? S)
    {
        Survivoe_Item_type = _Item_type;
        Survivoe_Item_pos = pos;
        isSurvivorItem_ready = true;
        TurnOn_Survivor_ItemGetText(isShow: true, S, _Item_type);
    }

    public void Off_Survivor_Item()
    {
        contentRequest.End();
        Survivoe_Item_type = SurvivorItemType.Non;
        Survivoe_Item_pos = -1;
        isSurvivorItem_ready = false;
        TurnOn_Survivor_ItemGetText(isShow: false, S: null, SurvivorItemType.Non);
    }

    /// <summary>Requests the content of the pick-up, and hides the prompt.</summary>
    public void Use_Survivor_Item()
    {
        var pos = Survivoe_Item_pos;
        contentRequest.Send(this, Attempts, () => InGameSend.Ingame_SurvivorMode_Get_Item(pos));
        TurnOn_Survivor_ItemGetText(isShow: false, S: null, SurvivorItemType.Non);
    }

    /// <summary>
    /// Takes a prize, and hides its pick-up. Without an answer, the pick-up appears again. An item that finds no free
    /// button would be lost, so it stays where it is, and this returns false.
    /// </summary>
    public bool Take(SurvivorItemType kind, int pos, int cid, byte grade)
    {
        if (Survivor is { } survivor && !survivor.UseSkillBox.HasRoomFor(kind))
        {
            survivor.ShowMessage(FullSlotsText);
            return false;
        }

        Ingame.Instance.OrNull()?.OffSurvivorItem(pos);
        // Nobody asks for ammunition.
        if (InGameSend.PrizeCode(kind, cid) == SurvivorCodes.NoItem)
            return true;

        prizeRequests.GetValueOrDefault(pos)?.End();
        var request = new RepeatedRequest { CountsEachTime = true, Queue = Survivor?.UseSkillBox.Requests };
        prizeRequests[pos] = request;
        request.Send(
            this, Attempts, () => InGameSend.Ingame_SurvivorMode_Get_Item(kind, pos, cid, grade),
            giveUp: () => Ingame.Instance.OrNull()?.SurvivorItems.GetValueOrDefault(pos)?.Owner.SetActive(true));
        return true;
    }

    /// <summary>
    /// Called when the local player has received the prize of a pick-up, or was refused. Returns whether this answer
    /// counts.
    /// </summary>
    public bool EndTaking(int pos) => prizeRequests.GetValueOrDefault(pos)?.Answer() != false;

    /// <summary>
    /// Called for the answer: opens a box, or takes a single item. If the player has moved to another pick-up, the
    /// answer is ignored.
    /// </summary>
    public void Open_Box_Item(List<int> cidList, int pos)
    {
        if (pos != Survivoe_Item_pos || cidList.Count == 0 || !contentRequest.Answer())
            return;

        switch (Survivoe_Item_type)
        {
            case SurvivorItemType.MainWeapone or SurvivorItemType.SubWeapone:
                Survivor?.TurnOnGetWeaponBox(Survivoe_Item_type == SurvivorItemType.MainWeapone, pos, cidList);
                break;
            case >= SurvivorItemType.Bullet and <= SurvivorItemType.Nuclear:
                Take(Survivoe_Item_type, pos, cidList[0], grade: 0);
                break;
            case SurvivorItemType.NormalBox or SurvivorItemType.WoodBox:
                Survivor?.TurnOnGetItemBox(pos, cidList);
                break;
            case SurvivorItemType.GoldBox:
                Survivor?.TurnOnGoldBox(pos, cidList);
                break;
        }
    }

    public void Ready_Car_Ride(SurvivorCar C)
    {
        isCarRide_ready = true;
        Survivor?.CarRideButtonON(isOn: true, C);
    }

    /// <summary>
    /// Called when there is no vehicle to get into any more. Hides the button, which it shares with pick-ups.
    /// </summary>
    public void OFf_Car_RideButton()
    {
        isSurvivorItem_ready = isCarRide_ready = false;
        Survivor?.CarRideButtonON(isOn: false, car: null);
    }

    public void Send_Ride_Car(ushort Cha_id)
    {
        if (Survivor is not { } survivor || survivor.car_to_board.OrNull() is not { } car)
            return;

        survivor.requestedCar = car;
        rideRequest.Send(
            this, Attempts, () => InGameSend.Ingmae_Survival_Ride_On_Car(Cha_id, car.MyInfo.pos),
            giveUp: () => survivor.requestedCar = null);
    }

    /// <summary>Called when the server has refused to let the local player into a vehicle.</summary>
    public void EndRideRequest() => rideRequest.End();

    /// <summary>Called when the local player has got into a vehicle.</summary>
    public void RideCar()
    {
        rideRequest.End();
        ShowDriving(true);
        pickupBtn.OrNull()?.SetActive(false);
        if (LocalPlayer?._PlayerCamera.OrNull()?.Get<Camera>() is { } camera)
            Survivor?.car_to_board.OrNull()?.GetCamera(camera);
    }

    public void RideOffCar()
    {
        ShowDriving(false);
        Survivor?.car_to_board.OrNull()?.ReleaseCamera();
    }

    void ShowDriving(bool isDriving)
    {
        foreach (var control in RideUIOFfItems)
            control.SetActive(!isDriving);

        Survivor?.DriveUION(isDriving);
        // This only hides the button. car_to_board keeps the vehicle.
        OFf_Car_RideButton();
    }

    public void Survivor_User_Check(int CurrentUSer, int TotalUser) =>
        miniScoreUI.SetSurVivorItem_User_sount(CurrentUSer, TotalUser);

    /// <summary>
    /// In survival, shows or hides the Get button, unless a box is open. In other modes, there is only the picture of
    /// the fire button.
    /// </summary>
    public void TurnOn_Survivor_ItemGetText(bool isShow, Sprite? S, SurvivorItemType T)
    {
        if (!Util.IsSurvivorMode())
        {
            ShootImages.ForEach(image => image.Owner.SetActive(true));
            ShootText.ForEach(text => text.Owner.SetActive(false));
        }
        else if (Survivor is { IsBoxOpen: false } survivor)
        {
            survivor.GetItemButtonOn(isShow, S, T);
        }
    }
}
