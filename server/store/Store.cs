using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Ironveil.Server;

/// <summary>
/// The server's database. All rows are kept in memory. After each turn, the <see cref="Loop"/> writes the changed
/// rows in one transaction, before the answers of that turn are sent.
/// </summary>
public sealed class Store(string folder) : IDisposable
{
    internal static readonly JsonSerializerOptions Json = new()
    {
        IgnoreReadOnlyProperties = true,
        RespectNullableAnnotations = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new JsonStringEnumConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver(),
    };

    /// <summary>Rows that may have changed. Tests read rows from their own thread, so this list is locked.</summary>
    readonly List<Row> touched = [];
    bool isOnlyRead;

    internal StoreFile File { get; } = new(folder);

    /// <summary>The path of the database file.</summary>
    public static string FileIn(string folder) => Path.Combine(folder, "server.db");

    /// <summary>Whether a running server uses this folder.</summary>
    public static bool IsInUse(string folder) => StoreFile.IsLocked(folder);

    /// <summary>Reads all rows of one type. Called once for each type when the server starts.</summary>
    public RowSet<T> Open<T>(string kind) where T : Row => new(this, kind);

    /// <summary>
    /// Reads many rows without changing them, so that they need not be compared with their saved state afterwards.
    /// </summary>
    public T OnlyRead<T>(Func<T> read)
    {
        var wasOnlyRead = isOnlyRead;
        isOnlyRead = true;
        try
        {
            return read();
        }
        finally
        {
            isOnlyRead = wasOnlyRead;
        }
    }

    /// <inheritdoc cref="OnlyRead{T}"/>
    public void OnlyRead(Action read) => OnlyRead(() =>
    {
        read();
        return true;
    });

    /// <summary>
    /// Called when a property of a row is set, and also when a list or record is read from it, because the caller may
    /// change that (see <see cref="Row"/>).
    /// </summary>
    internal void MarkTouched(Row row)
    {
        if (isOnlyRead)
            return;

        lock (touched)
        {
            if (!row.IsTouched)
                touched.Add(row);

            row.IsTouched = true;
        }
    }

    /// <summary>Saves all changes.</summary>
    /// <exception cref="StoreException">Nothing was saved, and the server must stop.</exception>
    public void Commit()
    {
        lock (touched)
        {
            if (touched.Count == 0)
                return;

            // If this throws, all rows stay in the list, where Undo finds them.
            var changes = touched.ConvertAll(row => (Row: row, Json: ToJson(row)));
            changes.RemoveAll(change => IsSaved(change.Row, change.Json));
            if (changes.Count > 0)
                File.Change(() => changes.ForEach(change => Write(change.Row, change.Json)));

            foreach (var (row, json) in changes)
            {
                row.Saved = json;
                if (json is null)
                    row.RowSet = null;
            }

            ForgetTouched();
        }
    }

    void Write(Row row, byte[]? json)
    {
        var kind = row.RowSet!.Kind;
        // The number of a new row is never given to another one, even if this one is removed.
        if (row.Saved is null)
            File.ReserveNumber(kind, row.Number);

        if (json is null)
            File.Delete(kind, row.Number);
        else
            File.Write(kind, row.Number, json);
    }

    /// <summary>Undoes all unsaved changes. Returns false if there were none.</summary>
    internal bool Undo()
    {
        List<Row> changed;
        lock (touched)
        {
            changed = touched.FindAll(HasChanged);
            ForgetTouched();
        }

        foreach (var row in changed)
            row.RowSet!.Restore(row);

        foreach (var rowSet in changed.Select(row => row.RowSet!).Distinct())
            rowSet.RaiseRestored();

        return changed.Count > 0;
    }

    public void Dispose() => File.Dispose();

    static bool HasChanged(Row row)
    {
        try
        {
            return !IsSaved(row, ToJson(row));
        }
        catch (Exception)
        {
            // JSON can't contain one of the new values.
            return true;
        }
    }

    /// <summary>
    /// Returns null for a removed row. This reads all properties, but the row is already in the list of touched rows.
    /// </summary>
    static byte[]? ToJson(Row row) =>
        row.IsRemoved ? null : JsonSerializer.SerializeToUtf8Bytes(row, row.GetType(), Json);

    static bool IsSaved(Row row, byte[]? json) => json is not null && json.AsSpan().SequenceEqual(row.Saved);

    void ForgetTouched()
    {
        touched.ForEach(row => row.IsTouched = false);
        touched.Clear();
    }
}
