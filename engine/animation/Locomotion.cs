using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Detects from a figure's movement how its legs move: whether it walks, climbs a ladder or is in the air, how fast and in
/// which direction. This also works for remote players, whose position comes over the network. It sets these parameters of
/// the animator:
/// <code>
/// Airborne, Climbing, Walking   what it does
/// Pace                          0.5 for walking and 1 for running; negative for walking backwards
/// StepSpeed                     the speed of its steps: 1 at 4 metres per second
/// </code>
/// With the parameter "OnTheSpot", it doesn't move but shows how it walks with "MoveSpeed" and "MultiMove".
/// </summary>
sealed class Locomotion(Animator animator, int mask)
{
    /// <summary>Vertical speed in metres per second from which the ground below the feet is checked.</summary>
    const float CheckAboveSpeed = 1.2f;

    /// <summary>Distance between feet and ground that is normal on steps and slopes, in metres.</summary>
    const float Gap = 0.45f;

    /// <summary>A figure that is faster than this, in metres per second, was teleported.</summary>
    const float TeleportSpeed = 40;

    /// <summary>How far above the feet the search for the ground starts, in metres.</summary>
    const float SearchHeight = 0.3f;

    /// <summary>The horizontal speed of a figure that gets ahead, in metres per second.</summary>
    const float MinAdvance = 0.8f;

    /// <summary>The value of the parameter "MoveSpeed" above which the figure tries to walk.</summary>
    const float MinMoveSpeed = 0.3f;

    /// <summary>The speeds in metres per second at which a figure starts and stops walking.</summary>
    const float StartSpeed = 0.8f, StopSpeed = 0.6f;

    /// <summary>The speeds in metres per second up to which a figure walks, and from which it runs.</summary>
    const float WalkingSpeed = 3.6f, RunningSpeed = 5.2f;

    /// <summary>The speed in metres per second for which the clips with steps are made.</summary>
    const float ClipSpeed = 4;

    /// <summary>Slow figures take shorter steps instead of slower ones, from this speed of the clips.</summary>
    const float SlowestSteps = 0.5f;

    /// <summary>The fraction of the remaining change that pace and direction make per second, at first.</summary>
    const float FollowRate = 14;

    /// <summary>How fast the legs turn at most, in degrees per second.</summary>
    const float MaxTurnSpeed = 600;

    /// <summary>The steepest slope that the feet follow, in metres up for each metre ahead.</summary>
    const float MaxSlope = 0.7f;

    Vector3? lastPosition;
    Vector3 speed;
    bool isBackward;
    bool wasStanding;
    float pace;

    /// <summary>The value that <see cref="Slope"/> approaches.</summary>
    Vector3 slopeGoal;

    /// <summary>The direction of the legs relative to the aim, in degrees.</summary>
    float legTurn;

    /// <summary>Whether the figure has just appeared here, such as after a respawn.</summary>
    public bool IsNewHere { get; private set; }

    public bool IsWalking { get; private set; }

    /// <summary>Whether the feet have no ground to stand on. This is also true on a ladder.</summary>
    public bool IsAirborne { get; private set; }

    /// <summary>Whether it only shows how it walks, without moving.</summary>
    public bool IsOnTheSpot { get; private set; }

    /// <summary>The direction of the legs relative to the figure, in degrees.</summary>
    public float LegYaw { get; private set; }

    /// <summary>The yaw of the figure in the world, in degrees.</summary>
    public float FigureYaw { get; private set; }

    /// <summary>The length of its steps as a fraction of those in the clips.</summary>
    public float StepLength { get; private set; } = 1;

    /// <summary>How far the ground rises for each metre along the x axis and along the z axis.</summary>
    public Vector3 Slope { get; private set; }

    /// <summary>Forgets where the figure was.</summary>
    public void Restart() => lastPosition = null;

    /// <param name="aim">The rotation of the upper body in the world.</param>
    public void Update(float delta, Quaternion aim)
    {
        var feet = animator.Transform.Position;
        MeasureSpeed(feet, delta);
        if (IsAirborne || MathF.Abs(speed.Y) > CheckAboveSpeed)
        {
            var start = feet + new Vector3(0, SearchHeight, 0);
            IsAirborne = !Physics.Ray(start, -Vector3.UnitY, out _, SearchHeight + Gap, mask);
        }

        // A figure that walks in the air without getting ahead is on a ladder.
        var horizontalSpeed = new Vector2(speed.X, speed.Z).Length();
        var triesToWalk = MathF.Abs(animator.GetFloat("MoveSpeed")) > MinMoveSpeed;
        var climbs = IsAirborne && triesToWalk && horizontalSpeed < MinAdvance;
        animator.SetBool("Airborne", IsAirborne && !climbs);
        animator.SetBool("Climbing", climbs);
        IsOnTheSpot = animator.GetBool("OnTheSpot");
        if (IsOnTheSpot)
        {
            WalkOnTheSpot();
            return;
        }

        Walk(horizontalSpeed, YawOf(Vector3.Transform(Vector3.UnitZ, aim)), delta);
        FollowSlope(horizontalSpeed, delta);
    }

