using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// Clicks, types and presses keys at random in the lobby of a real server, whose answers arrive some frames late, while
/// other players invite, whisper and remove the player from rooms. No error may be logged, and every busy popup has to
/// close. Whenever nothing is in progress, everything around the page must belong to it, and client and server must
/// agree on what the player owns and on their room, friends and clan. Going back a few times must always lead to the
/// main page. For a longer run: <c>KX_WildSeeds="2 3 4" KX_WildSeconds=300 ./test --filter WildLobby</c>.
/// </summary>
public partial class WildLobbyTests() : SignedInFixture(computerPlayers: 12, hasGameTime: true)
{
    const float Frame = 1 / 20f;

    /// <summary>How often the player may have to go back to reach the main page.</summary>
    const int MaxStepsBack = 6;

    /// <summary>The longest delay of an answer, in frames.</summary>
    const int MaxLateness = 8;

    public enum Kind
    {
        Newcomer,
        RichClanMaster,
        Phone,
    }

    /// <summary>Buttons that would end the session.</summary>
    static readonly string[] Avoided = [nameof(LobbyTopUI.AskToQuit), nameof(Lobby_OptionUI.logOut),
        nameof(Lobby_OptionUI.Account_withdrawal)];

    static readonly string[] Words =
    [
        "", " ", "Neo", "a", "1234", "Wolves", "-1", "99999999999", "สวัสดี", "{0} <b>%s'\"\\", "/w Neo hi",
        new('W', 300),
    ];

    ScriptedInput player = null!;

    /// <summary>Everything that was clicked, typed and pressed, for the message of a failure.</summary>
    readonly List<string> trail = [];

    /// <summary>How often each control was used, by its name.</summary>
    readonly Dictionary<string, int> uses = [];
    Random chance = null!;
    Network_Lobby? network;
    Ingame? leftMatch;

    /// <summary>The number of frames until the client receives the waiting answers.</summary>
    int lateness;

    public static TheoryData<int, Kind> Runs
    {
        get
        {
            var runs = new TheoryData<int, Kind>();
            foreach (var seed in (Environment.GetEnvironmentVariable("KX_WildSeeds") ?? "1").Split(' '))
            {
                foreach (var kind in Enum.GetValues<Kind>())
                    runs.Add(int.Parse(seed), kind);
            }

            return runs;
        }
    }

    static int Seconds => int.Parse(Environment.GetEnvironmentVariable("KX_WildSeconds") ?? "60");

    static bool IsInLobby => LoadSceneManager.instance.currentScene == eSceneType.Lobby
        && !Screens.IsOpen(eUItype.LoadingUI)
        && (Screens.IsOpen<LobbyTopUI>() || Screens.IsOpen<ButtonSettingUI>());

    /// <summary>Gifts are claimed one after another, also after one was refused.</summary>
    static bool IsBusy => Screens.IsWaiting || Screens.IsOpen<StopWnd>()
        || Screens.GetOpen<LobbyMailUI>() is { isDelay: true };

    static bool IsOnFirstPage =>
        IsInLobby && Screens.nowUI is [eUItype.Lobby_MainUI] && Screens.TopPopup() is null && !Screens.IsOpen<TextUI>();

    static bool IsAskedToQuit => Screens.GetOpen<TextUI>()?.callback?.Method.Name == nameof(LobbyTopUI.Quit);

    [Theory]
    [MemberData(nameof(Runs))]
    public void Random_input_leaves_every_page_complete_and_never_far_from_the_main_page(int seed, Kind kind)
    {
        chance = new Random(seed);
        player = new ScriptedInput();
        if (kind == Kind.Phone)
            App.Platform = PlatformKind.Phone;

        OnServer(() => Prepare(kind));
        Enter();
        for (var end = Clock.Now + Seconds; Clock.Now < end;)
        {
            for (var left = chance.Next(3, 30); left > 0; left--)
            {
                for (var hasty = chance.Next(1, 4); hasty > 0; hasty--)
                    Act();

                Settle(frames: 6);
                CheckPage();
            }

            // The tutorial has its own button for leaving it.
            for (var steps = 0; !IsOnFirstPage && !Tutorial.IsTutorial();)
            {
                Demand(steps < MaxStepsBack, "going back does not lead to the main page");
                var popup = Screens.TopPopup();
                trail.Add($"back from {popup?.Name ?? $"{Screens.nowUI.LastOrDefault()}"}");
                // Invitations come at any time.
                if (popup is not Popup_InviteMessageUI)
                    steps++;

                Tap(Key.Escape);
                Settle(frames: 6);
                CheckPage();
            }
        }

        var usedScreens = uses.Keys.Select(name => name.Split('/')[0]).Distinct().Count();
        Assert.True(usedScreens > 4, "the clicks lead nowhere");
    }

    /// <summary>A newcomer begins in the tutorial.</summary>
    void Prepare(Kind kind)
    {
        if (kind == Kind.Newcomer)
        {
            Account.TutorialStage = 0;
            return;
        }

        Account.Sp = Account.Cash = 500_000;
        if (kind == Kind.RichClanMaster)
            Server.Community.Clans.Create(Account, "Zion", Server.Loop.Now);
    }

    /// <summary>Plays until nothing is in progress and all answers have arrived.</summary>
    void Settle(int frames)
    {
        Play(frames);
        Settle();
        Play(frames / 2);
    }

