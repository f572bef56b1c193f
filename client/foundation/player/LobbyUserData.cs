namespace Ironveil.Client;

/// <summary>The page from which the player buys coins.</summary>
public enum MY_CURRENT_LOCATION
{
    NONE = 0,
    EVENT = 1,
    CAPSULESHOP = 2,
}

/// <summary>The signed-in player: identity, money, items, loadouts, characters, clan, channel and filters.</summary>
public partial class LobbyUserData
{
    /// <summary>Whether the server doesn't know yet that the player has arrived in the lobby.</summary>
    public bool login_client_loading;

    /// <summary>The player's serial number.</summary>
    public int my_usn;

    /// <summary>The number of the game server; the first one is 0.</summary>
    public ushort my_server;

    /// <summary>An <see cref="eGameServerType"/>.</summary>
    public byte my_server_type;

    /// <summary>The current channel, or the one being entered; the first one is 1.</summary>
    public byte my_channel;

    /// <summary>A <see cref="CHANNEL_TYPE"/>.</summary>
    public int my_channel_type;

    /// <summary>The colour of the nickname: a row of the table Colors, or empty.</summary>
    public string color_codename = "";

    /// <summary>The player's id in the channel.</summary>
    public int id;
    public string nick = "";
    public int rank;

    /// <summary>The serial number of the selected character.</summary>
    public int fg_usn;

    /// <summary>The player's SP.</summary>
    public int salary;
    public int cash;
    public int clan_coin;

    /// <summary>Coins for the capsule machines, bought with SP.</summary>
    public uint sp_coin;

    /// <summary>Coins for the capsule machines, bought with cash.</summary>
    public uint cash_coin;
    public uint supplybox_key;
    public uint supplybox_coin;
    [Unused] public string clan_id = "";
    public string clan_name = "";
    public GradeInClan clan_in_grade;

    /// <summary>
    /// Whether the player has lost their clan in the clan channel and hasn't left that yet. They may be in a match.
    /// </summary>
    public bool hasLostClan;

    /// <summary>The country code.</summary>
    public int nCode;
    public string User_email = "";

    /// <summary>The displayed emblem; 0 for none.</summary>
    public int current_emblem_define_id;

    /// <summary>The displayed title; 0 for none.</summary>
    public int current_title_define_id;
    public MY_CURRENT_LOCATION location;
    public PlatformType platform_type;

    /// <summary>The name of the player's account at the service with which they have signed in.</summary>
    public string platform_id = "";

    /// <summary>Whether the session server has sent its greeting.</summary>
    public bool session_server_connect;

    /// <summary>Whether the session server has found the player's account.</summary>
    public bool plaform_login_ack;

    /// <summary>Sent by the session server, which expects it in later requests.</summary>
    public ushort loginserver_id;

    /// <summary>Whether the player is changing the game server.</summary>
    public bool selecting_server;

    /// <summary>Sent by the game server that the player leaves, for the session server.</summary>
    public uint timestamp;

    [Unused] public bool background_return_check;
    [Unused] public bool already_platform_login;
    [Unused] public int duration;
    [Unused] public string nick_flag = "";
    [Unused] public int money;
    [Unused] public int s_point;
    [Unused] public int user_type;
    [Unused] public int core_coin;
    [Unused] public int normal_coin;
    [Unused] public int vipticket;
    [Unused] public PCBangType pcbang_type;
    [Unused] public string fb_email = "";
    [Unused] public string fb_id = "";

    /// <summary>A secret: never write it to a log or a file.</summary>
    [Unused] public string fb_access_token = "";
    [Unused] public int fb_auto_login = -1;
    [Unused] public bool isfacebook;
    [Unused] public bool knife_doubleup;
    [Unused] public int recoilbox_bronze_count;
    [Unused] public int recoilbox_silver_count;
    [Unused] public int recoilbox_gold_count;
    [Unused] public short spray_item;
    [Unused] public short db_id_of_applychangeitem;

    /// <summary>The loadouts.</summary>
    public readonly List<KX_WARE> kx_ware = [];

    /// <summary>Weapons and equipment by serial number.</summary>
    public readonly Dictionary<int, KX_ITEM> kx_item = [];

    /// <summary>The keys of <see cref="kx_item"/> in the order in which they arrived at login.</summary>
    public readonly List<int> kx_itemKey = [];
    public readonly List<KX_EMBLEM> kx_emblem = [];
    public readonly List<KX_TITLE> kx_title = [];

    /// <summary>Consumables by code, new ones last, so that a row keeps its position when others are added.</summary>
    public readonly OrderedDictionary<uint, KX_WEBITEM_DATA> kx_webitem = [];
    public readonly List<KX_CHARACTER> kx_character = [];

    /// <summary>Players in the channel by id.</summary>
    public readonly Dictionary<ushort, KX_CHANNELUSER> kx_channeluser = [];

    /// <summary>Friends by nickname.</summary>
    public readonly Dictionary<string, KX_Friend> kx_friend = [];

    /// <summary>
    /// For each pending list of the channel's players: whether it contains their rooms, because the answer doesn't say
    /// so. A match may start before the answer arrives.
    /// </summary>
    public readonly Queue<bool> requestedChannelLists = [];

    /// <summary>Players who sent a friend request, by nickname.</summary>
    public readonly Dictionary<string, KX_Friend> kx_request_friend = [];

    /// <summary>The last invitation to a room of this channel, until a page has shown it.</summary>
    public RoomInvitation? invitation;

    /// <summary>
    /// Whether the player was removed from their last room and hasn't read that yet. They may be in a match, so this
    /// must outlive its screens.
    /// </summary>
    public bool isKicked;

    /// <summary>The loadout in use. Values from 4 on are read as loadout 0.</summary>
    public int weaponType;

    /// <summary>The loadout shown in the inventory.</summary>
    public int nowViewWeaponType;
    public FILTER_GAMEMODE filter_GameMode = FILTER_GAMEMODE.ALL;
    public FILTER_STATE filter_State;
    public FILTER_INTRUSION filter_Intrusion;
    public string webShopId = "";

    /// <summary>
    /// Called when a login starts. Afterwards everything is as in a new record, except what is listed here.
    /// </summary>
    public void Init() => Util.ReplaceFields(this, new LobbyUserData
    {
        my_usn = my_usn,
        my_server = my_server,
        my_server_type = my_server_type,
        my_channel_type = my_channel_type,
        color_codename = color_codename,
        cash_coin = cash_coin,
        clan_in_grade = GradeInClan.GRADE_NOCLAN,
        User_email = User_email,
        platform_type = platform_type,
        platform_id = platform_id,
        session_server_connect = session_server_connect,
        loginserver_id = loginserver_id,
        timestamp = timestamp,
        nowViewWeaponType = nowViewWeaponType,
        webShopId = webShopId,
    });
}
