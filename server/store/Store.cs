using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Ironveil.Server;

/// <summary>
/// Everything that the server keeps. All of it is in memory; the <see cref="Loop"/> has the rows that a turn changed
/// written in one transaction, before any answer of that turn goes out.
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

    /// <summary>Rows that may have changed. Tests look at rows from their own thread, hence the locks.</summary>
    readonly List<Row> used = [];
    bool isOnlyRead;

    internal StoreFile File { get; } = new(folder);

    /// <summary>The file that holds all of it.</summary>
    public static string FileIn(string folder) => Path.Combine(folder, "server.db");

    /// <summary>Reads all rows of a kind; once for each kind, when the server starts.</summary>
    public Shelf<T> Open<T>(string kind) where T : Row => new(this, kind);

    /// <summary>For a look at many rows that changes none: they are not compared with the file afterwards.</summary>
    public T OnlyRead<T>(Func<T> look)
    {
        var before = isOnlyRead;
        isOnlyRead = true;
        try
        {
            return look();
        }
        finally
        {
            isOnlyRead = before;
        }
    }

    internal void Note(Row row)
    {
        if (isOnlyRead)
            return;

        lock (used)
        {
            if (!row.IsInUse)
                used.Add(row);

            row.IsInUse = true;
        }
    }

    /// <summary>Saves what has changed.</summary>
    /// <exception cref="StoreException">Nothing of it is saved.</exception>
    public void Commit()
    {
        if (TakeChanges() is not { } changes)
            return;

        File.Change(() =>
        {
            foreach (var (row, json) in changes)
            {
                var kind = row.Shelf!.Kind;
                if (row.Saved is null)
                    File.UseUp(kind, row.Number);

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
                row.Shelf = null;
        }
    }

    /// <summary>Puts back what has changed and is not saved; false when there was nothing.</summary>
    internal bool Undo()
    {
        if (TakeChanges() is not { } changes)
            return false;

        foreach (var (row, _) in changes)
            row.Shelf!.Restore(row);

        foreach (var shelf in changes.Select(c => c.Row.Shelf!).Distinct())
            shelf.TellRestored();

        return true;
    }

    public void Dispose() => File.Dispose();

    /// <summary>The rows that differ from the file, each as it would be written; no JSON for a removed one.</summary>
    List<(Row Row, byte[]? Json)>? TakeChanges()
    {
        lock (used)
        {
            List<(Row, byte[]?)>? changes = null;
            while (used.Count > 0)
            {
                var row = used[^1];
                used.RemoveAt(used.Count - 1);
                try
                {
                    var json = row.IsRemoved ? null : JsonSerializer.SerializeToUtf8Bytes(row, row.GetType(), Json);
                    if (json is null || !json.AsSpan().SequenceEqual(row.Saved))
                        (changes ??= []).Add((row, json));
                }
                finally
                {
                    row.IsInUse = false;
                }
            }

            return changes;
        }
    }
}
