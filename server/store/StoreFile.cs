using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

namespace Ironveil.Server;

/// <summary>
/// The SQLite file. It stores rows as JSON by type and number. All of the server's SQL is in this class.
/// </summary>
sealed partial class StoreFile : IDisposable
{
    const string UseWriteAheadLog = "pragma journal_mode = wal";

    /// <summary>
    /// Replaces the write-ahead log, which may still contain changes. Only an exclusive connection can open it without
    /// locks.
    /// </summary>
    const string UseJournal = """
        pragma locking_mode = exclusive;
        pragma journal_mode = delete;
        pragma locking_mode = normal;
        """;

    const string Layout = """
        pragma synchronous = normal;
        create table if not exists rows (
            kind text not null, number integer not null, json text not null, primary key (kind, number));
        create table if not exists numbers (kind text primary key, last integer not null);
        create table if not exists damaged (
            kind text not null, number integer not null, json text, reason text not null);
        """;

    /// <summary>
    /// With less space than this, a failure is reported as a full disk, because SQLite often names another cause.
    /// </summary>
    const int MinFreeSpace = 1 << 20;

    readonly FolderLock folderLock = null!;
    readonly SqliteConnection connection = null!;
    readonly Dictionary<string, SqliteCommand> commands = [];

    public StoreFile(string folder)
    {
        FilePath = Store.FileIn(folder);
        try
        {
            Directory.CreateDirectory(folder);
            folderLock = new FolderLock(folder);
            // SQLite may still have changes in a file beside an empty one. Opening the empty file would lose them.
            if (new FileInfo(FilePath) is { Exists: true, Length: 0 })
                RenameEmptyFile();

            connection = new SqliteConnection(new SqliteConnectionStringBuilder
            {
                DataSource = FilePath,
                Pooling = false,
                // SQLite refuses to work if it can't lock the file, so it must not try.
                Vfs = folderLock.DriveCanLock ? null : "unix-none",
            }.ToString());
            connection.Open();
            Run(folderLock.DriveCanLock ? UseWriteAheadLog : UseJournal);
            Run(Layout);
            // Write once, so that a read-only file is noticed now and not when the first player changes something.
            Change(() => Run("pragma user_version = 1"));
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException or StoreException)
        {
            Dispose();
            throw e as StoreException ?? new StoreException($"can't use {FilePath}: {e.Message}", FaultOf(e), e);
        }
    }

    public string FilePath { get; }

    /// <summary>
    /// The highest number used for this type, or 0. The rows are checked as well, in case the table of last numbers
    /// was lost.
    /// </summary>
    public int LastNumber(string kind) => ReportFaults("read", () => Convert.ToInt32(Command("""
        select max(last) from (
            select last from numbers where kind = $0
            union all select number from rows where kind = $0
            union all select number from damaged where kind = $0
            union all select 0)
        """, kind).ExecuteScalar(), null));

    /// <summary>
    /// Checks that the file still exists. Writes to a deleted file would be lost, so the server must stop.
    /// </summary>
    /// <exception cref="StoreException">The file was moved or deleted.</exception>
    public void CheckFileExists()
    {
        const int hasMoved = 20; // SQLITE_FCNTL_HAS_MOVED
        var error = FileControl(connection.Handle!.DangerousGetHandle(), "main", hasMoved, out var isGone);
        // Without locks, SQLite doesn't notice it.
        if ((error == 0 && isGone != 0) || !File.Exists(FilePath))
            throw new StoreException($"{FilePath} was deleted or replaced.", StoreFault.FileMissing);
    }

    public List<(int Number, byte[] Json)> Read(string kind) => ReportFaults("read", () =>
    {
        var rows = new List<(int, byte[])>();
        using var reader = Command("select number, cast(json as blob) from rows where kind = $0 order by number",
            kind).ExecuteReader();
        while (reader.Read())
            rows.Add((reader.GetInt32(0), reader.GetFieldValue<byte[]>(1)));

        return rows;
    });

    /// <summary>Makes all changes or none of them.</summary>
    public void Change(Action changes) => ReportFaults("save to", () =>
    {
        CheckFileExists();
        Run("begin immediate");
        try
        {
            changes();
            Run("commit");
            return true;
        }
        catch when (SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0)
        {
            // The transaction is still open. After some errors, SQLite has already ended it.
            Run("rollback");
            throw;
        }
    });

    public void Write(string kind, int number, byte[] json) =>
        Run("insert into rows values ($0, $1, cast($2 as text)) on conflict do update set json = excluded.json",
            kind, number, json);

    /// <summary>Makes sure that this number and all below it are never used again for this type.</summary>
    public void ReserveNumber(string kind, int number) =>
        Run("insert into numbers values ($0, $1) on conflict do update set last = max(last, excluded.last)",
            kind, number);

    public void Delete(string kind, int number) =>
        Run("delete from rows where kind = $0 and number = $1", kind, number);

    public void MoveToDamaged(string kind, int number, string reason) => Change(() =>
    {
        Run("insert into damaged select kind, number, json, $2 from rows where kind = $0 and number = $1", kind,
            number, reason);
        Delete(kind, number);
    });

    internal void Run(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteNonQuery();

    public void Dispose()
    {
        foreach (var command in commands.Values)
            command.Dispose();

        connection?.Dispose();
        folderLock?.Dispose();
    }

    public static bool IsLocked(string folder)
    {
        try
        {
            if (File.Exists(FolderLock.FileIn(folder)))
                new FolderLock(folder).Dispose();

            return false;
        }
        catch (StoreException)
        {
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Moves an unusable file out of the way, along with SQLite's files beside it.</summary>
    void RenameEmptyFile()
    {
        var number = 1;
        while (File.Exists($"{FilePath}.{number}"))
            number++;

        var newName = $"{FilePath}.{number}";
        File.Move(FilePath, newName);
        if (File.Exists(FilePath + "-wal"))
            File.Move(FilePath + "-wal", newName + "-wal");

        Log.Error($"{FilePath} was empty and was renamed to {newName}. Starting with a new one.");
    }

    StoreFault FaultOf(Exception cause)
    {
        const int readOnly = 8, damaged = 11, full = 13, cantOpen = 14, notADatabase = 26;
        var code = (cause as SqliteException)?.SqliteErrorCode;
        if (code is damaged or notADatabase)
            return StoreFault.Damaged;

        if (code == full || FileErrors.IsDiskFull(cause)
            || !DiskSpace.Has(Path.GetDirectoryName(FilePath)!, MinFreeSpace))
            return StoreFault.DiskFull;

        return code is null or readOnly or cantOpen ? StoreFault.NotWritable : StoreFault.Unknown;
    }

    [LibraryImport("e_sqlite3", EntryPoint = "sqlite3_file_control", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FileControl(nint connection, string database, int operation, out int answer);

    SqliteCommand Command(string sql, params ReadOnlySpan<object> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            command = new SqliteCommand(sql, connection);
            commands[sql] = command;
        }

        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i}", values[i]);

        return command;
    }

    T ReportFaults<T>(string action, Func<T> work)
    {
        try
        {
            return work();
        }
        catch (SqliteException e)
        {
            throw new StoreException($"can't {action} {FilePath}: {e.Message}", FaultOf(e), e);
        }
    }
}
