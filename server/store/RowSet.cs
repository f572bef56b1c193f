using System.Text.Json;

namespace Ironveil.Server;

/// <summary>All rows of one type.</summary>
public abstract class RowSet(Store store, string kind)
{
    /// <summary>
    /// Raised when rows were restored to their saved state. Anything that keeps an index of them has to rebuild it.
    /// </summary>
    public event Action? Restored;

    internal Store Store => store;

    internal string Kind => kind;

    internal int LastNumber { get; set; }

    /// <summary>Undoes all changes to a row since it was last saved.</summary>
    internal abstract void Restore(Row row);

    internal void RaiseRestored() => Restored?.Invoke();
}

/// <inheritdoc cref="RowSet"/>
public sealed class RowSet<T> : RowSet
    where T : Row
{
    readonly Dictionary<int, T> rows = [];

    internal RowSet(Store store, string kind) : base(store, kind)
    {
        LastNumber = store.File.LastNumber(kind);
        foreach (var (number, json) in store.File.Read(kind))
        {
            try
            {
                var row = Parse(json);
                row.Number = number;
                row.RowSet = this;
                row.Saved = json;
                rows[number] = row;
            }
            catch (JsonException e)
            {
                store.File.MoveToDamaged(kind, number, e.Message);
                Log.Error($"{kind} {number} can't be read and is kept in the table \"damaged\" of "
                    + $"{store.File.FilePath}: {e.Message}");
            }
        }
    }

    /// <summary>Use <see cref="Store.OnlyRead"/> for loops that change nothing. It saves time.</summary>
    public IReadOnlyCollection<T> All => rows.Values;

    public T? Find(int number) => rows.GetValueOrDefault(number);

    /// <summary>Gives the row its number and adds it to the store.</summary>
    public T Add(T row)
    {
        row.Number = ++LastNumber;
        row.RowSet = this;
        rows[row.Number] = row;
        Store.MarkTouched(row);
        return row;
    }

    public void Remove(T row)
    {
        if (row.RowSet != this || !rows.Remove(row.Number))
            return;

        row.IsRemoved = true;
        Store.MarkTouched(row);
    }

    internal override void Restore(Row row)
    {
        row.IsRemoved = row.Saved is null;
        if (row.Saved is null)
        {
            rows.Remove(row.Number);
            return;
        }

        // Restore the row in place, because players and rooms hold references to it.
        var saved = Parse(row.Saved);
        saved.Number = row.Number;
        foreach (var property in Store.Json.GetTypeInfo(typeof(T)).Properties)
        {
            if (property is { Get: { } get, Set: { } set })
                set(row, get(saved));
        }

        rows[row.Number] = (T)row;
    }

    static T Parse(byte[] json) =>
        JsonSerializer.Deserialize<T>(json, Store.Json) is { } row && row.IsValid()
            ? row
            : throw new JsonException("Its values are invalid.");
}
