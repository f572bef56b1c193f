using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// Server messages about the tutorial's reward.
public sealed partial class Network_Lobby
{
    MessageHandlers TutorialHandlers() => new()
    {
        { GameServer_Client_PlatformLogin.KX_PLATFORM_TUTORIAL_REWARD_ACK, KX_PLATFORM_TUTORIAL_REWARD_ACK },
    };

    /// <summary>The reward arrives by mail.</summary>
    static void KX_PLATFORM_TUTORIAL_REWARD_ACK(Packet packet) => GameNet.TCP?.SendEmpty(KX_PLATFORM_MAIL_CHECK_REQ);
}
