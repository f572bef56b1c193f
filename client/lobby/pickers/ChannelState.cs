/*
 * Holds the selected channel's number and a server kind's name, both in memory only.
 */
namespace Ironveil.Client;

/// <summary>
/// The values from Beginner to PrivateLadder must stay consecutive, because SetServer calculates
/// text numbers from them.
/// </summary>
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

/// <summary>The channel list stores its selected channel here.</summary>
public sealed class ChannelState : Singleton<ChannelState>
{
    [Unused] public const int maxServerCount = 3900;
    [Unused] public const int maxChannelCount = 300;
    [Unused] public const int maxChannel = 13;

    /// <summary>The text number for the first kind. The others follow.</summary>
    const int BeginnerText = 1794;

    string serverName = "";
    int channelIndex;

    [Unused]
    public string GetServer => serverName;

    [Unused]
    public int GetChannel => channelIndex;

    /// <summary>
    /// Clan, for example, gives text 1794 + (4 - 1) = 1797. None and undefined values give an empty
    /// name.
    /// </summary>
    [Unused]
    public void SetServer(eSeverType server) =>
        serverName = server is >= eSeverType.Beginner and <= eSeverType.PrivateLadder
            ? TLanguageManager.GetText(BeginnerText + (server - eSeverType.Beginner))
            : "";

    /// <summary>
    /// ChannelSelectUI.Init calls this whenever it fills its list; a click on a card doesn't.
    /// </summary>
    public void SetChannel(int index) => channelIndex = index;

    [Unused]
    public int AutoChannelEnter() => 1;
}
