namespace Ironveil.Client;

/// <summary>The root of every map scene: runs the match.</summary>
[Later]
public partial class Ingame : SceneBase
{
    /// <summary>Stays set after the match.</summary>
    public static Ingame? Instance { get; private set; }

    /// <summary>The options want models without pictures.</summary>
    public static bool isNoTexture { get; private set; }

    public Transform[] RedTeamSpawnPosition = [];
    public Transform[] BlueTeamSpawnPosition = [];
    public Transform[] IndividualSpawnPosition = [];
    public Transform[] Survivor_Player_Spawn_Position = [];
    public Transform[] Survivor_Item_Spawn_Position = [];
    public Transform[] Survivor_Car_Spawn_Position = [];

    /// <summary>The zone of a survival match.</summary>
    [Optional] public SceneObject? Magnetic;

    /// <summary>Holds the map's colliders.</summary>
    [Optional] public SceneObject? MapColliderMesh;

    [Optional] public SceneObject? SurvivorItem;

    /// <summary>Of name labels that show through walls.</summary>
    [Optional] public Material? Text_AlwayVisible;

    [NotStored] public InGameUI? ingameUI;

    static Ingame() => Host.Forgetting += () =>
    {
        Instance = null;
        isNoTexture = false;
    };

    public EGameModeType CurrentGameMode { get; private set; }

    /// <summary>Everybody plays alone.</summary>
    public bool isIndividualMode { get; private set; } = true;

    public int CurrentRound { get; private set; } = 1;

    /// <summary>Kills, rounds or points that win.</summary>
    public int CountForVictory { get; private set; }

    /// <summary>Who plays, by team; without spectators.</summary>
    public Dictionary<eTEAMFLAG, List<Character>> TeamInfo { get; } = [];

    /// <summary>Rounds or points of the teams; null where everybody plays alone.</summary>
    public Dictionary<eTEAMFLAG, int>? TeamPlayInfo { get; private set; }

    public bool IsCaptain { get; private set; }

    /// <summary>The match server knows the player.</summary>
    public bool IsConnectedDedicate { get; private set; }

    /// <summary>The lobby server says that the match may go on.</summary>
    public void start_DedicatedConnect()
    {
    }

    public void DedicateServerConnectComplete(ushort id)
    {
    }

    public void Physics_IgnoreCollision_Map(Collider[] colliders, bool ignore)
    {
    }
}
