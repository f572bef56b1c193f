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

    /// <summary>A player or a dummy; null when its id is taken or there is no template for it.</summary>
    public static Character? CreateCharacter(KX_GAMEROOM_USERINFO userInfo, Transform createPosition, bool _isMine) => null;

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
    }

    public void SetPosition(Vector3 pos)
    {
    }

    /// <summary>Moved by its animations, or limp.</summary>
    public void IsKinematic(bool value)
    {
    }

    public void ReceiveSetSitWalk(bool sit, bool walk)
    {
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
