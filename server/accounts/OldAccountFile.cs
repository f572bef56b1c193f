/*
 * Copies the accounts of accounts.json into the store's file, byte for byte and under their old
 * numbers. Cut slices the text into one piece for each account, and TakeOver writes the pieces
 * within a single Change, then renames the file.
 */
using System.Text.Json;

namespace Ironveil.Server;

/// <summary>accounts.json, in which earlier versions kept all accounts. It is taken over once and then left aside.</summary>
static class OldAccountFile
{
    public static void TakeOver(string folder, StoreFile file, string kind)
    {
        var name = Path.Combine(folder, "accounts.json");
        // Once this kind has numbers in use, old rows could overwrite newer accounts.
        if (!File.Exists(name) || file.LastNumber(kind) > 0)
            return;

        try
        {
            var accounts = Cut(File.ReadAllBytes(name), name);
            file.Change(() =>
            {
                foreach (var (number, json) in accounts)
                {
                    file.Write(kind, number, json);
                    file.UseUp(kind, number);
                }
            });
            // Comes last, so that accounts.json keeps its name if writing throws.
            File.Move(name, name + ".old", overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new StoreException($"can't take over {name}: {e.Message}", StoreFault.NotWritable, e);
        }
    }

    /// <summary>Each account by its number, as far as the file can be read.</summary>
    static Dictionary<int, byte[]> Cut(byte[] text, string name)
    {
        var accounts = new Dictionary<int, byte[]>();
        var reader = new Utf8JsonReader(text);
        try
        {
            // Steps onto the opening bracket; each Read in the loop then reaches the next account.
            reader.Read();
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            {
                var start = (int)reader.TokenStartIndex;
                // Leaves the reader on the account's last token, so BytesConsumed is its end: in
                // [{"Number":7}] the account is text[1..13].
                var account = JsonElement.ParseValue(ref reader);
                // Of two accounts with one number, the first is kept.
                if (NumberOf(account) is not (> 0 and var number) || !accounts.TryAdd(number, text[start..(int)reader.BytesConsumed]))
                    Log.Error($"{name}: the account at byte {start} has no number of its own; it stays in {name}.old");
            }
        }
        catch (JsonException e)
        {
            Log.Error($"{name} is damaged behind {accounts.Count} accounts; the rest stays in {name}.old: {e.Message}");
        }

        return accounts;
    }

    /// <summary>
    /// Gives 0, which Cut rejects, for a missing, fractional or too large number. The kinds are
    /// checked first because the Try methods throw on a wrong one.
    /// </summary>
    static int NumberOf(JsonElement account) =>
        account.ValueKind == JsonValueKind.Object && account.TryGetProperty(nameof(Row.Number), out var value)
        && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number) ? number : 0;
}
