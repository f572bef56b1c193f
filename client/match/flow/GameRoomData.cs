namespace Ironveil.Client;

/// <summary>
/// The room that the player is in: its settings, its members and where things lie at the start of a survival match.
/// One record for the whole process, filled by the servers' answers.
/// </summary>
public class GameRoomData
{
    /// <summary>An <see cref="EGameModeType"/>.</summary>
    public byte room_type;

    /// <summary>Kills, rounds or points that win, by mode; in practice the number of dummies.</summary>
    public byte condition;
    public bool autoFire;
    public bool enemy;

    /// <summary>Late joiners are let in.</summary>
    public bool intrude;
    public byte map;
    public bool teamswap;
    public byte mode;
    public uint encrypt_key;
    public uint shootsync_key;

    /// <summary>The match that just ended was in an event room: only then the bonuses below count.</summary>
    public bool guelilla_eventroom;

    /// <summary>Percent.</summary>
    public int event_exp;

    /// <summary>Percent.</summary>
    public int event_sp;
    public bool event_map;
    public bool event_type;
    public byte play_time;

    /// <summary>The room has spectator slots, from slot 12 on.</summary>
    public bool observer;

    /// <summary>The player watches this match.</summary>
    public bool isObserverUI;
    public ushort velmora_room_id;
    public bool invite_button_click;

    /// <summary>0 for no room.</summary>
    public ushort room_id;

    /// <summary>The player came into a room that was already playing.</summary>
    public bool isIntrudeCheck;
    public ushort max_user_count;

    /// <summary>A result was saved since the last reset.</summary>
    public bool success_played_game;
    public string quickmatch_captin_nick = "";
    public bool isquick_match;
    public bool isPlaying;

    /// <summary>What the room's match is doing, as the server last said.</summary>
    public GameRoom_Status status;

    /// <summary>Members by their id in the room.</summary>
    public readonly Dictionary<ushort, KX_GAMEROOM_USERINFO> room_userdata = [];

    /// <summary>Start slot by member id.</summary>
    public readonly Dictionary<int, byte> Survivor_User_Position = [];

    /// <summary>Kind of the prize box by spawn index.</summary>
    public readonly Dictionary<int, int> Survivor_Items = [];

    /// <summary>The member takes part without a body of its own.</summary>
    public bool IsSpectator(in KX_GAMEROOM_USERINFO member) => observer && member.pos >= GameModes.FirstSpectatorSlot;

    public bool HasRunningMatch => status is GameRoom_Status.LOADINGROOM_STATUS or GameRoom_Status.GAMINGROOM_STATUS;

    /// <summary>Takes over what the list of rooms says about this room. It has no size for rooms that are not listed.</summary>
    public void Take(in Room_Info listed)
    {
        status = (GameRoom_Status)listed.room_status;
        if (listed.maxuser_count > 0)
            max_user_count = listed.maxuser_count;
    }

    /// <summary>Leaves the room. Whether the player watches, and the room's capacity, stay as they are.</summary>
    public void Init()
    {
        room_type = 0;
        condition = 0;
        autoFire = false;
        enemy = false;
        intrude = false;
        map = 57;
        teamswap = false;
        mode = 0;
        encrypt_key = 0;
        shootsync_key = 0;
        guelilla_eventroom = false;
        event_exp = 0;
        event_sp = 0;
        event_map = false;
        event_type = false;
        play_time = 0;
        observer = false;
        velmora_room_id = 0;
        invite_button_click = false;
        room_id = 0;
        isIntrudeCheck = false;
        success_played_game = false;
        quickmatch_captin_nick = "";
        isquick_match = false;
        isPlaying = false;
        status = GameRoom_Status.WAITROOM_STATUS;
        room_userdata.Clear();
        Survivor_User_Position.Clear();
        Survivor_Items.Clear();
    }
}
