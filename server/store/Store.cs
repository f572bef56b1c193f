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
    /// <exception cref="StoreException">Nothing was saved.</exception>
    public void Commit()
    {
        if (TakeChanges() is not { } changes)
            return;

        File.Change(() =>
        {
            foreach (var (row, json) in changes)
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
        });
        foreach (var (row, json) in changes)
        {
            row.Saved = json;
            if (json is null)
                row.RowSet = null;
        }
    }

    /// <summary>Undoes all unsaved changes. Returns false if there were none.</summary>
    internal bool Undo()
    {
        if (TakeChanges() is not { } changes)
            return false;

        foreach (var (row, _) in changes)
            row.RowSet!.Restore(row);

        foreach (var rowSet in changes.Select(c => c.Row.RowSet!).Distinct())
            rowSet.RaiseRestored();

        return true;
    }

    public void Dispose() => File.Dispose();

    /// <summary>The rows that differ from the file, with their new JSON; null for a removed row.</summary>
    List<(Row Row, byte[]? Json)>? TakeChanges()
    {
        lock (touched)
        {
            List<(Row, byte[]?)>? changes = null;
            while (touched.Count > 0)
            {
                var row = touched[^1];
                touched.RemoveAt(touched.Count - 1);
                try
                {
                    // This reads all properties. The row is still marked as touched, so that doesn't add it again.
                    var json = row.IsRemoved ? null : JsonSerializer.SerializeToUtf8Bytes(row, row.GetType(), Json);
                    if (json is null || !json.AsSpan().SequenceEqual(row.Saved))
                        (changes ??= []).Add((row, json));
                }
                finally
                {
                    row.IsTouched = false;
                }
            }

            return changes;
        }
    }
}
