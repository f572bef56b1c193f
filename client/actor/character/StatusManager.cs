using System.Globalization;

namespace Ironveil.Client;

/// <summary>The status of a character: what the template gives, what the player's things add, and the current life.</summary>
[TemplateData]
public class StatusManager
{
    /// <summary>The template's; never changed in a match.</summary>
    public StatusCharacter Default = new();

    /// <summary>What the player's things add.</summary>
    [NotStored] public StatusCharacter Item = StatusCharacter.Nothing;

    /// <summary>The current life. Each one gets a record of its own.</summary>
    [NotStored] public StatusCharacter Current = new();

    public ProfileStatus Profile = new();

    /// <summary>The server has named the player in a list of those who enter.</summary>
    [NotStored] public bool CheckForIntrusion;

    /// <summary>Came late and only watches until the server lets it in.</summary>
    public bool IsWatch { get; set; }

    public bool IsAlive => Current.HP > 0;

    public bool IsDeath => Current.HP <= 0;

    /// <summary>Takes over what a member of the room brings along: costume pieces, item flags, title and emblem.</summary>
    public void Set(KX_GAMEROOM_USERINFO info)
    {
        Item = StatusCharacter.Nothing with
        {
            IsPointUp = info.point_x2,
            IsWeaponChangeSpeedUp = info.change_speed,
            IsAddWeaponType = info.add_type,
            IsWeaponSupport = info.pickup_weapon,
            IsDeathPenaltyPrevention = info.prevent_deathpenalty,
            IsTeamKillPrevention = info.prevent_teamkill,
            IsDoubleUp = info.double_up,
        };
        foreach (var piece in info.character_equip_itemcode)
            AddBonuses(CSVManager.CSVList.Equipitems, "CID", piece);

        AddBonuses(CSVManager.CSVList.TitleList, "ID", info.title_id);
        AddBonuses(CSVManager.CSVList.EmblemList, "ID", info.emblem_id);
    }

    void AddBonuses(CSVManager.CSVList table, string column, int id)
    {
        if (id == 0)
            return;

        var key = id.ToString(CultureInfo.InvariantCulture);
        float Bonus(string name) => CSVManager.instance.GetFloatItem(table, column, key, name) is var value && float.IsFinite(value) ? value : 0;

        Item.MoveSpeed += Bonus("SPEED");
        Item.ProtectHead += Bonus("PROTECT_HEAD_2");
        Item.ProtectUpper += Bonus("PROTECT_UPPERBODY_2");
        Item.ProtectLeg += Bonus("PROTECT_LEGS_2");
        Item.AddPoint += Bonus("ADD_POINT_2");
    }

    /// <summary>A new life.</summary>
    public void Init() => Init(Default.HP);

    public void Init(int hp)
    {
        Current = Item with
        {
            HP = hp,
            MoveSpeed = Item.MoveSpeed + Default.MoveSpeed,
            MoveAccel = Default.MoveAccel,
            JumpPower = Default.JumpPower,
        };
        CheckForIntrusion = false;
    }

    /// <summary>Takes hit points, or gives them for a value below 0. Between rounds the living keep theirs.</summary>
    public void Damage(int value)
    {
        if (InGameObject.DeathBlock && IsAlive)
            return;

        // A value from the network may lie anywhere.
        Current.HP = (int)Math.Clamp((long)Current.HP - value, 0, int.MaxValue);
    }
}
