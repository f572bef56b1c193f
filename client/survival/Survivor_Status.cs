using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The state of a survival match. It is kept for the result screen, and reset when the next match starts.
/// </summary>
public class Survivor_Status : Singleton<Survivor_Status>
{
    /// <summary>Marks a value that isn't known yet.</summary>
    public const float Unset = float.MinValue;

    /// <summary>The places of players who died or left, by id.</summary>
    readonly Dictionary<ushort, int> DeadUserList = [];

    /// <summary>How often each kind was picked up, in the order of the first pick-up.</summary>
    readonly OrderedDictionary<SurvivorItemType, int> getItme = [];

    /// <summary>How often each kind was used, in the order of the first use.</summary>
    readonly OrderedDictionary<SurvivorItemType, int> useItme = [];

    /// <summary>The numbers of the rewards that the player has received.</summary>
    readonly HashSet<int> rewards = [];

    int PotionItemCount;
    int ResurrectionItemCount;
    int Current_Player_count;
    int Max_Player_count;

    /// <summary>
    /// The number of players who were out before this client arrived. It receives no messages about their deaths.
    /// </summary>
    int earlierDeaths;

    /// <summary>The centre of the zone: its x and z position in the world.</summary>
    Vector2 MagneticVecter2d = new(Unset);

    /// <summary>The radius of the zone in metres.</summary>
    float MagneticRad = Unset;

    /// <summary>Resets everything for a new match.</summary>
    /// <param name="G">Not used.</param>
    public void Init(SceneObject G)
    {
        PotionItemCount = ResurrectionItemCount = Current_Player_count = Max_Player_count = earlierDeaths = 0;
        MagneticVecter2d = new Vector2(Unset);
        MagneticRad = Unset;
        DeadUserList.Clear();
        getItme.Clear();
        useItme.Clear();
        rewards.Clear();
    }

    /// <summary>
    /// Whether an item that the player gets without a pick-up is new. The local server gives each of them a number
    /// below -1 in place of the pick-up's, and says it again, because datagrams may be lost.
    /// </summary>
    public bool IsNewReward(int number) => number >= -1 || rewards.Add(number);

    static void Count(OrderedDictionary<SurvivorItemType, int> map, SurvivorItemType kind) =>
        map[kind] = map.GetValueOrDefault(kind) + 1;

    void Add(ref int held, SurvivorItemType kind)
    {
        held = Math.Min(held + 1, ItemRules.MaxSurvivalItems);
        Count(getItme, kind);
    }

    void Subtract(ref int held, SurvivorItemType kind)
    {
        held = Math.Max(held - 1, 0);
        Count(useItme, kind);
    }

    public void AddPotionItem() => Add(ref PotionItemCount, SurvivorItemType.Potion);

    public void AddResurrectionItem() => Add(ref ResurrectionItemCount, SurvivorItemType.Resurrection);

    public void subtractionPotionItem() => Subtract(ref PotionItemCount, SurvivorItemType.Potion);

    public void subtractionResurrectionItem() => Subtract(ref ResurrectionItemCount, SurvivorItemType.Resurrection);

    /// <summary>
    /// Counts a primary weapon that was picked up. The following two methods do the same for other kinds.
    /// </summary>
    public void UseMainWeapone() => Count(getItme, SurvivorItemType.MainWeapone);

    public void UseSubWeapone() => Count(getItme, SurvivorItemType.SubWeapone);

    public void UseBomb() => Count(getItme, SurvivorItemType.Bomb);

    /// <summary>Ammunition is used as soon as it is picked up.</summary>
    [Unused]
    public void UseBullet()
    {
        Count(getItme, SurvivorItemType.Bullet);
        Count(useItme, SurvivorItemType.Bullet);
    }

    /// <summary>Counts an item that was picked up.</summary>
    public void getBuffItems(SurvivorItemType T) => Count(getItme, T);

    public int GetPotionCount() => PotionItemCount;

    public int GetSResurrectionItemCount() => ResurrectionItemCount;

    public int GetCurrent_Player_count() => Current_Player_count;

    public void SetCurrent_Player_count(int n) => Current_Player_count = n;

    public int GetMax_Player_count() => Max_Player_count;

    public void SetMax_Player_count(int n) => Max_Player_count = n;

    public Vector2 GetMagneticVecter2d() => MagneticVecter2d;

    public float GetMagneticRadius() => MagneticRad;

    /// <param name="y">The z position in the world.</param>
    public void SetMagnetic(float x, float y, float radi)
    {
        MagneticVecter2d = new Vector2(x, y);
        MagneticRad = radi;
        if (radi > 0 && float.IsFinite(x + y + radi))
            Ingame.Instance.OrNull()?.Set_Magnatic_Effect(x, y, radi);
    }

    /// <summary>Call this when the numbers arrive at the start of the match.</summary>
    public void CountEarlierDeaths() => earlierDeaths = Math.Max(0, Max_Player_count - Current_Player_count);

    /// <summary>
    /// Stores the place of a player who died or left. Players who left before the start don't get a place.
    /// </summary>
    public void GetDeadUser(ushort DeadUserId)
    {
        if (Max_Player_count > 0)
            DeadUserList.TryAdd(DeadUserId, Max_Player_count - earlierDeaths - DeadUserList.Count);
    }

    /// <summary>The place of a player; 1 if they are still alive.</summary>
    public int GetDeadUser_rank(ushort DeadUserId) => DeadUserList.GetValueOrDefault(DeadUserId, 1);

    /// <param name="isGet">Whether to list the items that were picked up. Otherwise lists those that were used.</param>
    public string GetJson(bool isGet) => GetJsocData(isGet ? getItme : useItme);

    /// <summary>In exactly the format that the lobby server expects.</summary>
    static string GetJsocData(OrderedDictionary<SurvivorItemType, int> map)
    {
        var entries = map.Select(entry => $$"""{"type":"{{(int)entry.Key}}","count":"{{entry.Value}}"}""");
        return $$"""{"info" : [{{string.Join(',', entries)}}]}""";
    }
}
