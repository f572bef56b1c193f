namespace Ironveil.Client;

/// <summary>The channel for a player who hasn't chosen one.</summary>
public static class StartChannel
{
    /// <summary>A channel with fewer free places counts as full, because others may enter at the same time.</summary>
    const int Reserve = 5;

    /// <summary>Returns the number of the channel, starting at 1, or 0 if all are full.</summary>
    public static int Find(List<KX_CHANNEL> channels, int rank)
    {
        int FindOpen(CHANNEL_TYPE type) => 1 + channels.FindIndex(c =>
            c.channel_type == (int)type && c.current_user_count < c.max_user_count - Reserve);

        // New players start in a channel for low ranks, if one has room.
        var number = rank == 0 ? FindOpen(CHANNEL_TYPE.CT_RANK_CHANNEL) : 0;
        return number > 0 ? number : FindOpen(CHANNEL_TYPE.CT_GENERAL);
    }
}
