using System.Numerics;

namespace Ironveil.Client;

/// <summary>Something to pick up in the survival mode. It offers itself while the own player stands at it.</summary>
public partial class SurvivorItem : Component
{
    /// <summary>Metres within which it shows its icon and moves, and of a unit of the icon's size.</summary>
    const float Near = 30, IconUnit = 0.004f;

    /// <summary>Nearer than so many metres its beam would only be in the way.</summary>
    const float BeamFrom = 4, BeamOpacity = 0.5f;

    /// <summary>Degrees a second that small things turn by.</summary>
    const float Spin = 70;

    /// <summary>The player's body and bones that are in reach.</summary>
    readonly HashSet<Collider> inside = [];

    /// <summary>Holds the icon that floats above it.</summary>
    public SceneObject ItemImage = null!;
    public WorldPicture _Image = null!;

    /// <summary>The column of light by which it is found.</summary>
    public Curtain Beam = null!;

    /// <summary>A model for each kind, from the first one on.</summary>
    public List<SceneObject> Boxes = [];

    /// <summary>Number of its spawn point.</summary>
    [NotStored] public int pos;
    [NotStored] public Sprite? MySprite;
    [NotStored] public SurvivorItemType Item_type;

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

    public void Init(SurvivorItemType item)
    {
        Item_type = item;
        _Image.Height = 100 * IconUnit;
    }

    /// <summary>An icon keeps its proportions: its height decides.</summary>
    public void SetItemImage() => _Image.Height = Item_type switch
    {
        SurvivorItemType.MainWeapone => 95 * IconUnit,
        SurvivorItemType.SubWeapone or SurvivorItemType.AttackUp or SurvivorItemType.Bomb => 90 * IconUnit,
        _ => _Image.Height,
    };

    protected override void EveryFrame()
    {
        if (Character.MyPlayer.OrNull()?._PlayerCamera.OrNull()?.Transform is not { } eye)
            return;

        var distance = Vector3.Distance(eye.Position, Transform.Position);
        var isNear = distance < Near;
        Beam.Color = Beam.Color with { A = BeamOpacity * Math.Clamp((distance - BeamFrom) / BeamFrom, 0, 1) };
        ItemImage.SetActive(isNear);
        if (!isNear)
            return;

        ItemImage.Transform.Rotation = eye.Rotation;
        if (Item_type is >= SurvivorItemType.Bullet and <= SurvivorItemType.Nuclear)
            Boxes[(int)Item_type - 1].Transform.LocalEuler = new Vector3(0, (float)(Clock.Now * Spin % 360), 0);
    }

    /// <summary>True for every collider that is not the own player's.</summary>
    public static bool Check_Trigger_Player(Collider collider) => Character.Of(collider) is not { IsMine: true };

    protected override void WhenTriggerEntered(Collider other) => WhileTriggered(other);

    protected override void WhileTriggered(Collider other)
    {
        if (Item_type == SurvivorItemType.Non || Check_Trigger_Player(other) || Character.MyPlayer is not { Status.IsAlive: true })
            return;

        inside.Add(other);
        InGameUI.instance?.Ready_Survivor_Item(Item_type, pos, MySprite);
    }

    /// <summary>An arm that swings out of reach is not yet the player who leaves.</summary>
    protected override void WhenTriggerLeft(Collider other)
    {
        if (!inside.Remove(other) || inside.Count > 0)
            return;

        InGameUI.instance?.Off_Survivor_Item();
        foreach (var panel in MIniSurvivorScoreUI.Current?.Panels ?? [])
            panel.TurnOff_Randombox();
    }

    protected override void WhenDisabled() => inside.Clear();

    /// <summary>ITEMCODE of a weapon that passes by on a reel, now and then the player's own; null when there is none.</summary>
    public static string? GetWeaponeCode(bool isMain)
    {
        if (Owned(isMain ? LoadoutRules.Primary : LoadoutRules.Secondary) is { } own && Random.Shared.Next(1, 100) > 70)
            return own.itemcode;

        return GetWeaponeName(isMain ? [weaponType.AssaultRifle, weaponType.SniperRifle, weaponType.MachineGun] : [weaponType.SecondaryWeapon],
            CSVManager.instance.GetCSV(CSVManager.CSVList.Weapon) ?? []);
    }

    /// <summary>ITEMCODE of any row of these types but the last row.</summary>
    public static string? GetWeaponeName(weaponType[] types, List<CSVRow> rows)
    {
        var fitting = rows.SkipLast(1).Where(r => types.Contains(ItemRules.ClassOf(CSVManager.ToInt(r["GROUP"]), CSVManager.ToInt(r["SLOT"])))).ToList();
        return fitting.Count == 0 ? null : fitting[Random.Shared.Next(fitting.Count)]["ITEMCODE"];
    }

    /// <summary>ITEMCODE of one of the three grenades.</summary>
    public static string GetBomd() => Random.Shared.GetItems(["A010", "A015", "A016"], 1)[0];

    /// <summary>What a slot of the loadout holds that the player chose in the lobby.</summary>
    public static KX_ITEM? Owned(int slot)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        return (uint)user.weaponType < user.kx_ware.Count && user.kx_item.TryGetValue(user.kx_ware[user.weaponType].iware[slot], out var item) ? item : null;
    }
}
