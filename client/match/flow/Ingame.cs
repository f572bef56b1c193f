using System.Collections;

namespace Ironveil.Client;

/// <summary>The root of every map scene, which runs the match.</summary>
public partial class Ingame : SceneBase
{
    /// <summary>Seconds between two latency probes.</summary>
    public const float LatencyInterval = 1;

    /// <summary>Seconds between two attempts to connect to the match server.</summary>
    const float ConnectInterval = 0.5f;

    /// <summary>
    /// After this many seconds without an answer, something blocks the datagrams of the match server. An outage of the
    /// whole network would have ended the connection to the lobby server by then, see <see cref="DeadConnection"/>.
    /// </summary>
    const double BlockedTime = 40;

    /// <summary>Width and height of the picture in the scope, in pixels.</summary>
    const int ScopeSize = 1024;

    /// <summary>The match server can't be reached.</summary>
    const int BlockedText = 2114;

    /// <summary>The current match. It stays set after the match.</summary>
    public static Ingame? Instance { get; private set; }

    /// <summary>Whether the options turn textures off.</summary>
    public static bool isNoTexture { get; private set; }

    public Transform[] RedTeamSpawnPosition = [];
    public Transform[] BlueTeamSpawnPosition = [];
    public Transform[] IndividualSpawnPosition = [];
    public Transform[] Survivor_Player_Spawn_Position = [];
    public Transform[] Survivor_Item_Spawn_Position = [];
    public Transform[] Survivor_Car_Spawn_Position = [];

    /// <summary>The zone of a survival match.</summary>
    [Optional] public SceneObject? Magnetic;

    /// <summary>Contains the colliders of the map.</summary>
    [Optional] public SceneObject? MapColliderMesh;

    [Optional] public SceneObject? SurvivorItem;

    /// <summary>The material of name labels that are visible through walls.</summary>
    [Optional] public Material? Text_AlwayVisible;

    [NotStored] public InGameUI? ingameUI;

    /// <summary>In survival: colliders of the map that vehicles can pass through.</summary>
    readonly List<Collider> MapCollider = [];

    /// <summary>Seconds since the last latency probe.</summary>
    float LatencyCheckAccumTime;

    static Ingame() => Host.Resetting += () =>
    {
        Instance = null;
        isNoTexture = false;
    };

    public EGameModeType CurrentGameMode { get; private set; }

    /// <summary>Whether the mode has no teams.</summary>
    public bool isIndividualMode { get; private set; } = true;

    public int CurrentRound { get; private set; } = 1;

    /// <summary>The kills, rounds or points that win.</summary>
    public int CountForVictory { get; private set; }

    /// <summary>The players by team, without spectators.</summary>
    public Dictionary<eTEAMFLAG, List<Character>> TeamInfo { get; } = [];

    /// <summary>The rounds or points of the teams; null in modes without teams.</summary>
    public Dictionary<eTEAMFLAG, int>? TeamPlayInfo { get; private set; }

    /// <summary>
    /// Whether the local player is the host of the room. This doesn't decide who simulates the vehicles, see
    /// <see cref="isCaptioneRoom"/>.
    /// </summary>
    public bool IsCaptain { get; private set; }

    /// <summary>Whether the match server has accepted the player.</summary>
    public bool IsConnectedDedicate { get; private set; }

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    protected override void WhenStarted()
    {
        var options = Game_Optione.instance;
        UIManager.instance.characterCamera.OrNull()?.SetActive(false);
        Instance = this;
        ingameUI = InGameUI.instance;
        GraphicOptionSetting(options);
        InGameSend.ReadyToSend = false;
        Array.Clear(InGameSend.useType);

        PoolingManager.Instance.Init();
        isNoTexture = options.NoTextureValue == 1;
        Text_AlwayVisible ??= ResourceManager.Instance.Load<Material>("Shader/TextAlwaysvisible");
        PoolingManager.PreLoad();
        Util.HideMouse(true);

        CurrentGameMode = (EGameModeType)Room.room_type;
        isIndividualMode = CurrentGameMode.IsIndividual();
        CurrentRound = 1;
        Room.isObserverUI = false;
        StartRoutine(ICreateCharacter());
        Subscribe();

        InputBlock.All = true;
        InGameObject.DeathBlock = false;
        // The second child of the main camera draws the picture in the scope.
        if (Camera.Main is { Transform.ChildCount: > 1 } camera
            && camera.Transform.Child(1).Owner.Get<Camera>() is { } scope)
            scope.Target = new ViewTexture(ScopeSize, ScopeSize);

        // -1: the weapons read the option again, which may have changed in the lobby.
        Weapon.isEncantEffectOn = -1;
        options.DoTextureQullity(options.TextureQullityValue);
        if (CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR && MapColliderMesh.OrNull() is { } map)
            map.GetAllBelow(MapCollider);
    }

