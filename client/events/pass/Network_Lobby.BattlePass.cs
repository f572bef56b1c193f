using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// Server messages about the battle pass. Those about SP passes work the same way. The local server doesn't send them.
public sealed partial class Network_Lobby
{
    MessageHandlers BattlePassHandlers() => new()
    {
        { KX_PLATFORM_BATTLEPASS_INFO_ACK, GameServer_Plaform_BattlePass_Info_ACK },
        { KX_PLATFORM_BATTLEPASS_REWARD_ACK, GameServer_Plaform_BattlePass_Reward_ACK },
        { KX_PLATFORM_BATTLEPASS_BUY_ACK, GameServer_Plaform_BattlePass_Buy_ACK },
        { KX_PLATFORM_SP_BATTLEPASS_BUY_ACK, GameServer_Plaform_Sp_BattlePass_Buy_ACK },
        { KX_PLATFORM_SP_BATTLEPASS_INFO_ACK, GameServer_Plaform_Sp_BattlePass_Info_ACK },
        { KX_PLATFORM_SP_BATTLEPASS_REWARD_ACK, GameServer_Plaform_Sp_BattlePass_Reward_ACK },
    };

    void GameServer_Plaform_BattlePass_Info_ACK(Packet packet)
    {
        Screen<Lobby_BattlePass>()?.battlePassInfo.Clear();
        GameServer_Plaform_Sp_BattlePass_Info_ACK(packet);
    }

    /// <summary>
    /// Reads the rows of either kind of pass. Those of SP passes are added to those of the battle pass.
    /// </summary>
    void GameServer_Plaform_Sp_BattlePass_Info_ACK(Packet packet)
    {
        var rows = packet.NextRows(p => new BattlePassInfo
        {
            type = p.NextInt(),
            rank = p.NextInt(),
            rewards = [p.NextInt(), p.NextInt(), p.NextInt(), p.NextInt(), p.NextInt()],
            m_nIsPay = p.NextInt(),
        });
        Screen<Lobby_BattlePass>()?.battlePassInfo.AddRange(rows);
        UIManager.instance.OpenExpected(eUItype.Lobby_BattlePass);
    }

    void GameServer_Plaform_BattlePass_Reward_ACK(Packet packet)
    {
        if (IsPassDone(packet, lowestRefusal: -5))
            Screen<Lobby_BattlePass>()?.BattlePass_Reward_ACK();
    }

    void GameServer_Plaform_BattlePass_Buy_ACK(Packet packet)
    {
        if (IsPassDone(packet, lowestRefusal: -2))
            Screen<Lobby_BattlePass>()?.BuyBattlePass_ACK();
    }

    void GameServer_Plaform_Sp_BattlePass_Reward_ACK(Packet packet) => GameServer_Plaform_BattlePass_Reward_ACK(packet);

    void GameServer_Plaform_Sp_BattlePass_Buy_ACK(Packet packet) => GameServer_Plaform_BattlePass_Buy_ACK(packet);

    /// <summary>Returns whether the request succeeded, and tells the player if it was refused.</summary>
    /// <param name="lowestRefusal">Results from -1 down to this one mean that the request was refused.</param>
    static bool IsPassDone(Packet packet, int lowestRefusal)
    {
        const int passFailed = 2625;
        packet.Read(out int result);
        if (result < 0 && result >= lowestRefusal)
        {
            ShowMessage(Texts.Notice, passFailed);
            UIManager.instance.StopWaiting();
        }

        return result == 1;
    }
}
