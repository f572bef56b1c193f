namespace Ironveil.Client;

/// <summary>The channels of a game server, counted from 1 in the order of the list.</summary>
public static class ChannelRules
{
    /// <summary>They take only players of the first rank.</summary>
    public static readonly int[] ForBeginners = [11, 12];

    /// <summary>What the channels of the local server are for. The client's captions count on this order.</summary>
    public static CHANNEL_TYPE TypeOf(int number) =>
        ForBeginners.Contains(number) ? CHANNEL_TYPE.CT_RANK_CHANNEL
            : number < ForBeginners[0] ? CHANNEL_TYPE.CT_GENERAL
            : CHANNEL_TYPE.CT_CLAN_CHANNEL;
}
