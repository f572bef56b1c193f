namespace Ironveil.Client;

/// <summary>
/// The player's room: its settings, its members, and the initial positions of a survival match. There is one object
/// per process, filled by the servers' answers.
/// </summary>
public class GameRoomData
{
    /// <summary>An <see cref="EGameModeType"/>.</summary>
    public byte room_type;

    /// <summary>
    /// The kills, rounds or points that win, depending on the mode. In practice mode, the number of dummies.
    /// </summary>
    public byte condition;
    public bool autoFire;

    [Unused] public bool enemy;

    /// <summary>Whether players can join late.</summary>
    public bool intrude;
    public byte map;
    public bool teamswap;

    /// <summary>Sent when a match starts. The mode of the room is <see cref="room_type"/>.</summary>
    [Unused] public byte mode;
    [Unused] public uint encrypt_key;
    [Unused] public uint shootsync_key;

    /// <summary>
    /// Whether the match that has just ended was in an event room. Only then do the bonuses below count.
    /// </summary>
    public bool guelilla_eventroom;

    /// <summary>The bonus on points in an event room, in percent.</summary>
    public int event_exp;

    /// <summary>The bonus on SP in an event room, in percent.</summary>
    public int event_sp;

    [Unused] public bool event_map;
    [Unused] public bool event_type;
    [Unused] public byte play_time;

    /// <summary>Whether the room has spectator slots, which start at slot 12.</summary>
    public bool observer;

    /// <summary>Whether the player is a spectator in this match.</summary>
    public bool isObserverUI;

    /// <summary>The room's id as sent when a match starts.</summary>
    [Unused] public ushort velmora_room_id;

    /// <summary>Whether the player is inviting others to the room.</summary>
    public bool invite_button_click;

    /// <summary>0 for no room.</summary>
    public ushort room_id;

    /// <summary>
    /// Whether the start button joins the room's running match instead of starting one. False again once the player
    /// has joined it, or was too late.
    /// </summary>
    public bool isIntrudeCheck;
    public ushort max_user_count;

    /// <summary>
    /// Set when the player's result of a match is saved. The room's page then tells the server that the player is
    /// back, and resets this.
    /// </summary>
    public bool success_played_game;

    /// <summary>The host of the room of a quick match; empty in other rooms.</summary>
    public string quickmatch_captin_nick = "";

    /// <summary>Whether the player has requested a quick match.</summary>
    public bool isquick_match;

    /// <summary>
    /// Whether the room's page shows the buttons for a running match: members see the start button instead of the
    /// ready button. Usually set together with <see cref="isIntrudeCheck"/>, but joining the match doesn't reset it.
    /// </summary>
    public bool isPlaying;

    /// <summary>The state of the room's match, as last reported by the server.</summary>
    public GameRoom_Status status;

    /// <summary>Members by their id in the room.</summary>
    public readonly Dictionary<ushort, KX_GAMEROOM_USERINFO> room_userdata = [];

    /// <summary>The spawn slot by member id.</summary>
    public readonly Dictionary<int, byte> Survivor_User_Position = [];

    /// <summary>
    /// The kinds of the pick-ups by spawn point, until <see cref="Ingame.Survivor_Item_Set"/> has created them.
    /// </summary>
    public readonly Dictionary<int, int> Survivor_Items = [];

    /// <summary>Whether the member takes part without a body.</summary>
    public bool IsSpectator(in KX_GAMEROOM_USERINFO member) => GameModes.IsForSpectators(member.pos, observer);

    public bool HasRunningMatch => status is GameRoom_Status.LOADINGROOM_STATUS or GameRoom_Status.GAMINGROOM_STATUS;

    /// <summary>
    /// Applies the room's entry of the room list. If the server hasn't listed the room, the client has created that
    /// entry itself, and it may have no size. The size then stays unchanged.
    /// </summary>
    public void Take(in Room_Info listed)
    {
        status = (GameRoom_Status)listed.room_status;
        if (listed.maxuser_count > 0)
            max_user_count = listed.maxuser_count;
    }

    /// <summary>
    /// Called when the player leaves the room. Afterwards everything is as in a new record, except whether the player
    /// is a spectator, and the size of the room.
    /// </summary>
    public void Init() => Util.ReplaceFields(this, new GameRoomData
    {
        map = (byte)MAP_INDEX.MAP_REPAIRCENTER,
        isObserverUI = isObserverUI,
        max_user_count = max_user_count,
    });
}
