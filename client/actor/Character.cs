using System.Numerics;

namespace Ironveil.Client;

/// <summary>A participant of a match: the own player, another player, a practice dummy or a spectator.</summary>
[Later]
public partial class Character : InGameObject
{
    public enum Gender
    {
        None = 0,
        Man = 1,
        Woman = 2,
    }

    /// <summary>The own one, or the own spectator. Stays set after the match.</summary>
    public static Character? MyPlayer { get; private set; }

    /// <summary>The own player wants help with aiming.</summary>
    public static bool isAimAssist;

    public Gender _Gender;

    /// <summary>The head bone; found when the template is read.</summary>
    public Transform Head = null!;

    /// <summary>This life's death has been dealt with.</summary>
    [NotStored] public bool m_isRevive;

    /// <summary>The own player hit it during its current life.</summary>
    [NotStored] public bool m_hitMine;

    [NotStored] public Animator? m_animator;
    [NotStored] public Collider[] m_colliders = [];
    [NotStored] public Body[] m_rigidbodys = [];

    /// <summary>Where it entered; in team modes it comes back there.</summary>
    [NotStored] public Transform? StartPosition;

    [NotStored] public SceneObject? m_nickUI;
    [NotStored] public WorldText? m_NickText;
    [NotStored] public PickUpManage m_pickUp = null!;

    /// <summary>Country of the player.</summary>
    [NotStored] public int CountryCode;

    /// <summary>A dummy of the practice mode.</summary>
    [NotStored] public bool IsDummy;
    [NotStored] public string Nickname = "";
    [NotStored] public AutoFire _AutoFire = null!;
    [NotStored] public EventGrenade m_event = null!;
    [NotStored] public GamePlayData PlayData;

    /// <summary>A spectator.</summary>
    public bool isObserver;

    /// <summary>Slot in the room.</summary>
    [NotStored] public byte pos;
    [NotStored] public ObserverMove? _observerMove;

    /// <summary>The enchant effects on its weapons.</summary>
    [NotStored] public readonly List<SceneObject> EffectList = [];

    [NotStored] public Survivor_BuffManager BuffManager = null!;
    [NotStored] public bool isRideCar;

    /// <summary>The hit zones.</summary>
    public List<HitBox> _HitBox => [];

    /// <summary>For the own player and the own spectator only.</summary>
    public InGameUI? m_InGameUI { get; set; }

    /// <summary>Spectators have none.</summary>
    public Inventory? Inven { get; set; }

    /// <summary>Spectators have none.</summary>
    public PlayerSit? _PlayerSit { get; set; }

    /// <summary>Spectators have none.</summary>
    public PlayerMove? Move { get; set; }

    /// <summary>For the own player and the own spectator only.</summary>
    public PlayerCamera? _PlayerCamera { get; set; }

    /// <summary>Spectators have none.</summary>
    public PlayerAnimator? AnimatorManager { get; set; }

    /// <summary>Spectators have none.</summary>
    public CharacterBody? m_controller { get; set; }

    static Character() => Host.Forgetting += () =>
    {
        MyPlayer = null;
        isAimAssist = false;
    };

    public override void OnAwake()
    {
        base.OnAwake();
        _PlayerSit = new PlayerSit(this);
        AnimatorManager = new PlayerAnimator();
        m_animator = Owner.GetBelow<Animator>();
        m_controller = Get<CharacterBody>();
        Move = Get<PlayerMove>();
        _AutoFire = new AutoFire();
        m_pickUp = new PickUpManage();
        m_event = new EventGrenade();
        _observerMove = Get<ObserverMove>();
        BuffManager = new Survivor_BuffManager(this);
    }

    /// <summary>A player or a dummy; null when its id is taken or there is no template for it.</summary>
    public static Character? CreateCharacter(KX_GAMEROOM_USERINFO userInfo, Transform createPosition, bool _isMine)
    {
        if (InGameReceive.Find(userInfo.id) is not null || PoolingManager.Character.Create(nameof(Gender.Man), search: true) is not { } character)
            return null;

        character.Nickname = userInfo.nickname;
        character.pos = userInfo.pos;
        character.Status.Set(userInfo);
        character.Init(userInfo.id, createPosition, _isMine);
        return character;
    }

    void Init(ushort id, Transform place, bool isMine)
    {
        Id = id;
        StartPosition = place;
        IsMine = isMine;
        Inven = new Inventory(this);
        if (isMine)
        {
            _PlayerCamera = Camera.Main?.Get<PlayerCamera>();
            _PlayerCamera?.Revive();
            MyPlayer = this;
            m_InGameUI = InGameUI.instance;
            Transform.Child(0).LocalPosition = new Vector3(0, 0, -0.3f);
        }

        SetPosition(place.Position, place.Euler);
        Status.Init();
    }

    public override void OnUpdate()
    {
        if (!InGameSend.ReadyToSend)
            return;

        _PlayerSit?.Update();
        if (!IsMine || InputBlock.All || Status.IsDeath)
            return;

        Move.OrNull()?.InputUpdate();
        SitWalkKeys();
        if (InputManager.GetKeyDown(KeyEvent.Jump))
            Move.OrNull()?.Jump();

        if (InputManager.GetKeyDown(KeyEvent.Reverse))
            _PlayerCamera.OrNull()?.Reverse();
    }

    public static void CreateObserverCahracter(KX_GAMEROOM_USERINFO userInfo, Transform createPosition, bool _isMine, eTEAMFLAG _TeamFlag)
    {
    }

    public void InitializeWeapons(KX_GAMEROOM_USERINFO userInfo)
    {
    }

    public void InitialzieEquipItem(KX_GAMEROOM_USERINFO userInfo)
    {
    }

    public void SetPosition(Vector3 pos, Vector3 rot)
    {
        Place(pos);
        if (IsMine)
            _PlayerCamera.OrNull()?.RotateValue(rot.X, rot.Y);

        Transform.Euler = rot;
    }

    public void SetPosition(Vector3 pos)
    {
        Place(pos);
        if (IsMine && _PlayerCamera.OrNull() is { Free: false } camera)
            camera.UpdateView();
    }

    void Place(Vector3 pos)
    {
        if (m_controller.OrNull() is { } body)
            body.Enabled = false;

        Transform.Position = pos;
        if (m_controller.OrNull() is { } freed)
            freed.Enabled = true;
    }

    /// <summary>Moved by its animations, or limp.</summary>
    public void IsKinematic(bool value)
    {
    }

    public void ReceiveSetSitWalk(bool sit, bool walk)
    {
        if (Move.OrNull() is { } move)
            move.IsWalk = walk;

        if (_PlayerSit is { } crouch)
            crouch.IsSit = sit;

        if (IsMine)
            m_InGameUI.OrNull()?.SetToggleBtn(sit, walk);
    }

    /// <summary>Takes the weapon of a dead character.</summary>
    public void ReceivePickUp(ushort id, string weaponName)
    {
    }

    public void IncreaseKillCount() => PlayData.KillCount++;

    public void IncreaseDeadCount() => PlayData.DeadCount++;

    public int GetKillCount() => PlayData.KillCount;

    public eTEAMFLAG GetTeamFlag() => PlayData.TeamFlag;

    public eMISSIONMODE GetMISSIONMODE() => PlayData.eMISSIONMODE;

    public GamePlayData GetPlayData() => PlayData;
}
