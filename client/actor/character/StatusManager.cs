using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// The status of a character: the values of the template, the bonuses of the player's items, and the current life.
/// </summary>
[TemplateData]
public class StatusManager
{
    /// <summary>The values of the template, which never change in a match.</summary>
    public StatusCharacter Default = new();

    /// <summary>The bonuses of the player's items.</summary>
    [NotStored] public StatusCharacter Item = StatusCharacter.Nothing;

    /// <summary>The current life. Each life gets a new object.</summary>
    [NotStored] public StatusCharacter Current = new();

    public ProfileStatus Profile = new();

    /// <summary>
    /// Set when the server orders the local player to spawn, until the new life starts. Players who join a running
    /// match ("intrusion") normally wait for the next round, but not while this is set.
    /// </summary>
    [NotStored] public bool CheckForIntrusion;

    /// <summary>Whether the player joined late and can only watch until the server lets them in.</summary>
    public bool IsWatch { get; set; }

    public bool IsAlive => Current.HP > 0;

    public bool IsDeath => Current.HP <= 0;

    /// <summary>Applies the bonuses of a room member: outfit, item flags, title and emblem.</summary>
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
        float Bonus(string name)
        {
            var value = CSVManager.instance.GetFloatItem(table, column, key, name);
            return float.IsFinite(value) ? value : 0;
        }

        Item.MoveSpeed += Bonus("SPEED");
        Item.ProtectHead += Bonus("PROTECT_HEAD_2");
        Item.ProtectUpper += Bonus("PROTECT_UPPERBODY_2");
        Item.ProtectLeg += Bonus("PROTECT_LEGS_2");
        Item.AddPoint += Bonus("ADD_POINT_2");
    }

    /// <summary>Adds to the reward of the match, in percent, for this life and all later ones.</summary>
    public void RaiseReward(float points, float sp)
    {
        Item.AddPoint += points;
        Item.AddSP += sp;
        Current.AddPoint += points;
        Current.AddSP += sp;
    }

    /// <summary>Starts a new life.</summary>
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

    /// <summary>
    /// Subtracts hit points; a negative value adds them. Between rounds, living characters lose none.
    /// </summary>
    public void Damage(int value)
    {
        if (InGameObject.DeathBlock && IsAlive)
            return;

        // A value from the network can be anything.
        Current.HP = (int)Math.Clamp((long)Current.HP - value, 0, int.MaxValue);
    }
}
