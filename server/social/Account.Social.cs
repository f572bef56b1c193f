namespace Ironveil.Server;

// Whom a player knows, and what others see of him.
public sealed partial class Account
{
    /// <summary>Nobody can sign in with such an account.</summary>
    public bool IsComputer { get; set => field = Use(value); }

    /// <summary>Empty for none. The clan has the last word: see <see cref="Clans.Of"/>.</summary>
    public string ClanName { get; set => field = Use(value); } = "";

    /// <summary>Numbers of accounts.</summary>
    public List<int> Friends { get => Use(field); set => field = Use(value); } = [];

    /// <summary>Numbers of the accounts that ask to become friends.</summary>
    public List<int> FriendRequests { get => Use(field); set => field = Use(value); } = [];

    public Career Career { get => Use(field); set => field = Use(value); } = new();

    /// <summary>The same of his clan matches alone, in whichever clan.</summary>
    public Career ClanCareer { get => Use(field); set => field = Use(value); } = new();
}
