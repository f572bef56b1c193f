namespace Ironveil.Server;

/// <summary>Daily missions.</summary>
public sealed class MissionArea
{
    public MissionArea(LobbyServer lobby)
    {
        lobby.On(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, p => p.Write((ushort)0)));
        lobby.On(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, p => p.WriteInts(0, 0, 0, 0)));
        lobby.On(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ, (player, _) => player.Send(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE, p => p.Write((ushort)0)));
    }
}