    void Act()
    {
        const int movesPerDeed = 12;
        if (chance.Next(movesPerDeed) == 0)
            LetOthersAct();

        var roll = chance.Next(100);
        if (roll < 4 || IsAskedToQuit)
            Tap(Key.Escape);
        else if (roll < 9)
            Tap(Key.Enter);
        else if (ChooseControl() is { } control)
            Use(control);

        Play(chance.Next(4));
    }

    /// <summary>Prefers controls that were rarely used, so that a short run covers more.</summary>
    Interactive? ChooseControl() => Screens.Owner.GetAllBelow<Interactive>()
        .Where(c => c.CanUse && !CallsOf(c).Any(IsAvoided))
        .OrderBy(c => (uses.GetValueOrDefault(NameOf(c)) + 1) * chance.NextDouble())
        .FirstOrDefault(IsReachable);

    /// <summary>Newcomers only stop the tutorial at its match, which the test leaves at once.</summary>
    static bool IsAvoided(string call) => Avoided.Contains(call)
        || (call == nameof(Tutorial_Manager.StopTheTutorial)
            && Tutorial.Instance.tutorial_Type != Tutorial_Type.Ingame);

    static IEnumerable<string> CallsOf(Interactive control) =>
        (control as Button)?.Clicked.Calls.Select(c => c.Method) ?? [];

    static string NameOf(Interactive control) =>
        $"{Above<UIBase>(control.Owner)?.Name}/{control.Name} {string.Join(' ', CallsOf(control))}";

    static T? Above<T>(SceneObject? at) where T : class => at is null ? null : at.Get<T>() ?? Above<T>(at.Parent);

    static Vector2 Middle(Control control) =>
        control.Rect.ToScreen(new Vector2(control.Rect.MinX + control.Rect.MaxX,
            control.Rect.MinY + control.Rect.MaxY) / 2);

    static bool IsReachable(Interactive control) =>
        Middle(control) is { X: >= 0 and < DesignView.Width, Y: >= 0 and < DesignView.Height } at
            && ReferenceEquals(Above<Interactive>(HitTest.ObjectAt(at)), control);

    void Use(Interactive control)
    {
        var name = NameOf(control);
        uses[name] = uses.GetValueOrDefault(name) + 1;
        trail.Add(name);
        player.PointAt(Middle(control));
        if (chance.Next(10) == 0)
            player.TurnWheel(chance.Next(-9, 4));

        PressBriefly(Key.MouseLeft);
        if (control is not InputField)
            return;

        var word = Words[chance.Next(Words.Length)];
        trail.Add($"types \"{word[..Math.Min(word.Length, 20)]}\"");
        player.Type(word);
        Play(1);
        if (chance.Next(2) == 0)
            Tap(Key.Enter);
    }

    void Tap(Key key)
    {
        trail.Add(key.ToString());
        PressBriefly(key);
    }

    void PressBriefly(Key key)
    {
        player.Press(key);
        player.Release(key);
        Play(2);
    }

    /// <summary>Runs this many frames, and then more until the lobby accepts input again.</summary>
    void Play(int frames)
    {
        for (var i = 0; i < frames; i++)
            Step();

        // The seconds of game time since the busy popup opened and since the lobby stopped accepting input.
        var busy = 0f;
        var away = 0f;
        for (; !IsInLobby || IsBusy; Step())
        {
            var match = Ingame.Instance.OrNull();
            if (match is not null && match != leftMatch && (match.IsConnectedDedicate || Tutorial.IsTutorial())
                && Screens.Owner.GetBelow<OptionUI>(includeHidden: true) is { } menu)
            {
                trail.Add("leaves the match");
                leftMatch = match;
                menu.OnClick_Exit();
            }

            busy = IsBusy ? busy + Frame : 0;
            away += Frame;
            Demand(busy < 9, "the busy popup gets no answer");
            Demand(away < 45, "the lobby does not come back");

            // Give a slow machine some real time before the test fails.
            Thread.Sleep(busy > 4 || away > 30 ? 100 : 1);
        }
    }

    void Step()
    {
        // Waits for the server's loop, so that the server keeps up with the game time.
        OnServer(() => { });
        HoldAnswers();
        Host.Step(Frame);
        lock (Errors)
            Demand(Errors.Count == 0, Errors.FirstOrDefault());

        Demand(!App.IsQuitting && LoadSceneManager.instance.currentScene != eSceneType.Title, "the session has ended");
    }

    /// <summary>Lets the answers of the server wait for some frames.</summary>
    void HoldAnswers()
    {
        // A new lobby first has to start.
        if (network == null)
        {
            network = SceneObject.Find("Network_Lobby")?.Get<Network_Lobby>();
            return;
        }

        network.Enabled = lateness == 0;
        lateness = lateness == 0 ? chance.Next(MaxLateness) : lateness - 1;
    }

    void Demand(bool holds, string? fault)
    {
        if (holds)
            return;

        var shown = Screens.uiList.Where(ui => ui.Owner.IsShown).Select(ui => ui.Name);
        // Of several equal moves in a row, two are enough.
        var moves = trail.Where((move, i) => i < 2 || move != trail[i - 1] || move != trail[i - 2]);
        Assert.Fail($"""
            {fault}
            shown: {string.Join(' ', shown)}
            way back: {string.Join(' ', Screens.nowUI)}
            last message: {Screens.GetUI<TextUI>(false)?.text.Value}
            after {trail.Count} moves: {string.Join(" | ", moves.TakeLast(16))}
            """);
    }
}
