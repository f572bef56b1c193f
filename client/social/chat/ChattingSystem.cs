using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>
/// The chat. In the lobby it is a window with tabs for channel, clan, room and whispers, plus a small box with the
/// latest line. In a match it is a single list for dead players.
/// </summary>
public sealed partial class ChattingSystem : Component
{
    public const int AllTab = 0, ClanTab = 1, RoomTab = 2, WhisperTab = 3;

    /// <summary>The text in front of a name, by tab.</summary>
    static readonly int[] Labels = [1907, 1908, 1909, 1910];

    static readonly Color OwnColor = Rgb(169, 205, 142);
    static readonly Color OwnMessageColor = Rgb(222, 222, 222);
    static readonly Color ChannelColor = Rgb(157, 195, 230);
    static readonly Color ClanColor = Rgb(244, 177, 131);

    /// <summary>Also used for clan messages in the channel's list.</summary>
    static readonly Color RoomColor = Rgb(241, 172, 81);
    static readonly Color WhisperColor = Rgb(251, 125, 218);

    public InputField input = null!;
    public Button sendButton = null!;

    /// <summary>The template of a line.</summary>
    public ChatLine itemGrid = null!;

    /// <summary>The lists, by tab. A match only has the first one, and whispers have one per partner.</summary>
    public ChattingTypeOption[] chattingSlot = [];
    public int maxChattingObj = 200;

    /// <summary>
    /// For tests without a signed-in player: messages are then written by "Test". The game's templates turn it off.
    /// </summary>
    public bool ChattingTestCheck = true;

    // Only the chat in the lobby has these.
    public Button[] tabs = [];

    /// <summary>Marks the clan tab while the clan chat is available.</summary>
    [Optional] public SceneObject? clanActiveObj;
    [Optional] public SceneObject? chattingWindow;

    /// <summary>The small box that replaces the closed window.</summary>
    [Optional] public SceneObject? activeChattingBox;

    // The contents of the small box: the latest line, or a hint.
    [Optional] public Text? disabledChatIDText;
    [Optional] public Text? disabledChatText;
    [Optional] public SceneObject? whisperdisabledChatAlarm;
    [Optional] public SceneObject? previewHint;

    WordFilter filter = new("");

    /// <summary>
    /// Whether the readers have changed while the player was writing a line. The rest of that line isn't meant for the
    /// new ones either. Ends with the Enter or Escape key, or when the player clicks.
    /// </summary>
    bool ignoresTyping;

    /// <summary>
    /// Clan messages from earlier scenes that still have to be added; null before the chat is first shown.
    /// </summary>
    Queue<SaveChattingInfo>? savedClanLines;

    static ChattingManager Manager => ChattingManager.instance;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    string OwnName => ChattingTestCheck ? "Test" : User.nick;

    /// <summary>Whether the window is open.</summary>
    public bool onChattingWindow => chattingWindow!.Active;

    static bool IsInRoom => UIManager.instance.IsOpen<Lobby_EnterRoomUI>();

    /// <summary>Runs before the top bar, which would close the page when the back key is pressed.</summary>
    protected override int Order => -10;

    static Color Rgb(int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f);

    public void OnTextChanged()
    {
        if (ignoresTyping)
            input.Text = "";

        // An empty text can't be sent, so the button looks off.
        sendButton.Interactable = !string.IsNullOrWhiteSpace(input.Text);
    }

    protected override void WhenEnabled()
    {
        input.Text = "";
        OnTextChanged();
        filter = WordFilter.Load();
        // Screens can also be created before anybody has signed in.
        if (isInGameChatting || UserInfo.instance.myStats is null)
            return;

        Manager.KeepFor(User.my_usn);
        savedClanLines ??= new Queue<SaveChattingInfo>(Manager.saveClanChatting);
        savedWhispers ??= OpenSavedWhispers();
        ChattingButtonSetting(IsInRoom, true);
        StartRoutine(DelaySaveClanChattingWrite());
        StartRoutine(DelaySaveWhisperWrite());
    }

