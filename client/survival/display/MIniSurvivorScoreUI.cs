using System.Numerics;

namespace Ironveil.Client;

/// <summary>The part of the match display for survival.</summary>
public partial class MIniSurvivorScoreUI : Component
{
    const int GetText = 7602, RideText = 7603;

    public Text uiPlayerCount = null!;
    public Text uiResurection = null!;
    public Text uiPostionText = null!;
    public Image Potion = null!;

    /// <summary>
    /// The button for the menu. The local positions of <see cref="MiniMapButton"/> and <see cref="UseSkillBox"/> are
    /// offsets from its local position, although the latter has another parent.
    /// </summary>
    public Transform OptionButton = null!;
    public Transform MiniMapButton = null!;

    /// <summary>Offers the pick-up or vehicle next to the player.</summary>
    public SceneObject GetButton = null!;
    public Text GetButtonText = null!;
    public Image GetButtonImage = null!;

    public Survivor_RandomBox GetWeaponeBox = null!;
    public Survivor_RandomItemBox GetItemBox = null!;
    public Survivor_GoldBox GetGoldBox = null!;
    public Survivor_MiniMap MiniMap = null!;
    public Survivor_DriveUI DriveUI = null!;

    /// <summary>The parent of <see cref="UseSkillBox"/>.</summary>
    public UiRect UseItem = null!;

    /// <summary>The buttons with the player's items.</summary>
    public Survivor_UseItemManager UseSkillBox = null!;
    public Survivor_BuffIconManager Buff_IconManager = null!;

    /// <summary>One for each <see cref="SurvivorItemType"/> except Non.</summary>
    public List<Sprite> BuffItemIcons = [];
    public Sprite CarIcon = null!;
    public Survivor_MagneticArrow Arrow = null!;

    /// <summary>The vehicle that the player can get into or is driving.</summary>
    [NotStored] public SurvivorCar? car_to_board;

    /// <summary>
    /// The vehicle that the player has last asked to get into. By the time of the answer, another one may be on offer.
    /// </summary>
    [NotStored] public SurvivorCar? requestedCar;

    /// <summary>The display of the running match.</summary>
    public static MIniSurvivorScoreUI? Current =>
        Ingame.Instance.OrNull()?.ingameUI.OrNull()?.miniScoreUI.SurvivorUI.OrNull();

    public PrizePanel[] Panels => [GetWeaponeBox, GetItemBox, GetGoldBox];

    public UseRequest PotionRequest { get; } = new();

    public bool IsBoxOpen => GetWeaponeBox.Owner.Active || GetItemBox.Owner.Active || GetGoldBox.Owner.Active;

    /// <summary>Whether a box has just opened.</summary>
    public bool IsBoxNew => Array.Exists(Panels, p => p.IsNew);

    static Survivor_Status Status => Survivor_Status.instance;

    public void Init(MiniScoreUI ui)
    {
        Score = ui;
        dieTime = DieTimeChecker.notStart;
        SetResurrectionItemCount();
        SetPotionCount();
        GetButton.SetActive(false);
        DriveUI.Owner.SetActive(false);
        GetWeaponeBox.Owner.SetActive(false);
        MiniMap.Owner.SetActive(false);
        Arrow.Owner.SetActive(false);
        MiniMapButton.LocalPosition = OptionButton.LocalPosition - new Vector3(50, 0, 0);
        SetSkillBox(count: 4);
        UseItem.Opacity = 1;
        if (Util.IsMobile)
            PlaceBetweenTouchButtons();
    }

    /// <summary>
    /// On phones, the stick is where the items are on a desktop. The touch buttons count from the middle of the screen,
    /// so these do too. Otherwise they would overlap on screens that aren't 16:9.
    /// </summary>
    void PlaceBetweenTouchButtons()
    {
        var middle = new Vector2(0.5f);
        UseItem.PlaceFrom(middle, new Vector2(-716, -156), UseItem.Size);
        var button = (UiRect)GetButton.Transform;
        button.PlaceFrom(middle, new Vector2(0, 348), button.Size);
    }

    /// <summary>Creates empty item buttons.</summary>
    /// <param name="count">The number of buttons, from 4 to 7.</param>
    public void SetSkillBox(int count)
    {
        UseSkillBox.Init(count);
        // There are four buttons in a row, or three if there are 5 or 6.
        var halfWidth = count is 5 or 6 ? 75 : 100;
        UseSkillBox.Transform.LocalPosition = OptionButton.LocalPosition - new Vector3(halfWidth, 45, 0);
    }

    public void SetPotionCount()
    {
        uiPostionText.Value = $"X {Status.GetPotionCount()}";
        Potion.Color = Status.GetPotionCount() > 0 ? Color.White : new Color(0.45f, 0.45f, 0.45f);
    }

    public void SetResurrectionItemCount() => uiResurection.Value = $"X {Status.GetSResurrectionItemCount()}";

    /// <summary>Shows how many players are left.</summary>
    public void GetUserCount(int CurrentUSer, int TotalUser) => uiPlayerCount.Value = $"{CurrentUSer}/{TotalUser}";

