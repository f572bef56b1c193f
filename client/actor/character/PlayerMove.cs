using System.Numerics;

namespace Ironveil.Client;

/// <summary>Moves a character: the local player by input, remote players by the server's reports.</summary>
public partial class PlayerMove : Component
{
    /// <summary>
    /// A character that has just left the ground can still jump while its waist is less than this above it, in metres.
    /// While it stands, its waist is at 1 metre.
    /// </summary>
    public const float GROUND_CENTER_VALUE = 1.62f;

    /// <summary>Seconds between two steps.</summary>
    public const float MOVETIME = 0.3f;

    /// <summary>How much faster a character moves diagonally.</summary>
    public const float diagonalSpeed = 1.2f;

    /// <summary>The minimum time between two reports in seconds.</summary>
    public const float Input_Send_Time = 0.1f;

    /// <summary>No position has been received yet.</summary>
    public static readonly Vector3 NotInput = new(-10000);

    /// <summary>The factor by which objects fall faster than in reality.</summary>
    const float GravityFactor = 1.8f;

    /// <summary>How far below the waist the ground is searched, in metres.</summary>
    const float GroundSearchDepth = 20;

    /// <summary>The local player moves in steps of about this many seconds, or one per frame if that is shorter.</summary>
    const float LongestStep = 1 / 60f;

    /// <summary>Seconds before the next jump.</summary>
    const float JumpPause = 0.5f;

    /// <summary>The two bones that turn and bend the body.</summary>
    public Transform m_spine = null!;
    public Transform m_spine2 = null!;

    /// <summary>The requested direction, from the input or the server's report: x right, z forward.</summary>
    [NotStored] public Vector3 m_InputDir;
    [NotStored] public bool m_isLadder;

    /// <summary>Whether the body can move by itself. It can't for a moment while a vehicle pushes it.</summary>
    [NotStored] public bool isCanRun = true;

    Character? m_owner;

    /// <summary>The vertical speed in metres per second, upwards.</summary>
    float m_gravityAcc;

    /// <summary>The layer of the ground.</summary>
    int m_layer;

    /// <summary>From the waist, in metres; <see cref="GROUND_CENTER_VALUE"/> if there is no ground below.</summary>
    float m_groundDistance = GROUND_CENTER_VALUE;
    Vector3 groundNormal = Vector3.UnitY;

    /// <summary>The game time from which the local player can jump again.</summary>
    double nextJump;
    float aimAngle;

    /// <summary>The movement relative to the character: x right, z forward.</summary>
    public Vector3 m_currentDir { get; set; }

    /// <summary>In degrees; positive is down.</summary>
    public float AimAngle
    {
        get => aimAngle;
        set => aimAngle = value >= 180 ? value - 360 : value;
    }

    public CharacterBody Controller { get; set; } = null!;

    public bool IsGround { get; set; }

    public bool IsWalk { get; set; }

    /// <summary>Whether the input points forward.</summary>
    public bool IsFront { get; set; }

    [Unused]
    public bool IsJump => !IsGround;

    /// <summary>
    /// How far the eyes are below their normal height after a step up, in metres; negative after a step down. It
    /// smooths the view on stairs.
    /// </summary>
    public float StairLag { get; private set; }

    public bool IsMove => m_currentDir.LengthSquared() > 0.2f;

    /// <summary>The gun with which the player is aiming; null if they aren't.</summary>
    Gun? AimedGun => m_owner?.Inven?.CurrentWeapon.OrNull() is Gun { isAssist: true, IsActive: true } gun ? gun : null;

    bool isNowAssist => AimedGun is not null;

    /// <summary>
    /// Whether the player aims with a gun to which <see cref="SteadyAim"/> applies: all but shotguns, sniper rifles,
    /// revolvers and water guns.
    /// </summary>
    bool isCanAssist => AimedGun is
    {
        isWaterGun: false,
        _Data._Group: not Weapon.Group.ShotGun,
        WeaponType: not (PlayerAnimator.ThirdType.Sniper or PlayerAnimator.ThirdType.Boltaction
            or PlayerAnimator.ThirdType.Revolver),
    };

