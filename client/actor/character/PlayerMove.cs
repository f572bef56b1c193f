using System.Numerics;

namespace Ironveil.Client;

/// <summary>Moves a character: the own one by its input, the others by what the server tells.</summary>
public partial class PlayerMove : Component
{
    /// <summary>Metres from the waist to the ground, above which a character is in the air.</summary>
    public const float GROUND_CENTER_VALUE = 1.62f;

    /// <summary>Seconds between two steps.</summary>
    public const float MOVETIME = 0.3f;
    public const float diagonalSpeed = 1.2f;

    /// <summary>Seconds between two reports at least.</summary>
    public const float Input_Send_Time = 0.1f;

    /// <summary>Nothing was told yet.</summary>
    public static readonly Vector3 NotInput = new(-10000);

    /// <summary>How much faster than in the real world things fall.</summary>
    const float Heaviness = 1.8f;

    /// <summary>Metres below the waist in which ground is looked for.</summary>
    const float GroundReach = 20;

    /// <summary>Seconds before the next jump.</summary>
    const float JumpPause = 0.5f;

    /// <summary>Two bones that turn and bend the body.</summary>
    public Transform m_spine = null!;
    public Transform m_spine2 = null!;

    /// <summary>Where the input, or the server's report, wants the character to go: x right, z forward.</summary>
    [NotStored] public Vector3 m_InputDir;
    [NotStored] public bool m_isLadder;

    /// <summary>The body may move by itself; vehicles take it away.</summary>
    [NotStored] public bool isCanRun = true;

    Character? m_owner;

    /// <summary>Metres a second, upwards.</summary>
    float m_gravityAcc;

    /// <summary>Of the ground.</summary>
    int m_layer;
    float m_groundDistance = GROUND_CENTER_VALUE;
    Vector3 groundNormal = Vector3.UnitY;

    /// <summary>Game time from which the own player may jump again.</summary>
    double jumpsAgain;
    float aimAngle;

    /// <summary>Way in the character's own frame: x right, z forward.</summary>
    public Vector3 m_currentDir { get; set; }

    /// <summary>Degrees, positive down.</summary>
    public float AimAngle
    {
        get => aimAngle;
        set => aimAngle = value >= 180 ? value - 360 : value;
    }

    public CharacterBody Controller { get; set; } = null!;

    public bool IsGround { get; set; }

    public bool IsWalk { get; set; }

    /// <summary>The input points forward.</summary>
    public bool IsFront { get; set; }

    public bool IsJump => !IsGround;

    /// <summary>
    /// Metres that the eyes are behind the feet, which stairs lift and lower by jerks: upwards positive.
    /// </summary>
    public float StairLag { get; private set; }

    public bool IsMove => m_currentDir.LengthSquared() > 0.2f;

    /// <summary>The held gun, while the player aims with it.</summary>
    Gun? AimedGun => m_owner?.Inven?.CurrentWeapon.OrNull() is Gun { isAssist: true, IsActive: true } gun ? gun : null;

    bool isNowAssist => AimedGun is not null;

    /// <summary>He aims with a gun that running and reloading lower.</summary>
    bool isCanAssist => AimedGun is
    {
        isWaterGun: false,
        _Data._Group: not Weapon.Group.ShotGun,
        WeaponType: not (PlayerAnimator.ThirdType.Sniper or PlayerAnimator.ThirdType.Boltaction or PlayerAnimator.ThirdType.Revolver),
    };

    /// <summary>The own player has only just jumped.</summary>
    bool m_jumpDelay => Clock.Now < jumpsAgain;

    protected override void WhenCreated()
    {
        m_footSoundTime = MOVETIME;
        Controller = Get<CharacterBody>()!;
    }

    protected override void WhenStarted()
    {
        if (!Util.IsIngame())
            return;

        m_owner = Get<Character>();
        Init();
    }

    protected override void WhenEnabled()
    {
        if (!Util.IsIngame())
            return;

        m_gravityAcc = 0;
        jumpsAgain = 0;
    }

    /// <summary>Stands still.</summary>
    public void Init()
    {
        m_currentDir = m_InputDir = default;
        m_isLadder = false;
    }

    protected override void EveryFrame()
    {
        if (!Util.IsIngame() || Controller == null || m_owner == null || m_owner.isRideCar)
            return;

        if (m_owner.IsMine)
        {
            IsGround = CheckGround() || Controller.IsGrounded;
            Run(GravityUpdate());
        }
        else
        {
            OtherMove();
        }

        LeaveAim();
        if (m_owner.Status.IsDeath)
            Init();
    }

