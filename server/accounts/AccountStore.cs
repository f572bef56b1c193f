using System.Text.Json;

namespace Ironveil.Server;

/// <summary>All accounts, in one file.</summary>
public sealed class AccountStore : IDisposable
{
    /// <summary>Changes gather for so long before they are written.</summary>
    static readonly TimeSpan WriteDelay = TimeSpan.FromSeconds(1);

    /// <summary>A disk that is full now may have room later.</summary>
    static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(10);

    readonly string fileName;
    readonly Loop loop;
    readonly StartingKit kit = StartingKit.Read();
    readonly Dictionary<string, Account> byId = new(StringComparer.Ordinal);
    readonly Dictionary<string, Account> byNick = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<int, Account> byNumber = [];
    int lastNumber;
    bool isWritePlanned;
    Task writing = Task.CompletedTask;

    public AccountStore(string folder, Loop loop)
    {
        this.loop = loop;
        fileName = Path.Combine(folder, "accounts.json");
        foreach (var account in Read())
            Enter(account);
    }

    public Account? Find(int number) => byNumber.GetValueOrDefault(number);

    public Account? FindNick(string nick) => byNick.GetValueOrDefault(nick);

    /// <summary>The account of someone who signs in, made at the first time.</summary>
    public Account Open(string id)
    {
        if (byId.TryGetValue(id, out var known))
            return known;

        var account = new Account { Number = lastNumber + 1, Id = id };
        kit.Give(account);
        Enter(account);
        Changed();
        return account;
    }

    /// <summary>Gives the account a nickname, unless somebody else has it.</summary>
    public bool Rename(Account account, string nick)
    {
        if (FindNick(nick) is { } owner && owner != account)
            return false;

        byNick.Remove(account.Nick);
        account.Nick = nick;
        byNick[nick] = account;
        Changed();
        return true;
    }

    /// <summary>Keeps the name of somebody who has no account here from everybody else.</summary>
    public void Reserve(Account account) => byNick[account.Nick] = account;

    public void Delete(Account account)
    {
        byId.Remove(account.Id);
        byNick.Remove(account.Nick);
        byNumber.Remove(account.Number);
        Changed();
    }

    /// <summary>To be called after every change of an account.</summary>
    public void Changed()
    {
        if (isWritePlanned)
            return;

        isWritePlanned = true;
        loop.After(WriteDelay, Write);
    }

    void Enter(Account account)
    {
        byId[account.Id] = account;
        byNumber[account.Number] = account;
        lastNumber = Math.Max(lastNumber, account.Number);
        if (account.HasName)
            byNick[account.Nick] = account;
    }

    List<Account> Read()
    {
        if (!File.Exists(fileName))
            return [];

        try
        {
            using var file = File.OpenRead(fileName);
            return JsonSerializer.Deserialize<List<Account>>(file) ?? [];
        }
        catch (JsonException e)
        {
            // Nobody can sign in to a file that can't be read, but somebody may still mend it.
            Log.Error(e, "accounts");
            File.Move(fileName, fileName + ".damaged", true);
            return [];
        }
    }

    void Write()
    {
        isWritePlanned = false;
        var accounts = JsonSerializer.SerializeToUtf8Bytes(byNumber.Values);
        // The disk may be slow; nobody who plays should notice.
        writing = writing.ContinueWith(_ => Save(accounts), TaskScheduler.Default);
    }

    /// <summary>Writes beside the old file and replaces it, so that a crash leaves one of the two whole.</summary>
    void Save(byte[] accounts)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(fileName)!);
            using (var file = File.Create(fileName + ".new"))
            {
                file.Write(accounts);
                file.Flush(flushToDisk: true);
            }

            File.Move(fileName + ".new", fileName, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "accounts");
            _ = loop.Do(() => loop.After(RetryDelay, Changed));
        }
    }

    /// <summary>Writes what is not written yet. To be called when the loop has ended.</summary>
    public void Dispose()
    {
        if (isWritePlanned)
            Write();

        writing.Wait();
    }
}
