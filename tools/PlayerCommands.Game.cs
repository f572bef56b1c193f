using System.Collections;
using System.Globalization;
using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Tools;

/// <summary>Commands that know the game: its keys, its view and its options.</summary>
sealed partial class PlayerCommands
{
    IEnumerator Hold(string name, float seconds)
    {
        if (!Enum.TryParse<Key>(name, out var key))
            throw new ScriptFault($"there is no key {name}");

        input.Press(key);
        for (var wait = Seconds(seconds); wait.MoveNext();)
            yield return null;

        input.Release(key);
        yield return null;
        yield return null;
    }

    /// <summary>Moves the mouse by so many of its units; positive turns right and up.</summary>
    IEnumerator Look(Vector2 way)
    {
        const int frames = 10;
        for (var i = 0; i < frames; i++)
        {
            input.MoveMouse(way / frames);
            yield return null;
        }
    }

    /// <summary>Stores a device option under its column name and applies what has an effect of its own.</summary>
    static IEnumerator SetOption(string name, string value)
    {
        var options = Game_Optione.instance;
        var property = typeof(Game_Optione).GetProperty(name + "Value") ?? typeof(Game_Optione).GetProperty(name)
            ?? throw new ScriptFault($"there is no option {name}");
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
