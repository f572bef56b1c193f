namespace Ironveil.Server;

/// <summary>All accounts, by number, by the sign-in service's id and by nickname.</summary>
public sealed class AccountStore
{
    const string Kind = "account";

    readonly Shelf<Account> shelf;
    readonly StartingKit kit = StartingKit.Read();
    readonly Dictionary<string, Account> byId = new(StringComparer.Ordinal);
    readonly Dictionary<string, Account> byNick = new(StringComparer.OrdinalIgnoreCase);

    public AccountStore(Store store, string folder)
    {
        OldAccountFile.TakeOver(folder, store.File, Kind);
        shelf = store.Open<Account>(Kind);
        shelf.Restored += MakeIndexes;
        MakeIndexes();
    }

    /// <summary>See <see cref="ServerOptions.HasTutorial"/>.</summary>
    public bool HasTutorial { get; init; }

    /// <summary>An account is about to go: whoever lists it somewhere strikes it out.</summary>
    public event Action<Account>? Deleting;

    /// <summary>An account has another nickname than the one that comes with it.</summary>
    public event Action<Account, string>? Renamed;

    /// <summary>To walk through all of them, see <see cref="Store.OnlyRead"/>.</summary>
    public IReadOnlyCollection<Account> All => shelf.All;

    public Account? Find(int number) => shelf.Find(number);

    public Account? FindNick(string nick) => byNick.GetValueOrDefault(nick);

    /// <summary>The account of someone who signs in, made at the first time.</summary>
    public Account Open(string id)
    {
        if (byId.TryGetValue(id, out var known))
            return known;

        var account = new Account { Id = id };
        if (HasTutorial)
            account.TutorialStage = 0;

        kit.Give(account);
        return Add(account);
    }

    /// <summary>Stores an account that was made elsewhere. Its id and its nickname must be free.</summary>
    public Account Add(Account account)
    {
        Enter(shelf.Add(account));
        return account;
    }

    /// <summary>Gives the account a nickname, unless somebody else has it.</summary>
    public bool Rename(Account account, string nick)
    {
        if (FindNick(nick) is { } owner && owner != account)
            return false;

        var before = account.Nick;
        byNick.Remove(before);
        account.Nick = nick;
        byNick[nick] = account;
        Renamed?.Invoke(account, before);
        return true;
    }

    public void Delete(Account account)
    {
        if (Find(account.Number) != account)
            return;

        Deleting?.Invoke(account);
        byId.Remove(account.Id);
        byNick.Remove(account.Nick);
        shelf.Remove(account);
    }

    void MakeIndexes()
    {
        byId.Clear();
        byNick.Clear();
        foreach (var account in shelf.All)
            Enter(account);
    }

    void Enter(Account account)
    {
        if (!account.IsComputer)
            byId[account.Id] = account;

        if (account.HasName)
            byNick[account.Nick] = account;
    }
}
