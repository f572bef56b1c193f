using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Ironveil.Tools;

/// <summary>Commands that use the game's own keys, view and options.</summary>
sealed partial class PlayerCommands
{
    /// <summary>Presses a key, holds it for a number of seconds and releases it.</summary>
    IEnumerator HoldKey(string name, float seconds)
    {
        SetKey(name, isDown: true);
        yield return WaitSeconds(seconds);
        yield return SetKeyAndWait(name, isDown: false);
    }

    /// <summary>Presses or releases a key, and waits until the game has noticed it.</summary>
    IEnumerator SetKeyAndWait(string name, bool isDown)
    {
        SetKey(name, isDown);
        yield return null;
        yield return null;
    }

    /// <summary>
    /// Presses or releases a key by name. In a match the game's actions come first, elsewhere the keys of the
    /// keyboard. An action without a key is triggered as a touch button would do it.
    /// </summary>
    void SetKey(string name, bool isDown)
    {
        var isKey = Enum.TryParse<Key>(name, out var key);
        var isAction = Enum.TryParse<KeyEvent>(name, out var action) && action != KeyEvent.None;
        if (isAction && (Util.IsIngame() || !isKey))
            key = Util.IsMobile ? Key.None : InputManager.Instance.m_keyList[(int)action];
        else if (!isKey)
            throw new ScriptException($"unknown key {name}");

        if (key == Key.None)
        {
            var changes = isDown ? InputManager.GetDown : InputManager.GetUp;
            InputManager.Get[(int)action] = isDown;
            changes[(int)action] = true;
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
            throw new ScriptException("there is no camera to turn");

        var others = PoolingManager.Character.GetList();
        var target = nickname == "enemy" ? NearestEnemy(others) : others.Find(c => c.Nickname == nickname);
        if (target is null)
            throw new ScriptException($"there is no {nickname}");

        var hitBox = target._HitBox.Find(b => b.Name.EndsWith(bone))
            ?? throw new ScriptException($"{nickname} has no {bone}");
        var direction = hitBox.Transform.Position - view.Transform.Position;
        var angles = Angles.FromRotation(Angles.RotationTowards(direction, Vector3.UnitY));
        var pitch = angles.X > 180 ? angles.X - 360 : angles.X;
        view.RotateValue(pitch, angles.Y);
        yield return null;
    }

    static Character? NearestEnemy(IEnumerable<Character> others) =>
        Enemies(others).MinBy(c => Vector3.Distance(c.Transform.Position, Character.MyPlayer!.Transform.Position));

    /// <summary>The enemies who are alive.</summary>
    public static IEnumerable<Character> Enemies(IEnumerable<Character> others)
    {
        var player = Character.MyPlayer!;
        var team = player.GetTeamFlag();
        return others
            .Where(c => c != player && !c.isObserver && !c.Status.IsDeath)
            .Where(c => team == eTEAMFLAG.INDIVIDUAL || c.GetTeamFlag() != team);
    }

    /// <summary>Turns the view right and up by these angles in degrees, over a few frames, like a real mouse.</summary>
    IEnumerator Look(Vector2 degrees)
    {
        const int frames = 10;
        if (Camera.Main?.Get<PlayerCamera>() is not { } view)
            throw new ScriptException("there is no camera to turn");

        for (var i = 0; i < frames; i++)
        {
            input.MoveMouse(degrees / (frames * view.DegreesOfMouse));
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
        PracticeRoom.Fill(weapons: [.. words.Skip(1).Select(ScriptWords.Unquote)]);
        LoadSceneManager.instance.LoadScene(map);
        yield return WaitFor(() => InGameSend.ReadyToSend && !InputBlock.All, "the match does not start",
            2 * DefaultTimeout);
    }

    /// <summary>Moves the local player, or the vehicle they drive, to a position on the map.</summary>
    /// <param name="numbers">X, y and z. Yaw and pitch of the view can follow.</param>
    public static IEnumerator Stand(float[] numbers)
    {
        if (Character.MyPlayer.OrNull() is not { } player)
            throw new ScriptException("there is no match");

        var position = new Vector3(numbers[0], numbers[1], numbers[2]);
        var yaw = numbers.ElementAtOrDefault(3);
        var pitch = numbers.ElementAtOrDefault(4);
        if (player.Vehicle is { } car)
        {
            const float originHeight = 1.5f;
            car.Transform.Position = position + Vector3.UnitY * originHeight;
            car.Transform.Euler = new Vector3(0, yaw, 0);
            car.stopCar();
            yield break;
        }

        player.SetPosition(position, new Vector3(0, yaw, 0));
        player._PlayerCamera?.RotateValue(pitch, yaw);
        InGameSend.CharacterMove(player.Transform.Position, player.Transform.Euler, default, 0);
        yield return null;
        yield return null;
    }

    /// <summary>Moves a dummy of the practice mode.</summary>
    /// <param name="numbers">X, y and z. The yaw can follow.</param>
    static IEnumerator Place(string nickname, float[] numbers)
    {
        var position = new Vector3(numbers[0], numbers[1], numbers[2]);
        var angles = new Vector3(0, numbers.ElementAtOrDefault(3), 0);
        var target = PoolingManager.Character.GetList().Find(c => c.IsDummy && c.Nickname == nickname)
            ?? throw new ScriptException($"there is no {nickname}");
        target.SetPosition(position, angles);
        target.Move.OrNull()?.OtherTick(position, angles, dir: default);
        yield return null;
    }

    /// <summary>Saves a device option by its column name, and applies it if it has a direct effect.</summary>
    static IEnumerator SetOption(string name, string value)
    {
        var options = Game_Optione.instance;
        var property = typeof(Game_Optione).GetProperty(name + "Value") ?? typeof(Game_Optione).GetProperty(name)
            ?? throw new ScriptException($"unknown option {name}");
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
