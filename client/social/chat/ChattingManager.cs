namespace Ironveil.Client;

/// <summary>
/// Chat data that survives scene changes: the selected tab and partner, and the history of clan chat and whispers.
/// </summary>
public class ChattingManager : Singleton<ChattingManager>
{
    /// <summary>The maximum number of lines in a history. No list shows more.</summary>
    const int MaxLines = 200;

    public int curTabType;

    /// <summary>The partner of the selected conversation; empty for none.</summary>
    public string whisperName = "";

    /// <summary>Whispers by partner, in the order in which the conversations started.</summary>
    public readonly OrderedDictionary<string, List<SaveChattingInfo>> saveWhispers = [];

    /// <summary>Players who whispered during a match and whose conversation wasn't opened since.</summary>
    public readonly List<string> IngameDuringWhisper = [];
    public readonly List<SaveChattingInfo> saveClanChatting = [];

    int? account;

    /// <summary>Clears everything if another account than the last one has signed in.</summary>
    public void KeepFor(int usn)
    {
        var isOtherAccount = account is not null && account != usn;
        if (isOtherAccount)
        {
            curTabType = ChattingSystem.AllTab;
            whisperName = "";
            saveWhispers.Clear();
            IngameDuringWhisper.Clear();
            saveClanChatting.Clear();
        }

        account = usn;
    }

    public void SaveWhisper(string partner, SaveChattingInfo line)
    {
        if (!saveWhispers.TryGetValue(partner, out var history))
            saveWhispers[partner] = history = [];

        Save(history, line);
    }

    /// <summary>Called when a partner has changed their name.</summary>
    public void RenamePartner(string before, string after)
    {
        if (saveWhispers.ContainsKey(after))
            return;

        if (whisperName == before)
            whisperName = after;

        // Nobody may have written anything yet.
        var index = saveWhispers.IndexOf(before);
        if (index < 0)
            return;

        var history = saveWhispers[before];
        saveWhispers.RemoveAt(index);
        saveWhispers.Insert(index, after, history);
        if (IngameDuringWhisper.Remove(before))
            IngameDuringWhisper.Add(after);
    }

    public void SaveClanLine(SaveChattingInfo line) => Save(saveClanChatting, line);

    static void Save(List<SaveChattingInfo> history, SaveChattingInfo line)
    {
        history.Add(line);
        if (history.Count > MaxLines)
            history.RemoveAt(0);
    }
}
