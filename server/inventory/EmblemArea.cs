using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The emblem and the title that a player shows.</summary>
public sealed class EmblemArea
{
    public EmblemArea(LobbyServer lobby)
    {
        lobby.On(KX_SAVE_MAINEMBLEM_NOTICE, WearEmblem);
    }

    /// <summary>int32 emblem, int32 title, 0 for none. No answer.</summary>
    static void WearEmblem(Player player, Packet packet)
    {
        packet.Read(out int emblem);
        packet.Read(out int title);
        var account = player.Account;
        if (emblem == 0 || account.Emblems.Exists(e => e.Id == emblem))
            account.Emblem = emblem;

        if (title == 0 || account.Titles.Exists(t => t.Id == title))
            account.Title = title;
    }
}