    static void GraphicOptionSetting(Game_Optione options)
    {
        if (options.BloomEffectValue != 1)
        {
            // Hide the object too, because the camera would enable the component again when it starts.
            foreach (var bloom in Camera.Main?.Owner.GetAllBelow<Bloom>() ?? [])
                bloom.Owner.SetActive(false);
        }

        Quality.Grass = options.VegetationValue == 0;
        if (SceneObject.Find("Sun")?.Get<Light>() is { } sun)
            sun.Shadows = options.ShdowEffectValue == 1 ? ShadowKind.Soft : ShadowKind.None;
    }

    void Subscribe()
    {
        InGameReceive.KillEvent += KillAndDeadUserUpdate;
        InGameReceive.GameStopEvent += GameStop;
        InGameReceive.RoundEndEvent += RoundEnd;
        InGameReceive.ExitPlayerEvent += RemoveExitPlayer;
        InGameReceive.IntrusionPlayerEvent += InitializeIntrusionPlayer;
        InGameReceive.MissionObjectInstallEvent += MissionObjectInstallComplete;
        InGameReceive.MissionObjectDismantlingEvent += MissionObjectDismantlingComplete;
        InGameReceive.MissionObjectExplosionEvent += MissionObjectExplosion;
        InGameReceive.MissionObjectEscapeEvent += EscapeMissionResult;
        InGameReceive.MissionObjectPlunderResultEvent += PlunderMissionResult;
        InGameReceive.MissionObjectPlunderRunEvent += PluderMissionRun;
        InGameReceive.DediServerConnectSuccessEvent += DedicateServerConnectComplete;
        InGameReceive.CaptainChangeEvent += CaptainChange;
        InGameReceive.RefreshTeamWinInfoEvent += RefreshWinTeamInfo;
        InGameReceive.RefreshKillInfoEvent += RefreshKillInfo;
        InGameReceive.GameStartEvent += GameStart;
        InGameReceive.IntrusionWaitEvent += IntrusionWait;
        InGameReceive.TimerStartEvent += StartTimer;
        InGameReceive.GameRoundStartEvent += RoundStart;
    }

    protected override void WhenDestroyed()
    {
        // Otherwise the lobby's character would send messages while the next match is loading.
        InGameSend.ReadyToSend = false;
        InGameReceive.KillEvent -= KillAndDeadUserUpdate;
        InGameReceive.GameStopEvent -= GameStop;
        InGameReceive.RoundEndEvent -= RoundEnd;
        InGameReceive.ExitPlayerEvent -= RemoveExitPlayer;
        InGameReceive.IntrusionPlayerEvent -= InitializeIntrusionPlayer;
        InGameReceive.MissionObjectInstallEvent -= MissionObjectInstallComplete;
        InGameReceive.MissionObjectDismantlingEvent -= MissionObjectDismantlingComplete;
        InGameReceive.MissionObjectExplosionEvent -= MissionObjectExplosion;
        InGameReceive.MissionObjectEscapeEvent -= EscapeMissionResult;
        InGameReceive.MissionObjectPlunderResultEvent -= PlunderMissionResult;
        InGameReceive.MissionObjectPlunderRunEvent -= PluderMissionRun;
        InGameReceive.DediServerConnectSuccessEvent -= DedicateServerConnectComplete;
        InGameReceive.CaptainChangeEvent -= CaptainChange;
        InGameReceive.RefreshTeamWinInfoEvent -= RefreshWinTeamInfo;
        InGameReceive.RefreshKillInfoEvent -= RefreshKillInfo;
        InGameReceive.GameStartEvent -= GameStart;
        InGameReceive.IntrusionWaitEvent -= IntrusionWait;
        InGameReceive.TimerStartEvent -= StartTimer;
        InGameReceive.GameRoundStartEvent -= RoundStart;
        Text_AlwayVisible = null;
        Util.HideMouse(false);
        // Otherwise a player who joins the next match late couldn't use the stick with the finger that held the view.
        InputManager.ClearTouchEvent();
    }

