using System.Collections;

namespace Ironveil.Client;

// Conversations: each partner has a tab in the list and a view of his own. Freed ones are used again.
public sealed partial class ChattingSystem
{
    // Templates.
    [Optional] public WhisperChattingScroll? whisperChatting_Scroll;
    [Optional] public WhisperObj? whisperObj;

    /// <summary>Partners and views together.</summary>
    [Optional] public SceneObject? whisperBox;
    [Optional] public Transform? whisperScrollCenter;
    [Optional] public Transform? whisperContent;

    /// <summary>Holds the list of the partners as its second child.</summary>
    [Optional] public Transform? messengerObj;

    /// <summary>Says how a conversation begins, while there is none.</summary>
    [Optional] public SceneObject? noWhispers;

    /// <summary>The mark on the tab of the whispers.</summary>
    [Optional] public SceneObject? whisperTabAlarm;

    /// <summary>The chosen partner; empty for nobody.</summary>
    [NotStored] public string whisperName = "";

    /// <summary>The partner of the first conversation in this scene.</summary>
    [NotStored] public string firstWhisperName = "";

    /// <summary>Every view ever made.</summary>
    [NotStored] public List<WhisperChattingScroll> whisperScrollList = [];

    /// <summary>The lines of earlier scenes that are still to be written, with the view they go to; none before the first showing.</summary>
    Queue<(WhisperChattingScroll View, string Partner, SaveChattingInfo Line)>? savedWhispers;

    /// <summary>The partners, from the top.</summary>
    IEnumerable<WhisperObj> whisperObjList => Rows.Of<WhisperObj>(whisperContent!);

    WhisperChattingScroll? ViewOf(string nick) => nick.Length == 0 ? null : whisperScrollList.Find(view => view.nick == nick);

    /// <summary>Opens the window on the conversation with a friend.</summary>
    public void WhisperSlotOn(string userName)
    {
        whisperName = userName;
        Manager.curTabType = WhisperTab;
        OnClick_ChattingWindow(true);
        UIManager.instance.GetUI<LobbyTopUI>(false)?.DefultChattingSetting(false, false);
    }

    /// <summary>Shows the conversation with the chosen partner, which may be a new one.</summary>
    public void WhisperCreate()
    {
        if (ViewOf(whisperName) is null)
        {
            WhisperScrollCreate(whisperName);
            WhisperObjCreate(true, whisperName);
        }

        SelectWhisperUser(whisperName);
    }

    /// <summary>Hides the list of the partners, or shows it again.</summary>
    public void MessengerTab()
    {
        var list = messengerObj!.Child(1).Owner;
        list.SetActive(!list.Active);
    }

    /// <summary>Gives a partner a view, which stays hidden until he is chosen.</summary>
    WhisperChattingScroll WhisperScrollCreate(string nick)
    {
        if (whisperScrollList.Find(free => free.nick.Length == 0) is not { } view)
            whisperScrollList.Add(view = SceneObject.Copy(whisperChatting_Scroll!, whisperScrollCenter));

        view.nick = nick;
        view.Owner.SetActive(false);
        return view;
    }

    /// <summary>Gives a partner a tab.</summary>
    /// <param name="saveWhisperCreate">The player knows what was said: nothing is marked as unread.</param>
    void WhisperObjCreate(bool saveWhisperCreate, string nick)
    {
        if (whisperContent!.ChildCount == 0)
            firstWhisperName = nick;

        var tab = Rows.Add(whisperContent, whisperObj!);
        tab.Init(this, nick);
        tab.alamImage.SetActive(false);
        noWhispers!.SetActive(false);
        if (!saveWhisperCreate)
            MarkUnread(nick);
    }

    /// <summary>Shows that conversation alone; an empty name shows none.</summary>
    public void SelectWhisperUser(string nick)
    {
        whisperName = nick;
        foreach (var tab in whisperObjList.ToArray())
        {
            tab.Select(tab.nick == nick);
            if (tab.nick == nick)
                tab.Transform.SetAsFirstSibling();
        }

        var chosen = ViewOf(nick);
        foreach (var view in whisperScrollList)
            view.Owner.SetActive(view == chosen);

        input.Activate();
    }

    /// <summary>The first conversation, or the topmost one where that has been closed.</summary>
    void SelectFirstPartner() => SelectWhisperUser(ViewOf(firstWhisperName) is not null ? firstWhisperName : whisperObjList.FirstOrDefault()?.nick ?? "");

    /// <summary>Ends a conversation and forgets what was said in it.</summary>
    public void WhisperScrollOff(string nick)
    {
        if (ViewOf(nick) is { } view)
        {
            view.Clear();
            view.nick = "";
            view.Owner.SetActive(false);
        }

        Manager.saveWhispers.Remove(nick);
        if (whisperName == nick)
            whisperName = "";

        noWhispers!.SetActive(!whisperObjList.Any());
    }

    /// <summary>Somebody whispers to the player.</summary>
    public void ChattingSet_Whisper(int relation_type, string _id, string msg)
    {
        // A conversation without a name could be neither answered nor told from a free one.
        if (_id.Length == 0)
            return;

        Manager.SaveWhisper(_id, new SaveChattingInfo(_id, msg));
        if (msg.Length == 0)
            return;

        msg = filter.Mask(msg);
        Preview(_id, msg, isWhisper: true);
        Chatting_All_Write(msg, WhisperTab, isMyChat: false, _id);
        if (ViewOf(_id) is { } known)
        {
            Write(known, WhisperTab, _id, msg, WhisperColor);
            MarkUnread(_id);
            return;
        }

        Write(WhisperScrollCreate(_id), WhisperTab, _id, msg, WhisperColor);
        WhisperObjCreate(false, _id);
    }

    void MarkUnread(string nick)
    {
        if (nick != whisperName)
            whisperObjList.First(tab => tab.nick == nick).alamImage.SetActive(true);

        if (Manager.curTabType != WhisperTab)
            whisperTabAlarm!.SetActive(true);
    }

    /// <summary>Opens the conversations of earlier scenes and gives their lines.</summary>
    Queue<(WhisperChattingScroll View, string Partner, SaveChattingInfo Line)> OpenSavedWhispers()
    {
        var lines = new Queue<(WhisperChattingScroll, string, SaveChattingInfo)>();
        foreach (var (partner, said) in Manager.saveWhispers.Where(saved => saved.Key.Length > 0))
        {
            var view = WhisperScrollCreate(partner);
            WhisperObjCreate(!Manager.IngameDuringWhisper.Contains(partner), partner);
            foreach (var line in said)
                lines.Enqueue((view, partner, line));
        }

        Manager.IngameDuringWhisper.Clear();
        return lines;
    }

    /// <summary>A line a frame. Hiding the chat ends it, and the next showing goes on.</summary>
    IEnumerator DelaySaveWhisperWrite()
    {
        while (savedWhispers!.Count > 0)
        {
            yield return null;
            var (view, partner, line) = savedWhispers.Dequeue();
            // The player may have closed it meanwhile.
            if (view.nick == partner)
                WriteSaved(view, WhisperTab, line, WhisperColor);
        }
    }
}
