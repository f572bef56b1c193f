namespace Ironveil.Client;

/// <summary>
/// Shows the details of one item: something for sale with its buy buttons, an owned item with its actions, or the
/// prize of a capsule machine. After opening it, call one of the <c>SetData</c> methods.
/// </summary>
public sealed partial class Popup_Info : UnrequestedPopup
{
    const int RankText = 1122;
    const int PriceText = 1123;
    const int RoundsText = 1124;
    const int DaysText = 1139;
    const int PiecesText = 1140;
    const int AnyRankText = 1141;
    const int PackageOnItsWayText = 1182;

    /// <summary>The height of an item's picture, which floats above the background.</summary>
    const float PictureHeight = 288;

    /// <summary>The height of a character's picture, which reaches down to the edge of the background.</summary>
    const float BustHeight = 304;

    /// <summary>The button that closes the popup.</summary>
    public SceneObject oneBtn = null!;

    /// <summary>The buttons for something with one price.</summary>
    public SceneObject twoBtn = null!;

    /// <summary>The buttons for something that is sold for two periods.</summary>
    public SceneObject threeBtn = null!;

    /// <summary>The buttons for something that is sold for three periods.</summary>
    public SceneObject fourBtn = null!;

    /// <summary>Only shown for weapons.</summary>
    public SceneObject[] weaponInfosOn = [];

    /// <summary>Shown for everything except weapons.</summary>
    public SceneObject[] weaponInfosOff = [];

    /// <summary>Only shown for goods.</summary>
    public SceneObject[] buyInfosOn = [];

    /// <summary>Only shown for items that the player owns.</summary>
    public SceneObject[] buyInfosOff = [];

    /// <summary>Each with a label and a bar.</summary>
    public SceneObject[] weaponStats = [];

    public Text uiTitle = null!;
    public Text uiName = null!;
    public Text uiDesc = null!;
    public Image uiImage = null!;

    // Each is in a row after its label.
    public Text uiClass = null!;
    public Text uiPrice = null!;

    /// <summary>The rounds of a weapon. Other items show another value here.</summary>
    public Text uiBullet = null!;
    public Text uiType = null!;
    public Text uiPeriod = null!;

    // The effects of an outfit item.
    public SceneObject equipStats = null!;
    public Text uiSpeed = null!;
    public Text uiPoint = null!;
    public Text uiDefense = null!;
    public Text headerDefense = null!;

    /// <summary>Says that the player's team decides the colour of a uniform.</summary>
    public SceneObject uniformHint = null!;

    [NotStored] public InfoType curInfoType;

    /// <summary>The code of an item, the CID of a consumable or the army of a character.</summary>
    [NotStored] public string curInfoID = "";

    /// <summary>Whether it is for sale instead of owned.</summary>
    [NotStored] public bool isBuyInfo;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    /// <summary>Opens the popup, or returns the one that is already open.</summary>
    public static Popup_Info Open()
    {
        Screens.Open<Popup_Info>();
        return Screens.GetUI<Popup_Info>(false)!;
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen([]);
        curInfoType = InfoType.None;
        curInfoID = "";
        isBuyInfo = isPeriod = isExist = isDiscount = false;
        periodCnt = periodIdx = pre_period = 0;
        buyPeriod.SetActive(false);
        Booster_Chaeck_Box.SetActive(false);
        ResetTextLanguage(Owner);
    }

    public override void OnClose()
    {
        base.OnClose();
        if (Screens.GetOpen<InventoryUI>() is { } inventory)
            inventory.EffectEraser.OrNull()?.SetActive(false);

        // The answer to a purchase also closes this popup. For a package, the busy popup then stays open, because the
        // contents follow in later messages.
        if (curInfoType == InfoType.Package)
            Screens.GetOpen<Popup_LoadingUI>()?.SetText(PackageOnItsWayText);
        else
            Screens.StopWaiting();

        // The lobby reminds the player of boosters that expire soon. The next reminder can follow now.
        if (Screens.GetUI<Lobby_MainUI>(false)?._Lobby_Survivor_Booster.OrNull() is not { } boosters)
            return;

        boosters.Start_DealyedOpen_BoosterPopup();
        boosters.IconInit();
    }

    public void OnClick_Confirm() => OnClose();

    public bool IsWeapon() => curInfoType is InfoType.DurableWeapon or InfoType.NormalWeapon or InfoType.CapsuleWeapon;

    [Unused]
    public void ChangeUI() => SetUI();

