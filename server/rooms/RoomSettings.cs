using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The settings that the host of a room chooses.</summary>
public sealed class RoomSettings
{
    public EGameModeType Mode { get; set; }

    public string Name { get; set; } = "";

    /// <summary>The number of open slots.</summary>
    public byte Size { get; set; } = GameModes.MaxRoomSize;

    public bool AutoFire { get; set; } = true;

    public bool IsPrivate { get; set; }

    public string Password { get; set; } = "";

    public byte TitleColor { get; set; }

    /// <summary>The last four slots are for spectators.</summary>
    public bool HasSpectators { get; set; }

    /// <summary>Players can join a running match.</summary>
    public bool AllowsLateJoining { get => field && Mode != EGameModeType.MODETYPE_SURVIVOR; set; }

    /// <summary>The teams change sides after each match. A client never changes sides during a match.</summary>
    public bool SwapsTeams { get; set; }

    /// <summary>The number of kills, points or rounds needed to win. In practice mode, the number of targets.</summary>
    public byte Condition { get; set; }

    /// <summary>
    /// A <see cref="MAP_INDEX"/>. Survival only works on its own maps. It uses the first one until the host selects
    /// another. All other modes accept any map.
    /// </summary>
    public byte Map
    {
        get => RoomRules.IsPlayable(Mode, field) ? field : (byte)RoomRules.SurvivalMaps[0];
        set;
    } = (byte)MAP_INDEX.MAP_REPAIRCENTER;

    public bool IsForSpectators(byte slot) => GameModes.IsForSpectators(slot, HasSpectators);

    /// <summary>
    /// uint8 mode, text name, uint8 size, bool auto fire, bool view in the match, bool private, text password, uint8
    /// title colour, bool spectators, text spectator password, bool late joining, bool team swap.
    /// </summary>
    public static RoomSettings Read(Packet packet)
    {
        packet.Read(out byte mode);
        packet.Read(out string name);
        packet.Read(out byte size);
        packet.Read(out bool autoFire);
        packet.Read(out bool _);
        packet.Read(out bool isPrivate);
        packet.Read(out string password);
        packet.Read(out byte color);
        packet.Read(out bool hasSpectators);
        packet.Read(out string _);
        packet.Read(out bool allowsLateJoining);
        packet.Read(out bool swapsTeams);
        return new RoomSettings
        {
            Mode = (EGameModeType)mode,
            Name = name,
            Size = hasSpectators ? GameModes.MaxRoomSize : Math.Clamp(size, (byte)1, GameModes.MaxRoomSize),
            AutoFire = autoFire,
            IsPrivate = isPrivate,
            Password = isPrivate ? password : "",
            TitleColor = color,
            HasSpectators = hasSpectators,
            AllowsLateJoining = allowsLateJoining && !hasSpectators,
            SwapsTeams = swapsTeams,
            Condition = ((EGameModeType)mode).Info().DefaultCondition,
        };
    }
}
