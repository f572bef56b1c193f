using System.Collections;

namespace Ironveil.Client;

// Whispers. Each partner has a tab in the list and a separate view. Unused ones are reused.
public sealed partial class ChattingSystem
{
    // The templates.
    [Optional] public WhisperChattingScroll? whisperChatting_Scroll;
    [Optional] public WhisperObj? whisperObj;

    /// <summary>Contains the partners and their views.</summary>
    [Optional] public SceneObject? whisperBox;
    [Optional] public Transform? whisperScrollCenter;
    [Optional] public Transform? whisperContent;

    /// <summary>Its second child is the list of partners.</summary>
    [Optional] public Transform? messengerObj;

    /// <summary>Explains how to start a conversation when no conversation is open.</summary>
    [Optional] public SceneObject? noWhispers;

    /// <summary>The mark on the whisper tab.</summary>
    [Optional] public SceneObject? whisperTabAlarm;

    /// <summary>
    /// The mark on the small box. Unlike the mark of the latest line, it stays when somebody else writes.
    /// </summary>
    [Optional] public SceneObject? unreadWhispers;

    /// <summary>The selected partner; empty for none. After a match, the conversation continues.</summary>
    public string whisperName { get => Manager.whisperName; set => Manager.whisperName = value; }

    /// <summary>The partner of the first conversation in this scene.</summary>
    [NotStored] public string firstWhisperName = "";

    /// <summary>Every view that has been created.</summary>
    [NotStored] public List<WhisperChattingScroll> whisperScrollList = [];

    /// <summary>
    /// Lines from earlier scenes that still have to be added, with their views; null before the chat is first shown.
    /// </summary>
    Queue<(WhisperChattingScroll View, string Partner, SaveChattingInfo Line)>? savedWhispers;

    /// <summary>The partners, from the top.</summary>
    IEnumerable<WhisperObj> whisperObjList => Rows.Of<WhisperObj>(whisperContent!);

    bool AreWhispersVisible => onChattingWindow && Manager.curTabType == WhisperTab;

    WhisperChattingScroll? ViewOf(string nick) =>
        nick.Length == 0 ? null : whisperScrollList.Find(view => view.nick == nick);

    /// <summary>Opens the window with the conversation with a friend.</summary>
    public void WhisperSlotOn(string userName)
    {
        whisperName = userName;
        Manager.curTabType = WhisperTab;
        // With the whisper tab selected, this also calls WhisperCreate.
        OnClick_ChattingWindow(true);
        // Hides the small box.
        UIManager.instance.GetUI<LobbyTopUI>(false)?.DefultChattingSetting(check: false, isLeft: false);
    }

    /// <summary>Shows the conversation with the selected partner, who may be new.</summary>
    public void WhisperCreate()
    {
        if (ViewOf(whisperName) is null)
        {
            WhisperScrollCreate(whisperName);
            WhisperObjCreate(true, whisperName);
        }

        SelectWhisperUser(whisperName);
    }

    /// <summary>Hides or shows the list of partners.</summary>
    public void MessengerTab()
    {
        var list = messengerObj!.Child(1).Owner;
        list.SetActive(!list.Active);
    }

    /// <summary>Creates the view of a partner. It stays hidden until the partner is selected.</summary>
    WhisperChattingScroll WhisperScrollCreate(string nick)
    {
        var view = whisperScrollList.Find(unused => unused.nick.Length == 0);
        if (view is null)
        {
            view = SceneObject.Copy(whisperChatting_Scroll!, whisperScrollCenter);
            whisperScrollList.Add(view);
        }

        view.nick = nick;
        view.Owner.SetActive(false);
        return view;
    }

    /// <summary>Creates the tab of a partner.</summary>
    /// <param name="saveWhisperCreate">
    /// Whether the player already knows the messages, so that nothing is marked as unread.
    /// </param>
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

    /// <summary>Shows only that conversation; an empty name shows none.</summary>
    public void SelectWhisperUser(string nick)
    {
        whisperName = nick;
        foreach (var tab in whisperObjList.ToArray())
        {
            tab.Select(tab.nick == nick);
            if (tab.nick == nick)
                tab.Transform.SetAsFirstSibling();
        }

        var selected = ViewOf(nick);
        foreach (var view in whisperScrollList)
            view.Owner.SetActive(view == selected);

        Manager.IngameDuringWhisper.Remove(nick);
        ShowUnread();
        input.Activate();
    }