    /// <summary>Measures the latency to the match server.</summary>
    protected override void EveryFrame()
    {
        LatencyCheckAccumTime += Clock.Delta;
        if (!InGameSend.ReadyToSend || LatencyCheckAccumTime <= LatencyInterval)
            return;

        GameNet.Instance.CheckLatency_Begin();
        InGameSend.SendLatencyCheck();
        LatencyCheckAccumTime = 0;
    }

    /// <summary>Enters the match after loading: asks the match server until it accepts the player.</summary>
    public void start_DedicatedConnect()
    {
        if (!CurrentGameMode.IsPractice())
            StartRoutine(ConnectDedicateServerWithTimer());
    }

    IEnumerator ConnectDedicateServerWithTimer()
    {
        var isReported = false;
        yield return Wait.Seconds(ConnectInterval);
        while (!IsConnectedDedicate && Character.MyPlayer.OrNull() is { } player)
        {
            InGameSend.ConnectDedicateServer(player.Id, reconnectFlag: 0);
            yield return Wait.Seconds(ConnectInterval);
            if (isReported || !IsBlocked)
                continue;

            isReported = true;
            UIManager.instance.OpenTextUI(Texts.Notice, BlockedText, TextUIType.Netwrok, LeaveBlockedMatch);
        }
    }

    /// <summary>
    /// Whether no datagram of the match server arrives although the match is waiting for the player. The server also
    /// ignores players whose match is over, and those who are leaving.
    /// </summary>
    bool IsBlocked => ending == Ending.None
        && GameNet.UDP is { AwaitsAnswer: true } link && Clock.Now - link.QuietSince > BlockedTime
        && !UIManager.instance.IsOpen<TextUI>() && !LoadSceneManager.instance.isChanging;

    /// <summary>Callback of the message that the match server can't be reached. No other message has this one.</summary>
    static void LeaveBlockedMatch(bool isOK) => InGameReceive.GoToLobby(isOK);

    public void DedicateServerConnectComplete(ushort id)
    {
        if (IsConnectedDedicate || id != Character.MyPlayer.OrNull()?.Id)
            return;

        IsConnectedDedicate = true;
        if (UIManager.instance.GetOpen<TextUI>() is { } message && message.callback == LeaveBlockedMatch)
            message.OnClose();

        InGameSend.ReadyToSend = true;
        InGameSend.EndLoadingDataReqToGameServer();
    }

    /// <summary>
    /// In survival, turns collisions between the given colliders and the map off or on. This takes a few frames.
    /// </summary>
    public void Physics_IgnoreCollision_Map(Collider[] colliders, bool ignore)
    {
        if (CurrentGameMode == EGameModeType.MODETYPE_SURVIVOR)
            StartRoutine(Physics_IgnoreCollisio(colliders, ignore));
    }

    IEnumerator Physics_IgnoreCollisio(Collider[] colliders, bool ignore)
    {
        const int pairsPerFrame = 500;
        foreach (var collider in colliders)
        {
            yield return null;
            for (var i = 0; i < MapCollider.Count; i++)
            {
                Physics.Ignore(collider, MapCollider[i], ignore);
                if ((i + 1) % pairsPerFrame == 0)
                    yield return null;
            }
        }
    }
}
