using System.Collections;

namespace Ironveil.Client;

/// <summary>Animates a character's body and, for the local player, the first-person weapon.</summary>
public partial class PlayerAnimator
{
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

    /// <summary>The names of the states.</summary>
    public static class AniType
    {
        public const string None = "None";
        public const string Idle = "Idle";
        public const string Reload = "Reload";
        public const string Fire = "Fire";
        public const string Equip = "Equip";
        public const string Unequip = "Unequip";
        public const string Fire2 = "Fire2";
        public const string Idle2 = "Idle2";
        public const string Reload2 = "Reload2";
        public const string Move = "Move";
    }

    /// <summary>The names of the parameters.</summary>
    public static class ParameterType
    {
        public const string Trigger = "Trigger";
        public const string WeaponType = "WeaponType";
        public const string AnimationType = "AnimationType";
        public const string Height = "Height";
        public const string MultiMove = "MultiMove";
        public const string MoveSpeed = "MoveSpeed";
        public const string Gender = "Gender";
        public const string EquipSpeed = "EquipSpeed";
        public const string Move = "Move";
    }

    /// <summary>After this many seconds without input, an idle animation plays.</summary>
    const float IdlePause = 10;

    /// <summary>
    /// How long after its end an animation is given up, in seconds. Normally its end is noticed within two frames.
    /// </summary>
    const float GiveUpTime = 0.25f;

    static readonly AnimationType[] m_AnimationTypes = Enum.GetValues<AnimationType>();

    Character? m_owner;

    /// <summary>The animation that was started last.</summary>
    AnimationType started;

    /// <summary>Waits for moments of an animation state. The next animation ends it.</summary>
    Routine? m_routine;
    float m_idle2Time;

    /// <summary>The animator of the local player's first-person weapon.</summary>
    public Animator? m_first { get; set; }

    /// <summary>The animator of the body.</summary>
    public Animator? m_third { get; set; }

    bool IsMine => m_owner.OrNull()?.IsMine == true;

    /// <summary>The animator that weapon actions wait for.</summary>
    public Animator? GetAnimator => (IsMine ? m_first : m_third).OrNull();

    /// <summary>The layer of <see cref="GetAnimator"/> that contains the weapon actions.</summary>
    public int GetLayer => IsMine ? 0 : 1;

    /// <summary>2 for a player with faster weapon changes, otherwise 1.</summary>
    public int GetSpeed => m_owner.OrNull()?.Status.Current.IsWeaponChangeSpeedUp == true ? 2 : 1;

    /// <param name="first">Null keeps the current one.</param>
    public void Init(Animator? first, Animator? third)
    {
        m_third = third;
        m_owner = third.OrNull()?.Owner.Parent?.Get<Character>();
        if (first != null)
            m_first = first;
    }

    /// <summary>Starts an animation. Actions that still wait for the previous one are dropped.</summary>
    /// <param name="w">How the character holds the weapon.</param>
    public void Set(AnimationType a, ThirdType w)
    {
        SetInteger(ParameterType.AnimationType, (int)a);
        m_third.OrNull()?.SetInt(ParameterType.WeaponType, (int)w);
        m_third.OrNull()?.SetFloat(ParameterType.EquipSpeed, GetSpeed);
        m_first.OrNull()?.SetFloat(ParameterType.EquipSpeed, GetSpeed);
        SetTrigger(ParameterType.Trigger);
        started = a;
        m_routine?.Stop();
        // The state only changes at the end of the frame. Until then, _Update must not replace it with the idle one.
        m_idle2Time = 0;
    }

    public void Set(Parameters p, int value)
    {
        if (ParameterToString(p) is { } name)
            SetInteger(name, value);
    }

    /// <summary>Sets a parameter of both animators.</summary>
    public void SetInteger(string s, int i)
    {
        m_third.OrNull()?.SetInt(s, i);
        m_first.OrNull()?.SetInt(s, i);
    }

    public void SetTrigger(string s)
    {
        m_third.OrNull()?.SetTrigger(s);
        m_first.OrNull()?.SetTrigger(s);
    }

    /// <summary>The current state. During a transition it is the one being left.</summary>
    public AnimationType GetCurrent()
    {
        if (GetAnimator is not { } animator)
            return AnimationType.None;

        var playing = animator.Current(GetLayer);
        foreach (var type in m_AnimationTypes)
        {
            if (AniToString(type) is { } name && playing.Is(name))
                return type;
        }

        return AnimationType.None;
    }

    public static string? AniToString(AnimationType a) => a switch
    {
        AnimationType.Idle => AniType.Idle,
        AnimationType.Reload => AniType.Reload,
        AnimationType.Fire => AniType.Fire,
        AnimationType.Equip => AniType.Equip,
        AnimationType.Unequip => AniType.Unequip,
        AnimationType.Fire2 => AniType.Fire2,
        AnimationType.Idle2 => AniType.Idle2,
        AnimationType.Reload2 => AniType.Reload2,
        AnimationType.Move => AniType.Move,
        _ => null,
    };

