using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>
/// The chat. In the lobby it is a window with tabs for the channel, the clan, the room and whispers, and a small box
/// that shows the newest line; in a match it is one list for the dead.
/// </summary>
public sealed partial class ChattingSystem : Component
{
    public const int AllTab = 0, ClanTab = 1, RoomTab = 2, WhisperTab = 3;

    /// <summary>What stands before a name, by tab.</summary>
    static readonly int[] Labels = [1907, 1908, 1909, 1910];

    static readonly Color OwnColor = Rgb(169, 205, 142);
    static readonly Color OwnMessageColor = Rgb(222, 222, 222);
    static readonly Color ChannelColor = Rgb(157, 195, 230);
    static readonly Color ClanColor = Rgb(244, 177, 131);

    /// <summary>Also of the clan's lines among those of the channel.</summary>
    static readonly Color RoomColor = Rgb(241, 172, 81);
    static readonly Color WhisperColor = Rgb(251, 125, 218);

    public InputField input = null!;
    public ChatLine itemGrid = null!;

    /// <summary>The lists, by tab. A match has only the first, and whispers have one for each partner.</summary>
    public ChattingTypeOption[] chattingSlot = [];
    public int maxChattingObj = 200;

    /// <summary>Leaves the player's record out, as where nobody has signed in: what is written is then by "Test".</summary>
    public bool ChattingTestCheck = true;

    // What only the lobby's chat has.
    public Button[] tabs = [];

    /// <summary>The mark on the tab of a clan that can be talked to.</summary>
    [Optional] public SceneObject? clanActiveObj;
    [Optional] public SceneObject? chattingWindow;

    /// <summary>The small box, shown in place of the window.</summary>
    [Optional] public SceneObject? activeChattingBox;

    // What the small box shows: the newest line, or an invitation to write.
    [Optional] public Text? disabledChatIDText;
    [Optional] public Text? disabledChatText;
    [Optional] public SceneObject? whisperdisabledChatAlarm;
    [Optional] public SceneObject? previewHint;

    WordFilter filter = new("");

    /// <summary>The clan's lines of earlier scenes that are still to be written; none before the first showing.</summary>
    Queue<SaveChattingInfo>? savedClanLines;

    static ChattingManager Manager => ChattingManager.instance;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    string OwnName => ChattingTestCheck ? "Test" : User.nick;

    /// <summary>The window is open.</summary>
    public bool onChattingWindow => chattingWindow!.Active;

    static bool IsInRoom => UIManager.instance.IsOpen<Lobby_EnterRoomUI>();

    /// <summary>Before the top bar, which would take the back key for the page.</summary>
    protected override int Order => -10;

    static Color Rgb(int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f);

    protected override void WhenEnabled()
    {
        input.Text = "";
        filter = WordFilter.Load();
        // Screens are also made before anybody has signed in.
        if (isInGameChatting || UserInfo.instance.myStats is null)
            return;

        Manager.KeepFor(User.my_usn);
        savedClanLines ??= new Queue<SaveChattingInfo>(Manager.saveClanChatting);
        savedWhispers ??= OpenSavedWhispers();
        ChattingButtonSetting(IsInRoom, true);
        StartRoutine(DelaySaveClanChattingWrite());
        StartRoutine(DelaySaveWhisperWrite());
    }

