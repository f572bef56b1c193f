namespace Ironveil.Client;

// The loadout beside the list, with a button for each slot and one for the character.
public partial class InventoryUI
{
    const int CharacterText = 1102;
    const int EmptySlotText = 5300;
    const int CharacterButton = 7;

    /// <summary>The name of the object over a button's picture that contains the sparks.</summary>
    const string EffectHolder = "Enchant_Effect";

    // The font sizes for the name of a weapon, and for the text of an empty slot.
    const float NameSize = 23, EmptySize = 20;

    /// <summary>
    /// For each button its index in <see cref="ButtonImages"/> (A) and in <see cref="ButtonNames"/> (B). Slots start at
    /// 1, in the order of <see cref="Loadouts.wareType"/>.
    /// </summary>
    static readonly Dictionary<int, intCouple> ButtonsNum = new()
    {
        [1] = new(0, 0),
        [2] = new(1, 1),
        [3] = new(2, 2),
        [4] = new(3, 4),
        [5] = new(4, 5),
        [6] = new(5, 6),
        [CharacterButton] = new(6, 3),
    };

    public Image[] ButtonImages = [];
    public Text[] ButtonNames = [];

    /// <summary>The buttons of the slots.</summary>
    public Button[] LeftImage = [];

    /// <summary>The letter of the loadout.</summary>
    public Text TypeBox = null!;

    // The pictures of empty slots.
    public Sprite WeaponeDefault = null!;
    public Sprite GenadeDefault = null!;
    public Sprite SmokeDefault = null!;
    public Sprite FlashDefault = null!;

    // For sniper rooms: marks a weapon that isn't allowed there, and slots that can't be used.
    public SceneObject MainWeapon_DontUse = null!;
    public SceneObject MainWeapon_Lock = null!;
    public SceneObject SubWeapon_DontUse = null!;
    public SceneObject SubWeapon_Lock = null!;
    public SceneObject MeleeWeapon_DontUse = null!;
    public SceneObject MeleeWeapon_Lock = null!;
    public SceneObject ThrowWeapon1_DontUse = null!;
    public SceneObject ThrowWeapon1_Lock = null!;
    public SceneObject ThrowWeapon2_DontUse = null!;
    public SceneObject ThrowWeapon2_Lock = null!;
    public SceneObject ThrowWeapon3_DontUse = null!;
    public SceneObject ThrowWeapon3_Lock = null!;

    /// <summary>The text of an empty slot.</summary>
    static string eqit => GetLanguageText(EmptySlotText);

    /// <summary>In the order of <see cref="Loadouts.wareType"/>.</summary>
    (SceneObject DontUse, SceneObject Lock)[] SniperMarks =>
    [
        (MainWeapon_DontUse, MainWeapon_Lock), (SubWeapon_DontUse, SubWeapon_Lock),
        (MeleeWeapon_DontUse, MeleeWeapon_Lock),
        (ThrowWeapon1_DontUse, ThrowWeapon1_Lock), (ThrowWeapon2_DontUse, ThrowWeapon2_Lock),
        (ThrowWeapon3_DontUse, ThrowWeapon3_Lock),
    ];

    /// <summary>Shows a loadout.</summary>
    /// <param name="type">Its number. All callers pass <see cref="ShowType"/>.</param>
    /// <param name="change">Whether the character takes its primary weapon.</param>
    public void ChoseType(int type, bool change)
    {
        TypeBox.Value = "TYPE - " + Loadouts.Letter(ShowType);
        var loadout = type < lobbyuserdata.kx_ware.Count ? type : 0;
        for (var i = 0; i < Loadouts.wareType.Length; i++)
            DrawSlot(SerialIn(loadout, Loadouts.wareType[i]), i);

        if (change)
            SetWeapon();
    }

    static int SerialIn(int loadout, int slot) =>
        loadout >= 0 && loadout < lobbyuserdata.kx_ware.Count ? lobbyuserdata.kx_ware[loadout].iware[slot] : 0;

