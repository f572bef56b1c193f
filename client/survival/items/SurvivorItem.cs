using System.Numerics;

namespace Ironveil.Client;

/// <summary>A pick-up in survival. It is offered while the local player is next to it.</summary>
public partial class SurvivorItem : Component
{
    /// <summary>The distance in metres within which the icon is visible and the item moves.</summary>
    const float Near = 30;

    /// <summary>The size of one unit of the icon in metres.</summary>
    const float IconUnit = 0.004f;

    /// <summary>The minimum distance in metres from which the beam is visible.</summary>
    const float BeamFrom = 4;

    /// <summary>The opacity of the beam.</summary>
    const float BeamOpacity = 0.5f;

    /// <summary>The rotation speed of small items in degrees per second.</summary>
    const float Spin = 70;

    /// <summary>The player's body and bones that are within reach.</summary>
    readonly HashSet<Collider> inside = [];

    /// <summary>Contains the icon above it.</summary>
    public SceneObject ItemImage = null!;
    public WorldPicture _Image = null!;

    /// <summary>The beam of light that makes it easy to find.</summary>
    public Curtain Beam = null!;

    /// <summary>One model for each kind, starting with the first.</summary>
    public List<SceneObject> Boxes = [];

    /// <summary>The number of its spawn point.</summary>
    [NotStored] public int pos;
    [NotStored] public Sprite? MySprite;
    [NotStored] public SurvivorItemType Item_type;

    /// <summary>Turns this into an item of a kind, with its model, icon and beam.</summary>
    public void SetItem(SurvivorItemType T, int Pos)
    {
        Init(T);
        SetItemImage();
        pos = Pos;
        for (var i = 0; i < Boxes.Count; i++)
            Boxes[i].SetActive(i == (int)T - 1);

        _Image.Sprite = MySprite = SurvivorIcons.Of(T);
        _Image.Color = SurvivorIcons.ColorOf(T);
        Beam.Color = _Image.Color with { A = BeamOpacity };
    }

    /// <summary>Sets the kind, and the usual height of the icon.</summary>
    public void Init(SurvivorItemType item)
    {
        Item_type = item;
        _Image.Height = 100 * IconUnit;
    }

    /// <summary>
    /// Changes the height of the icon for some kinds. The icon keeps its proportions, so its width follows.
    /// </summary>
    public void SetItemImage() => _Image.Height = Item_type switch
    {
        SurvivorItemType.MainWeapone => 95 * IconUnit,
        SurvivorItemType.SubWeapone or SurvivorItemType.AttackUp or SurvivorItemType.Bomb => 90 * IconUnit,
        _ => _Image.Height,
    };

    protected override void EveryFrame()
    {
        if (Character.MyPlayer.OrNull()?._PlayerCamera.OrNull()?.Transform is not { } camera)
            return;

        var distance = Vector3.Distance(camera.Position, Transform.Position);
        var isNear = distance < Near;
        var beamVisibility = Math.Clamp((distance - BeamFrom) / BeamFrom, 0, 1);
        Beam.Color = Beam.Color with { A = BeamOpacity * beamVisibility };
        ItemImage.SetActive(isNear);
        if (!isNear)
            return;

        ItemImage.Transform.Rotation = camera.Rotation;
        if (Item_type is >= SurvivorItemType.Bullet and <= SurvivorItemType.Nuclear)
            Boxes[(int)Item_type - 1].Transform.LocalEuler = new Vector3(0, (float)(Clock.Now * Spin % 360), 0);
    }

    /// <summary>True for colliders that don't belong to the local player.</summary>
    public static bool Check_Trigger_Player(Collider collider) => Character.Of(collider) is not { IsMine: true };

    protected override void WhenTriggerEntered(Collider other) => WhileTriggered(other);

    protected override void WhileTriggered(Collider other)
    {
        if (Item_type == SurvivorItemType.Non || Check_Trigger_Player(other))
            return;

        if (Character.MyPlayer is not { Status.IsAlive: true })
            return;

        inside.Add(other);
        InGameUI.instance?.Ready_Survivor_Item(Item_type, pos, MySprite);
    }

    /// <summary>
    /// The player has left only when all colliders are out of reach, and not when just an arm swings out.
    /// </summary>
    protected override void WhenTriggerLeft(Collider other)
    {
        if (!inside.Remove(other) || inside.Count > 0)
            return;

        InGameUI.instance?.Off_Survivor_Item();
        // If the player has opened a prize box, it closes.
        foreach (var panel in MIniSurvivorScoreUI.Current?.Panels ?? [])
            panel.TurnOff_Randombox();
    }

    protected override void WhenDisabled() => inside.Clear();

    /// <summary>
    /// The ITEMCODE of a random weapon that a prize box shows while its reels spin, sometimes the player's own; null
    /// if the table has none. The prizes themselves come from the server.
    /// </summary>
    public static string? GetWeaponeCode(bool isMain)
    {
        var owned = Owned(isMain ? LoadoutRules.Primary : LoadoutRules.Secondary);
        const int othersPercent = 70;
        var showsOwned = Random.Shared.Next(1, 100) > othersPercent;
        if (owned is not null && showsOwned)
            return owned.Value.itemcode;

        weaponType[] types = isMain
            ? [weaponType.AssaultRifle, weaponType.SniperRifle, weaponType.MachineGun]
            : [weaponType.SecondaryWeapon];
        var rows = CSVManager.instance.GetCSV(CSVManager.CSVList.Weapon) ?? [];
        return GetWeaponeName(types, rows.FindAll(row => !WeaponNames.IsPlaceholder(row["NAME"])));
    }

    /// <summary>
    /// The ITEMCODE of a random row with one of these types. The last row is never drawn.
    /// </summary>
    public static string? GetWeaponeName(weaponType[] types, List<CSVRow> rows)
    {
        bool HasType(CSVRow row)
        {
            var type = ItemRules.ClassOf(CSVManager.ToInt(row["GROUP"]), CSVManager.ToInt(row["SLOT"]));
            return types.Contains(type);
        }

        var candidates = rows.SkipLast(1).Where(HasType).ToList();
        return candidates.Count == 0 ? null : candidates[Random.Shared.Next(candidates.Count)]["ITEMCODE"];
    }

    /// <summary>The ITEMCODE of one of the three grenades.</summary>
    [Unused]
    public static string GetBomd() => Random.Shared.GetItems(["A010", "A015", "A016"], 1)[0];

    /// <summary>The item in a slot of the loadout selected in the lobby.</summary>
    public static KX_ITEM? Owned(int slot)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        if (user.weaponType < 0 || user.weaponType >= user.kx_ware.Count)
            return null;

        var serial = user.kx_ware[user.weaponType].iware[slot];
        return user.kx_item.TryGetValue(serial, out var item) ? item : null;
    }
}
