using System.Globalization;

namespace Ironveil.Client;

/// <summary>The local player's weapons: the slots, the ammunition of the current weapon, and the loadout.</summary>
public partial class WeaponInfoUI : Component
{
    /// <summary>The picture of an empty slot; null keeps the last picture.</summary>
    static readonly string?[] Placeholders =
    [
        null, "BerettaM92F", "M9", GrenadeRules.Frag, GrenadeRules.Smoke, GrenadeRules.Flash,
    ];

    static readonly Color Orange = new(1, 0.5019608f, 0.1254902f);

    /// <summary>One entry per slot. Only one of the three for grenades is visible.</summary>
    public SceneObject[] Weapons = [];

    /// <summary>The frames of the slots.</summary>
    public SceneObject[] SelectImg = [];

    /// <summary>The content of the slots, which is dimmed unless the weapon is in the hand.</summary>
    public UiRect[] Contents = [];

    /// <summary>The covers of empty slots.</summary>
    public SceneObject[] BlindImg = [];
    public Image[] WeaponImg = [];
    public Image[] grenadeImgs = [];
    public Text[] WeaponName = [];

    /// <summary>The rounds in the primary and secondary weapon, and the number of each kind of grenade.</summary>
    public Text[] BulletCount = [];

    /// <summary>The reserve rounds of the primary and secondary weapon.</summary>
    public Text[] ReserveCount = [];

    /// <summary>Shows the ammunition of the gun in the hand.</summary>
    public SceneObject RoundsPlate = null!;
    public Text[] ShowEnchant = [];
    public SceneObject grenadeBG = null!;
    public SceneObject baseObj = null!;

    /// <summary>The positions of primary weapon, knife and loadout button if there are no other weapons.</summary>
    public Transform[] SniperPlaces = [];

    /// <summary>The slot of the weapon in the hand.</summary>
    [NotStored, Unused] public int curWeaponIdx;
    [NotStored] public EGameModeType current_mode = EGameModeType.INVALID_MODE_TYPE;

    InGameUI? ingameUI;

    InGameUI? Display => ingameUI = ingameUI.OrNull() ?? InGameUI.instance;

    static Inventory? PlayerInventory => Character.MyPlayer.OrNull()?.Inven;

    protected override void WhenStarted()
    {
        var stats = UserInfo.instance.myStats;
        foreach (var member in stats.gameRoomData.room_userdata.Values)
        {
            if (member.nickname == stats.lobbyuserData.nick)
                WeaponSlotIdx = member.character_type; // the number of the loadout, despite its name
        }

        MarkUsed(WeaponSlotIdx);
        // In survival, players start with the knife.
        var held = Util.IsSurvivorMode() ? MatchSlot.Melee : MatchSlot.Primary;
        OnClick_WeaponTap(held, PlayerInventory?.Weapons[held], PlayerInventory?.Weapons ?? []);
        weaponSlotPop.SetActive(false);
        weaponSetObj.SetActive(false);
    }

    public void SetModeInit(EGameModeType mode)
    {
        current_mode = mode;
        var isEvent = Util.IsEventMode();
        baseObj.SetActive(!isEvent);
        Display?.grenadeModeUI.Owner.SetActive(isEvent);
        grenadeBG.SetActive(!mode.Info().IsForSnipers);
        if (!mode.Info().IsForSnipers)
            return;

        Weapons[MatchSlot.Primary].Transform.LocalPosition = SniperPlaces[0].LocalPosition;
        Weapons[MatchSlot.Melee].Transform.LocalPosition = SniperPlaces[1].LocalPosition;
        // On phones, the player can move this button.
        if (!Util.IsMobile)
            weaponSetObj.Transform.LocalPosition = SniperPlaces[2].LocalPosition;

        for (var slot = 0; slot < Weapons.Length; slot++)
        {
            if (!mode.Info().Slots.Contains(slot))
                Weapons[slot].SetActive(false);
        }
    }

    /// <param name="weapons">The slots of the current loadout.</param>
    /// <param name="list">The slots of every loadout.</param>
    public void SetWeaponData(Weapon?[] weapons, List<Weapon?[]> list)
    {
        if (Util.IsEventMode())
            return;

        if (TypeList.Count == 0)
            TypeList.AddRange(list.Select(set => Array.ConvertAll(set, w => w.OrNull()?.OriginName)));

        for (var slot = 0; slot < Math.Min(weapons.Length, Weapons.Length); slot++)
        {
            var weapon = weapons[slot].OrNull();
            BlindImg[slot].SetActive(weapon is null);
            ShowPicture(slot, weapon?.OriginName ?? Placeholders[slot]);
            if (slot < MatchSlot.FirstGrenade)
                WeaponName[slot].Value = weapon?.OriginName ?? "";

            if (weapon is null)
                ClearRounds(slot);
        }

        if (current_mode.Info().IsForSnipers)
            return;

        if (current_mode == EGameModeType.MODETYPE_SURVIVOR)
        {
            SetSurvivorBomb();
            return;
        }

        var firstGrenade = Array.FindIndex(BlindImg, MatchSlot.FirstGrenade, cover => !cover.Active);
        ShowGrenade(Math.Max(MatchSlot.FirstGrenade, firstGrenade));
    }

