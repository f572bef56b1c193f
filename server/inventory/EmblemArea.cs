using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The emblem and the title that a player displays.</summary>
public sealed class EmblemArea
{
    public EmblemArea(LobbyServer lobby)
    {
        lobby.On(KX_SAVE_MAINEMBLEM_NOTICE, WearEmblem);
        lobby.On(KX_EMBLEM_STATE_REQ, SendStates);
    }

    /// <summary>For emblems and for titles: int32 number of those in progress. The client doesn't display it.</summary>
    static void SendStates(Player player, Packet packet)
    {
        player.Send(KX_EMBLEM_STATELIST_NOTICE, p => p.Write(0));
        player.Send(KX_TITLE_STATELIST_NOTICE, p => p.Write(0));
    }

    /// <summary>
    /// Request: int32 emblem, int32 title, 0 for none. No answer. The others in the room receive uint16 member, both
    /// ids, int32 effect.
    /// </summary>
    static void WearEmblem(Player player, Packet packet)
    {
        packet.Read(out int emblem);
        packet.Read(out int title);
        var account = player.Account;
        if (emblem == 0 || account.Emblems.Exists(e => e.Id == emblem))
            account.Emblem = emblem;

        if (title == 0 || account.Titles.Exists(t => t.Id == title))
            account.Title = title;

        player.Seat?.Room.Notify(KX_CHANGEMAINEMBLEM_NOTICE, p =>
        {
            p.Write(player.Id);
            p.WriteInts(account.Emblem, account.Title, 0);
        }, player.Seat);
    }
}
