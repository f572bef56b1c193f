namespace Ironveil.Client;

public enum eSeverType
{
    None = 0,
    Beginner = 1,
    Middle = 2,
    Free = 3,
    Clan = 4,
    ClanLadder = 5,
    PrivateLadder = 6,
}

/// <summary>
/// The channel list stores its selected channel here, but nothing reads it. Nothing uses the other members.
/// </summary>
public sealed class ChannelState : Singleton<ChannelState>
{
    public const int maxServerCount = 3900;
    public const int maxChannelCount = 300;
    public const int maxChannel = 13;

    /// <summary>The text number for the first kind. The others follow.</summary>
    const int BeginnerText = 1794;

    string serverName = "";
    int channelIndex;

    public string GetServer => serverName;

    public int GetChannel => channelIndex;

    public void SetServer(eSeverType server) =>
        serverName = server is >= eSeverType.Beginner and <= eSeverType.PrivateLadder
            ? TLanguageManager.GetText(BeginnerText + (server - eSeverType.Beginner))
            : "";

    public void SetChannel(int index) => channelIndex = index;

    public int AutoChannelEnter() => 1;
}
