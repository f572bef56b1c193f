using System.Collections;

namespace Ironveil.LoadTest;

/// <summary>Takes its bot through a session: sign-in, lobby, quick match, match server. It logs each step.</summary>
public sealed class DummyScript : Component
{
    /// <summary>The text before a step's name in the log.</summary>
    public const string StepMark = "step: ";

    /// <summary>The name of the last step.</summary>
    public const string Arrived = "arrived";

    /// <summary>The timeout of a step in seconds.</summary>
    const double StepTimeout = 60;

    double stepBegan;
    string step = "";
    bool isRefused;

    public bool HasArrived => step == Arrived;

    /// <summary>True if a step timed out or was refused, or the connection was lost.</summary>
    public bool HasGivenUp => SessionErrorChecker.isRecvError || isRefused || HasTimedOut;

    bool HasTimedOut => !HasArrived && Clock.Now - stepBegan > StepTimeout;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static eSceneType Scene => LoadSceneManager.instance.currentScene;

    protected override void WhenStarted() => StartRoutine(Run(Get<DummyManager>()!));

    protected override void WhenEnabled() => Log.Written += WatchLog;

    protected override void WhenDisabled() => Log.Written -= WatchLog;

    /// <summary>Only a person could answer a message box during the login, so the bot has failed then.</summary>
    void WatchLog(LogLevel level, string text) =>
        isRefused |= step is "sign in" or "nickname"
            && text.StartsWith(UIManager.BlindMessage, StringComparison.Ordinal);

    IEnumerator Run(DummyManager bot)
    {
        yield return Wait.Until(() => bot.is_Title);
        var title = bot.Network_Title!;
        title.Prepare();
        bot.ConnectLoginServer(User, title.connect_check, title.new_user_check);
        yield return Step("connect", () => User.session_server_connect);
        yield return Step("sign in", () => User.plaform_login_ack);
        yield return Step("game server", () => !title.connect_check.Contains(false));
        if (!Network_Title.HasNick(User.nick))
        {
            bot.Create_NickName();
            yield return Step("nickname", () => Network_Title.HasNick(User.nick));
        }

        yield return Step("channel", () => Scene == eSceneType.Lobby);
        bot.IntoLobby();
        yield return Step("lobby", () => User.id != 0);
        // The first message only asks whether a quick match is possible. The bot doesn't wait for the answer.
        bot.Servival_QuickMatch();
        bot.Lobby_QuickJoin();
        yield return Step("quick match", () => Scene != eSceneType.Lobby);

        var isAnswered = false;
        InGameReceive.DediServerConnectSuccessEvent += _ => isAnswered = true;
        bot.Dummy_Into_InGame();
        bot.Dummy_Save_ID((ushort)User.id);
        Begin("match server");
        while (!isAnswered)
            yield return bot.InGame_Set_Insert_ID();

        InGameSend.EndLoadingDataReqToGameServer();
        bot.Dummy_InGameData_Send();
        Begin(Arrived);
    }

    Wait Step(string name, Func<bool> isDone)
    {
        Begin(name);
        return Wait.Until(isDone);
    }

    void Begin(string name)
    {
        step = name;
        stepBegan = Clock.Now;
        Log.Info(StepMark + name);
    }
}