    /// <summary>Shows the rows for this kind of item, and fills in the data of owned items.</summary>
    public void SetUI()
    {
        ShowAll(weaponInfosOn, IsWeapon());
        ShowAll(weaponInfosOff, !IsWeapon());
        ShowAll(buyInfosOn, isBuyInfo);
        ShowAll(buyInfosOff, !isBuyInfo);
        uiName.Color = Color.White;
        equipStats.SetActive(false);
        durabilitySet.SetActive(false);
        Enchant_Position.SetActive(false);
        ShowButtons(ChooseButtons());
        if (!isBuyInfo)
            ShowOwned();
    }

    SceneObject ChooseButtons()
    {
        if (!isBuyInfo || isExist)
            return oneBtn;

        if (!isPeriod)
            return twoBtn;

        return periodCnt < 3 ? threeBtn : fourBtn;
    }

    static void ShowAll(SceneObject[] parts, bool isShown)
    {
        foreach (var part in parts)
            part.SetActive(isShown);
    }

    void ShowButtons(SceneObject wanted)
    {
        foreach (var layout in (SceneObject[])[oneBtn, twoBtn, threeBtn, fourBtn])
            layout.SetActive(layout == wanted);
    }

    void ShowHead(int title, string name, Sprite? picture)
    {
        uiTitle.Value = GetLanguageText(title, true);
        uiName.Value = name.Replace('_', ' ').ToUpperInvariant();
        uiImage.Sprite = picture;
        uiImage.Rect.Height = curInfoType is InfoType.Character or InfoType.Equipment ? BustHeight : PictureHeight;
    }

    static void ShowRow(Text value, int label, string text)
    {
        var row = value.Owner.Parent!;
        row.SetActive(true);
        row.GetBelow<Text>(includeHidden: true)!.Value = GetLanguageText(label, true);
        value.Value = text;
    }

    static void HideRow(Text value) => value.Owner.Parent!.SetActive(false);

    /// <param name="text">The number of a text; 0 or less for none.</param>
    void Describe(int text) => uiDesc.Value = text > 0 ? GetLanguageText(text) : "";

    /// <summary>Shows a character's description below its name.</summary>
    void Introduce(string army, int text)
    {
        Describe(text);
        var name = CSVManager.instance.GetIntItem(CSVManager.CSVList.Force, "DEFINEID", army, "SHOWNAME");
        if (name > 0)
            uiDesc.Value = $"<color=#FFFFFF>{GetLanguageText(name)}</color>\n{uiDesc.Value}";
    }

    /// <summary>Shows the bars and rounds of a weapon.</summary>
    void ShowStats(string code)
    {
        var stats = WeaponStats.Of(code);
        for (var i = 0; i < weaponStats.Length; i++)
        {
            weaponStats[i].SetActive(i < stats.Length);
            if (i >= stats.Length)
                continue;

            weaponStats[i].GetBelow<Text>(includeHidden: true)!.Value = GetLanguageText(stats[i].Label, true);
            weaponStats[i].GetBelow<Image>(includeHidden: true)!.FillAmount = stats[i].Value / WeaponStats.MaxValue;
        }

        var kind = ItemLook.WeaponClass(code);
        if (kind == weaponType.MeleeWeapon)
        {
            HideRow(uiBullet);
            return;
        }

        var rounds = kind == weaponType.ThrowingWeapon
            ? Numbers.Whole(StatusSystem.GrenadeNum)
            : $"{ItemLook.WeaponNumber(code, "ROUND")} / {ItemLook.WeaponNumber(code, "BULLET")}";
        ShowRow(uiBullet, RoundsText, rounds);
    }

    /// <summary>Shows the effects of an outfit item instead of a description.</summary>
    void ShowEffects(string code)
    {
        string Cell(string column) =>
            ItemLook.Cell(CSVManager.CSVList.Equipitems, code, column) is { Length: > 0 } cell ? cell : "0";

        ShowAll(weaponInfosOff, isShown: false);
        equipStats.SetActive(true);
        var speed = Cell("SPEED");
        uiSpeed.Value = speed.Contains('-') ? "- " + speed.Replace("-", "") : "+ " + speed;
        uiPoint.Value = $"+ {Cell("ADD_POINT_2")} %";
        const int none = -1, upperBodyText = 103, legsText = 104, headText = 105, defenceText = 106;
        uniformHint.SetActive(ItemLook.CostumeKind(code) is equipType.Chest or equipType.Leg);
        var (column, label) = ItemLook.CostumeKind(code) switch
        {
            equipType.Leg or equipType.Foot => ("PROTECT_LEGS_2", legsText),
            equipType.Chest => ("PROTECT_UPPERBODY_2", upperBodyText),
            equipType.Head => ("PROTECT_HEAD_2", headText),
            _ => ("", none),
        };
        headerDefense.Owner.Parent!.SetActive(label > 0);
        headerDefense.Value = $"{GetLanguageText(label, true)} {GetLanguageText(defenceText, true)}";
        uiDefense.Value = $"+ {Cell(column)} %";
    }
}
