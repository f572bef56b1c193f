namespace Ironveil.Client;

public partial class Ingame
{
    /// <summary>This client moves the vehicles of a survival match.</summary>
    public bool isCaptioneRoom { get; private set; }

    /// <summary>Whose client moves them.</summary>
    public ushort captineID { get; set; }

    /// <summary>Who takes over, the next one first.</summary>
    public List<ushort> cationCandidate { get; } = [];

    /// <summary>Late joiners who have no character yet.</summary>
    public List<ushort> CreateWaitintrusionUsers { get; } = [];

    /// <summary>Anybody in the match: players, dummies and spectators.</summary>
    public static Character? FindUserByID(ushort id) => InGameReceive.Find(id);

    /// <summary>Whether a late joiner waits for its character; then it waits no longer.</summary>
    public bool FindIntrusionUserInWaitList(ushort IntrusionUserID) => CreateWaitintrusionUsers.Remove(IntrusionUserID);

    [Later]
    public void CreateIntrusionPlayer(ushort intrusionUserID)
    {
    }

    [Later]
    public void InitializeIntrusionPlayer(ushort intrusion_userid)
    {
    }

    [Later]
    public void IntrusionWait()
    {
    }

    [Later]
    public void RemoveExitPlayer(Character removePlayer)
    {
    }

    [Later]
    public void CaptainChange(ushort NewCaptainID)
    {
    }

    [Later]
    public void StuckUser(ushort Attackid, ushort victimid, string weapone)
    {
    }

    [Later]
    public void ChanreCaptionRoom(bool isCap)
    {
    }

    [Later]
    public void OffSurvivorItem(int pos)
    {
    }
}