    void DrawSlot(int serial, int num)
    {
        if (serial == 0)
            DrawButton(ButtonsNum[num + 1], EmptyPicture(num), IsThrown(num) ? "" : eqit, enchent: 0, asn: -1);
        else
            GetShowEqiteStateItem(serial, num);

        ShowSniperMarks(num, lobbyuserdata.kx_item.GetValueOrDefault(serial).itemcode);
    }

    static bool IsThrown(int num) => LoadoutRules.ThrownSlots.Contains(Loadouts.wareType[num]);

    Sprite EmptyPicture(int num) => Loadouts.wareType[num] switch
    {
        LoadoutRules.Grenade => GenadeDefault,
        LoadoutRules.Smoke => SmokeDefault,
        LoadoutRules.Flash => FlashDefault,
        _ => WeaponeDefault,
    };

    /// <summary>
    /// Shows an item in the button of a slot. The button is empty if the player no longer has the item.
    /// </summary>
    /// <param name="num">The index of the slot in <see cref="Loadouts.wareType"/>.</param>
    public void GetShowEqiteStateItem(int isn, int num)
    {
        if (!lobbyuserdata.kx_item.TryGetValue(isn, out var item) || !ItemRules.IsWeapon(item.itemcode))
        {
            DrawButton(ButtonsNum[num + 1], S: null, T: "", enchent: 0, asn: -1);
            return;
        }

        var look = ItemLook.Weapon(item.itemcode);
        if (!IsThrown(num))
        {
            DrawButton(ButtonsNum[num + 1], look.Picture, look.Caption, item.enchant_grade, isn);
            return;
        }

        var picture = GetInvenImage("Weapon", look.Name) ?? look.Picture ?? EmptyPicture(num);
        DrawButton(ButtonsNum[num + 1], picture, look.Caption, enchent: 0, asn: -1);
    }

    /// <summary>Shows a picture, a text and an enchantment in one of the loadout's buttons.</summary>
    /// <param name="C">The button.</param>
    /// <param name="S">Its picture. The button of the character always has the same one.</param>
    /// <param name="T">Its text.</param>
    /// <param name="asn">The serial number of the weapon whose enchantment is displayed; -1 for none.</param>
    public void DrawButton(intCouple C, Sprite? S, string T, byte enchent, int asn)
    {
        var name = ButtonNames[C.B];
        EnchantLook.ShowName(name, T, enchent);
        if (C == ButtonsNum[CharacterButton])
            return;

        ButtonImages[C.A].Sprite = S;
        ButtonImages[C.A].Owner.SetActive(S is not null);
        // The pictures have the order of the slots, so A is also the index of the slot.
        if (!IsThrown(C.A))
            name.BestFitMax = T == eqit ? EmptySize : NameSize;

        var code = lobbyuserdata.kx_item.GetValueOrDefault(asn).itemcode ?? "";
        var holder = name.Transform.Parent!.Find(EffectHolder)!.Owner;
        EnchantLook.ShowEffect(holder, code, enchent, EnchantLook.InSlot(code));
    }

    void ShowSniperMarks(int num, string? code)
    {
        var slot = Loadouts.wareType[num];
        var (dontUse, locked) = SniperMarks[num];
        var isWrongWeapon = slot == LoadoutRules.Primary && code is not null && !Loadouts.IsForSnipers(code);
        locked.SetActive(inSniperMode && (IsThrown(num) || slot == LoadoutRules.Secondary));
        dontUse.SetActive(inSniperMode && isWrongWeapon);
    }

    /// <summary>Called when the host has changed the mode of the room.</summary>
    public void ModeChanged() => ChoseType(ShowType, change: false);

    /// <summary>Called when the enchantment of a weapon has changed.</summary>
    public void ChangeWeaponEnchant(int asn, byte enchant)
    {
        foreach (var row in Rows)
            row.changeEnchant(asn, enchant);

        ChoseType(ShowType, change: false);
    }
}
