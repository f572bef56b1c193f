using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Changing the country, and deleting an account.</summary>
public sealed class AccountArea
{
    readonly LobbyServer lobby;

    public AccountArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, ChangeCountry);
        lobby.On(KX_PLATFORM_WITHDRAW_REQ, Delete);

        // Device numbers and Facebook accounts are not used here.
        lobby.On(KX_PLATFORM_DEVICENUMBER_REQ, (_, _) => { });
        lobby.On(KX_FACEBOOK_LOGIN_REQ, (_, _) => { });
        lobby.On(KX_PLATFORM_GETNICKNAME_UID_REQ,
            (player, _) => player.Send(KX_PLATFORM_GETNICKNAME_UID_ACK, p => p.Write("")));
    }

    /// <summary>int32 country.</summary>
    static void ChangeCountry(Player player, Packet packet)
    {
        packet.Read(out int country);
        var isKnown = country is >= 0 and <= Countries.Last;
        if (isKnown)
            player.Account.Country = country;

        player.Send(KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, p => p.Write(isKnown ? 1 : 0));
    }

    /// <summary>The client logs out after a successful answer.</summary>
    void Delete(Player player, Packet packet)
    {
        lobby.Server.Accounts.Delete(player.Account);
        player.Send(KX_PLATFORM_WITHDRAW_ACK, p => p.Write(1)); // result: success
        player.Close();
    }
}