    /// <summary>Only parameters that both animators have in common have names here.</summary>
    public static string? ParameterToString(Parameters p) =>
        p is >= Parameters.Trigger and <= Parameters.Gender ? p.ToString() : null;

    /// <summary>Calls an action at a moment of an animation state, from 0 (start) to 1 (end).</summary>
    public void Event(AnimationType a, float normal, Action ac) => Event(a, [normal], [ac]);

    /// <summary>
    /// If the state ends by itself before all moments were reached, the remaining actions are called then. If it ends
    /// because <see cref="Set(AnimationType, ThirdType)"/> starts another animation or a ride begins, they are dropped.
    /// Otherwise they are always called, even if the state never begins, because the player's input may be blocked
    /// until then.
    /// </summary>
    public void Event(AnimationType a, float[] normals, Action[] acs)
    {
        if (m_owner.OrNull() is not { } owner || GetAnimator is not { } animator)
            return;

        if (AniToString(a) is not { } state)
            return;

        // The left gun of a pair has its own layer.
        const int leftGunLayer = 1;
        var isLeftGun = IsMine && a == AnimationType.Fire2 && owner.Inven?.CurrentWeapon.OrNull() is GunDual;
        var layer = isLeftGun ? leftGunLayer : GetLayer;
        var duration = animator.DurationOf(state, layer);
        // Working the bolt of a rifle begins after its shot.
        if (started != a && AniToString(started) is { } earlier)
            duration += animator.DurationOf(earlier, layer);

        var latestEnd = Clock.Now + duration + GiveUpTime;
        m_routine = owner.StartRoutine(WaitForMoments(owner, animator, layer, state, normals, acs, latestEnd));
    }

    static IEnumerator WaitForMoments(Character owner, Animator animator, int layer, string state, float[] normals,
        Action[] actions, double latestEnd)
    {
        // The weapon is drawn again after a ride.
        bool IsInterrupted() => animator == null || owner.isRideCar;
        bool IsLate() => Clock.Now > latestEnd;

        // A shot after a shot starts its state again without a transition, so that is already the new shot.
        do
            yield return null;
        while (!IsInterrupted() && !IsLate() && !Latest(animator, layer).Is(state));

        var isDone = new bool[actions.Length];
        while (!IsInterrupted())
        {
            var current = animator.Current(layer);
            var next = animator.Next(layer);
            // The state is over when it has faded out completely.
            var isOver = IsLate() || (!current.Is(state) && !next.Is(state));
            // It is the next state while it fades in, and the current one from then on, also while it fades out.
            var time = current.Is(state) ? current.Time : next.Time;
            for (var i = 0; i < actions.Length; i++)
            {
                var isTooEarly = !isOver && time < normals[i];
                if (isDone[i] || isTooEarly)
                    continue;

                isDone[i] = true;
                actions[i]();
            }

            if (isOver)
                yield break;

            yield return null;
        }
    }

    /// <summary>The state being entered, or outside a transition the one that is playing.</summary>
    static StateInfo Latest(Animator animator, int layer) =>
        animator.IsInTransition(layer) ? animator.Next(layer) : animator.Current(layer);

    /// <summary>How long the body needs to put a weapon away, in seconds.</summary>
    public float UnequipTime => (m_third.OrNull()?.ClipLength("unequip") ?? 0) / GetSpeed;

    /// <summary>The length of a shot's animation in seconds.</summary>
    public float GetAnimTShootime() => GetAnimator?.ClipLength("shoot") ?? 0;

    /// <summary>Jumps to another moment of a state, unless another one has begun.</summary>
    public void JaumpAnimation(float jumpTime, AnimationType a)
    {
        if (GetAnimator is not { } animator || AniToString(a) is not { } state)
            return;

        if (Latest(animator, GetLayer).Is(state))
            animator.Play(state, GetLayer, jumpTime);
    }

    /// <summary>
    /// Runs in every frame for the local player: starts an idle animation after a while, unless the player is aiming.
    /// </summary>
    public void _Update()
    {
        if (GetCurrent() == AnimationType.Idle)
        {
            m_idle2Time += Clock.Delta;
            if (m_idle2Time <= IdlePause || m_owner.OrNull()?.Inven?.CurrentWeapon.OrNull() is Gun { isAssist: true })
                return;

            m_first.OrNull()?.SetInt(ParameterType.AnimationType, (int)AnimationType.Idle2);
            m_first.OrNull()?.SetTrigger(ParameterType.Trigger);
        }

        m_idle2Time = 0;
    }
}
