using System.Numerics;

namespace Ironveil.Client;

/// <summary>A participant of a match: the own player, another player, a practice dummy or a spectator.</summary>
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

    List<HitBox>? myHitBox;

    /// <summary>The hit zones.</summary>
    public List<HitBox> _HitBox => myHitBox ??= Transform.Owner.GetAllBelow<HitBox>(hiddenToo: true);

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

    public override void Reset()
    {
        base.Reset();
        if (isObserver)
            Head = Transform;
        else
            Head = Transform.Owner.GetAllBelow<HitBox>().Find(h => h.Name.Contains("Head") || h.Name.Contains("head"))?.Transform ?? Head;
    }

    public override void OnAwake()
    {
        base.OnAwake();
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
        // The first two are not bones.
        m_colliders = [.. Transform.Owner.GetAllBelow<Collider>().Skip(2)];
    }

    /// <summary>Who plays for a team wears its colours. Where everybody plays alone, all others are enemies.</summary>
    public override void OnActive()
    {
        TeamColors.PutOn(Transform.Owner, !IsMine && GetTeamFlag() == eTEAMFLAG.INDIVIDUAL ? eTEAMFLAG.REDTEAM : GetTeamFlag());
        if (IsMine && _PlayerCamera != null)
            TeamColors.PutOn(_PlayerCamera.Transform.Owner, GetTeamFlag());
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

    /// <summary>A body that stands still can be put anywhere.</summary>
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

    /// <summary>Moved by its animations, or limp.</summary>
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

    /// <summary>Takes the weapon of a dead character.</summary>
    public void ReceivePickUp(ushort id, string weaponName) => m_pickUp.Set(this, InGameReceive.Find(id), weaponName);

    public void IncreaseKillCount() => PlayData.KillCount++;

    public void IncreaseDeadCount() => PlayData.DeadCount++;

    public int GetKillCount() => PlayData.KillCount;

    public eTEAMFLAG GetTeamFlag() => PlayData.TeamFlag;

    public eMISSIONMODE GetMISSIONMODE() => PlayData.eMISSIONMODE;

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
