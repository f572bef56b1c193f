/*
 * Names the numbers in KX_CHANNEL.channel_type, which ReadChannel stores unchecked, so undefined
 * values can occur.
 */
namespace Ironveil.Client;

public enum CHANNEL_TYPE
{
    CT_GENERAL = 0,
    CT_TOURNAMENT = 1,
    CT_CHANNELSCRAMBLE = 2,
    CT_CLAN_CHANNEL = 4,
    CT_RANK_CHANNEL = 8,
    Unknown = 255,
}
