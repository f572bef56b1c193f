namespace Ironveil.Client;

// Ladders.
public partial class PlayerMove
{
    /// <summary>How far above a ladder its top counts as passed, in metres.</summary>
    const float LadderGap = 0.01f;

    Collider? ladder;

    /// <summary>The frame in which the last ladder was left.</summary>
    int ladderLeftIn = -2;

    /// <summary>
    /// True in the frame in which a ladder was left, and in the next one. If the player touches the ladder again by
    /// then, forward input leads over its top instead of up; see <see cref="ClimbAxis"/>.
    /// </summary>
    bool m_isLadderExit => Clock.Frame <= ladderLeftIn + 1;

    protected override void WhenTriggerEntered(Collider other)
    {
        if (!IsOwnLadder(other))
            return;

        m_isLadder = true;
        ladder = other;
        InGameSend.Ladder(isOnLadder: true);
    }

    protected override void WhenTriggerLeft(Collider other)
    {
        if (!IsOwnLadder(other))
            return;

        m_isLadder = false;
        ladderLeftIn = Clock.Frame;
        InGameSend.Ladder(isOnLadder: false);
    }

    /// <summary>
    /// The vertical speed on a ladder. It ends just above the top, so that a player who can't walk on from there
    /// stands still instead of hopping.
    /// </summary>
    float Climb(float speed, float duration) => ladder == null
        ? speed
        : MathF.Min(speed, MathF.Max(0, ladder.Bounds.High.Y + LadderGap - Transform.Position.Y) / duration);

    bool IsOwnLadder(Collider other) =>
        m_owner != null && m_owner.IsMine && other.IsTrigger
            && other.Owner.Layer == Layers.NumberOf(PersonModel.LayerName.Ladder);
}