    /// <summary>Whether the local player has just jumped.</summary>
    bool m_jumpDelay => Clock.Now < nextJump;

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
        nextJump = 0;
    }

    /// <summary>Stops all movement.</summary>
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
            Run();
        }
        else
        {
            OtherMove();
        }

        SteadyAim();
        TurnLowerBody();
        if (m_owner.Status.IsDeath)
            Init();
    }

    /// <summary>Finds the ground below the waist, its distance and its material.</summary>
    public bool CheckGround()
    {
        var centre = Controller.Centre;
        var waist = Transform.Position + Transform.Up * centre.Y + Transform.Forward * centre.Z;
        m_groundDistance = GROUND_CENTER_VALUE;
        if (!Physics.Ray(waist, -Vector3.UnitY, out var hit, GroundSearchDepth, PersonModel.ObjectLayer))
            return false;

        m_layer = hit.Layer;
        m_groundDistance = hit.Distance;
        groundNormal = hit.Normal;
        // Nobody can walk on water.
        if (hit.Collider.IsTrigger)
            return false;

        // On a slope, the round end of the body touches the ground beside its centre.
        var radius = Controller.Radius;
        var slopeGap = radius / hit.Normal.Y - radius;
        return hit.Distance <= Transform.LocalScale.Y * (slopeGap + centre.Y + Controller.Skin);
    }

    /// <summary>
    /// The average vertical speed during a step, so that jumps have the same height at every frame rate.
    /// </summary>
    float GravityUpdate(float duration)
    {
        if (IsGround && m_gravityAcc <= 0)
        {
            m_gravityAcc = 0;
            return 0;
        }

        var previous = m_gravityAcc;
        m_gravityAcc -= duration * Physics.Gravity * GravityFactor;
        return (previous + m_gravityAcc) / 2;
    }

    /// <summary>
    /// Moves the local player. A long frame is divided into short steps, because a long one could end on a stair that
    /// several short ones climb.
    /// </summary>
    void Run()
    {
        var duration = MathF.Min(Clock.Delta, Clock.LongestMove);
        var steps = Math.Max(1, (int)MathF.Round(duration / LongestStep));
        for (var i = 0; i < steps; i++)
            Run(duration / steps);

        IdleWalkeRun(m_currentDir);
        Footstep(m_currentDir.LengthSquared());
    }

    void Run(float duration)
    {
        IsGround = CheckGround() || Controller.IsGrounded;
        var vertical = GravityUpdate(duration);
        var direction = FollowInput(duration);
        var movement = ClimbAxis() * direction.Z + Transform.Right * direction.X;
        var diagonalRate = 1 - MathF.Abs(MathF.Abs(m_InputDir.Z) - MathF.Abs(m_InputDir.X));
        movement *= m_owner!.Status.Current.MoveSpeed * float.Lerp(1, diagonalSpeed, diagonalRate);
        if (Util.IsSurvivorMode() && m_owner.BuffManager.isBuffTime(SurvivorItem.SurvivorItemType.SpeedUp))
            movement *= 2;

        var weaponFactor = GetWeight();
        m_footSoundTime = MOVETIME / weaponFactor;
        movement *= weaponFactor;
        if (m_owner.Inven?.CurrentWeapon.OrNull() is Sniper { IsZoom: true })
            movement *= 0.5f;

        if (m_isLadder)
        {
            m_gravityAcc = 0;
            vertical = Climb(movement.Y, duration);
        }

        if (!isCanRun || !Controller.IsActive)
            return;

        var previous = Transform.Position;
        Controller.Move(new Vector3(movement.X, vertical, movement.Z) * duration);
        var moved = Transform.Position - previous;
        FollowStairs(moved, duration);
        // A jump ends when the head touches a ceiling.
        if (!m_isLadder && vertical > 0 && moved.Y < vertical * duration / 2)
            m_gravityAcc = 0;
    }

    /// <summary>
    /// Adds how far the feet moved up or down in addition to the slope, and lets the eyes follow smoothly.
    /// </summary>
    void FollowStairs(Vector3 movement, float duration)
    {
        const float maxLag = 0.4f;
        const float speed = 16;
        if (IsGround && Controller.IsGrounded && !m_isLadder)
        {
            // How far down the slope leads over this distance. Without steps, the sum below is 0.
            var slopeDescent = (groundNormal.X * movement.X + groundNormal.Z * movement.Z) / groundNormal.Y;
            StairLag += movement.Y + slopeDescent;
        }

        StairLag = Math.Clamp(StairLag * MathF.Exp(-speed * duration), -maxLag, maxLag);
        if (MathF.Abs(StairLag) < 1e-4f)
            StairLag = 0;
    }

    /// <summary>Makes the movement follow the input smoothly. Returns its average during this time.</summary>
    Vector3 FollowInput(float duration)
    {
        var (end, average) =
            m_currentDir.Approach(m_InputDir * AnimationValue(), m_owner!.Status.Current.MoveAccel, duration);
        m_currentDir = end;
        return average;
    }

    /// <summary>
    /// The direction of forward input. On a ladder it is up, unless the player is leaving it at one of its ends.
    /// </summary>
    Vector3 ClimbAxis()
    {
        var isLeavingBottom = IsGround && m_currentDir.Z < 0;
        var isLeavingTop = m_isLadderExit && m_currentDir.Z > 0;
        return m_isLadder && !isLeavingBottom && !isLeavingTop ? Transform.Up : Transform.Forward;
    }

    /// <summary>The fraction of full speed. A crouched player has half the height and half the speed.</summary>
    float AnimationValue() => IsWalk ? 0.5f : m_owner?._PlayerSit?.GetHeight ?? 1;

    /// <summary>The fraction of full speed that remains with the weight of the held weapon.</summary>
    float GetWeight() => m_owner?.Inven?.CurrentWeapon.OrNull() is { } weapon ? (200 - weapon._Data.Weight) / 200f : 1;

    public void Jump()
    {
        if (m_owner == null || m_owner.isRideCar || (m_owner.IsMine && m_jumpDelay))
            return;

        nextJump = Clock.Now + JumpPause;
        // Just above the ground, such as after a step down, a jump is still possible.
        if (IsGround || m_groundDistance < GROUND_CENTER_VALUE)
            m_gravityAcc = m_owner.Status.Current.JumpPower;

        if (m_owner.IsMine)
            InGameSend.InputKey(KeyEvent.Jump, down: true, exceptMine: false);
    }

    /// <summary>Turns the body and the aim in the direction of the camera.</summary>
    public void GetPlayerCameraangle(Quaternion q)
    {
        var view = Angles.FromRotation(q);
        Transform.Euler = Transform.Euler with { Y = view.Y };
        AimAngle = view.X;
    }
}