    void ShowPicture(int slot, string? name)
    {
        if (name is null || Display?.GetWhiteWeaponImage(name) is not { } picture)
            return;

        var isGrenade = slot >= MatchSlot.FirstGrenade;
        var image = isGrenade ? grenadeImgs[slot - MatchSlot.FirstGrenade] : WeaponImg[slot];
        image.Sprite = picture;
    }

    void ClearRounds(int slot)
    {
        if (slot < MatchSlot.Melee)
        {
            BulletCount[slot].Value = "-";
            BulletCount[slot].Color = Color.White;
            ReserveCount[slot].Value = "/ -";
        }
        else if (slot >= MatchSlot.FirstGrenade)
        {
            // The knife has no count, so the grenades have the indexes 2 to 4.
            BulletCount[slot - 1].Value = "-";
        }
    }

    /// <summary>Shows one of the three entries for grenades.</summary>
    void ShowGrenade(int slot)
    {
        for (var i = MatchSlot.FirstGrenade; i < Weapons.Length; i++)
            Weapons[i].SetActive(i == slot);
    }

    /// <summary>In survival, shows the first kind of grenade that is left.</summary>
    public void SetSurvivorBomb()
    {
        if (PlayerInventory is not { } inventory)
            return;

        var slot = Array.FindIndex(inventory.Weapons, MatchSlot.FirstGrenade,
            w => w.OrNull() is { CurrentMagazine: > 0 });
        if (slot >= 0)
            ShowGrenade(slot);
    }

    /// <summary>Called when the weapon of a slot is in the hand.</summary>
    public void OnClick_WeaponTap(int index, Weapon? weapon, Weapon?[] InWeapons)
    {
        const float raised = 10;
        const float dim = 0.78f;
        if (Util.IsEventMode())
            return;

        curWeaponIdx = index;
        if (index >= MatchSlot.FirstGrenade)
        {
            ShowPicture(index, weapon.OrNull()?.OriginName);
            ShowGrenade(index);
        }

        for (var i = 0; i < Weapons.Length; i++)
        {
            var position = Weapons[i].Transform.LocalPosition;
            position.Y = i == index ? raised : 0;
            Weapons[i].Transform.LocalPosition = position;
            SelectImg[i].SetActive(i == index);
            Contents[i].Opacity = i == index ? 1 : dim;
        }

        // Only guns have ammunition to display.
        RoundsPlate.SetActive(index < MatchSlot.Melee);
        for (var i = 0; i < ReserveCount.Length; i++)
        {
            BulletCount[i].Owner.SetActive(i == index);
            ReserveCount[i].Owner.SetActive(i == index);
        }
    }

    /// <param name="index">0 and 1 for guns, 2 to 4 for grenades.</param>
    public void SetBulletCount(Weapon weapon, int index)
    {
        if (Util.IsEventMode() || index < 0 || index >= BulletCount.Length)
            return;

        var rounds = weapon.CurrentMagazine;
        var text = BulletCount[index];
        text.Value = rounds.ToString(CultureInfo.InvariantCulture);
        if (index >= ReserveCount.Length)
            return;

        ReserveCount[index].Value = $"/ {weapon.ExtraBullet}";
        text.Color = RoundsColor(rounds, weapon._Data.Magazine);
    }

    static Color RoundsColor(int rounds, int magazine)
    {
        if (rounds == 0)
            return Theme.Color("red");

        var isHalfEmpty = rounds > 0 && rounds <= magazine / 2;
        return isHalfEmpty ? Orange : Color.White;
    }

    /// <summary>Shows the enchantment grades of a loadout's weapons, by slot.</summary>
    public void ShowEnchants(ushort[] Enchants)
    {
        for (var slot = 0; slot < Enchants.Length; slot++)
            SetEnchant(slot, Enchants[slot]);
    }

    public void SetEnchant(int Weapon, ushort Enchant)
    {
        if (Weapon < 0 || Weapon >= ShowEnchant.Length)
            return;

        var label = ShowEnchant[Weapon];
        label.Owner.SetActive(Enchant != 0);
        var level = Enchant.ToString(CultureInfo.InvariantCulture);
        label.Value = "+ " + level;
        var color = CSVManager.instance.GetStringItem(
            CSVManager.CSVList.EnchantInfomation, "ENCHANT_LEVEL", level, "FONT_COLOR");
        label.Color = color is null ? Color.White : UIBase.GetColorToHexadecima(color);
    }
}
