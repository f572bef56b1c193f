using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What the host of a room changes before a match. Requests of guests are dropped: some clients send them.</summary>
public sealed class RoomSettingsArea
{
    public RoomSettingsArea(LobbyServer lobby)
    {
        OnHost(lobby, 316, ChangeMap);
        OnHost(lobby, 1304, ChangeAutoFire);
        OnHost(lobby, 1308, ChangeMode);
        OnHost(lobby, 1310, ChangeCondition);
        OnHost(lobby, 1314, ChangeLateJoining);
        OnHost(lobby, 1318, ChangeTeamSwap);
    }

    static void OnHost(LobbyServer lobby, ushort message, Action<Room, Packet> change) => lobby.On(message, (player, packet) =>
    {
        if (player.Seat is { IsHost: true, Room: { Match: null } room })
            change(room, packet);
    });

    /// <summary>uint8 map.</summary>
    static void ChangeMap(Room room, Packet packet)
    {
        packet.Read(out byte map);
        if (!Enum.IsDefined((MAP_INDEX)map))
            return;

        room.Settings.Map = map;
        room.Tell(502, p => p.Write(map));
    }

    static void ChangeAutoFire(Room room, Packet packet)
    {
        packet.Read(out bool isOn);
        room.Settings.AutoFire = isOn;
        room.Tell(1305, p => p.Write(isOn));
        room.TellChannel(30054, p => WriteOption(p, room, isOn));
    }

    /// <summary>uint8 mode. It brings its own first condition: the clients show that one, but keep the old number.</summary>
    static void ChangeMode(Room room, Packet packet)
    {
        packet.Read(out byte mode);
        if (room.Settings.Mode.IsPractice() || !RoomRules.IsOffered((EGameModeType)mode, room.Channel))
            return;

        room.Settings.Mode = (EGameModeType)mode;
        room.Tell(1309, p => p.Write(mode));
        SetCondition(room, RoomRules.Conditions(room.Settings.Mode)[0]);
        room.TellChannel(404, p =>
        {
            p.Write(room.Id);
            p.Write(mode);
            p.Write((byte)0);
        });
    }

    /// <summary>uint8 condition.</summary>
    static void ChangeCondition(Room room, Packet packet)
    {
        packet.Read(out byte condition);
        if (RoomRules.Conditions(room.Settings.Mode).Contains(condition))
            SetCondition(room, condition);
    }

    static void SetCondition(Room room, byte condition)
    {
        room.Settings.Condition = condition;
        room.Tell(1311, p => p.Write(condition));
    }

    static void ChangeLateJoining(Room room, Packet packet)
    {
        packet.Read(out bool isOn);
        if (room.Settings.HasSpectators)
            return;

        room.Settings.TakesLate = isOn;
        room.Tell(1315, p => p.Write(isOn));
        room.TellChannel(409, p => WriteOption(p, room, isOn));
    }

    static void ChangeTeamSwap(Room room, Packet packet)
    {
        packet.Read(out bool isOn);
        room.Settings.SwapsTeams = isOn;
        room.Tell(1319, p => p.Write(isOn));
        room.TellChannel(411, p => WriteOption(p, room, isOn));
    }

    static void WriteOption(Packet packet, Room room, bool isOn)
    {
        packet.Write(room.Id);
        packet.Write(isOn);
    }
}
