namespace Ironveil.Client;

/// <summary>A friend, or a player who sent a friend request.</summary>
public struct KX_Friend
{
    public string nickname;

    /// <summary>1 if online, 0 if offline.</summary>
    public short state;
    [Unused] public byte server_id;
    [Unused] public byte channel_id;
    [Unused] public ushort room_id;
    public int rank;
    public int emblem_id;
    public int emblem_effect;
    public int title_id;
    public int title_effect;
    [Unused] public string friend_facebook_uid;

    /// <summary>The country code.</summary>
    [Unused] public int nCode;

    /// <summary>Displayed as the name of the clan.</summary>
    public string friend_clanid;
}