    /// <summary>Adds one line per frame. Hiding the chat stops it, and showing it again continues.</summary>
    IEnumerator DelaySaveClanChattingWrite()
    {
        while (savedClanLines!.Count > 0)
        {
            yield return null;
            WriteSaved(chattingSlot[ClanTab], ClanTab, savedClanLines.Dequeue(), ClanColor);
        }
    }

    protected override void EveryFrame()
    {
        if (isInGameChatting)
        {
            TakeMatchKeys();
            return;
        }

        // The message that explains the change takes the Escape key that closes it, so the key only counts as held.
        if (!input.HasFocus || Input.WasPressed(Key.MouseLeft) || Input.IsHeld(Key.Escape))
            ignoresTyping = false;

        if (!onChattingWindow || !Input.WasPressed(Key.Escape))
            return;

        // The key closes a popup first.
        if (UIManager.instance.TopPopup() is null && Input.Take(Key.Escape))
            OnClick_ChattingWindow(false);
    }

    /// <summary>Prepares the visible tab.</summary>
    /// <param name="chattingCheck">Whether the window is open.</param>
    public void ChattingStart(bool chattingCheck)
    {
        input.Text = "";
        if (isInGameChatting)
            StartInMatch();
        else
            ChattingButtonSetting(IsInRoom, chattingCheck);
    }

    /// <summary>In a room, the room tab replaces the channel tab.</summary>
    /// <param name="chattingCheck">Whether to show the selected conversation if the whisper tab is open.</param>
    public void ChattingButtonSetting(bool gameRoomCheck, bool chattingCheck)
    {
        ClanChattingOnOff(User.clan_in_grade != GradeInClan.GRADE_NOCLAN);
        tabs[AllTab].Owner.SetActive(!gameRoomCheck);
        tabs[RoomTab].Owner.SetActive(gameRoomCheck);
        if (!gameRoomCheck)
            chattingSlot[RoomTab].Clear();

        // The clan can still read the line that the player is writing to it.
        var isWritingToClan = Manager.curTabType == ClanTab && input.Text.Length > 0;
        if (isWritingToClan)
            return;

        if (Manager.curTabType != WhisperTab)
        {
            LeaveTab(gameRoomCheck ? RoomTab : AllTab);
            return;
        }

        var focused = Focus.Current;
        // Behind a closed window, the conversation would count as read.
        if (whisperName.Length > 0 && chattingCheck && onChattingWindow)
            WhisperCreate();

        ShowTab(WhisperTab);
        KeepTypingIn(focused);
    }

    public void ClanChattingOnOff(bool check)
    {
        tabs[ClanTab].Interactable = check;
        clanActiveObj!.SetActive(check);
        if (!check && Manager.curTabType == ClanTab)
            LeaveTab(FirstTab);
    }

    /// <summary>
    /// Changes the tab without a click. A line that was begun for the clan or the room isn't meant for the new readers.
    /// </summary>
    void LeaveTab(int next)
    {
        if (Manager.curTabType != AllTab && Manager.curTabType != next)
            DropLine();

        var focused = Focus.Current;
        ChangeTab(next);
        KeepTypingIn(focused);
    }

    /// <summary>Deletes the line that the player is writing, because its readers are gone.</summary>
    void DropLine()
    {
        if (input.Text.Length == 0)
            return;

        input.Text = "";
        ignoresTyping = input.HasFocus;
    }

    /// <summary>
    /// Gives the focus back to another text field, such as that of a password. The rest would appear in the chat.
    /// </summary>
    static void KeepTypingIn(Interactive? focused)
    {
        if (focused is InputField)
            Focus.Set(focused);
    }

    /// <summary>The channel tab, or the room tab in a room.</summary>
    int FirstTab => tabs[RoomTab].Owner.Active ? RoomTab : AllTab;

