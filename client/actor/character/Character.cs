using System.Numerics;

namespace Ironveil.Client;

/// <summary>A participant in a match: the local player, a remote player, a practice dummy or a spectator.</summary>
public partial class Character : InGameObject
{
    public enum Gender
    {
        None = 0,
        Man = 1,
        Woman = 2,
    }

    /// <summary>The local player's character or spectator. It stays set after the match.</summary>
    public static Character? MyPlayer { get; private set; }

    /// <summary>Whether the local player uses aim assist.</summary>
    public static bool isAimAssist;

    public Gender _Gender;

    /// <summary>The head bone, found when the template is read.</summary>
    public Transform Head = null!;

    /// <summary>Despite its name, this is the value of <see cref="HasDied"/>.</summary>
    [NotStored] public bool m_isRevive;

    /// <summary>Whether the local player has hit this character during its current life.</summary>
    [NotStored] public bool m_hitMine;

    /// <summary>Everybody who hit it during its current life.</summary>
    readonly HashSet<Character> hitBy = [];

    [NotStored] public Animator? m_animator;
    [NotStored] public Collider[] m_colliders = [];
    [NotStored] public Body[] m_rigidbodys = [];

    /// <summary>The position at which it entered the match. In team modes it respawns there.</summary>
    [NotStored] public Transform? StartPosition;

    [NotStored] public SceneObject? m_nickUI;
    [NotStored] public WorldText? m_NickText;
    [NotStored] public PickUpManage m_pickUp = null!;

    /// <summary>The country of the player.</summary>
    [NotStored] public int CountryCode;

    /// <summary>Whether this is a practice dummy.</summary>
    [NotStored] public bool IsDummy;
    [NotStored] public string Nickname = "";
    [NotStored] public AutoFire _AutoFire = null!;
    [NotStored] public EventGrenade m_event = null!;
    [NotStored] public GamePlayData PlayData;

    /// <summary>Waits until the server has confirmed that the local player has thrown a grenade.</summary>
    public RepeatedRequest ThrowRequest { get; } = new();

    /// <summary>Its last throw: where the grenade started, how fast, and when.</summary>
    (Vector3 Start, Vector3 Velocity, double Time) lastThrow = (default, default, double.NegativeInfinity);

    /// <summary>The position of its last explosion.</summary>
    public Vector3? LastExplosion { get; set; }

    /// <summary>Whether this is a spectator.</summary>
    public bool isObserver;

    /// <summary>The slot in the room.</summary>
    [NotStored] public byte pos;
    [NotStored] public ObserverMove? _observerMove;

    /// <summary>The enchantment effects on its weapons.</summary>
    [NotStored] public readonly List<SceneObject> EffectList = [];

    [NotStored] public Survivor_BuffManager BuffManager = null!;
    [NotStored] public bool isRideCar;

    List<HitBox>? myHitBox;

    /// <summary>The body parts that can be hit.</summary>
    public List<HitBox> _HitBox => myHitBox ??= Transform.Owner.GetAllBelow<HitBox>(includeHidden: true);

    /// <summary>True from the character's death until its next life, so that a death only counts once.</summary>
    public bool HasDied
    {
        get => m_isRevive;
        private set => m_isRevive = value;
    }

    /// <summary>Only set for the local player or spectator.</summary>
    public InGameUI? m_InGameUI { get; set; }

    /// <summary>Null for spectators.</summary>
    public Inventory? Inven { get; set; }

    /// <summary>Null for spectators.</summary>
    public PlayerSit? _PlayerSit { get; set; }

    /// <summary>Null for spectators.</summary>
    public PlayerMove? Move { get; set; }

    /// <summary>Only set for the local player or spectator.</summary>
    public PlayerCamera? _PlayerCamera { get; set; }

    /// <summary>Null for spectators.</summary>
    public PlayerAnimator? AnimatorManager { get; set; }

    /// <summary>Null for spectators.</summary>
    public CharacterBody? m_controller { get; set; }

    static Character() => Host.Resetting += () =>
    {
        MyPlayer = null;
        isAimAssist = false;
    };

