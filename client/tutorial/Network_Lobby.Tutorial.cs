using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// The server's messages about the tutorial's reward.
public sealed partial class Network_Lobby
{
    MessageHandlers TutorialHandlers() => new()
    {
        { KX_PLATFORM_TUTORIAL_REWARD_ACK, GameServer_TutorialReward_Ack },
    };

    /// <summary>The reward comes by mail.</summary>
    static void GameServer_TutorialReward_Ack(Packet packet) => GameNet.TCP?.SendEmpty(KX_PLATFORM_MAIL_CHECK_REQ);
}
