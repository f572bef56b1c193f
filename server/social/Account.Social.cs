namespace Ironveil.Server;

// The player's friends and clan, and what others can see.
public sealed partial class Account
{
    /// <summary>Whether the account belongs to a bot. Nobody can sign in with it.</summary>
    public bool IsBot { get; set => field = Touch(value); }

    /// <summary>
    /// The player's clan; empty for none. Use <see cref="Clans.Of"/>, which also checks the clan's list of members.
    /// </summary>
    public string ClanName { get; set => field = Touch(value); } = "";

    /// <summary>The account numbers of the player's friends.</summary>
    public List<int> Friends { get => Touch(field); set => field = Touch(value); } = [];

    /// <summary>The numbers of accounts that sent a friend request.</summary>
    public List<int> FriendRequests { get => Touch(field); set => field = Touch(value); } = [];

    /// <summary>Statistics of all matches.</summary>
    public Career Career { get => Touch(field); set => field = Touch(value); } = new();

    /// <summary>Statistics of clan matches, including those for earlier clans.</summary>
    public Career ClanCareer { get => Touch(field); set => field = Touch(value); } = new();
}
