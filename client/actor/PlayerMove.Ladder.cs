namespace Ironveil.Client;

public partial class PlayerMove
{
    /// <summary>The frame in which the last ladder was left.</summary>
    int ladderLeftIn = -2;

    /// <summary>For a frame after a ladder was left.</summary>
    bool m_isLadderExit => Clock.Frame <= ladderLeftIn + 1;

    protected override void WhenTriggerEntered(Collider other)
    {
        if (!IsOwnLadder(other))
            return;

        m_isLadder = true;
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

    bool IsOwnLadder(Collider other) =>
        m_owner != null && m_owner.IsMine && other.IsTrigger && other.Owner.Layer == Layers.Named(PersonModel.LayerName.Ladder);
}
