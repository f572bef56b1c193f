namespace Ironveil.Client;

/// <summary>
/// A question that appears by itself. The player may be clicking or going back at that moment, and means the page below.
/// </summary>
public abstract class UnrequestedPopup : UIBase
{
    /// <summary>The time that a player needs to notice the question, in seconds.</summary>
    const double ReactionTime = 0.4;

    double appearedAt = double.NegativeInfinity;

    /// <summary>Whether the player can't have read the question yet. An answer must then be ignored.</summary>
    protected bool IsUnread => Clock.Now < appearedAt + ReactionTime;

    /// <summary>Call this when the popup shows a new question, also if it was already open.</summary>
    protected void ShowQuestion() => appearedAt = Clock.Now;

    /// <summary>Declines, unless it is too early for that.</summary>
    protected void Decline()
    {
        if (!IsUnread)
            OnClose();
    }

    public override void OnBackKey() => Decline();
}
