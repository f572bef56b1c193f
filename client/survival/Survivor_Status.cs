using System.Numerics;

namespace Ironveil.Client;

/// <summary>How a survival match stands. It is kept after the end, for the result, and reset when the next one begins.</summary>
public class Survivor_Status : Singleton<Survivor_Status>
{
    /// <summary>A number that is not known yet.</summary>
    public const float Unset = float.MinValue;

    /// <summary>Potions, and resurrections, that one can hold.</summary>
    const int Max = 99;

    /// <summary>Ranks of those who died or left, by id.</summary>
    readonly Dictionary<ushort, int> DeadUserList = [];

    /// <summary>How often a kind was picked up and used, in the order in which they first were.</summary>
    readonly OrderedDictionary<SurvivorItemType, int> getItme = [];
    readonly OrderedDictionary<SurvivorItemType, int> useItme = [];

    int PotionItemCount;
    int ResurrectionItemCount;
    int Current_Player_count;
    int Max_Player_count;

    /// <summary>Players who were out before this client arrived. It gets no news of their deaths.</summary>
    int earlierDeaths;

    /// <summary>World x and z.</summary>
    Vector2 MagneticVecter2d = new(Unset);
    float MagneticRad = Unset;

    public void Init(SceneObject G)
    {
        PotionItemCount = ResurrectionItemCount = Current_Player_count = Max_Player_count = earlierDeaths = 0;
        (MagneticVecter2d, MagneticRad) = (new Vector2(Unset), Unset);
        DeadUserList.Clear();
        getItme.Clear();
        useItme.Clear();
    }

    static void Count(OrderedDictionary<SurvivorItemType, int> map, SurvivorItemType kind) => map[kind] = map.GetValueOrDefault(kind) + 1;

    void Add(ref int held, SurvivorItemType kind)
    {
        held = Math.Min(held + 1, Max);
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

    public void UseMainWeapone() => Count(getItme, SurvivorItemType.MainWeapone);

    public void UseSubWeapone() => Count(getItme, SurvivorItemType.SubWeapone);

    public void UseBomb() => Count(getItme, SurvivorItemType.Bomb);

    public void UseBullet()
    {
        Count(getItme, SurvivorItemType.Bullet);
        Count(useItme, SurvivorItemType.Bullet);
    }

    public void getBuffItems(SurvivorItemType T) => Count(getItme, T);

    public int GetPotionCount() => PotionItemCount;

    public int GetSResurrectionItemCount() => ResurrectionItemCount;

    public int GetCurrent_Player_count() => Current_Player_count;

    public void SetCurrent_Player_count(int n) => Current_Player_count = n;

    public int GetMax_Player_count() => Max_Player_count;

    public void SetMax_Player_count(int n) => Max_Player_count = n;

    public Vector2 GetMagneticVecter2d() => MagneticVecter2d;

    public float GetMagneticRadius() => MagneticRad;

    /// <param name="y">World z.</param>
    public void SetMagnetic(float x, float y, float radi)
    {
        (MagneticVecter2d, MagneticRad) = (new Vector2(x, y), radi);
        if (radi > 0 && float.IsFinite(x + y + radi))
            Ingame.Instance.OrNull()?.Set_Magnatic_Effect(x, y, radi);
    }

    /// <summary>To be called when the counts arrive with the start of the match.</summary>
    public void CountEarlierDeaths() => earlierDeaths = Math.Max(0, Max_Player_count - Current_Player_count);

    /// <summary>Notes the place of a player who died or left. Who is gone before the start was never counted, and takes none.</summary>
    public void GetDeadUser(ushort DeadUserId)
    {
        if (Max_Player_count > 0)
            DeadUserList.TryAdd(DeadUserId, Max_Player_count - earlierDeaths - DeadUserList.Count);
    }

    /// <summary>Place of a player; 1 for who still lives.</summary>
    public int GetDeadUser_rank(ushort DeadUserId) => DeadUserList.GetValueOrDefault(DeadUserId, 1);

    /// <summary>What was picked up, or else what was used.</summary>
    public string GetJson(bool isGet) => GetJsocData(isGet ? getItme : useItme);

    /// <summary>Letter for letter as the lobby server expects it.</summary>
    static string GetJsocData(OrderedDictionary<SurvivorItemType, int> map) =>
        $$"""{"info" : [{{string.Join(',', map.Select(e => $$"""{"type":"{{(int)e.Key}}","count":"{{e.Value}}"}"""))}}]}""";
}
