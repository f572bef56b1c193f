using Microsoft.Data.Sqlite;

namespace Ironveil.Server;

/// <summary>The SQLite file: rows of JSON by kind and number. All SQL of the server stands here.</summary>
sealed class StoreFile : IDisposable
{
    const string Layout = """
        pragma journal_mode = wal;
        pragma synchronous = normal;
        create table if not exists rows (kind text not null, number integer not null, json text not null, primary key (kind, number));
        create table if not exists numbers (kind text primary key, last integer not null);
        create table if not exists damaged (kind text not null, number integer not null, json text, reason text not null);
        """;

    readonly FileStream sole = null!;
    readonly SqliteConnection connection = null!;
    readonly Dictionary<string, SqliteCommand> commands = [];

    public StoreFile(string folder)
    {
        Name = Path.Combine(folder, "server.db");
        try
        {
            Directory.CreateDirectory(folder);
            sole = Claim(folder);
            connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = Name, Pooling = false }.ToString());
            connection.Open();
            Run(Layout);
            // A file that can only be read would otherwise show when the first player changes something.
            Change(() => Run("pragma user_version = 1"));
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException or StoreException)
        {
            Dispose();
            throw e as StoreException ?? new StoreException($"can't use {Name}: {e.Message}", e);
        }
    }

    public string Name { get; }

    /// <summary>0 when no row of the kind was ever made.</summary>
    public int LastNumber(string kind) =>
        Guard("read", () => Convert.ToInt32(Command("select last from numbers where kind = $0", kind).ExecuteScalar(), null));

    public List<(int Number, byte[] Json)> Read(string kind) => Guard("read", () =>
    {
        var rows = new List<(int, byte[])>();
        using var reader = Command("select number, cast(json as blob) from rows where kind = $0 order by number", kind).ExecuteReader();
        while (reader.Read())
            rows.Add((reader.GetInt32(0), reader.GetFieldValue<byte[]>(1)));

        return rows;
    });

    /// <summary>Makes all changes or none.</summary>
    public void Change(Action changes) => Guard("save to", () =>
    {
        Run("begin immediate");
        try
        {
            changes();
            Run("commit");
            return true;
        }
        catch when (SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0)
        {
            Run("rollback");
            throw;
        }
    });

    public void Write(string kind, int number, byte[] json) =>
        Run("insert into rows values ($0, $1, cast($2 as text)) on conflict do update set json = excluded.json", kind, number, json);

    /// <summary>No later row of the kind gets this number, or one below it.</summary>
    public void UseUp(string kind, int number) =>
        Run("insert into numbers values ($0, $1) on conflict do update set last = max(last, excluded.last)", kind, number);

    public void Delete(string kind, int number) => Run("delete from rows where kind = $0 and number = $1", kind, number);

    public void PutAside(string kind, int number, string reason) => Change(() =>
    {
        Run("insert into damaged select kind, number, json, $2 from rows where kind = $0 and number = $1", kind, number, reason);
        Delete(kind, number);
    });

    internal void Run(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteNonQuery();

    public void Dispose()
    {
        foreach (var command in commands.Values)
            command.Dispose();

        connection?.Dispose();
        sole?.Dispose();
    }

    /// <summary>The system gives the file back when the process ends, however it ends.</summary>
    static FileStream Claim(string folder)
    {
        var name = Path.Combine(folder, "server.lock");
        if (!File.Exists(name))
            File.WriteAllBytes(name, []);

        try
        {
            return new FileStream(name, FileMode.Open, FileAccess.Read, FileShare.None);
        }
        catch (IOException e)
        {
            throw new StoreException($"another server uses {folder}", e);
        }
    }

    SqliteCommand Command(string sql, params ReadOnlySpan<object> values)
    {
        if (!commands.TryGetValue(sql, out var command))
            commands[sql] = command = new SqliteCommand(sql, connection);

        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i}", values[i]);

        return command;
    }

    T Guard<T>(string doing, Func<T> work)
    {
        try
        {
            return work();
        }
        catch (SqliteException e)
        {
            throw new StoreException($"can't {doing} {Name}: {e.Message}", e);
        }
    }
}
