using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Keeps a foot in its place while it stands on the ground, also on a slope. A figure that turns or stops takes small steps
/// until its feet are below the body again.
/// </summary>
sealed class Footing(Transform figure, Locomotion movement)
{
    /// <summary>How far a foot may stand from its place in the animation before the figure takes a step.</summary>
    const float MaxLag = 0.12f, MaxTurn = 30;

    /// <summary>No leg reaches further than this, in metres and degrees.</summary>
    const float Reach = 0.45f, MaxTwist = 60;

    /// <summary>The height in metres above which a foot of a walking figure doesn't stand on the ground.</summary>
    const float LiftedHeight = 0.03f;

    /// <summary>How long a foot takes to get back to its place in the animation, in seconds.</summary>
    const float StepTime = 0.2f;

    /// <summary>How high a foot is lifted on this way: for each metre, and at least.</summary>
    const float Steepness = 0.3f, MinStepHeight = 0.07f;

    readonly Foot left = new(), right = new();
    bool wasWalking;

    /// <summary>Corrects the positions of the feet relative to the figure, and their rotations.</summary>
    public void Place(ref Vector3 leftPosition, ref Vector3 leftStep, ref Vector3 rightPosition, ref Vector3 rightStep)
    {
        var hasStopped = wasWalking && !movement.IsWalking;
        wasWalking = movement.IsWalking;
        Place(left, right, hasStopped, ref leftPosition, ref leftStep);
        Place(right, left, hasStopped, ref rightPosition, ref rightStep);
    }

    /// <param name="position">The position of the foot in the animation.</param>
    /// <param name="step">Its rotation.</param>
    void Place(Foot foot, Foot other, bool hasStopped, ref Vector3 position, ref Vector3 step)
    {
        var goal = figure.ToWorld(position);
        var goalYaw = movement.FigureYaw + step.Y;
        var isLifted = movement.IsAirborne || (movement.IsWalking && position.Y > LiftedHeight);
        foot.Lag = (foot.Position - goal) with { Y = 0 };
        foot.Turn = Angles.Difference(goalYaw, foot.Yaw);
        if (movement.IsNewHere)
            foot.FollowAnimation();
        else if (foot.IsPlanted ? isLifted || MustStep(foot, other) : hasStopped)
            foot.Lift();

        if (foot.IsPlanted)
            foot.Turn = Math.Clamp(foot.Turn, -MaxTwist, MaxTwist);
        else
            position.Y = MathF.Max(position.Y, foot.Swing(isLifted));

        foot.Position = goal + foot.Lag;
        foot.Yaw = goalYaw + foot.Turn;
        // On a slope, the ground below the foot isn't as high as below the body.
        var rise = Vector3.Dot(foot.Position - figure.Position, movement.Slope);
        position = figure.ToLocal(foot.Position) with { Y = position.Y + rise };
        step.Y += foot.Turn;
    }

    /// <summary>Whether a foot on the ground is too far from its place, so that the figure has to take a step.</summary>
    bool MustStep(Foot foot, Foot other)
    {
        var distance = foot.Lag.Length();
        var isFarOff = distance > MaxLag || MathF.Abs(foot.Turn) > MaxTurn;
        // While a figure walks, the animation does the steps. Otherwise, one foot steps after the other.
        var canStep = !movement.IsWalking && other.IsPlanted;
        return distance > Reach || (isFarOff && canStep);
    }

    sealed class Foot
    {
        /// <summary>The position in the world in the last frame.</summary>
        public Vector3 Position;

        /// <summary>The same for its direction, in degrees.</summary>
        public float Yaw;

        /// <summary>How far it is from its place in the animation.</summary>
        public Vector3 Lag;

        /// <summary>How far it is turned from its direction in the animation, in degrees.</summary>
        public float Turn;

        /// <summary>The values of <see cref="Lag"/> and <see cref="Turn"/> when it was lifted.</summary>
        Vector3 startLag;
        float startTurn;

        /// <summary>How much of the way back to its place it has covered, from 0 to 1.</summary>
        float progress = 1;

        /// <summary>How high it is lifted on this way, in metres. The animation may lift it higher.</summary>
        float stepHeight;

        public bool IsPlanted { get; private set; }

        public void FollowAnimation()
        {
            IsPlanted = false;
            progress = 1;
        }

        /// <summary>Starts moving the foot back to its place in the animation.</summary>
        public void Lift()
        {
            IsPlanted = false;
            startLag = Lag;
            startTurn = Turn;
            progress = 0;
            stepHeight = MathF.Max(MinStepHeight, Lag.Length() * Steepness);
        }

        /// <summary>Moves the foot on, and plants it at the end. Returns its height in metres.</summary>
        public float Swing(bool isLiftedByAnimation)
        {
            progress = MathF.Min(1, progress + Clock.Delta / StepTime);
            var remaining = 1 - progress * progress * (3 - 2 * progress);
            Lag = startLag * remaining;
            Turn = startTurn * remaining;
            IsPlanted = progress == 1 && !isLiftedByAnimation;
            return stepHeight * MathF.Sin(progress * MathF.PI);
        }
    }
}
