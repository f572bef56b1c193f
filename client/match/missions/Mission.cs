namespace Ironveil.Client;

/// <summary>
/// A mission as one client plays it: it looks after the own player alone, and shows what the server tells of everybody.
/// Red attacks, blue defends.
/// </summary>
public abstract class Mission
{
    /// <summary>Metres from the eye at which a place of a mission is reached.</summary>
    protected const float Reach = 1;

    /// <summary>What the player has achieved and the server has not confirmed yet.</summary>
    readonly RepeatedRequest report = new();

    /// <summary>The map has its markers.</summary>
    public abstract bool IsOnMap { get; }

    protected static Character? Own => Character.MyPlayer.OrNull();

    protected static bool IsRed => Own?.GetTeamFlag() == eTEAMFLAG.REDTEAM;

    protected static MissionUI Panel => InGameUI.instance!.missionUI;

    /// <summary>The match begins; the first round follows.</summary>
    public virtual void Begin()
    {
    }

    public abstract void StartRound();

    /// <summary>Every frame of a round, also while the player is dead.</summary>
    public abstract void Check(Character player);

    public virtual void EndRound()
    {
    }

    /// <summary>The own player has died.</summary>
    public virtual void Die()
    {
    }

    /// <summary>Reports what the player has achieved until the server answers.</summary>
    /// <param name="undo">Lets the player try again when the server never answers.</param>
    protected void Report(Action send, Action undo)
    {
        const int attempts = 4;
        if (Own is { } player)
            report.Send(player, attempts, send, undo);
    }

    /// <summary>The server has answered, or the round is over.</summary>
    protected void EndReport() => report.End();

    /// <summary>The marker that the player looks at from so near.</summary>
    protected static Collider? LookedAt(Character player, float reach) =>
        player._PlayerCamera.OrNull() is { } eye && Physics.Ray(eye.GetRay(), out var hit, reach, 1 << Layers.Named(PersonModel.LayerName.Interaction))
            ? hit.Collider
            : null;
}
