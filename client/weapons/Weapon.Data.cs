using System.Globalization;

namespace Ironveil.Client;

// The values from the tables.
public partial class Weapon
{
    /// <summary>A row of the table Weapon.</summary>
    public class Data
    {
        public int Damage;
        public int Weight;

        /// <summary>Rounds per magazine.</summary>
        public int Magazine;

        /// <summary>Rounds in reserve.</summary>
        public int MaxBullet;

        /// <summary>Despite its name, this is the value of <see cref="RoundsPerMinute"/>.</summary>
        public int FireDelay;

        public int RoundsPerMinute => FireDelay;

        /// <summary>The row in the table Recoil.</summary>
        public int Recoil;

        /// <summary>
        /// The magnification of the scope. The table has 2 to the power of it: 16 there is 4 here. 0 without a scope.
        /// </summary>
        public float Zoom;

        /// <summary>From 0 to 100.</summary>
        public int Accuracy;
        [Unused] public string Information = "";
        public string SoundAttack = "";
        public string SoundReload = "";
        public string SoundAppear = "";
        public Group _Group;
    }

    /// <summary>
    /// Ids in the table Recoil. A weapon with an id above the last one gets the usual recoil, except for the bow. No
    /// weapon has such an id at the moment.
    /// </summary>
    const int LastRecoil = 74, BowRecoil = 117, UsualRecoil = 18;

    protected static CSVManager Tables => CSVManager.instance;

    /// <summary>A missing value counts as 0.</summary>
    static int Number(int value) => value == int.MinValue ? 0 : value;

    static float Number(float value) => float.IsFinite(value) ? value : 0;

    static int Enchant(int grade, string column) =>
        Number(Tables.GetIntItem(CSVManager.CSVList.EnchantInfomation, "ENCHANT_LEVEL", grade, column));

    static float EnchantBonus(int grade, string column) =>
        Number(Tables.GetFloatItem(CSVManager.CSVList.EnchantInfomation, "ENCHANT_LEVEL", grade, column));

    public Data GetData(string weapon, ushort enchant_grade)
    {
        int Int(string column) => Number(Tables.GetIntItem(CSVManager.CSVList.Weapon, "NAME", weapon, column));
        string Clip(string column) =>
            Tables.GetStringItem(CSVManager.CSVList.Weapon, "NAME", weapon, column)?.Replace(".mp3", "") ?? "";

        var group = (Group)Int("GROUP");
        var zoom = Number(Tables.GetFloatItem(CSVManager.CSVList.Weapon, "NAME", weapon, "ZOOM"));
        var recoil = Int("RECOILID");
        var data = new Data
        {
            Damage = Int("DAMAGE"),
            Weight = Int("WEIGHT"),
            Magazine = Int("ROUND") + ExtraRounds(group, enchant_grade),
            MaxBullet = Int("BULLET"),
            FireDelay = Int("firing_rate"),
            Recoil = recoil is > LastRecoil and not BowRecoil ? UsualRecoil : recoil,
            Zoom = zoom > 0 ? MathF.Log2(zoom) : zoom,
            Accuracy = Int("ACCURACY_INFO"),
            SoundAttack = Clip("ATTACK_SOUND_NAME"),
            SoundReload = Clip("RELOAD_SOUND_NAME"),
            SoundAppear = Clip("APEAR_SOUND_NAME"),
            _Group = group,
        };
        // In survival, grenades are found on the map.
        if (Util.IsSurvivorMode() && IsGrenade(group))
            data.Magazine = data.MaxBullet = 0;

        return data;
    }

    /// <summary>Enchanted weapons raise the reward of the player who brings them into a match.</summary>
    void RaiseReward(int grade)
    {
        if (IsOwn)
            Owner!.Status.RaiseReward(EnchantBonus(grade, "EXP"), EnchantBonus(grade, "SP"));
    }

    static bool IsGrenade(Group group) => group is Group.Grenade or Group.Grenade1 or Group.Grenade2;

    /// <summary>The number of additional rounds in an enchanted magazine. All other weapons have none.</summary>
    public static int ExtraRounds(Group group, int grade) => group switch
    {
        Group.SMG or Group.Rifle or Group.SW => Enchant(grade, "RIFLE_AMMUNITION"),
        Group.Sniper => Enchant(grade, "SNIPER_AMMUNITION"),
        _ => 0,
    };

    public static Recoil.Data GetRecoil(int value)
    {
        var id = value.ToString(CultureInfo.InvariantCulture);
        float Read(string column) => Number(Tables.GetFloatItem(CSVManager.CSVList.Recoil, "ID", id, column));

        return new Recoil.Data
        {
            Move = Read("MOVING_MAX_ANGLE"),
            MoveValueIncrease = Read("MOVING_VALUE_INC"),
            AddRun = Read("ADD_VALUE_RUN"),
            AddJump = Read("ADD_VALUE_JUMP"),
            AddWalk = Read("ADD_VALUE_WALK"),
            CrossMax = Read("CROSSHAIR_MAX"),
            CrossIncrease = Read("CROSSHAIR_INC"),
            CrossDecrease = Read("CROSSHAIR_DEC"),
            CrossDiffer = Read("CROSSHAIR_DIFFER"),
            Incline = Read("INCLINE"),
            ImpactLimitWidth = Read("IMPACT_LIMIT_WIDTH"),
            ImpactMax = Read("IMPACT_DOME_MAX"),
            ImpactDefault = Read("IMPACT_DOME_DEFAULT"),
            ImpactIncrease = Read("IMPACT_DOME_INC"),
            ImpactDecrease = Read("IMPACT_DOME_DEC"),
            ImpactForce = Read("IMPACT_FORCE"),
        };
    }
}