    public override void Reset()
    {
        base.Reset();
        if (isObserver)
        {
            Head = Transform;
            return;
        }

        var head = Transform.Owner.GetAllBelow<HitBox>().Find(h => h.Name.Contains("Head") || h.Name.Contains("head"));
        Head = head?.Transform ?? Head;
    }

    public override void OnAwake()
    {
        base.OnAwake();
        // For spectators, OnUpdate sets these two to null again.
        _PlayerSit = new PlayerSit(this);
        AnimatorManager = new PlayerAnimator();
        m_animator = Transform.Owner.GetBelow<Animator>();
        m_rigidbodys = [.. Transform.Owner.GetAllBelow<Body>()];
        m_controller = Get<CharacterBody>();
        Move = Get<PlayerMove>();
        _AutoFire = new AutoFire();
        m_pickUp = new PickUpManage();
        m_event = new EventGrenade();
        _observerMove = Get<ObserverMove>();
        BuffManager = new Survivor_BuffManager(this);
        // The first two colliders are not bones.
        m_colliders = [.. Transform.Owner.GetAllBelow<Collider>().Skip(2)];
    }

    public override void OnActive()
    {
        // Dummies have no team, so their flag doesn't count.
        var isOpponent = !IsMine && Ingame.Instance.OrNull() is { isIndividualMode: true };
        TeamColors.Apply(Transform.Owner, GetTeamFlag(), isOpponent);
        if (IsMine && _PlayerCamera != null)
            TeamColors.Apply(_PlayerCamera.Transform.Owner, GetTeamFlag());
    }

    public void SetPosition(Vector3 pos, Vector3 rot)
    {
        MoveTo(pos);
        if (IsMine)
            _PlayerCamera.OrNull()?.RotateValue(rot.X, rot.Y);

        Transform.Euler = rot;
    }

    public void SetPosition(Vector3 pos)
    {
        MoveTo(pos);
        if (IsMine && _PlayerCamera.OrNull() is { Free: false } camera)
            camera.UpdateView();
    }

    /// <summary>The body must be disabled while it is moved to another position.</summary>
    void MoveTo(Vector3 pos)
    {
        if (m_controller.OrNull() is not { } body)
        {
            Transform.Position = pos;
            return;
        }

        body.Enabled = false;
        Transform.Position = pos;
        body.Enabled = true;
    }

    /// <summary>Switches between a body that is moved by animations (true) and a ragdoll (false).</summary>
    public void IsKinematic(bool value)
    {
        if (isObserver)
            return;

        if (m_animator != null)
            m_animator.Enabled = value;

        foreach (var body in m_rigidbodys)
            body.IsKinematic = value;

        foreach (var collider in m_colliders)
            collider.IsTrigger = value;
    }

    public void ReceiveSetSitWalk(bool sit, bool walk)
    {
        if (Move != null)
            Move.IsWalk = walk;

        if (_PlayerSit is not null)
            _PlayerSit.IsSit = sit;

        if (IsMine)
            m_InGameUI.OrNull()?.SetToggleBtn(sit, walk);
    }

    /// <summary>Returns false if the network has delivered the same throw twice.</summary>
    public bool IsNewThrow(Vector3 start, Vector3 velocity)
    {
        var isKnown = (lastThrow.Start, lastThrow.Velocity) == (start, velocity)
            && Clock.Now - lastThrow.Time < RequestRules.RepetitionTime;
        lastThrow = (start, velocity, Clock.Now);
        return !isKnown;
    }

    /// <summary>Takes the weapon of a dead character.</summary>
    public void ReceivePickUp(ushort id, string weaponName) => m_pickUp.Set(this, id, weaponName);

    public void IncreaseKillCount() => PlayData.KillCount++;

    public void IncreaseDeadCount() => PlayData.DeadCount++;

    public int GetKillCount() => PlayData.KillCount;

    public eTEAMFLAG GetTeamFlag() => PlayData.TeamFlag;

    public eMISSIONMODE GetMISSIONMODE() => PlayData.eMISSIONMODE;

    [Unused]
    public GamePlayData GetPlayData() => PlayData;

    public override void OnRemove()
    {
        if (Util.IsSurvivorMode())
            LeaveSurvival();

        Inven?.CurrentWeapon.OrNull()?.Remove();
        SceneObject.Destroy(m_nickUI);
        m_nickUI = null;
    }
}
