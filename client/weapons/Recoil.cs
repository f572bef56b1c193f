using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The effect of shots and movement on the local player's aim: shots kick the view, scatter the following shots, and
/// open the crosshair. Each value moves to its target and then back to 0.
/// </summary>
public class Recoil
{
    /// <summary>A row of the table Recoil.</summary>
    public class Data
    {
        /// <summary>The size of the crosshair while standing.</summary>
        public float Move;

        /// <summary>How fast the crosshair follows movement.</summary>
        public float MoveValueIncrease;

        /// <summary>Added to the size of the crosshair while running.</summary>
        public float AddRun;

        /// <summary>Added to the size of the crosshair while in the air.</summary>
        public float AddJump;

        /// <summary>Added to the size of the crosshair while walking.</summary>
        public float AddWalk;

        /// <summary>The maximum opening of the crosshair.</summary>
        public float CrossMax;

        /// <summary>How much each shot opens the crosshair.</summary>
        public float CrossIncrease;

        /// <summary>How fast the crosshair closes.</summary>
        public float CrossDecrease;

        /// <summary>How fast the crosshair opens.</summary>
        public float CrossDiffer;

        /// <summary>The kick of the view per shot.</summary>
        public float Incline;

        [Unused] public float ImpactLimitWidth;

        /// <summary>The maximum scatter.</summary>
        public float ImpactMax;

        /// <summary>The scatter of the first shot.</summary>
        public float ImpactDefault;

        /// <summary>How much each shot adds to the scatter.</summary>
        public float ImpactIncrease;

        /// <summary>How fast the scatter decreases.</summary>
        public float ImpactDecrease;

        [Unused] public float ImpactForce;
    }

    /// <summary>A value that moves to a target.</summary>
    public struct Pair<T>
    {
        public T current;
        public T goal;
    }

    /// <summary>
    /// Seconds per step. Everything changes in fixed steps, so that guns behave the same at every frame rate.
    /// </summary>
    const float StepTime = 1 / 60f;

    /// <summary>The upward speed of the kick per second.</summary>
    const float KickSpeed = 100;

    /// <summary>The speed per second at which the kick goes back down.</summary>
    const float ReturnSpeed = 5;

    /// <summary>Added to these speeds while the kick is not at its target sideways.</summary>
    const float SideSpeed = 10;

    /// <summary>Guns with fewer rounds per minute than this kick like single-shot guns.</summary>
    const int SingleShotRate = 60;
    const float SingleShotKick = 10;

    /// <summary>Seconds since the last step.</summary>
    float sinceStep;

    /// <summary>The values of the held weapon.</summary>
    public Data Current = new();

    /// <summary>The kick of the camera: x is sideways, and a negative y is up.</summary>
    public Pair<Vector2> Rot;

    /// <summary>The scatter in hundredths.</summary>
    public Pair<float> Impact;

    /// <summary>How far shots have opened the crosshair.</summary>
    public Pair<float> CrossFire;

    /// <summary>How far posture and movement open the crosshair.</summary>
    public Pair<float> CrossMove;

    /// <summary>The kick in the last frame, multiplied by its duration.</summary>
    public Vector2 Push { get; private set; }

    /// <summary>
    /// The yaw and pitch at which a sniper rifle was fired, in degrees. The view returns to them during the kick. Null
    /// after the kick and with other weapons.
    /// </summary>
    public Vector2? SniperView;

    /// <summary>Whether the kick of the last shot has ended.</summary>
    public bool IsAtRest => Rot.current == default && Rot.goal == default;

