namespace Ironveil.Client;

/// <summary>Drives a character's body and, for the own player, the weapon before the eye.</summary>
[Later]
public class PlayerAnimator
{
    public enum AnimationType
    {
        None = 0,
        Idle = 1,
        Reload = 2,
        Fire = 3,
        Equip = 4,
        Unequip = 5,
        Fire2 = 6,
        Idle2 = 7,
        Reload2 = 8,
        Move = 9,
    }

    /// <summary>How a weapon is held.</summary>
    public enum ThirdType
    {
        None = 0,
        Rifle = 1,
        Pistol = 2,
        Knife = 3,
        Grenade = 4,
        Sniper = 5,
        BaseballBat = 6,
        DualSmg = 7,
        Famas = 8,
        GripRifle = 9,
        Boltaction = 10,
        Revolver = 11,
        Flintlock = 12,
        P90 = 13,
        Hatchet = 14,
        Katana = 15,
        Ots48k = 16,
        Uzi = 17,
        DualPistol = 18,
    }

    public enum Parameters
    {
        None = 0,
        Trigger = 1,
        WeaponType = 2,
        AnimationType = 3,
        Height = 4,
        MultiMove = 5,
        MoveSpeed = 6,
        Gender = 7,
        EquipSpeed = 8,
        Move = 9,
    }

    /// <summary>The weapon before the own player's eye.</summary>
    public Animator? m_first { get; set; }

    /// <summary>The body.</summary>
    public Animator? m_third { get; set; }

    /// <summary>The one that weapon steps wait for.</summary>
    public Animator? GetAnimator => null;

    public int GetLayer => 0;

    /// <summary>2 for a player who changes weapons faster, else 1.</summary>
    public int GetSpeed => 1;

    public void Init(Animator? first, Animator? third)
    {
    }

    public void Set(AnimationType a, ThirdType w)
    {
    }

    public void Set(Parameters p, int value)
    {
    }

    public void SetInteger(string s, int i)
    {
    }

    public void SetTrigger(string s)
    {
    }

    public AnimationType GetCurrent() => AnimationType.None;

    public static string AniToString(AnimationType a) => a.ToString();

    public static string? ParameterToString(Parameters p) => null;

    /// <summary>Does something at a moment of a state, 0 for its start and 1 for its end.</summary>
    public void Event(AnimationType a, float normal, Action ac)
    {
    }

    public void Event(AnimationType a, float[] normals, Action[] acs)
    {
    }

    /// <summary>Seconds that a shot's animation takes.</summary>
    public float GetAnimTShootime() => 0;

    public void JaumpAnimation(float jumpTime, AnimationType a)
    {
    }

    /// <summary>Every frame, for the own player.</summary>
    public void _Update()
    {
    }
}