    /// <summary>Selects the first conversation, or the topmost one if that was closed.</summary>
    void SelectFirstPartner()
    {
        var isOpen = ViewOf(firstWhisperName) is not null;
        SelectWhisperUser(isOpen ? firstWhisperName : whisperObjList.FirstOrDefault()?.nick ?? "");
    }

    /// <summary>
    /// Closes a conversation and deletes its history. Called by the partner's tab, which has already hidden itself.
    /// </summary>
    public void WhisperScrollOff(string nick)
    {
        if (ViewOf(nick) is { } view)
        {
            view.Clear();
            view.nick = "";
            view.Owner.SetActive(false);
        }

        Manager.saveWhispers.Remove(nick);
        Manager.IngameDuringWhisper.Remove(nick);
        if (whisperName == nick)
            whisperName = "";

        noWhispers!.SetActive(!whisperObjList.Any());
        ShowUnread();
    }

    /// <summary>Called when somebody whispers to the player.</summary>
    public void ChattingSet_Whisper(int relation_type, string _id, string msg)
    {
        // A conversation without a name could not be answered, and would look like an unused one.
        if (_id.Length == 0)
            return;

        // An empty message is saved, but not shown now.
        Manager.SaveWhisper(_id, new SaveChattingInfo(_id, msg));
        if (msg.Length == 0)
            return;

        msg = filter.Mask(msg);
        Preview(_id, msg, isUnread: !IsConversationVisible(_id));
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

    bool IsConversationVisible(string nick) => AreWhispersVisible && nick == whisperName;

    void MarkUnread(string nick)
    {
        if (IsConversationVisible(nick))
            return;

        whisperObjList.First(tab => tab.nick == nick).alamImage.SetActive(true);
        ShowUnread();
    }

    /// <summary>Updates the marks that lead to a conversation with unread messages.</summary>
    void ShowUnread()
    {
        var isAnyUnread = whisperObjList.Any(tab => tab.alamImage.Active);
        unreadWhispers!.SetActive(isAnyUnread);
        whisperTabAlarm!.SetActive(isAnyUnread && !AreWhispersVisible);
    }

    /// <summary>
    /// Called when a partner has changed their name. Whispers to the old name would not reach them. A conversation that
    /// has already begun under the new name stays separate.
    /// </summary>
    public void RenamePartner(string before, string after)
    {
        if (ViewOf(before) is not { } view || ViewOf(after) is not null)
            return;

        view.nick = after;
        whisperObjList.First(tab => tab.nick == before).NameSetting(after);
        if (whisperName == before)
            whisperName = after;

        if (firstWhisperName == before)
            firstWhisperName = after;

        savedWhispers = new(savedWhispers!.Select(s => s.Partner == before ? (s.View, after, s.Line) : s));
    }

    /// <summary>Opens the conversations of earlier scenes and returns their lines.</summary>
    Queue<(WhisperChattingScroll View, string Partner, SaveChattingInfo Line)> OpenSavedWhispers()
    {
        var lines = new Queue<(WhisperChattingScroll, string, SaveChattingInfo)>();
        // Matches also save whispers without a name, which can't be shown.
        foreach (var (partner, said) in Manager.saveWhispers.Where(saved => saved.Key.Length > 0))
        {
            var view = WhisperScrollCreate(partner);
            var isRead = !Manager.IngameDuringWhisper.Contains(partner);
            WhisperObjCreate(isRead, partner);
            foreach (var line in said)
                lines.Enqueue((view, partner, line));
        }

        // The whisper tab was open without a partner before the match. What the player writes there now must reach
        // somebody.
        if (Manager.curTabType == WhisperTab && whisperName.Length == 0)
            whisperName = firstWhisperName;

        return lines;
    }

    /// <summary>Adds one line per frame. Hiding the chat stops it, and showing it again continues.</summary>
    IEnumerator DelaySaveWhisperWrite()
    {
        while (savedWhispers!.Count > 0)
        {
            yield return null;
            var (view, partner, line) = savedWhispers.Dequeue();
            // The player may have closed the conversation since.
            if (view.nick == partner)
                WriteSaved(view, WhisperTab, line, WhisperColor);
        }
    }
}