    /// <summary>Applies one shot.</summary>
    public void Fire()
    {
        var random = Random.Shared;
        if (Character.MyPlayer.OrNull()?.Inven?.CurrentWeapon.OrNull() is { } held)
        {
            var kick = Current.Incline * (held._Data.RoundsPerMinute < SingleShotRate ? SingleShotKick : 1);
            Rot.goal.Y = Rot.current.Y - random.Between(kick / 2, kick);
            Rot.goal.X = Rot.current.X + random.Between(-Current.Incline / 2, Current.Incline / 2);
        }

        var scatter = random.Between(Current.ImpactIncrease / 2, Current.ImpactIncrease);
        Impact.goal = MathF.Min(Current.ImpactMax, Impact.current + scatter);
        if (Impact.current == 0)
            Impact.current = random.Between(-Current.ImpactDefault, Current.ImpactDefault);

        var opening = random.Between(Current.CrossIncrease / 2, Current.CrossIncrease);
        CrossFire.goal = MathF.Min(Current.CrossMax, CrossFire.current + opening);
    }

    /// <summary>Runs in every frame for a player.</summary>
    public void Update() => Advance(isPlayer: true);

    /// <summary>Runs in every frame for a spectator.</summary>
    public void UpdateRot() => Advance(isPlayer: false);

    void Advance(bool isPlayer)
    {
        Push = default;
        var remaining = Clock.Delta;
        while (sinceStep + remaining >= StepTime)
        {
            var untilStep = StepTime - sinceStep;
            Push += Rot.current * untilStep;
            remaining -= untilStep;
            sinceStep = 0;
            StepRot();
            if (isPlayer)
                StepAim();
        }

        Push += Rot.current * remaining;
        sinceStep += remaining;
    }

    void StepAim()
    {
        // The factors convert the values of the table to speeds per second.
        MoveToGoal(ref Impact, Current.ImpactIncrease * 10, Current.ImpactDecrease * 10);
        MoveToGoal(ref CrossFire, Current.CrossDiffer * 30, Current.CrossDecrease * 20);
        StepMove();
    }

    /// <summary>Moves the kick to its target, or back to 0 once it has arrived there.</summary>
    void StepRot()
    {
        if (Rot.goal.Y != Rot.current.Y)
            Rot.current = Rot.current.Towards(Rot.goal, StepTime * (Rot.goal.Y == 0 ? ReturnSpeed : KickSpeed));
        else
            Rot.goal.Y = 0;

        // This moves x and y together. Until x has arrived, the kick therefore also rises and sinks faster.
        if (Rot.goal.X != Rot.current.X)
            Rot.current = Rot.current.Towards(Rot.goal, StepTime * SideSpeed);
        else
            Rot.goal.X = 0;
    }

    /// <summary>Updates the part of the crosshair that depends on posture and movement.</summary>
    void StepMove()
    {
        if (Character.MyPlayer.OrNull() is { } player)
        {
            var isCrouched = player._PlayerSit?.IsSit == true;
            CrossMove.goal = isCrouched ? 0 : Current.Move;
            if (player.Move.OrNull() is { IsMove: true } move)
            {
                var isSlow = isCrouched || move.IsWalk;
                CrossMove.goal += isSlow ? Current.AddWalk : Current.AddRun;
                if (!move.IsGround)
                    CrossMove.goal += Current.AddJump;
            }
        }

        CrossMove.current = CrossMove.current.Towards(CrossMove.goal, StepTime * Current.MoveValueIncrease * 10);
    }

    /// <summary>Moves a value to its target, or back to 0 once it has arrived there.</summary>
    /// <param name="up">The speed towards the target per second.</param>
    /// <param name="down">The speed back to 0.</param>
    static void MoveToGoal(ref Pair<float> value, float up, float down)
    {
        if (value.goal == value.current)
            value.goal = 0;
        else
            value.current = value.current.Towards(value.goal, StepTime * (value.goal == 0 ? down : up));
    }

    public Vector2 GetRot() => Rot.current;

    /// <summary>A random deviation from the aim.</summary>
    public Vector3 GetImpact()
    {
        float RandomOffset() => Random.Shared.Between(-Impact.current, Impact.current) * 0.01f;
        return new Vector3(RandomOffset(), RandomOffset(), 0);
    }

    /// <summary>The size of the crosshair.</summary>
    public float GetCross() => (CrossFire.current + CrossMove.current) * 2;
}
