using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Commands that use the game's own keys, view and options.</summary>
sealed partial class PlayerCommands
{
    IEnumerator Hold(string name, float seconds)
    {
        Switch(name, isDown: true);
        yield return Seconds(seconds);
        yield return Keep(name, isDown: false);
    }

    /// <summary>Presses a key and holds it while the next lines run, or releases it.</summary>
    IEnumerator Keep(string name, bool isDown)
    {
        Switch(name, isDown);
        yield return null;
        yield return null;
    }

    /// <summary>
    /// Presses or releases a key by name. In a match the game's actions come first, elsewhere the keys of the
    /// keyboard. An action without a key is triggered as a touch button would do it.
    /// </summary>
    void Switch(string name, bool isDown)
    {
        var isKey = Enum.TryParse<Key>(name, out var key);
        if (Enum.TryParse<KeyEvent>(name, out var logical) && logical != KeyEvent.None && (Util.IsIngame() || !isKey))
            key = Util.IsMobile ? Key.None : InputManager.Instance.m_keyList[(int)logical];
        else if (!isKey)
            throw new ScriptFault($"unknown key {name}");

        if (key == Key.None)
        {
            InputManager.Get[(int)logical] = isDown;
            (isDown ? InputManager.GetDown : InputManager.GetUp)[(int)logical] = true;
        }
        else if (isDown)
        {
            input.Press(key);
        }
        else
        {
            input.Release(key);
        }
    }

    /// <summary>Aims at a bone of a player, or of the nearest living enemy.</summary>
    static IEnumerator Aim(string nickname, string bone)
    {
        if (Character.MyPlayer?._PlayerCamera is not { } view)
            throw new ScriptFault("there is no camera to turn");

        var others = PoolingManager.Character.GetList();
        var target = (nickname == "enemy" ? NearestEnemy(others) : others.Find(c => c.Nickname == nickname))
            ?? throw new ScriptFault($"there is no {nickname}");
        var point = target._HitBox.Find(b => b.Name.EndsWith(bone))
            ?? throw new ScriptFault($"{nickname} has no {bone}");
        var way = Angles.FromRotation(Angles.Looking(point.Transform.Position - view.Transform.Position,
            Vector3.UnitY));
        view.RotateValue(way.X > 180 ? way.X - 360 : way.X, way.Y);
        yield return null;
    }

    static Character? NearestEnemy(IEnumerable<Character> others) =>
        Enemies(others).MinBy(c => Vector3.Distance(c.Transform.Position, Character.MyPlayer!.Transform.Position));

    /// <summary>The enemies who are alive.</summary>
    public static IEnumerable<Character> Enemies(IEnumerable<Character> others)
    {
        var player = Character.MyPlayer!;
        return others.Where(c => c != player && !c.isObserver && !c.Status.IsDeath
            && (player.GetTeamFlag() == eTEAMFLAG.INDIVIDUAL || c.GetTeamFlag() != player.GetTeamFlag()));
    }

    /// <summary>Turns the view right and up by these angles in degrees, at the speed of a hand.</summary>
    IEnumerator Look(Vector2 way)
    {
        const int frames = 10;
        if (Camera.Main?.Get<PlayerCamera>() is not { } view)
            throw new ScriptFault("there is no camera to turn");

        for (var i = 0; i < frames; i++)
        {
            input.MoveMouse(way / (frames * view.DegreesOfMouse));
            yield return null;
        }
    }

    /// <summary>
    /// Starts practice mode on a map without going through the lobby. The main weapons of the four loadouts can
    /// follow the map.
    /// </summary>
    static IEnumerator Practice(string[] words)
    {
        yield return WaitFor(() => IsOpen(eUItype.LoginUI), "the game does not start");
        var map = Enum.Parse<eSceneType>(words.Length > 0 ? words[0] : nameof(eSceneType.ffa_RepairCenter));
        PracticeRoom.Fill(weapons: [.. words.Skip(1).Select(ScriptWords.Plain)]);
        LoadSceneManager.instance.LoadScene(map);
        yield return WaitFor(() => InGameSend.ReadyToSend && !InputBlock.All, "the match does not begin");
    }

    /// <summary>Moves the local player to a place on the map: x, y, z, then yaw and pitch of the view.</summary>
    static IEnumerator Stand(float[] place)
    {
        if (Character.MyPlayer.OrNull() is not { } player)
            throw new ScriptFault("there is no match");

        if (player.Vehicle is { } car)
        {
            const float hub = 1.5f;
            (car.Transform.Position, car.Transform.Euler) = (new Vector3(place[0], place[1] + hub, place[2]),
                new Vector3(0, place.ElementAtOrDefault(3), 0));
            car.stopCar();
            yield break;
        }

        player.SetPosition(new Vector3(place[0], place[1], place[2]), new Vector3(0, place.ElementAtOrDefault(3), 0));
        player._PlayerCamera?.RotateValue(place.ElementAtOrDefault(4), place.ElementAtOrDefault(3));
        InGameSend.CharacterMove(player.Transform.Position, player.Transform.Euler, default, 0);
        yield return null;
        yield return null;
    }

    /// <summary>Saves a device option by its column name, and applies it if it has a direct effect.</summary>
    static IEnumerator SetOption(string name, string value)
    {
        var options = Game_Optione.instance;
        var property = typeof(Game_Optione).GetProperty(name + "Value") ?? typeof(Game_Optione).GetProperty(name)
            ?? throw new ScriptFault($"unknown option {name}");
        property.SetValue(options, Convert.ChangeType(value, property.PropertyType, CultureInfo.InvariantCulture));
        switch (name)
        {
            case "Language":
                TLanguageManager.ChangeLanguage((TLanguageManager.Language)options.LanguageValue);
                break;
            case "gameSound":
                options.DoGameSound(options.gameSoundValue);
                break;
            case "FrameRate":
                App.TargetFrameRate = options.FrameRateValue == 1 ? 60 : 30;
                break;
            default:
                options.DoTexture_Filter_Quilty();
                break;
        }

        yield return null;
    }
}
