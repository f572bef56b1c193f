namespace Ironveil.Client;

/// <summary>
/// One thing in detail: what the shop sells, with the buttons to buy it; what the player owns, with those to care for it;
/// or the prize of a capsule machine. Whoever opens it then calls one of the <c>SetData</c>.
/// </summary>
public sealed partial class Popup_Info : UIBase
{
    const int RankText = 1122;
    const int PriceText = 1123;
    const int RoundsText = 1124;
    const int DaysText = 1139;
    const int PiecesText = 1140;
    const int AnyRankText = 1141;
    const int PackageOnItsWayText = 1182;

    /// <summary>A thing floats on its ground; a bust reaches down to the edge.</summary>
    const float PictureHeight = 288;
    const float BustHeight = 304;

    // Close; buy; two options; three options.
    public SceneObject oneBtn = null!;
    public SceneObject twoBtn = null!;
    public SceneObject threeBtn = null!;
    public SceneObject fourBtn = null!;

    /// <summary>What only weapons have, and what only other things have.</summary>
    public SceneObject[] weaponInfosOn = [];
    public SceneObject[] weaponInfosOff = [];

    /// <summary>What only goods for sale have, and what only owned ones have.</summary>
    public SceneObject[] buyInfosOn = [];
    public SceneObject[] buyInfosOff = [];

    /// <summary>Each with a label and a bar.</summary>
    public SceneObject[] weaponStats = [];

    public Text uiTitle = null!;
    public Text uiName = null!;
    public Text uiDesc = null!;
    public Image uiImage = null!;

    // Each stands in a row behind its label.
    public Text uiClass = null!;
    public Text uiPrice = null!;

    /// <summary>A weapon's rounds; other things put a value of their own here.</summary>
    public Text uiBullet = null!;
    public Text uiType = null!;
    public Text uiPeriod = null!;

    // What a costume piece does.
    public SceneObject equipStats = null!;
    public Text uiSpeed = null!;
    public Text uiPoint = null!;
    public Text uiDefense = null!;
    public Text headerDefense = null!;

    [NotStored] public InfoType curInfoType;

    /// <summary>An item's code, a consumable's CID or a character's army.</summary>
    [NotStored] public string curInfoID = "";

    /// <summary>It is not one of the player's things.</summary>
    [NotStored] public bool isBuyInfo;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    /// <summary>Shows the popup, or gives the one that is showing.</summary>
    public static Popup_Info Open()
    {
        Screens.OpenUI(eUItype.Popup_Info, false, false);
        return Screens.GetUI<Popup_Info>(false)!;
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen([]);
        (curInfoType, curInfoID) = (InfoType.None, "");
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

        // What a package holds comes behind the answer.
        if (curInfoType == InfoType.Package)
            Screens.GetOpen<Popup_LoadingUI>()?.SetText(PackageOnItsWayText);
        else
            Screens.StopWaiting();

        if (Screens.GetUI<Lobby_MainUI>(false)?._Lobby_Survivor_Booster.OrNull() is not { } boosters)
            return;

        boosters.Start_DealyedOpen_BoosterPopup();
        boosters.IconInit();
    }

    public void OnClick_Confirm() => OnClose();

    public bool IsWeapon() => curInfoType is InfoType.DurableWeapon or InfoType.NormalWeapon or InfoType.CapsuleWeapon;

    public void ChangeUI() => SetUI();

    /// <summary>Shows the rows that this kind of thing has; what is owned is filled in too.</summary>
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
        ShowButtons(!isBuyInfo || isExist ? oneBtn : !isPeriod ? twoBtn : periodCnt < 3 ? threeBtn : fourBtn);
        if (!isBuyInfo)
            ShowOwned();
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
        row.GetBelow<Text>(hiddenToo: true)!.Value = GetLanguageText(label, true);
        value.Value = text;
    }

    static void HideRow(Text value) => value.Owner.Parent!.SetActive(false);

    /// <param name="text">0 and less for none.</param>
    void Describe(int text) => uiDesc.Value = text > 0 ? GetLanguageText(text) : "";

    /// <summary>A character's description, below the name that the lobby calls it by.</summary>
    void Introduce(string army, int text)
    {
        Describe(text);
        if (CSVManager.instance.GetIntItem(CSVManager.CSVList.Force, "DEFINEID", army, "SHOWNAME") is > 0 and var name)
            uiDesc.Value = $"<color=#FFFFFF>{GetLanguageText(name)}</color>\n{uiDesc.Value}";
    }

    /// <summary>A weapon's bars and rounds.</summary>
    void ShowFigures(string code)
    {
        var figures = WeaponFigures.Of(code);
        for (var i = 0; i < weaponStats.Length; i++)
        {
            weaponStats[i].SetActive(i < figures.Length);
            if (i >= figures.Length)
                continue;

            weaponStats[i].GetBelow<Text>(hiddenToo: true)!.Value = GetLanguageText(figures[i].Label, true);
            weaponStats[i].GetBelow<Image>(hiddenToo: true)!.FillAmount = figures[i].Value / WeaponFigures.Most;
        }

        var kind = ItemLook.WeaponClass(code);
        if (kind == weaponType.MeleeWeapon)
            HideRow(uiBullet);
        else
            ShowRow(uiBullet, RoundsText, kind == weaponType.ThrowingWeapon ? "2" : $"{ItemLook.WeaponNumber(code, "ROUND")} / {ItemLook.WeaponNumber(code, "BULLET")}");
    }

    /// <summary>What a costume piece does, in place of a description.</summary>
    void ShowEffects(string code)
    {
        string Cell(string column) => ItemLook.Cell(CSVManager.CSVList.Equipitems, code, column) is { Length: > 0 } cell ? cell : "0";

        ShowAll(weaponInfosOff, false);
        equipStats.SetActive(true);
        var speed = Cell("SPEED");
        uiSpeed.Value = speed.Contains('-') ? "- " + speed.Replace("-", "") : "+ " + speed;
        uiPoint.Value = $"+ {Cell("ADD_POINT_2")} %";
        var (column, place) = ItemLook.CostumeKind(code) switch
        {
            equipType.Leg or equipType.Foot => ("PROTECT_LEGS_2", 104),
            equipType.Chest => ("PROTECT_UPPERBODY_2", 103),
            equipType.Head => ("PROTECT_HEAD_2", 105),
            _ => ("", -1),
        };
        headerDefense.Owner.Parent!.SetActive(place > 0);
        headerDefense.Value = $"{GetLanguageText(place, true)} {GetLanguageText(106, true)}";
        uiDefense.Value = $"+ {Cell(column)} %";
    }
}
