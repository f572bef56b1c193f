namespace Ironveil.Server;

/// <summary>A reward for each day on which a player comes.</summary>
public sealed class AttendanceArea
{
    public AttendanceArea(LobbyServer lobby)
    {
        lobby.On(KX_ATTENDANCE_INFO_REQ, (player, _) => player.Send(KX_ATTENDANCE_INFO_ACK, p =>
        {
            p.Write(0);
            p.Write(true);
            p.WriteInts(0, 0);
        }));
    }
}
