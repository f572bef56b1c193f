/*
 * Groups the handlers for messages of a running match and its room. They share one shape, a static
 * method that takes a Packet and returns nothing, so one delegate type can hold whichever handler
 * fits a message. The bodies here are empty: the packet is neither read nor released, and no game
 * state changes.
 */
namespace Ironveil.Client;

public static partial class InGameReceive
{
    public static void DedicateServerConnectSuccess(Packet packet)
    {
    }

    public static void UpdateLatency(Packet packet)
    {
    }

    public static void Fire(Packet packet)
    {
    }

    public static void Move(Packet packet)
    {
    }

    /// <summary>
    /// Inside this class the simple name Input finds this method first, so a key check such as
    /// Input.WasPressed needs the qualified name of the type here.
    /// </summary>
    public static void Input(Packet packet)
    {
    }

    public static void Animation(Packet packet)
    {
    }

    public static void Bomb(Packet packet)
    {
    }

    public static void UpdateKillInfo(Packet packet)
    {
    }

    public static void ExitPlayerDuringGameACK(Packet packet)
    {
    }

    public static void MissionObjectInstallComplete(Packet packet)
    {
    }

    public static void MissionObjectDismantlingComplete(Packet packet)
    {
    }

    public static void MissionObjectExplosion(Packet packet)
    {
    }

    public static void ThrowGrenade(Packet packet)
    {
    }

    public static void SitWalk(Packet packet)
    {
    }

    public static void ProcessAllAround(Packet packet)
    {
    }

    public static void TimerStart(Packet packet)
    {
    }

    public static void Damage(Packet packet)
    {
    }

    public static void DedicateNetworkDisconnectACK(Packet packet)
    {
    }

    public static void ForcedDisconnectNotice(Packet packet)
    {
    }

    public static void GameServer_KX_ChatinroomAll_ACK(Packet packet)
    {
    }

    public static void GameProcessEnd(Packet packet)
    {
    }

    public static void GameServer_EnterRoom_Notice(Packet packet)
    {
    }

    public static void GameServer_LeaveRoom_Notice(Packet packet)
    {
    }

    public static void GameServer_ChangeOrder_Notice_Ingame(Packet packet)
    {
    }

    public static void ChangeRoomStatus(Packet packet)
    {
    }
}
