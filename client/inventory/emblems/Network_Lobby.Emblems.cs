/*
 * Keeps the client's record of emblems and titles in step with messages from the server.
 * EmblemsHandlers maps a message number to its handler. The two acquire handlers share
 * ReadAcquired, then renew an entry in lobbyuserData or add one and let Announce open the reward
 * popup. A change of displayed emblem or title goes to the room member's data instead, and from
 * there to the room screen.
 */
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Server messages about emblems and titles.
public sealed partial class Network_Lobby
{
    MessageHandlers EmblemsHandlers() => new()
    {
        { KX_EMBLEM_COMPLETELIST_NOTICE, GameServer_Emblem_completeList_Notice },
        { KX_EMBLEM_ACQUIRE_NOTICE, GameServer_Emblem_Acquire_Notice },
        { KX_TITLE_COMPLETELIST_NOTICE, GameServer_TitleComplete_Notice },
        { KX_TITLE_ACQUIRE_NOTICE, GameServer_Title_Acquire_Notice },
        { KX_CHANGEMAINEMBLEM_NOTICE, GameServer_ChangeMainEmblem_Notice },
        { KX_EMBLEM_STATELIST_NOTICE, GameServer_EmblemStateList_Notice },
        { KX_TITLE_STATELIST_NOTICE, GameServer_TitleStateList_Notice },
        { KX_EMBLEM_EXPIRATIONOFTERM_NOTICE, GameServer_Emblem_ExpirationofTerm_Notice },
        { KX_TITLE_EXPIRATIONOFTERM_NOTICE, GameServer_Title_ExpirationofTerm_Notice },
    };

    // The progress towards an emblem or title is not displayed.
    static void GameServer_EmblemStateList_Notice(Packet packet)
    {
    }

    static void GameServer_TitleStateList_Notice(Packet packet)
    {
    }

    // An expired one stays until the next sign-in.
    static void GameServer_Emblem_ExpirationofTerm_Notice(Packet packet)
    {
    }

    static void GameServer_Title_ExpirationofTerm_Notice(Packet packet)
    {
    }

    /// <summary>
    /// Both acquire messages have this layout. The reads must stay in this order, and the unused
    /// byte must be read too, because it comes before the id.
    /// </summary>
    static (int Id, int TimeLeft) ReadAcquired(Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out int id);
        packet.Read(out int timeLeft);
        return (id, timeLeft);
    }

    void GameServer_Emblem_Acquire_Notice(Packet packet)
    {
        var (id, timeLeft) = ReadAcquired(packet);
        var emblems = lobbyuserData.kx_emblem;
        var owned = emblems.FindIndex(e => e.define_id == id);
        // FindIndex gives -1 if the id is new, so 0 is a valid match. A repeated notice only
        // replaces the time left: no duplicate entry and no popup.
        if (owned >= 0)
        {
            emblems[owned] = emblems[owned] with { timeleft = timeLeft };
            return;
        }

        emblems.Add(new KX_EMBLEM { define_id = id, timeleft = timeLeft });
        Announce(EmblemType.Emblem, id);
    }

    void GameServer_Title_Acquire_Notice(Packet packet)
    {
        var (id, timeLeft) = ReadAcquired(packet);
        var titles = lobbyuserData.kx_title;
        var owned = titles.FindIndex(t => t.define_id == id);
        if (owned >= 0)
        {
            titles[owned] = titles[owned] with { timeleft = timeLeft };
            return;
        }

        // Added before the announcement, so the title stays in the list even if no popup can be
        // shown.
        titles.Add(new KX_TITLE { define_id = id, timeleft = timeLeft });
        // An open page moves a new title to the top at once, and a new emblem when it is opened again.
        if (Announce(EmblemType.Title, id))
            UIManager.instance.GetOpen<EmbleUI>()?.HasCheckTitleOrEmblem();
    }

    /// <summary>Returns false if the tables don't contain it.</summary>
    static bool Announce(EmblemType type, int id)
    {
        // Init must come before Open, as it fills the popup and rejects an id without a name. A
        // missing popup gives null, which also differs from true and returns false.
        if (Screen<Popup_Emblem_TItle_RewardUI>()?.Init(type, id) != true)
            return false;

        UIManager.instance.Open<Popup_Emblem_TItle_RewardUI>();
        return true;
    }

    /// <summary>A room member displays another emblem or title.</summary>
    void GameServer_ChangeMainEmblem_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        // For an unknown member, the remaining fields stay unread and nothing changes.
        if (FindMember(id) is not { } member)
            return;

        packet.Read(out member.emblem_id);
        packet.Read(out member.title_id);
        packet.Read(out member.emblem_effect);
        // Stored before the room screen is told, so both have the same values.
        gameroomData.room_userdata[id] = member;
        Screen<Lobby_EnterRoomUI>()?.UserData_Change(member);
    }
}