    void MeasureSpeed(Vector3 position, float delta)
    {
        IsNewHere = lastPosition is null;
        if (lastPosition is { } previous && delta > 0)
        {
            var currentSpeed = (position - previous) / delta;
            IsNewHere = currentSpeed.Length() > TeleportSpeed;
            // The positions of remote players arrive unevenly, so smooth the speed. The end of a movement is clearer.
            var rate = currentSpeed.Length() < StopSpeed ? 40 : 20;
            speed = Vector3.Lerp(speed, currentSpeed, MathF.Min(1, delta * rate));
        }

        if (IsNewHere)
            speed = Vector3.Zero;

        lastPosition = position;
    }

    void WalkOnTheSpot()
    {
        pace = animator.GetFloat("MoveSpeed");
        IsWalking = pace != 0;
        animator.SetBool("Walking", IsWalking);
        animator.SetFloat("Pace", pace);
        animator.SetFloat("StepSpeed", animator.GetFloat("MultiMove", 1));
    }

    /// <param name="aimYaw">The direction of the upper body in degrees.</param>
    void Walk(float horizontalSpeed, float aimYaw, float delta)
    {
        var wasWalking = IsWalking;
        IsWalking = horizontalSpeed > (wasWalking ? StopSpeed : StartSpeed);
        FigureYaw = YawOf(animator.Transform.Forward);
        var figureTurn = Angles.Difference(aimYaw, FigureYaw);
        var legGoal = IsWalking ? DirectionOfSteps(aimYaw) : figureTurn;
        var follow = 1 - MathF.Exp(-FollowRate * delta);
        var maxTurn = MaxTurnSpeed * delta;
        // The angles are relative to the aim, so that the legs never turn behind the back.
        legTurn = IsNewHere ? legGoal : legTurn + Math.Clamp((legGoal - legTurn) * follow, -maxTurn, maxTurn);
        LegYaw = legTurn - figureTurn;

        var running = Math.Clamp((horizontalSpeed - WalkingSpeed) / (RunningSpeed - WalkingSpeed), 0, 1);
        var paceGoal = (1 + running) / 2 * (isBackward ? -1 : 1);
        pace = wasWalking ? pace + (paceGoal - pace) * follow : paceGoal;
        var stepSpeed = MathF.Max(horizontalSpeed / ClipSpeed, SlowestSteps);
        // It changes gradually, so that a lifted foot doesn't jump when the figure starts or stops.
        var stepLengthGoal = IsWalking ? horizontalSpeed / (ClipSpeed * stepSpeed) : 1;
        StepLength += (stepLengthGoal - StepLength) * follow;
        animator.SetBool("Walking", IsWalking);
        animator.SetFloat("Pace", pace);
        animator.SetFloat("StepSpeed", stepSpeed);
    }

    /// <summary>
    /// The direction in which the legs must point to walk exactly where the figure moves, relative to the aim. They walk
    /// forwards to the sides, and backwards if the figure moves diagonally back.
    /// </summary>
    float DirectionOfSteps(float aimYaw)
    {
        const float sideways = 90, diagonallyBack = 135, tolerance = 8;
        var direction = Angles.Difference(aimYaw, YawOf(speed));
        var limit = (sideways + diagonallyBack) / 2 + (isBackward ? -tolerance : tolerance);
        isBackward = MathF.Abs(direction) > limit;
        return isBackward ? direction - MathF.CopySign(180, direction) : direction;
    }

    /// <summary>
    /// Finds the slope of the ground: from the movement, which also works on stairs, or from the ground itself for a figure
    /// that stands. The last movement of that one may have been a jump.
    /// </summary>
    void FollowSlope(float horizontalSpeed, float delta)
    {
        var isStanding = !IsAirborne && !IsWalking;
        if (IsAirborne)
        {
            slopeGoal = Vector3.Zero;
        }
        else if (IsWalking)
        {
            var direction = new Vector3(speed.X, 0, speed.Z) / horizontalSpeed;
            slopeGoal = direction * Math.Clamp(speed.Y / horizontalSpeed, -MaxSlope, MaxSlope);
        }
        else if (IsNewHere || !wasStanding)
        {
            slopeGoal = SlopeBelow();
        }

        wasStanding = isStanding;
        Slope = IsNewHere ? slopeGoal : Vector3.Lerp(Slope, slopeGoal, 1 - MathF.Exp(-FollowRate * delta));
    }

    Vector3 SlopeBelow()
    {
        var start = animator.Transform.Position + new Vector3(0, SearchHeight, 0);
        if (!Physics.Ray(start, -Vector3.UnitY, out var ground, SearchHeight + Gap, mask))
            return Vector3.Zero;

        var slope = new Vector3(-ground.Normal.X, 0, -ground.Normal.Z) / ground.Normal.Y;
        return slope * MathF.Min(1, MaxSlope / slope.Length());
    }

    static float YawOf(Vector3 direction) => Angles.Degrees(MathF.Atan2(direction.X, direction.Z));
}
