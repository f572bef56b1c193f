namespace Ironveil.Tests;

/// <summary>A room in KX_ROOMLIST_ACK, as the lobby server describes it.</summary>
sealed record ListedRoom(ushort Id)
{
    public byte Mode { get; init; } = (byte)EGameModeType.MODETYPE_TEAMSLAYER;

    public string Name { get; init; } = "Room";

    public string Host { get; init; } = "Host";

    public byte Members { get; init; } = 4;

    public byte Size { get; init; } = 8;

    public bool HasPassword { get; init; }

    public byte Status { get; init; }

    public bool CanJoinLate { get; init; } = true;

    public int HostEmblem { get; init; }

    public int HostTitle { get; init; }

    /// <summary>In the order of the message.</summary>
    public object[] Fields
    {
        get
        {
            const bool isSuper = false, swapsTeams = false, hasAutoFire = true, spectatorsNeedPassword = false;
            const byte colour = 0, rainbowType = 0, spectators = 0, maxSpectators = 0;
            const int rainbowColours = 0;
            const string hostColour = "";
            return
            [
                Id, Mode, isSuper, colour, Name, Host, hostColour, Members, Size, HasPassword, Status, CanJoinLate,
                swapsTeams, hasAutoFire, HostEmblem, HostTitle, rainbowType, rainbowColours, spectators,
                maxSpectators, spectatorsNeedPassword,
            ];
        }
    }
}

/// <summary>A player in KX_ENTERROOM_NOTICE, as the lobby server describes one who has just entered a room.</summary>
sealed record NewMember(ushort Id, string Name, byte Slot)
{
    public string NameColour { get; init; } = "";

    public string Clan { get; init; } = "";

    public string ClanColour { get; init; } = "";

    public byte ClanMarkPlace { get; init; }

    public string ClanMark { get; init; } = "";

    public byte Rank { get; init; } = 1;

    public bool HasRedCap { get; init; }

    public ushort Character { get; init; } = 1;

    public uint TeamKills { get; init; }

    public uint Matches { get; init; }

    public byte LeaveRate { get; init; }

    public int Kicks { get; init; }

    public int Emblem { get; init; }

    public int Title { get; init; }

    public int EmblemEffect { get; init; }

    public byte RainbowType { get; init; }

    public int Country { get; init; }

    /// <summary>The colours of the name, each with the position where it begins.</summary>
    public (uint Colour, int Position)[] Rainbow { get; init; } = [];

    object[] Shared =>
    [
        Id, Name, Slot, NameColour, Clan, ClanColour, ClanMarkPlace, ClanMark, Rank, HasRedCap, Character,
        TeamKills, Matches, LeaveRate, Kicks, Emblem, Title, EmblemEffect,
    ];

    object[] RainbowFields => [Rainbow.Length, .. Rainbow.SelectMany(r => new object[] { r.Colour, r.Position })];

    /// <summary>In the order of the message in the lobby.</summary>
    public object[] Fields => [.. Shared, RainbowType, Country, .. RainbowFields];

    /// <summary>The same during a match, where the country comes first.</summary>
    public object[] FieldsInMatch => [.. Shared, Country, RainbowType, .. RainbowFields];
}
