namespace Ironveil.Client;

/// <summary>
/// Base class of the missions. It only handles the actions of the local player, and shows what the server reports
/// about everybody. Red attacks, and blue defends.
/// </summary>
public abstract class Mission
{
    /// <summary>The maximum distance in metres from the camera to a mission's place.</summary>
    protected const float Reach = 1;

    /// <summary>Repeats the report of the player's success until the server has confirmed it.</summary>
    readonly RepeatedRequest report = new();

    /// <summary>Whether the map has the markers for this mission.</summary>
    public abstract bool IsOnMap { get; }

    protected static Character? LocalPlayer => Character.MyPlayer.OrNull();

    protected static bool IsRed => LocalPlayer?.GetTeamFlag() == eTEAMFLAG.REDTEAM;

    protected static MissionUI Panel => InGameUI.instance!.missionUI;

    /// <summary>Called when the match starts, before the first round.</summary>
    public virtual void Begin()
    {
    }

    public abstract void StartRound();

    /// <summary>Runs in every frame of a round, also while the player is dead.</summary>
    public abstract void Check(Character player);

    /// <summary>
    /// Called at the end of a round. Hides the state of the mission, because the winner is announced in the same place.
    /// </summary>
    public virtual void EndRound()
    {
    }

    /// <summary>Called when the local player has died.</summary>
    public virtual void Die()
    {
    }

    /// <summary>Repeats the report of the player's success until the server answers.</summary>
    /// <param name="undo">Called if the server never answers, so that the player can try again.</param>
    protected void Report(Action send, Action undo)
    {
        const int attempts = 4;
        if (LocalPlayer is { } player)
            report.Send(player, attempts, send, undo);
    }

    /// <summary>Called when the server has answered or the round is over.</summary>
    protected void EndReport() => report.End();

    /// <summary>The marker at which the player is looking within a distance.</summary>
    protected static Collider? LookedAt(Character player, float maxDistance)
    {
        if (player._PlayerCamera.OrNull() is not { } camera)
            return null;

        var mask = 1 << Layers.NumberOf(PersonModel.LayerName.Interaction);
        return Physics.Ray(camera.GetRay(), out var hit, maxDistance, mask) ? hit.Collider : null;
    }
}
