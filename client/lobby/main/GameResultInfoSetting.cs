namespace Ironveil.Client;

/// <summary>What a match brought and the player has not been told yet.</summary>
public struct GameResultInfoSetting
{
    /// <summary>There are supply keys to tell of.</summary>
    public bool acquisition;
    public int keyValue;

    /// <summary>There is a new rank to tell of.</summary>
    public bool rankUp;
    public int beforeRank;
    public int afterRank;
}