    /// <summary>Opens or closes the window.</summary>
    public void OnClick_ChattingWindow(bool check)
    {
        if (isInGameChatting)
        {
            if (check)
                ChattingStart(true);

            return;
        }

        chattingWindow!.SetActive(check);
        activeChattingBox!.SetActive(!check);
        if (check)
        {
            ChattingStart(true);
            input.Activate();
            return;
        }

        // Leave the clan chat and whispers. ChattingStart chooses between channel and room at the next opening.
        SelectWhisperUser("");
        OnClick_ChangeTab(Manager.curTabType == RoomTab ? RoomTab : AllTab);
    }

    public void OnClick_ChangeTab(int index)
    {
        ignoresTyping = false;
        ChangeTab(index);
    }

    void ChangeTab(int index)
    {
        // The small box shows the latest line of the channel again.
        if (index == AllTab && chattingSlot[AllTab].Newest is { } newest)
            Preview(newest.Nick, newest.message.Value);
        // Another click on the tab doesn't change the partner. The player may have begun a line to them.
        else if (index == WhisperTab && (Manager.curTabType != WhisperTab || whisperName.Length == 0))
            SelectFirstPartner();

        ShowTab(index);
    }

    void ShowTab(int index)
    {
        Manager.curTabType = index;
        Rows.Choose(tabs, index);
        for (var i = 0; i < chattingSlot.Length; i++)
            chattingSlot[i].Owner.SetActive(i == index);

        whisperBox!.SetActive(index == WhisperTab);
        ShowUnread();
        input.Activate();
    }

    /// <summary>Called when somebody writes in the channel.</summary>
    public void ChattingSet_All(int relation_type, string _id, string msg)
    {
        if (msg.Length == 0)
            return;

        msg = filter.Mask(msg);
        if (!tabs[RoomTab].Owner.Active)
            Preview(_id, msg);

        Write(chattingSlot[AllTab], AllTab, _id, msg, ChannelColor);
    }

    /// <summary>Called when somebody writes in the clan chat.</summary>
    public void ChattingSet_Clan(int relation_type, string _id, string msg)
    {
        if (msg.Length == 0)
            return;

        msg = filter.Mask(msg);
        Preview(_id, msg);
        Chatting_All_Write(msg, ClanTab, isMyChat: false, _id);
        Write(chattingSlot[ClanTab], ClanTab, _id, msg, ClanColor);
    }

    /// <summary>Called when somebody writes in the room. The sender's client has already masked the text.</summary>
    public void ChattingSet_GameRoom(int relation_type, string _id, string msg)
    {
        if (msg.Length == 0)
            return;

        Preview(_id, msg);
        Write(chattingSlot[RoomTab], RoomTab, _id, msg, RoomColor);
    }

    /// <summary>Shows and sends what the player has written. Servers never send a line back to its sender.</summary>
    public void CreateText()
    {
        var text = input.Text;
        input.Text = "";
        ignoresTyping = false;
        if (isInGameChatting)
        {
            SayInMatch(filter.Mask(text));
            return;
        }

        input.Activate();
        var tab = Manager.curTabType;
        var list = tab == WhisperTab ? ViewOf(whisperName) : chattingSlot[tab];
        if (string.IsNullOrWhiteSpace(text) || list is null)
            return;

        text = filter.Mask(text);
        Preview(OwnName, text);
        if (tab is ClanTab or WhisperTab)
            Chatting_All_Write(text, tab, isMyChat: true, OwnName);

        Write(list, tab, OwnName, text, OwnColor, OwnMessageColor);
        ChattingServer_Req(tab, text);
    }

