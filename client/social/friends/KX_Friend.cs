namespace Ironveil.Client;

/// <summary>A friend, or somebody who asks to become one. A value.</summary>
public struct KX_Friend
{
    public string nickname;

    /// <summary>1 online, 0 not connected.</summary>
    public short state;
    public byte server_id;
    public byte channel_id;
    public ushort room_id;
    public int rank;
    public int emblem_id;
    public int emblem_effect;
    public int title_id;
    public int title_effect;
    public string friend_facebook_uid;

    /// <summary>Country code.</summary>
    public int nCode;

    /// <summary>Shown as the clan's name.</summary>
    public string friend_clanid;
}