    /// <summary>Offers the pick-up next to the player, or hides the button.</summary>
    public void GetItemButtonOn(bool isOn, Sprite? Image, SurvivorItemType kind)
    {
        GetButton.SetActive(isOn && Image is not null && kind != SurvivorItemType.Non);
        if (!GetButton.Active || !ComesFirst(kind))
            return;

        Vector2 size = kind switch
        {
            SurvivorItemType.MainWeapone => new(115, 110),
            SurvivorItemType.SubWeapone => new(200, 130),
            SurvivorItemType.Shield => new(100, 110),
            _ => new(100, 90),
        };
        Offer(GetText, Image, SurvivorIcons.ColorOf(kind), size);
    }

    /// <summary>
    /// Offers the vehicle next to the player, or hides the button. It would be below the panel of an open box.
    /// </summary>
    public void CarRideButtonON(bool isOn, SurvivorCar? car)
    {
        GetButton.SetActive(isOn && !IsBoxOpen);
        if (!isOn)
            return;

        car_to_board = car;
        var takesItem = InGameUI.instance is { isSurvivorItem_ready: true } display
            && ComesFirst(display.Survivoe_Item_type);
        if (!takesItem)
            Offer(RideText, CarIcon, Color.White, new Vector2(100, 90));
    }

    /// <summary>
    /// Whether the button takes this pick-up if there is a vehicle, too. An item that finds no free slot must not keep
    /// the player out of it.
    /// </summary>
    bool ComesFirst(SurvivorItemType kind) =>
        InGameUI.instance is not { isCarRide_ready: true } || UseSkillBox.HasRoomFor(kind);

    void Offer(int text, Sprite? picture, Color color, Vector2 size)
    {
        GetButtonText.Value = UIBase.GetLanguageText(text);
        GetButtonImage.Sprite = picture;
        GetButtonImage.Color = color;
        GetButtonImage.Rect.Size = size;
    }

    /// <summary>Takes what the button offers.</summary>
    public void DoItemButtonTodo()
    {
        if (!Util.IsSurvivorMode() || Character.MyPlayer.OrNull() is not { m_InGameUI: { } display } player)
            return;

        if (display.isSurvivorItem_ready && ComesFirst(display.Survivoe_Item_type))
            display.Use_Survivor_Item();
        else if (display.isCarRide_ready)
            display.Send_Ride_Car(player.Id);
    }

    public void TurnOnGetWeaponBox(bool isMain, int pos, List<int> cidList) =>
        Show(GetWeaponeBox).OnInit(isMain, pos, cidList);

    public void TurnOnGetItemBox(int pos, List<int> cidList) => Show(GetItemBox).OnInit(pos, cidList);

    public void TurnOnGoldBox(int pos, List<int> cidList) => Show(GetGoldBox).OnInit(pos, cidList);

    /// <summary>Closes the open box and the big map.</summary>
    public void ClosePanels()
    {
        foreach (var panel in Panels)
            panel.TurnOff_Randombox();

        MiniMap.closeMap();
    }

    T Show<T>(T panel) where T : PrizePanel
    {
        GetButton.SetActive(false);
        panel.Owner.SetActive(true);
        return panel;
    }

    public void OnTouch_MiniMap() => OnTouch_MIniMap_Special(SurvivorItemType.Non);

    public void OnTouch_MIniMap_Special(SurvivorItemType kind)
    {
        MiniMap.Owner.SetActive(true);
        MiniMap.Init(kind);
    }

    public void UsePotion()
    {
        if (Status.GetPotionCount() > 0 && !PotionRequest.IsWaiting)
            PotionRequest.Send(this, static () => Use_Item_Send(SurvivorItemType.Potion));
    }

    /// <summary>All other items are used by their slot.</summary>
    public static void Use_Item_Send(SurvivorItemType kind)
    {
        if (kind == SurvivorItemType.Potion)
            InGameSend.Ingame_SurvivorMode_Use(SurvivorCodes.CodeOf(kind));
    }

    /// <summary>
    /// Called when the server reports how many of an item are left. If its number of potions differs from that of the
    /// client, another message is still on its way and will update the text.
    /// </summary>
    public void Get_UseItem(int cid, int count)
    {
        if (SurvivorCodes.KindOf(cid) == SurvivorItemType.Potion && count == Status.GetPotionCount())
            SetPotionCount();
    }

    /// <summary>The offset from the middle of a circle to a point on it.</summary>
    /// <param name="length">The diameter, at a scale of 1.</param>
    /// <param name="angle">In degrees.</param>
    [Unused]
    public Vector2 GetBuffShowItemPosition(float length, float angle)
    {
        var (sin, cos) = MathF.SinCos(Angles.Radians(angle));
        return new Vector2(cos, sin) * Transform.Scale.AsVector2() * (length / 2);
    }

    /// <summary>Shows or hides the dashboard. The item buttons are dimmed, because a driver can't use them.</summary>
    public void DriveUION(bool isON)
    {
        DriveUI.Owner.SetActive(isON);
        car_to_board.OrNull()?.MyInfo.ShowUI();
        UseItem.Opacity = isON ? 0.3f : 1;
    }
}
