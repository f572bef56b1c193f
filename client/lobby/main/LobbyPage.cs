namespace Ironveil.Client;

/// <summary>What the lobby shows around a page, both when the player opens it and when they return to it.</summary>
public sealed record LobbyPage
{
    static readonly LobbyPage Plain = new();

    static readonly Dictionary<eUItype, LobbyPage> Pages = new()
    {
        [eUItype.Lobby_MainUI] = new()
        {
            IsMainPage = true,
            HasMoney = true,
            HasChat = true,
            Character = PageState.MainLobby,
        },
        [eUItype.ChannelSelectUI] = new() { Title = 1916 },
        [eUItype.ServerSelectUI] = new() { Title = 1879 },
        [eUItype.Lobby_EnterRoomUI] = new() { Title = 1763, HasChat = true },
        [eUItype.Lobby_WaitingRoomUI] = new() { Title = 1762, HasChat = true },
        [eUItype.LobbyShopUI] = new()
        {
            Title = 1899,
            HasMoney = true,
            Character = PageState.Shop,
            HasTabsForCharacter = true,
            RoomStatus = StatusType.Other,
            LeadsBackTo = [eUItype.Lobby_EventPageUI, eUItype.InventoryUI],
        },
        [eUItype.Lobby_EventPageUI] = new() { Title = 1900, RoomStatus = StatusType.Other },
        [eUItype.EmbleUI] = new() { Title = 4232, RoomStatus = StatusType.Other },
        [eUItype.InventoryUI] = new()
        {
            Title = 1103,
            HasMoney = true,
            Character = PageState.Inventory,
            RoomStatus = StatusType.Inventory,
        },
        [eUItype.LobbyClanUI] = new() { Title = 4233, RoomStatus = StatusType.Other },
        [eUItype.Lobby_OptionUI] = new() { Title = 4244, RoomStatus = StatusType.Other },
        [eUItype.LobbyFriendsUI] = new() { Title = 4242, RoomStatus = StatusType.Other },
        [eUItype.LobbyMailUI] = new() { Title = 4243, RoomStatus = StatusType.Other },
        [eUItype.RankingUI] = new() { Title = 4231, RoomStatus = StatusType.Other },
        [eUItype.Lobby_BattlePass] = new() { Title = 4230, RoomStatus = StatusType.Other },
    };

    /// <summary>The number of the text beside the back button.</summary>
    public int Title { get; private init; } = 22;

    /// <summary>Whether this is the main page, which has the large menus instead of a back button.</summary>
    public bool IsMainPage { get; private init; }

    public bool HasMoney { get; private init; }

    /// <summary>Whether the small chat line is visible. Opening any other page also closes the chat window.</summary>
    public bool HasChat { get; private init; }

    /// <summary>The position of the player's character.</summary>
    public PageState Character { get; private init; }

    /// <summary>Whether only some tabs show the character. The page then controls it itself.</summary>
    public bool HasTabsForCharacter { get; private init; }

    /// <summary>
    /// The status that other room members see while the page is open; null for pages outside the menu.
    /// </summary>
    public StatusType? RoomStatus { get; private init; }

    /// <summary>
    /// The menu pages that stay open below this one. The player needed something there, and returns when they have it.
    /// </summary>
    public eUItype[] LeadsBackTo { get; private init; } = [];

    public static LobbyPage Of(eUItype page) => Pages.GetValueOrDefault(page, Plain);

    /// <summary>The pages that can be opened from the menu.</summary>
    public static IEnumerable<eUItype> MenuPages =>
        Pages.Where(row => row.Value.RoomStatus is not null).Select(row => row.Key);
}
