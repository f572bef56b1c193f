namespace Ironveil.Client;

public partial class PlayerMove
{
    /// <summary>Metres above a ladder at which its top is behind one.</summary>
    const float LadderGap = 0.01f;

    Collider? ladder;

    /// <summary>The frame in which the last ladder was left.</summary>
    int ladderLeftIn = -2;

    /// <summary>For a frame after a ladder was left.</summary>
    bool m_isLadderExit => Clock.Frame <= ladderLeftIn + 1;

    protected override void WhenTriggerEntered(Collider other)
    {
        if (!IsOwnLadder(other))
            return;

        m_isLadder = true;
        ladder = other;
        InGameSend.Ladder(true);
    }

    protected override void WhenTriggerLeft(Collider other)
    {
        if (!IsOwnLadder(other))
            return;

        m_isLadder = false;
        ladderLeftIn = Clock.Frame;
        InGameSend.Ladder(false);
    }

    /// <summary>
    /// The vertical speed on a ladder. It leads just over the top: who can't walk on there stands still and does not hop.
    /// </summary>
    float Climb(float speed) => ladder == null
        ? speed
        : MathF.Min(speed, MathF.Max(0, ladder.Bounds.High.Y + LadderGap - Transform.Position.Y) / Clock.Delta);

    bool IsOwnLadder(Collider other) =>
        m_owner != null && m_owner.IsMine && other.IsTrigger && other.Owner.Layer == Layers.Named(PersonModel.LayerName.Ladder);
}