    /// <summary>A line a frame. Hiding the chat ends it, and the next showing goes on.</summary>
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
            TakeMatchKeys();
        else if (onChattingWindow && Input.WasPressed(Key.Escape) && UIManager.instance.TopPopup() is null && Input.Take(Key.Escape))
            OnClick_ChattingWindow(false);
    }

    /// <summary>Prepares the shown tab.</summary>
    /// <param name="chattingCheck">The window is open.</param>
    public void ChattingStart(bool chattingCheck)
    {
        input.Text = "";
        if (isInGameChatting)
            StartInMatch();
        else
            ChattingButtonSetting(IsInRoom, chattingCheck);
    }

    /// <summary>In a room its tab takes the place of the channel's.</summary>
    /// <param name="chattingCheck">Shows the conversation with the chosen partner, if whispers are the chosen tab.</param>
    public void ChattingButtonSetting(bool gameRoomCheck, bool chattingCheck)
    {
        ClanChattingOnOff(User.clan_in_grade != GradeInClan.GRADE_NOCLAN);
        tabs[AllTab].Owner.SetActive(!gameRoomCheck);
        tabs[RoomTab].Owner.SetActive(gameRoomCheck);
        if (!gameRoomCheck)
            chattingSlot[RoomTab].Clear();

        if (Manager.curTabType != WhisperTab)
        {
            OnClick_ChangeTab(gameRoomCheck ? RoomTab : AllTab);
            return;
        }

        if (whisperName.Length > 0 && chattingCheck)
            WhisperCreate();

        ShowTab(WhisperTab);
    }

    public void ClanChattingOnOff(bool check)
    {
        tabs[ClanTab].Interactable = check;
        clanActiveObj!.SetActive(check);
        if (!check && Manager.curTabType == ClanTab)
            OnClick_ChangeTab(FirstTab);
    }

    /// <summary>The channel's tab, or in a room the room's.</summary>
    int FirstTab => tabs[RoomTab].Owner.Active ? RoomTab : AllTab;

    /// <summary>Opens or closes the window.</summary>
    public void OnClick_ChattingWindow(bool check)
    {
        if (check)
            ChattingStart(true);

        if (isInGameChatting)
            return;

        chattingWindow!.SetActive(check);
        activeChattingBox!.SetActive(!check);
        if (check)
        {
            input.Activate();
            return;
        }

        SelectWhisperUser("");
        OnClick_ChangeTab(Manager.curTabType == RoomTab ? RoomTab : AllTab);
    }

    public void OnClick_ChangeTab(int index)
    {
        if (index == AllTab && chattingSlot[AllTab].Newest is { } newest)
            Preview(newest.Nick, newest.message.Value);
        else if (index == WhisperTab)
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
        if (index == WhisperTab)
            whisperTabAlarm!.SetActive(false);

        input.Activate();
    }

    /// <summary>Somebody says something in the channel.</summary>
    public void ChattingSet_All(int relation_type, string _id, string msg)
    {
        if (msg.Length == 0)
            return;

        msg = filter.Mask(msg);
        if (!tabs[RoomTab].Owner.Active)
            Preview(_id, msg);

        Write(chattingSlot[AllTab], AllTab, _id, msg, ChannelColor);
    }

    /// <summary>Somebody says something in the clan.</summary>
    public void ChattingSet_Clan(int relation_type, string _id, string msg)
    {
        if (msg.Length == 0)
            return;

        msg = filter.Mask(msg);
        Preview(_id, msg);
        Chatting_All_Write(msg, ClanTab, isMyChat: false, _id);
        Write(chattingSlot[ClanTab], ClanTab, _id, msg, ClanColor);
    }

    /// <summary>Somebody says something in the room. His client has masked it.</summary>
    public void ChattingSet_GameRoom(int relation_type, string _id, string msg)
    {
        if (msg.Length == 0)
            return;

        Preview(_id, msg);
        Write(chattingSlot[RoomTab], RoomTab, _id, msg, RoomColor);
    }

    /// <summary>Shows and sends what the player has written. No server sends a line back to its writer.</summary>
    public void CreateText()
    {
        var text = input.Text;
        input.Text = "";
        if (isInGameChatting)
        {
            SayInMatch(filter.Mask(text));
            return;
        }

        input.Activate();
        var tab = Manager.curTabType;
        var list = tab == WhisperTab ? ViewOf(whisperName) : chattingSlot[tab];
        if (text.Length == 0 || list is null)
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
        switch (chatType)
        {
            case AllTab:
                Say(KX_CHATINCHANNELALL_REQ, 0, text);
                break;
            case ClanTab:
                Say(KX_MESSENGER_EX_ALLCHAT_REQ, 1, text);
                Manager.SaveClanLine(new SaveChattingInfo(OwnName, text));
                break;
            case RoomTab:
                SayInRoom(CHATTINGTYPE.Room, text);
                break;
            case WhisperTab:
                Say(KX_MESSENGER_EX_WHISPER_REQ, 0, whisperName, text);
                Manager.SaveWhisper(whisperName, new SaveChattingInfo(OwnName, text));
                break;
        }
    }

    public static void SayInRoom(CHATTINGTYPE kind, string text) => Say(KX_CHATINROOMALL_REQ, (byte)kind, text);

    static void Say<T>(T message, byte kind, params string[] texts) where T : unmanaged, Enum => GameNet.TCP?.Send(message, p =>
    {
        p.Write(kind);
        foreach (var text in texts)
            p.Write(text);
    });

    /// <summary>What is said in the clan and in whispers also stands among the channel's lines.</summary>
    /// <param name="type">The tab where it was said.</param>
    void Chatting_All_Write(string text, int type, bool isMyChat, string _id) =>
        Write(chattingSlot[AllTab], type, _id, text, isMyChat ? OwnColor : type == ClanTab ? RoomColor : WhisperColor);

    /// <param name="tab">Whose label the line gets.</param>
    void Write(ChattingTypeOption list, int tab, string nick, string text, Color color, Color? messageColor = null) =>
        WriteLine(list, TLanguageManager.GetText(Labels[tab]) + "\t", nick, text, color, messageColor);

    void WriteLine(ChattingTypeOption list, string label, string nick, string text, Color color, Color? messageColor) =>
        list.Append(itemGrid, maxChattingObj).Show(label, nick, text, color, messageColor ?? itemGrid.message.Color);

    void WriteSaved(ChattingTypeOption list, int tab, SaveChattingInfo line, Color othersColor) =>
        Write(list, tab, line.nick, line.message, line.nick == OwnName ? OwnColor : othersColor);

    void Preview(string nick, string text, bool isWhisper = false)
    {
        disabledChatIDText!.Value = PlayerText.OneLine(nick);
        disabledChatText!.Value = PlayerText.OneLine(text);
        // The message has what the name leaves of the box.
        var room = ((UiRect)disabledChatText.Transform.Parent!).Width;
        disabledChatText.Rect.Width = room - Math.Min(disabledChatIDText.PreferredSize.X, room / 2);
        whisperdisabledChatAlarm!.SetActive(isWhisper);
        previewHint!.SetActive(text.Length == 0);
    }

    /// <summary>Empties the small box.</summary>
    public void DisabledChatReset()
    {
        if (!isInGameChatting)
            Preview("", "");
    }

    /// <summary>Hides all lines.</summary>
    /// <param name="allRefreshCheck">The conversations' too.</param>
    public void RefreshChat(bool allRefreshCheck)
    {
        foreach (var list in allRefreshCheck ? chattingSlot.Concat(whisperScrollList) : chattingSlot)
            list.Clear();
    }

    /// <summary>Hides the lines of one tab.</summary>
    public void RefreshTargetChat(int targetNum)
    {
        chattingSlot[targetNum].Clear();
        DisabledChatReset();
    }

    /// <summary>What players write is cut or broken into rows, never shrunk.</summary>
    public void TextBestFitSetting()
    {
        foreach (var text in new[] { disabledChatIDText, disabledChatText, input.TextPart })
            text?.BestFit = false;
    }
}