    /// <summary>Looks for ground below the waist, and notes how far it is and what it is made of.</summary>
    public bool CheckGround()
    {
        var centre = Controller.Centre;
        var waist = Transform.Position + Transform.Up * centre.Y + Transform.Forward * centre.Z;
        m_groundDistance = GROUND_CENTER_VALUE;
        if (!Physics.Ray(waist, -Vector3.UnitY, out var hit, GroundReach, PersonModel.ObjectLayer))
            return false;

        m_layer = hit.Layer;
        m_groundDistance = hit.Distance;
        groundNormal = hit.Normal;
        // Nobody walks on water.
        if (hit.Collider.IsTrigger)
            return false;

        // On a slope the round end of the body stands beside the point below its middle.
        var radius = Controller.Radius;
        return hit.Distance <= Transform.LocalScale.Y * (radius / hit.Normal.Y - radius + centre.Y + Controller.Skin);
    }

    /// <summary>
    /// The vertical speed of this frame. A body that falls covers the mean of the speeds at both ends of a frame: so a
    /// jump is equally high at every frame rate.
    /// </summary>
    float GravityUpdate()
    {
        if (IsGround && m_gravityAcc <= 0)
            return m_gravityAcc = 0;

        var before = m_gravityAcc;
        m_gravityAcc -= Clock.Delta * Physics.Gravity * Heaviness;
        return (before + m_gravityAcc) / 2;
    }

    void Run(float vertical)
    {
        Ease();
        IdleWalkeRun(m_currentDir);
        Footstep(m_currentDir.LengthSquared());

        var way = ClimbAxis() * m_currentDir.Z + Transform.Right * m_currentDir.X;
        var diagonalRate = 1 - MathF.Abs(MathF.Abs(m_InputDir.Z) - MathF.Abs(m_InputDir.X));
        way *= m_owner!.Status.Current.MoveSpeed * float.Lerp(1, diagonalSpeed, diagonalRate);
        if (Util.IsSurvivorMode() && m_owner.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.SpeedUp))
            way *= 2;

        var weight = GetWeight();
        m_footSoundTime = MOVETIME / weight;
        way *= weight;
        if (m_owner.Inven?.CurrentWeapon.OrNull() is Sniper { IsZoom: true })
            way *= 0.5f;

        if (m_isLadder)
            (m_gravityAcc, vertical) = (0, Climb(way.Y));

        if (!isCanRun || !Controller.IsActive)
            return;

        var before = Transform.Position;
        Controller.Move(new Vector3(way.X, vertical, way.Z) * Clock.Delta);
        FollowStairs(Transform.Position - before);
        // Nobody sticks to a ceiling.
        if (!m_isLadder && vertical > 0 && Controller.Velocity.Y < vertical / 2)
            m_gravityAcc = 0;
    }

    /// <summary>Takes in what the feet rose or sank beyond the slope of the ground, and lets the eyes come after.</summary>
    void FollowStairs(Vector3 way)
    {
        const float longest = 0.4f;
        const float pace = 16;
        if (IsGround && Controller.IsGrounded && !m_isLadder)
            StairLag += way.Y + (groundNormal.X * way.X + groundNormal.Z * way.Z) / groundNormal.Y;

        StairLag = Math.Clamp(StairLag * MathF.Exp(-pace * Clock.Delta), -longest, longest);
        if (MathF.Abs(StairLag) < 1e-4f)
            StairLag = 0;
    }

    /// <summary>Lets the way follow the input.</summary>
    void Ease()
    {
        var rest = m_InputDir * AnimationValue() - m_currentDir;
        var step = m_owner!.Status.Current.MoveAccel * Clock.Delta;
        var length = rest.Length();
        m_currentDir += length <= step ? rest : rest * (step / length);
    }

    /// <summary>Where forward leads: up on a ladder, unless the feet want to leave it at one of its ends.</summary>
    Vector3 ClimbAxis()
    {
        var leaves = IsGround && m_currentDir.Z < 0 || m_isLadderExit && m_currentDir.Z > 0;
        return m_isLadder && !leaves ? Transform.Up : Transform.Forward;
    }

    /// <summary>Share of the whole pace that walking or crouching leaves.</summary>
    float AnimationValue() => IsWalk ? 0.5f : m_owner?._PlayerSit?.GetHeight ?? 1;

    /// <summary>Share of the pace that the held weapon's weight leaves.</summary>
    float GetWeight() => m_owner?.Inven?.CurrentWeapon.OrNull() is { } weapon ? (200 - weapon._Data.Weight) / 200f : 1;

    public void Jump()
    {
        if (m_owner == null || m_owner.isRideCar || m_owner.IsMine && m_jumpDelay)
            return;

        jumpsAgain = Clock.Now + JumpPause;
        if (IsGround || m_groundDistance < GROUND_CENTER_VALUE)
            m_gravityAcc = m_owner.Status.Current.JumpPower;

        if (m_owner.IsMine)
            InGameSend.InputKey(KeyEvent.Jump, true, false);
    }

    /// <summary>Takes over where the camera looks.</summary>
    public void GetPlayerCameraangle(Quaternion q)
    {
        var view = Angles.FromRotation(q);
        Transform.Euler = Transform.Euler with { Y = view.Y };
        AimAngle = view.X;
    }
}
