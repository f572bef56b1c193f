namespace Ironveil.Server;

/// <summary>All accounts, by number, sign-in id and nickname.</summary>
public sealed class AccountStore
{
    const string Kind = "account";

    readonly RowSet<Account> rowSet;
    readonly StartingKit kit = StartingKit.Read();
    readonly Dictionary<string, Account> byId = new(StringComparer.Ordinal);
    readonly Dictionary<string, Account> byNick = new(StringComparer.OrdinalIgnoreCase);

    public AccountStore(Store store)
    {
        rowSet = store.Open<Account>(Kind);
        rowSet.Restored += BuildIndexes;
        BuildIndexes();
    }

    /// <summary>See <see cref="ServerOptions.HasTutorial"/>.</summary>
    public bool HasTutorial { get; init; }

    /// <summary>Raised before an account is deleted, so that other lists can remove it.</summary>
    public event Action<Account>? Deleting;

    /// <summary>Raised after an account was renamed, with its old nickname.</summary>
    public event Action<Account, string>? Renamed;

    /// <summary>Use <see cref="Store.OnlyRead"/> to go through all of them.</summary>
    public IReadOnlyCollection<Account> All => rowSet.All;

    public Account? Find(int number) => rowSet.Find(number);

    public Account? FindNick(string nick) => byNick.GetValueOrDefault(nick);

    /// <summary>Returns the account for a sign-in id, and creates it at the first sign-in.</summary>
    public Account FindOrCreate(string id)
    {
        if (byId.TryGetValue(id, out var known))
            return known;

        var account = new Account { Id = id };
        if (HasTutorial)
            account.TutorialStage = 0;

        kit.Give(account);
        return Add(account);
    }

    /// <summary>Stores an account that was created elsewhere. Its id and nickname must not be in use.</summary>
    public Account Add(Account account)
    {
        AddToIndexes(rowSet.Add(account));
        return account;
    }

    /// <summary>Changes the nickname. Returns false if another account has it.</summary>
    public bool Rename(Account account, string nick)
    {
        if (FindNick(nick) is { } owner && owner != account)
            return false;

        var oldNick = account.Nick;
        byNick.Remove(oldNick);
        account.Nick = nick;
        byNick[nick] = account;
        Renamed?.Invoke(account, oldNick);
        return true;
    }

    public void Delete(Account account)
    {
        var isDeleted = Find(account.Number) != account;
        if (isDeleted)
            return;

        Deleting?.Invoke(account);
        byId.Remove(account.Id);
        byNick.Remove(account.Nick);
        rowSet.Remove(account);
    }

    void BuildIndexes()
    {
        byId.Clear();
        byNick.Clear();
        foreach (var account in rowSet.All)
            AddToIndexes(account);
    }

    void AddToIndexes(Account account)
    {
        // Bots never sign in, and all have the same id.
        if (!account.IsBot)
            byId[account.Id] = account;

        if (account.HasName)
            byNick[account.Nick] = account;
    }
}
