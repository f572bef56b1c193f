/*
 * Tests the chat with the test in the role of the server. SendFromLobby delivers messages to the
 * lobby and InGameReceive those that arrive during a match, while Requests returns what the client
 * has sent since the last call and so also serves to discard it. A match is imitated by
 * EnterLobby, which destroys the screens and creates new ones, so only what is kept outside them,
 * as in ChattingManager and User, can reappear. Tests must therefore read rows and lists again
 * through the chat field afterwards.
 */
using static Ironveil.Client.ChattingSystem;

namespace Ironveil.Tests;

/// <summary>The lobby's chat: its tabs, its lists and its conversations.</summary>
public class ChatTests : LobbyFixture
{
    ChattingSystem chat = null!;

    /// <summary>
    /// The account number is set before the lobby opens, because the chat restores saved lines only
    /// for the account that they belong to.
    /// </summary>
    public ChatTests()
    {
        User.my_usn = 1;
        User.clan_in_grade = GradeInClan.GRADE_REGULAR;
        EnterLobby();
    }

    /// <summary>Creates all screens anew, as after a match.</summary>
    void EnterLobby()
    {
        // The step between destroying and opening lets the old screens go before the new ones are
        // created. The last call discards the requests of the opening itself, so that tests see
        // only their own.
        UIManager.instance.DestroyAll();
        Host.Step();
        UIManager.instance.Open<Lobby_MainUI>();
        chat = UIManager.instance.GetUI<LobbyTopUI>(false)!.chattingObj;
        Host.Run(0.2);
        Requests();
    }

    /// <summary>
    /// Gives each line as name and text, such as "Ann: hi", in the order of the rows.
    /// </summary>
    static string[] Lines(ChattingTypeOption list) =>
        [.. Rows.Of<ChatLine>(list.contentTr).Select(line => $"{line.Nick}: {line.message.Value}")];

    WhisperObj[] Partners => [.. Rows.Of<WhisperObj>(chat.whisperContent!)];

    /// <summary>
    /// Empty if no conversation is shown. SingleOrDefault throws if two are active, so each use
    /// also checks that at most one is visible.
    /// </summary>
    string[] Conversation =>
        chat.whisperScrollList.SingleOrDefault(view => view.Owner.Active) is { } shown ? Lines(shown) : [];

    void Whisper(string nick, string text) => SendFromLobby(KX_MESSENGER_EX_WHISPER_ACK, (byte)0, nick, text);

    /// <summary>
    /// Types a text and submits it. Where it goes depends on the open tab, the chosen partner and
    /// whether the player is in a room.
    /// </summary>
    void Write(string text)
    {
        chat.input.Text = text;
        chat.CreateText();
    }

    /// <summary>
    /// A list has words that are separated by slashes. Its spaces are ignored, and a star is an ordinary character.
    /// Each word is searched in the text that the words before it have masked, so "a*" also matches a star from "b".
    /// </summary>
    [Theory]
    [InlineData("bad", "BAD and bad", "*** and ***")]
    [InlineData("aa", "aaa", "**a")]
    [InlineData("b ad/", "b ad bad", "b ad ***")]
    [InlineData("a.c/[x]", "abc a.c [x]", "abc *** ***")]
    [InlineData("b/a*", "abc", "**c")]
    [InlineData("a*/b", "abc", "a*c")]
    [InlineData("ควย", "ไอ้ควย", "ไอ้***")]
    [InlineData("", "anything", "anything")]
    public void Banned_words_are_replaced_by_stars(string list, string text, string masked) =>
        Assert.Equal(masked, new WordFilter(list).Mask(text));

