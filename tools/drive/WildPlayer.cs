using System.Collections;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>
/// A player who joins the match of a certain room, presses random keys, dies, leaves and returns. Afterwards,
/// everything has to work within moments.
/// </summary>
sealed partial class WildPlayer(ScriptedInput input, string roomName, int seed)
{
    /// <summary>The keys that the player presses, the frequent ones several times.</summary>
    static readonly Key[] Keys =
    [
        Key.MouseLeft, Key.MouseLeft, Key.MouseLeft, Key.MouseRight, Key.MouseRight, Key.W, Key.W, Key.A, Key.S, Key.D,
        Key.Space, Key.C, Key.LeftShift, Key.R, Key.R, Key.X, Key.E, Key.F, Key.T, Key.B, Key.Tab, Key.Enter,
        Key.Escape, Key.Digit1, Key.Digit1, Key.Digit2, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5, Key.Digit6,
        Key.G, Key.H, Key.M, Key.Q, Key.Z,
    ];

    readonly Random chance = new(seed);
    readonly HashSet<Key> held = [];

    /// <summary>What the player has done, for the message of a failure.</summary>
    readonly List<string> trail = [];

    static UIManager Screens => UIManager.instance;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static Character? Own => Character.MyPlayer.OrNull();

    static bool IsInLobby => LoadSceneManager.instance.currentScene == eSceneType.Lobby;

    static bool IsInMatch => !IsInLobby && Ingame.Instance is { IsConnectedDedicate: true }
        && !Screens.IsOpen<LoadingUI>() && !Screens.IsOpen<ResultUI>() && Own is not null;

    /// <summary>Plays until something is wrong. Then it throws a <see cref="ScriptException"/>.</summary>
    public IEnumerator Play()
    {
        while (true)
        {
            if (!IsInMatch)
                yield return JoinMatch();
            else if (chance.Next(25) == 0)
                yield return LeaveMatch();
            else
                yield return PressRandomKeys();

            ReleaseAll();
            // The answers to the last keys may still be on their way. They change weapons or open boxes.
            yield return Pause(1);
            if (!IsInMatch)
                continue;

            yield return CloseEverything();
            yield return LeaveVehicle();
            if (Own is { Vehicle: not null })
                continue;

            if (Own is { Status.IsAlive: true })
                yield return CheckLife();
            else
                yield return CheckDeath();
        }
    }

    IEnumerator PressRandomKeys()
    {
        if (chance.Next(3) == 0)
            yield return VisitPlace();

        // Now and then the player does nothing for a while, or the same thing for long.
        var isSlow = chance.Next(8) == 0;
        for (var actions = chance.Next(isSlow ? 6 : 40); actions > 0 && IsInMatch; actions--)
        {
            var key = Keys[chance.Next(Keys.Length)];
            if (held.Contains(key))
                Release(key);
            else
                Press(key);

            if (chance.Next(3) == 0)
                input.MoveMouse(new Vector2(chance.Next(-400, 400), chance.Next(-100, 100)));

            yield return Pause(chance.NextDouble() * (isSlow ? 6 : 0.3));
        }
    }

    void Press(Key key)
    {
        held.Add(key);
        trail.Add(key.ToString());
        input.Press(key);
    }

    void Release(Key key)
    {
        held.Remove(key);
        trail.Add("-" + key);
        input.Release(key);
    }

    void ReleaseAll()
    {
        foreach (var key in held.ToList())
            Release(key);
    }

    IEnumerator Tap(Key key)
    {
        Press(key);
        yield return null;
        yield return null;
        Release(key);
        yield return null;
    }

    static IEnumerator Pause(double seconds)
    {
        for (var end = Clock.Now + seconds; Clock.Now < end;)
            yield return null;
    }

    IEnumerator LeaveMatch()
    {
        trail.Add("leaves");
        OptionUI.ExitMatch();
        yield return Pause(1);
    }

    /// <summary>Goes through the lobby into the running match, or starts the next one.</summary>
    IEnumerator JoinMatch()
    {
        for (var end = Clock.Now + 180; !IsInMatch;)
        {
            if (Clock.Now > end)
                Fail("the player does not get into a match");

            yield return Pause(0.5);
            // Loading takes real time, so no more than that may pass in the match.
            if (Screens.IsOpen<LoadingUI>() || Screens.IsWaiting)
                Thread.Sleep(500);
            else if (Screens.GetOpen<TextUI>() is { } message)
                message.Onclick_OK();
            else if (Screens.GetOpen<ResultUI>() is { } result)
                result.OnClick_Exit();
            else if (IsInLobby)
                GoOn();
        }

        RepairWeapons();
        trail.Clear();
        trail.Add("joins");
        yield return Pause(0.5);
    }

    /// <summary>Without repairs, a gun is broken after ten matches, and nobody can play without one.</summary>
    static void RepairWeapons()
    {
        var items = UserInfo.instance.myStats.lobbyuserData.kx_item;
        foreach (var (serial, item) in items.ToList())
            items[serial] = item with { duration = ItemRules.FullDurability };
    }

    void GoOn()
    {
        if (Screens.GetOpen<Lobby_EnterRoomUI>() is { } room)
        {
            if (Room.HasRunningMatch || (room.host && room.ReadyChecker()))
                room.GameServer_GameStart_Req();
            else if (!room.host && !room.isReady)
                room.OnClick_Ready();
        }
        else if (Screens.GetOpen<Lobby_WaitingRoomUI>() is { } list)
        {
            var row = list.Owner.GetAllBelow<WaitingRoomOBJ>()
                .Find(r => r.Owner.Active && r.info.room_name == roomName);
            list.Select(row);
            if (row is not null)
                list.OnClick_GoRoom();
        }
        else
        {
            Screens.GetOpen<LobbyTopUI>()?.OnClick_GotoWaitingRoom();
        }
    }

    void Fail(string fault) =>
        throw new ScriptException($"{fault}\nafter {string.Join(" | ", trail.TakeLast(60))}\n{Describe()}");

    static string Describe()
    {
        var shown = string.Join(' ', Screens.uiList.Where(ui => ui.Owner.IsShown).Select(ui => ui.Name));
        if (IsInLobby || Own is not { } own)
        {
            var members = string.Join(", ", Room.room_userdata.Values
                .Select(m => $"{m.nickname} in slot {m.pos}: {(StatusType)m.ready}"));
            return $"shown: {shown}, message: {Screens.GetOpen<TextUI>()?.text.Value}, {Room.status}, {members}";
        }

        var weapon = own.Inven?.CurrentWeapon.OrNull();
        return $"""
            hit points {own.Status.Current.HP}, holds {weapon?.name} ({weapon?.CurrentMagazine}/{weapon?.ExtraBullet}),
            hands {own.AnimatorManager?.GetCurrent()}, stands at {own.Transform.Position},
            blocked: all {InputBlock.All}, fire {InputBlock.Fire}, reload {InputBlock.Reload},
            change {InputBlock.Change}, reloading {InputBlock.DoReloading}, view {own._PlayerCamera?.BlockRotate},
            shown: {shown}
            """;
    }
}
