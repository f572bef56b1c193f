namespace Ironveil.Client;

// The chat for dead players: with all of them in modes without teams, otherwise only with their own team.
public sealed partial class ChattingSystem
{
    const int EverybodyLabel = 2721;
    const int TeamLabel = 2722;

    public bool isInGameChatting;

    /// <summary>The backgrounds without teams, for the red team and for the blue team.</summary>
    public SceneObject[] inGameChattingBGType = [];

    /// <summary>The kind of the player's own messages.</summary>
    static CHATTINGTYPE MatchKind
    {
        get
        {
            if (Ingame.Instance is { isIndividualMode: true })
                return CHATTINGTYPE.Individual;

            var isRed = Network_Ingame.MyCharacter?.GetTeamFlag() == eTEAMFLAG.REDTEAM;
            return isRed ? CHATTINGTYPE.Group_Red : CHATTINGTYPE.Group_Blue;
        }
    }

    static string MatchLabel =>
        TLanguageManager.GetText(MatchKind == CHATTINGTYPE.Individual ? EverybodyLabel : TeamLabel) + " ";

    void StartInMatch()
    {
        Rows.ShowOnly(inGameChattingBGType, MatchKind - CHATTINGTYPE.Individual);
        input.Activate();
    }

    /// <summary>Called when somebody writes in the room while its match is running.</summary>
    public void IngameChattingWrite(int relation_type, string _id, string msg)
    {
        var isDead = Character.MyPlayer.OrNull() is { Status.IsAlive: false };
        if (!isDead || msg.Length == 0 || relation_type != (int)MatchKind)
            return;

        // Uses the team colours of the match display, since pure blue is unreadable on the dark panel.
        var color = MatchKind switch
        {
            CHATTINGTYPE.Group_Red => Theme.Color("matchRed"),
            CHATTINGTYPE.Group_Blue => Theme.Color("matchBlue"),
            _ => ChannelColor,
        };
        WriteLine(chattingSlot[AllTab], MatchLabel, _id, msg, color, null);
    }

    void SayInMatch(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return;

        // So the lobby doesn't open the whispers after this match.
        Manager.curTabType = AllTab;
        WriteLine(chattingSlot[AllTab], MatchLabel, OwnName, text, OwnColor, OwnMessageColor);
        SayInRoom(MatchKind, text);
        input.Activate();
    }

    /// <summary>The key that opened the panel closes it if nothing was written.</summary>
    public void OnSubmit_Match(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            InGameUI.instance?.OnClick_ChattingOnOff();
        else
            CreateText();
    }

    void TakeMatchKeys()
    {
        if (!Get<FreePointer>()!.IsOnTop)
            return;

        if (Input.Take(Key.Escape))
            InGameUI.instance?.OnClick_ChattingOnOff();
        else if (Input.Take(Key.Enter))
            input.Activate();
    }
}