    [Fact]
    public void The_labels_of_chat_lines_change_with_the_language()
    {
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        Whisper("Ann", "hi");
        // The chat window is closed here, so the search must include hidden lines. The same object
        // is checked after both changes, which shows that existing lines are relabelled.
        var line = chat.Owner.GetAllBelow<ChatLine>(includeHidden: true).First(l => l.Nick == "Ann");
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.Thai);
        Assert.Equal("[กระซิบ]\tAnn", line.id.Value);
        TLanguageManager.ChangeLanguage(TLanguageManager.Language.English);
        Assert.Equal("[Whisper]\tAnn", line.id.Value);
    }

    [Fact]
    public void The_shipped_word_list_works_even_if_it_can_not_be_copied()
    {
        // The chat has copied the list to this file. It must be one line, or a line break would be part of a word.
        var copy = Path.Combine(App.DataFolder, "db");
        Assert.DoesNotContain('\n', File.ReadAllText(copy));
        // A folder now has the name of the file, so the list can neither be read from there nor
        // written to it. Loading must still give a working filter, which masks regardless of case
        // and leaves the name alone although "porn" is part of it.
        File.Delete(copy);
        Directory.CreateDirectory(copy);
        Assert.Equal("oh ****, Siriporn makes แกงกะหรี่", WordFilter.Load().Mask("oh SHIT, Siriporn makes แกงกะหรี่"));
    }

    [Fact]
    public void Each_tab_sends_its_own_request_with_the_filtered_text()
    {
        // Six texts are written but only four requests expected: the empty text and the one
        // without a whisper partner are not sent.
        chat.OnClick_ChattingWindow(true);
        Write("");
        Write("shit");
        chat.OnClick_ChangeTab(ClanTab);
        Write("clan");
        chat.OnClick_ChangeTab(WhisperTab);
        Write("to nobody");
        chat.WhisperSlotOn("Ann");
        Write("psst");
        chat.OnClick_ChattingWindow(false);
        // The player enters a room.
        chat.ChattingButtonSetting(true, true);
        Write("room");

        Assert.Equal(
            [$"KX_CHATINCHANNELALL_REQ {Payload.Hex((byte)0, "****")}",
                $"KX_MESSENGER_EX_ALLCHAT_REQ {Payload.Hex((byte)1, "clan")}",
                $"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Ann", "psst")}",
                $"KX_CHATINROOMALL_REQ {Payload.Hex((byte)1, "room")}"],
            Requests());
        // The first tab also collects the player's lines from the clan and whisper tabs, but not
        // the one from the room.
        Assert.Equal(["Neo: ****", "Neo: clan", "Neo: psst"], Lines(chat.chattingSlot[AllTab]));
        Assert.Equal(["Neo: room"], Lines(chat.chattingSlot[RoomTab]));

        // The player leaves the room.
        chat.ChattingButtonSetting(false, true);
        // Leaving the room empties its list, so the next room starts without old lines.
        Assert.Empty(Lines(chat.chattingSlot[RoomTab]));
    }

    [Fact]
    public void A_line_for_the_clan_is_not_sent_to_others_if_the_player_is_removed_from_it()
    {
        chat.OnClick_ChattingWindow(true);
        chat.OnClick_ChangeTab(ClanTab);
        // The text is typed while the clan tab still works. Once the clan is gone, sending must
        // not fall back to another channel, where strangers would read it.
        chat.input.Text = "only for you";
        chat.ClanChattingOnOff(false);
        chat.CreateText();
        Assert.Empty(Requests());
    }

    [Fact]
    public void The_send_button_looks_off_while_there_is_no_text()
    {
        chat.OnClick_ChattingWindow(true);
        Assert.False(chat.sendButton.Interactable);
        // Spaces alone count as no text: the button stays off, and submitting them adds no line.
        chat.input.Text = "  ";
        Assert.False(chat.sendButton.Interactable);
        chat.CreateText();
        Assert.Empty(Lines(chat.chattingSlot[AllTab]));
        chat.input.Text = "hi";
        Assert.True(chat.sendButton.Interactable);
        chat.CreateText();
        // Sending empties the field, which turns the button off again.
        Assert.False(chat.sendButton.Interactable);
    }

    [Fact]
    public void A_list_shows_its_newest_200_lines_and_reuses_the_objects_of_old_ones()
    {
        const float lineHeight = 80;
        var list = chat.chattingSlot[AllTab];
        chat.OnClick_ChattingWindow(true);

        // This text needs three rows. With the name above them, it is as high as two lines with one row each.
        SendFromLobby(KX_CHATINCHANNELALL_ACK, (byte)0, "Ann", new string('W', 100));
        // Three rows of text and one for the name are four rows in 160 units, so a row takes 40
        // and a line with a short text 80.
        Assert.Equal(2 * lineHeight, ((UiRect)list.Newest!.Transform).Height);
        for (var i = 1; i <= 300; i++)
            SendFromLobby(KX_CHATINCHANNELALL_ACK, (byte)0, "Ann", $"{i}");

        // The list has one object more than lines: a hidden one, which takes the next text.
        Host.Run(0.3);
        // With the long text, 301 lines have arrived. The newest 200 are those with the numbers
        // 101 to 300.
        Assert.Equal(Enumerable.Range(101, 200).Select(i => $"Ann: {i}"), Lines(list));
        Assert.Equal((201, 200 * lineHeight, 0f),
            (list.contentTr.ChildCount, ((UiRect)list.contentTr).Height, list.scrollView.VerticalPosition));

        // Clears the list, after which a new line must appear alone, without any text left in the
        // reused objects.
        chat.RefreshTargetChat(AllTab);
        SendFromLobby(KX_CHATINCHANNELALL_ACK, (byte)0, "Bob", "new");
        Assert.Equal(["Bob: new"], Lines(list));
    }

    [Fact]
    public void Texts_of_other_players_are_shown_as_short_plain_text()
    {
        chat.OnClick_ChattingWindow(true);
        // Name and text contain tags and placeholders, which must appear literally. Both kinds of
        // line break become spaces, and the 30000 letters are cut so that fewer than 210
        // characters remain.
        SendFromLobby(KX_CHATINCHANNELALL_ACK, (byte)0, "<color=red>{0}", "a\nb\r</color>{1}" + new string('x', 30000));
        var line = chat.chattingSlot[AllTab].Newest!;
        Assert.StartsWith("a b </color>{1}xxx", line.message.Value);
        Assert.True(line.message.Value.Length < 210 && !line.message.ReadsTags && !line.id.ReadsTags
            && !chat.disabledChatText!.ReadsTags);

        // Invalid UTF-8.
        SendFromLobby(KX_CHATINCHANNELALL_ACK, (byte)0, "Ann", new byte[] { 0xE0, 0xB8, 0x41, 0xFF, 0 });
        Host.Run(0.2);
        // E0 B8 begins a character of three bytes that 41, an "A", interrupts, so the two become
        // one replacement character. FF is never valid and becomes another, and the zero ends the
        // text.
        Assert.Equal("\uFFFDA\uFFFD", chat.chattingSlot[AllTab].Newest!.message.Value);
    }

    [Fact]
    public void A_stranger_s_message_never_replaces_the_open_conversation()
    {
        Whisper("Ann", "hello");
        Assert.True(chat.whisperTabAlarm!.Active && Partners[0].alamImage.Active);
        chat.WhisperSlotOn("Ann");
        // Eve's whisper arrives while Ann's conversation is open. It may only mark Eve's row; if
        // it changed the partner, the next text would go to the wrong person.
        Whisper("Eve", "me too");
        Write("for Ann");

        Assert.Equal(["Ann: hello", "Neo: for Ann"], Conversation);
        Assert.Equal([("Ann", false), ("Eve", true)], Partners.Select(p => (p.nick, p.alamImage.Active)));
        Assert.Equal([$"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Ann", "for Ann")}"], Requests());
    }

    [Fact]
    public void A_closed_conversation_is_removed_and_its_objects_are_reused()
    {
        Whisper("Ann", "hello");
        Whisper("Bob", "hi");
        chat.WhisperSlotOn("Ann");
        Partners[0].OnClick_WhisperEnd();
        // Closing the open conversation leaves no partner, so this text has no receiver and is not
        // sent.
        Write("lost");
        Assert.Empty(Requests());

        chat.OnClick_ChangeTab(WhisperTab);
        Assert.Equal(["Bob: hi"], Conversation);
        chat.WhisperSlotOn("Cid");
        Assert.Empty(Conversation);
        // Cid takes over the objects of Ann's conversation, so there are still two lists and two
        // rows; without reuse there would be three.
        Assert.Equal((2, 2), (chat.whisperScrollList.Count, chat.whisperContent!.ChildCount));
        // Ann was removed with her conversation, and Cid isn't saved because no line has been
        // exchanged yet.
        Assert.Equal(["Bob"], ChattingManager.instance.saveWhispers.Keys);
    }

    [Fact]
    public void Messages_received_in_a_match_appear_once_in_the_lobby_and_never_for_another_account()
    {
        Whisper("Ann", "before");
        // Called directly, as in a match, and not sent through the lobby. The next lobby has to
        // show these messages from what was saved.
        InGameReceive.GameServer_Messager_Ex_Whisper_Ack(ListeningServer.Message(KX_MESSENGER_EX_WHISPER_ACK,
            (byte)0, "Bob", "during"));
        InGameReceive.GameServer_Messager_Ex_ClanChatting_Ack(ListeningServer.Message(KX_MESSENGER_EX_ALLCHAT_ACK,
            (byte)1, "Cid", "clan"));
        EnterLobby();
        // Hiding and showing the screen must not add the saved lines a second time.
        chat.Owner.SetActive(false);
        chat.Owner.SetActive(true);
        Host.Run(0.2);
        // After a match, only whispers received during it are marked as unread.
        Assert.Equal([("Ann", false), ("Bob", true)], Partners.Select(p => (p.nick, p.alamImage.Active)));
        Assert.True(chat.unreadWhispers!.IsShown);
        Assert.Equal(["Cid: clan"], Lines(chat.chattingSlot[ClanTab]));
        chat.SelectWhisperUser("Bob");
        Assert.Equal(["Bob: during"], Conversation);

        EnterLobby();
        // Ann and Bob are both still listed, but Bob's whisper was read in the last lobby and
        // isn't marked again.
        Assert.Equal([false, false], Partners.Select(p => p.alamImage.Active));

        // With another account number, the saved whispers and clan lines must not appear.
        User.my_usn = 2;
        EnterLobby();
        Assert.Empty(Partners);
        Assert.Empty(Lines(chat.chattingSlot[ClanTab]));
    }

    [Fact]
    public void A_whisper_stays_marked_until_the_player_has_seen_it()
    {
        Whisper("Ann", "hello");
        // This is enough for Ann's whispers to count as seen on arrival; the window needs no
        // separate click.
        chat.WhisperSlotOn("Ann");
        Whisper("Ann", "seen");
        Assert.False(Partners[0].alamImage.Active || chat.whisperTabAlarm!.Active);

        chat.OnClick_ChangeTab(ClanTab);
        Whisper("Ann", "in another tab");
        Assert.True(Partners[0].alamImage.Active && chat.whisperTabAlarm!.Active);
        // Returning to the tab shows Ann's conversation again, which removes both marks without
        // another click on her row.
        chat.OnClick_ChangeTab(WhisperTab);
        Assert.False(Partners[0].alamImage.Active || chat.whisperTabAlarm!.Active);
    }

    [Fact]
    public void The_closed_chat_is_marked_until_every_whisper_was_read()
    {
        Whisper("Ann", "hello");
        // The closed chat only shows this line now.
        SendFromLobby(KX_CHATINCHANNELALL_ACK, (byte)0, "Bob", "hi all");
        Assert.True(chat.unreadWhispers!.IsShown);

        chat.WhisperSlotOn("Ann");
        // Ann's conversation is open, so these two stay unread when the window closes.
        Whisper("Eve", "me too");
        Whisper("Zoe", "hi");
        chat.OnClick_ChattingWindow(false);
        Assert.True(chat.unreadWhispers.IsShown && chat.whisperTabAlarm!.Active);

        chat.OnClick_ChattingWindow(true);
        chat.OnClick_ChangeTab(WhisperTab);
        // One whisper is read and the other conversation is closed. Both ways must count, or the
        // mark would remain with nothing left to read.
        Partners.Single(p => p.nick == "Eve").OnClick_WhisperUserSelect();
        Partners.Single(p => p.nick == "Zoe").OnClick_WhisperEnd();
        chat.OnClick_ChattingWindow(false);
        Assert.False(chat.unreadWhispers.Active || chat.whisperTabAlarm.Active);
    }

    [Fact]
    public void A_whisper_from_a_match_stays_marked_in_the_next_lobbies_even_if_the_whisper_tab_was_open_before()
    {
        chat.WhisperSlotOn("Ann");
        InGameReceive.GameServer_Messager_Ex_Whisper_Ack(ListeningServer.Message(KX_MESSENGER_EX_WHISPER_ACK,
            (byte)0, "Ann", "during"));
        // Entering a lobby isn't reading: the mark must survive a second match, although Ann was
        // the chosen partner before the first.
        for (var match = 0; match < 2; match++)
        {
            EnterLobby();
            Assert.True(chat.unreadWhispers!.IsShown);
        }

        // Only opening the conversation clears the mark, and the next lobby must remember that.
        chat.WhisperSlotOn("Ann");
        EnterLobby();
        Assert.False(chat.unreadWhispers!.Active);
    }

    [Fact]
    public void A_conversation_that_was_open_before_a_match_continues_afterwards()
    {
        // Bob's conversation gives the new lobby a second candidate, so the test would notice if
        // it chose a partner by position and not the last one.
        Whisper("Bob", "hi");
        chat.WhisperSlotOn("Ann");
        Write("see you later");
        EnterLobby();
        chat.OnClick_ChattingWindow(true);
        Write("back again");
        Assert.Equal([$"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Ann", "back again")}"], Requests());
    }

    [Fact]
    public void A_conversation_without_lines_continues_under_the_new_name_of_a_partner_who_changed_it_in_a_match()
    {
        // No line is exchanged, so there is no saved conversation to rename. The remembered
        // partner must take the new name itself, or the answer would go to "Ann".
        chat.WhisperSlotOn("Ann");
        InGameReceive.GameServer_Messenger_Ex_CodeNameChange_Notice(
            ListeningServer.Message(KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, (byte)0, "Ann", "Anna"));
        EnterLobby();
        chat.OnClick_ChattingWindow(true);
        Write("hi");
        Assert.Equal([$"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Anna", "hi")}"], Requests());
    }

    [Fact]
    public void Who_whispered_in_a_match_can_be_answered_if_the_whisper_tab_was_open_without_a_partner_before()
    {
        // The whisper tab is remembered without a partner. When the window opens in the next
        // lobby, Bob's conversation must be chosen, so that the text has a receiver.
        chat.OnClick_ChattingWindow(true);
        chat.OnClick_ChangeTab(WhisperTab);
        InGameReceive.GameServer_Messager_Ex_Whisper_Ack(ListeningServer.Message(KX_MESSENGER_EX_WHISPER_ACK,
            (byte)0, "Bob", "during"));
        EnterLobby();
        Assert.True(chat.unreadWhispers!.IsShown);
        chat.OnClick_ChattingWindow(true);
        Write("hi");
        Assert.Equal([$"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Bob", "hi")}"], Requests());
        Assert.Equal(["Bob: during", "Neo: hi"], Conversation);
    }

    [Fact]
    public void A_whisper_is_not_read_while_another_page_has_closed_the_chat()
    {
        chat.WhisperSlotOn("Ann");
        // Opening this page closes the chat window while Ann remains the partner. A whisper may
        // only count as read if the window is open too.
        UIManager.instance.Open<LobbyFriendsUI>();
        Assert.False(chat.onChattingWindow);
        Whisper("Ann", "hello");
        // The player enters a room.
        chat.ChattingButtonSetting(true, true);
        // Checked after entering the room, since that changes the chat's buttons and must not
        // clear the mark.
        Assert.True(chat.unreadWhispers!.Active);
    }

    [Fact]
    public void The_conversation_with_a_friend_continues_under_their_new_name()
    {
        User.kx_friend["Ann"] = new KX_Friend { nickname = "Ann" };
        Whisper("Ann", "hello");
        chat.WhisperSlotOn("Ann");
        SendFromLobby(KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, (byte)0, "Ann", "Anna");
        // Discards what the client has sent so far, so that only the whisper is compared below.
        Requests();
        Write("hi");
        Assert.Equal([$"KX_MESSENGER_EX_WHISPER_REQ {Payload.Hex((byte)0, "Anna", "hi")}"], Requests());
        Whisper("Anna", "bye");
        // Lines keep the name that they were received under. The row and the key of the saved
        // conversation change, so the whisper from "Anna" continues the same one and doesn't open
        // a second.
        Assert.Equal(["Ann: hello", "Neo: hi", "Anna: bye"], Conversation);
        Assert.Equal("Anna", Assert.Single(Partners).idText.Value);
        Assert.Equal(["Anna"], ChattingManager.instance.saveWhispers.Keys);
    }
}
