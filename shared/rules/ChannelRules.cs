namespace Ironveil.Client;

/// <summary>The channels of a game server, numbered from 1 in the order of the list.</summary>
public static class ChannelRules
{
    /// <summary>
    /// How many room numbers each channel has. A request to enter a match contains the channel's number multiplied by
    /// this, plus the room's number.
    /// </summary>
    public const int RoomNumbers = 10000;

    /// <summary>The channels for low ranks only.</summary>
    public static readonly int[] ForBeginners = [11, 12];

    /// <summary>The types of the local server's channels. The client's names depend on this order.</summary>
    public static CHANNEL_TYPE TypeOf(int number)
    {
        if (ForBeginners.Contains(number))
            return CHANNEL_TYPE.CT_RANK_CHANNEL;

        return number < ForBeginners[0] ? CHANNEL_TYPE.CT_GENERAL : CHANNEL_TYPE.CT_CLAN_CHANNEL;
    }
}
