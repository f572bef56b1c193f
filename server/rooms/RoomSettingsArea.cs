using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Handles the settings that the host changes before a match. Requests from other members are ignored: some clients
/// send them.
/// </summary>
public sealed class RoomSettingsArea
{
    public RoomSettingsArea(LobbyServer lobby)
    {
        OnHost(lobby, KX_CHANGEGAMEMAP_REQ, ChangeMap);
        OnHost(lobby, KX_CHANGETHIRDVIEW_REQ, ChangeAutoFire);
        OnHost(lobby, KX_CHANGEGAMETYPE_REQ, ChangeMode);
        OnHost(lobby, KX_CHANGEVICTORYCONDITION_REQ, ChangeCondition);
        OnHost(lobby, KX_CHANGEINTRUDE_REQ, ChangeLateJoining);
        OnHost(lobby, KX_CHANGETEAMSWAP_REQ, ChangeTeamSwap);
    }

    static void OnHost(LobbyServer lobby, Message message, Action<Room, Packet> change) =>
        lobby.On(message, (player, packet) =>
    {
        if (player.Seat is { IsHost: true, Room: { Match: null } room })
            change(room, packet);
    });

    /// <summary>uint8 map.</summary>
    static void ChangeMap(Room room, Packet packet)
    {
        packet.Read(out byte map);
        if (Enum.IsDefined((MAP_INDEX)map) && RoomRules.IsPlayable(room.Settings.Mode, map))
            room.ChangeMap(map);
    }

    /// <summary>bool. In spite of its name, the message is about firing automatically.</summary>
    static void ChangeAutoFire(Room room, Packet packet)
    {
        packet.Read(out bool isOn);
        // Always on in the rookie channel: its clients show it as on, whatever the answer is.
        isOn |= room.Channel.Type == Channel.ForRookies;
        room.Settings.AutoFire = isOn;
        room.Notify(KX_CHANGETHIRDVIEW_ACK, p => p.Write(isOn));
        room.NotifyChannel(KX_PLATFORM_CHANGETHIRDVIEW_NOTICE, p => WriteOption(p, room, isOn));
    }

    /// <summary>uint8 mode. The new mode has its own win condition, which the clients need to be told.</summary>
    static void ChangeMode(Room room, Packet packet)
    {
        packet.Read(out byte mode);
        if (room.Settings.Mode.IsPractice() || !RoomRules.IsOffered((EGameModeType)mode, room.Channel))
            return;

        room.Settings.Mode = (EGameModeType)mode;
        room.Notify(KX_CHANGEGAMETYPE_ACK, p => p.Write(mode));
        SetCondition(room, room.Settings.Mode.Info().DefaultCondition);
        room.NotifyChannel(KX_CHANGEROOMTYPE_NOTICE, p =>
        {
            p.Write(room.Id);
            p.Write(mode);
            p.Write((byte)0); // unused
        });
    }

    /// <summary>uint8 condition.</summary>
    static void ChangeCondition(Room room, Packet packet)
    {
        packet.Read(out byte condition);
        if (room.Settings.Mode.Info().WinConditions.Contains(condition))
            SetCondition(room, condition);
    }

    static void SetCondition(Room room, byte condition)
    {
        room.Settings.Condition = condition;
        room.Notify(KX_CHANGEVICTORYCONDITION_ACK, p => p.Write(condition));
    }

    static void ChangeLateJoining(Room room, Packet packet)
    {
        packet.Read(out bool isOn);
        // It is always off in rooms with spectators.
        if (room.Settings.HasSpectators)
            return;

        // Nobody can join a running survival match.
        isOn &= room.Settings.Mode != EGameModeType.MODETYPE_SURVIVOR;
        room.Settings.AllowsLateJoining = isOn;
        room.Notify(KX_CHANGEINTRUDE_ACK, p => p.Write(isOn));
        room.NotifyChannel(KX_CHANGEINTRUDE_NOTICE, p => WriteOption(p, room, isOn));
    }

    static void ChangeTeamSwap(Room room, Packet packet)
    {
        packet.Read(out bool isOn);
        room.Settings.SwapsTeams = isOn;
        room.Notify(KX_CHANGETEAMSWAP_ACK, p => p.Write(isOn));
        room.NotifyChannel(KX_CHANGETEAMSWAP_NOTICE, p => WriteOption(p, room, isOn));
    }

    static void WriteOption(Packet packet, Room room, bool isOn)
    {
        packet.Write(room.Id);
        packet.Write(isOn);
    }
}