    void ChattingServer_Req(int chatType, string text)
    {
        const byte toChannel = 0, toClan = 1, toPartner = 0;
        switch (chatType)
        {
            case AllTab:
                Say(KX_CHATINCHANNELALL_REQ, toChannel, text);
                break;
            case ClanTab:
                Say(KX_MESSENGER_EX_ALLCHAT_REQ, toClan, text);
                Manager.SaveClanLine(new SaveChattingInfo(OwnName, text));
                break;
            case RoomTab:
                SayInRoom(CHATTINGTYPE.Room, text);
                break;
            case WhisperTab:
                Say(KX_MESSENGER_EX_WHISPER_REQ, toPartner, whisperName, text);
                Manager.SaveWhisper(whisperName, new SaveChattingInfo(OwnName, text));
                break;
        }
    }

    public static void SayInRoom(CHATTINGTYPE kind, string text) => Say(KX_CHATINROOMALL_REQ, (byte)kind, text);

    static void Say<T>(T message, byte kind, params string[] texts) where T : unmanaged, Enum
    {
        GameNet.TCP?.Send(message, p =>
        {
            p.Write(kind);
            foreach (var text in texts)
                p.Write(text);
        });
    }

    /// <summary>Clan messages and whispers also appear in the channel's list.</summary>
    /// <param name="type">The tab that the message belongs to.</param>
    void Chatting_All_Write(string text, int type, bool isMyChat, string _id)
    {
        var othersColor = type == ClanTab ? RoomColor : WhisperColor;
        Write(chattingSlot[AllTab], type, _id, text, isMyChat ? OwnColor : othersColor);
    }

    /// <param name="tab">The tab whose label is shown.</param>
    void Write(ChattingTypeOption list, int tab, string nick, string text, Color color, Color? messageColor = null) =>
        WriteLine(list, TLanguageManager.GetText(Labels[tab]) + "\t", nick, text, color, messageColor);

    void WriteLine(ChattingTypeOption list, string label, string nick, string text, Color color, Color? messageColor) =>
        list.Append(itemGrid, maxChattingObj).Show(label, nick, text, color, messageColor ?? itemGrid.message.Color);

    void WriteSaved(ChattingTypeOption list, int tab, SaveChattingInfo line, Color othersColor) =>
        Write(list, tab, line.nick, line.message, line.nick == OwnName ? OwnColor : othersColor);

    /// <param name="isUnread">Whether this is a whisper that the player hasn't seen yet.</param>
    void Preview(string nick, string text, bool isUnread = false)
    {
        disabledChatIDText!.Value = PlayerText.OneLine(nick);
        disabledChatText!.Value = PlayerText.OneLine(text);
        // The message gets the space that the name leaves.
        var width = ((UiRect)disabledChatText.Transform.Parent!).Width;
        disabledChatText.Rect.Width = width - Math.Min(disabledChatIDText.PreferredSize.X, width / 2);
        whisperdisabledChatAlarm!.SetActive(isUnread);
        previewHint!.SetActive(text.Length == 0);
    }

    /// <summary>Clears the small box.</summary>
    public void DisabledChatReset()
    {
        if (!isInGameChatting)
            Preview("", "");
    }

    /// <summary>Hides all lines.</summary>
    /// <param name="allRefreshCheck">Whether to include whispers.</param>
    public void RefreshChat(bool allRefreshCheck)
    {
        var lists = allRefreshCheck ? chattingSlot.Concat(whisperScrollList) : chattingSlot;
        foreach (var list in lists)
            list.Clear();
    }

    /// <summary>Hides the lines of one tab, which has other readers now.</summary>
    public void RefreshTargetChat(int targetNum)
    {
        if (Manager.curTabType == targetNum)
            DropLine();

        chattingSlot[targetNum].Clear();
        DisabledChatReset();
    }

    /// <summary>Messages of players are cut or wrapped, but never shrunk.</summary>
    public void TextBestFitSetting()
    {
        foreach (var text in (Text?[])[disabledChatIDText, disabledChatText, input.TextPart])
            text?.BestFit = false;
    }
}
