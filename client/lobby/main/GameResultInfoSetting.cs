namespace Ironveil.Client;

/// <summary>Results of a match that the player hasn't been told yet.</summary>
public struct GameResultInfoSetting
{
    /// <summary>Whether there are supply keys to announce.</summary>
    public bool acquisition;
    public int keyValue;

    /// <summary>Whether there is a new rank to announce.</summary>
    public bool rankUp;
    public int beforeRank;
    public int afterRank;
}
