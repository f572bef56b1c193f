namespace Ironveil.Server;

// The player's friends and clan, and what others can see.
public sealed partial class Account
{
    /// <summary>Whether it belongs to a bot. Nobody can sign in with it.</summary>
    public bool IsBot { get; set => field = Use(value); }

    /// <summary>Empty for none. The clan's own list is decisive: see <see cref="Clans.Of"/>.</summary>
    public string ClanName { get; set => field = Use(value); } = "";

    /// <summary>Account numbers.</summary>
    public List<int> Friends { get => Use(field); set => field = Use(value); } = [];

    /// <summary>The numbers of accounts that sent a friend request.</summary>
    public List<int> FriendRequests { get => Use(field); set => field = Use(value); } = [];

    public Career Career { get => Use(field); set => field = Use(value); } = new();

    /// <summary>The same for clan matches only, whatever the clan.</summary>
    public Career ClanCareer { get => Use(field); set => field = Use(value); } = new();
}
