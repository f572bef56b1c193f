namespace Ironveil.Client;

/// <summary>The type of a channel, as in <see cref="KX_CHANNEL.channel_type"/>.</summary>
public enum CHANNEL_TYPE
{
    CT_GENERAL = 0,
    CT_TOURNAMENT = 1,
    CT_CHANNELSCRAMBLE = 2,
    CT_CLAN_CHANNEL = 4,

    /// <summary>For low ranks only.</summary>
    CT_RANK_CHANNEL = 8,
    Unknown = 255,
}
