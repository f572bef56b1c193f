using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Ironveil.Tools;

/// <summary>
/// The commands of a script. Each one is a method that runs over as many frames as it needs. It can yield another
/// command to wait for it, and throws a <see cref="ScriptException"/> if it fails.
/// </summary>
sealed partial class PlayerCommands(Host host)
{
    /// <summary>The timeout of every command in seconds. It is long because the machine may be busy.</summary>
    const double DefaultTimeout = 180;

    /// <summary>
    /// A control counts as standing still after this many seconds without moving. After a shorter pause, the next click
    /// could count as the second half of a double click.
    /// </summary>
    const double StillTime = 0.5;

    readonly ScriptedInput input = new();

    WindowHost Window => host as WindowHost ?? throw new ScriptException("there is no window");

    public IEnumerator Start(string line)
    {
        var words = ScriptWords.Split(line);
        var name = words[0];
        var args = words.Skip(1).ToArray();
        return name switch
        {
            "wait" => Wait(args[0], args.Length > 1 ? Number(args[1]) : DefaultTimeout),
            "signin" when args is [_] or [_, "new"] => SignIn(ScriptWords.Unquote(args[0]), isNew: args.Length > 1),
            "match" => PlayMatch(byte.Parse(args[0]), byte.Parse(args[1]), Goal(args)),
            "room" => PrepareRoom(byte.Parse(args[0]), byte.Parse(args[1]), Goal(args)),
            "clan" => EnterClanChannel(ScriptWords.Unquote(args[0])),
            "join" => JoinRoom(ScriptWords.Unquote(args[0])),
            "start" => StartMatch(),
            "prepare" => PrepareFor((EGameModeType)byte.Parse(args[0])),
            "type" => Type(args[0], ScriptWords.Unquote(args[1])),
            "click" => Click(args[0]),
            "press" => Press(args[0]),
            "key" => HoldKey(args[0], Number(args[1])),
            "hold" => SetKeyAndWait(args[0], isDown: true),
            "release" => SetKeyAndWait(args[0], isDown: false),
            "look" => Look(new Vector2(Number(args[0]), Number(args[1]))),
            "scroll" => Scroll(args[0], Number(args[1])),
            "practice" => Practice(args),
            "stand" => Stand([.. args.Select(Number)]),
            "place" => Place(args[0], [.. args.Skip(1).Select(Number)]),
            "aim" => Aim(args[0], args.Length > 1 ? args[1] : "Spine2"),
            "find" => Enum.TryParse<SurvivorItem.SurvivorItemType>(args[0], out var itemType)
                ? FindItem(itemType)
                : FindCar(args[0]),
            "roll" => Roll(Number(args[0])),
            "slay" => Slay(spared: args.Length > 0 ? (int)Number(args[0]) : 0),
            "die" => Die(),
            "fight" when args is ["well", ..] => Fight(SecondsOrForever(args[1..]), SkillLevel.Good),
            "fight" => Fight(SecondsOrForever(args), SkillLevel.Newcomer),
            "hide" => Fight(SecondsOrForever(args), SkillLevel.Newcomer, hides: true),
            "win" => Win(),
            "wild" => new WildPlayer(input, ScriptWords.Unquote(args[0]), seed: int.Parse(args[1])).Play(),
            "pace" => Pace(Number(args[0])),
            "option" => SetOption(args[0], args[1]),
            "open" => Open(args[0], args[1..]),
            "call" => Call(args[0], args[1..]),
            "check" => Check(args[0], ScriptWords.Unquote(args[1])),
            "size" => Resize((int)Number(args[0]), (int)Number(args[1])),
            "shot" => Shot(args[0]),
            "quit" => Quit(),
            _ => throw new ScriptException("unknown command"),
        };
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>The win condition after mode and map, if given.</summary>
    static byte? Goal(string[] args) => args.Length > 2 ? byte.Parse(args[2]) : null;

    static float SecondsOrForever(string[] args) => args.Length > 0 ? Number(args[0]) : float.MaxValue;

    static IEnumerator WaitSeconds(double seconds)
    {
        // Without a window, the caller decides about time.
        if (Host.Current is HeadlessHost)
        {
            for (var end = Clock.Now + seconds; Clock.Now < end;)
                yield return null;

            yield break;
        }

        for (var deadline = new Deadline(seconds); !deadline.HasPassed;)
            yield return null;
    }

    static IEnumerator Wait(string what, double timeout)
    {
        if (double.TryParse(what, CultureInfo.InvariantCulture, out var seconds))
            return WaitSeconds(seconds);

        return WaitFor(IsVisible, what + " does not appear", timeout);

        bool IsVisible()
        {
            if (!what.Contains('/'))
                return SceneObject.Find(what) != null;

            return ScriptTarget.TryFind(what, out var target) && target!.IsShown;
        }
    }

    /// <param name="error">The message if the condition isn't met in time.</param>
    static IEnumerator WaitFor(Func<bool> condition, string error, double timeout = DefaultTimeout)
    {
        for (var deadline = new Deadline(timeout); !condition();)
        {
            if (deadline.HasPassed)
                throw new ScriptException(error);

            yield return null;
        }
    }

    IEnumerator Type(string field, string text)
    {
        yield return Click(field);
        input.Press(Key.LeftControl);
        input.Press(Key.A);
        yield return null;
        input.Release(Key.A);
        input.Release(Key.LeftControl);
        yield return null;
        input.Type(text);
        yield return null;
        yield return null;
    }

    IEnumerator Click(string what)
    {
        yield return PointAt(what);
        input.Press(Key.MouseLeft);
        yield return null;
        yield return null;
        input.Release(Key.MouseLeft);
        yield return null;
        yield return null;
    }

    /// <summary>
    /// Follows a control with the pointer until it stands still and nothing covers it, because it may still be
    /// sliding in.
    /// </summary>
    IEnumerator PointAt(string what)
    {
        var pointer = new Vector2(-1);
        var still = new Deadline(StillTime);
        for (var deadline = new Deadline(DefaultTimeout); ;)
        {
            yield return null;
            yield return null;
            var error = FindObstacle(what, pointer, out var centre);
            if (centre != pointer)
            {
                pointer = centre;
                input.PointAt(pointer);
                still = new Deadline(StillTime);
            }
            else if (error is null && still.HasPassed)
            {
                yield break;
            }

            if (error is not null && deadline.HasPassed)
                throw new ScriptException(error);
        }
    }

    /// <summary>The reason why a click at the pointer would not reach a control, or null.</summary>
    /// <param name="centre">The control's position, or the pointer if the control is there or doesn't exist.</param>
    static string? FindObstacle(string what, Vector2 pointer, out Vector2 centre)
    {
        centre = pointer;
        if (!ScriptTarget.TryFind(what, out var target) || !target!.IsShown)
            return $"there is no {what}";

        var position = ScriptTarget.Centre(target);
        if (Vector2.Distance(position, pointer) > 0.5f)
        {
            centre = position;
            return "it does not stand still";
        }

        var hit = HitTest.ObjectAt(pointer);
        if (hit == null || !ScriptTarget.Belongs(hit, target))
            return $"{hit?.Name ?? "nothing"} lies where {what} should be";

        return target.Get<Interactive>() is { Interactable: false } ? "it is disabled" : null;
    }

    /// <summary>Presses and releases a key.</summary>
    IEnumerator Press(string key) => HoldKey(key, 0.05f);

    /// <summary>Turns the mouse wheel over a control. Positive values scroll up.</summary>
    IEnumerator Scroll(string what, float notches)
    {
        input.PointAt(ScriptTarget.Centre(ScriptTarget.Find(what)));
        yield return null;
        input.TurnWheel(notches);
        yield return null;
        yield return null;
    }

    IEnumerator Resize(int width, int height)
    {
        Window.Resize(width, height);
        return WaitSeconds(0.3);
    }

    IEnumerator Shot(string file)
    {
        Window.TakePicture(file);
        return WaitFor(() => !Window.PictureIsWaiting, "no picture was drawn");
    }

    /// <summary>Slows down the client's clock, for pictures of short effects.</summary>
    static IEnumerator Pace(float scale)
    {
        Clock.Scale = scale;
        yield break;
    }

    static IEnumerator Quit()
    {
        App.Quit();
        yield break;
    }

    static IEnumerator Check(string what, string expected)
    {
        string? found = null;
        for (var deadline = new Deadline(DefaultTimeout); ;)
        {
            found = ScriptTarget.TextOf(what);
            if (found == expected)
                yield break;

            if (deadline.HasPassed)
                throw new ScriptException($"it shows \"{found}\"");

            yield return null;
        }
    }

    /// <summary>Opens a screen by its type, or any template below UI/ by its name.</summary>
    static IEnumerator Open(string name, string[] words)
    {
        yield return WaitFor(() => UIManager.instance != null, "the game has no canvas");
        if (Enum.TryParse<eUItype>(name, out var type))
        {
            var arguments = words.Select(ScriptWords.Value).ToArray();
            var screen = UIManager.instance.OpenUI(type, bOverlap: false, bGetUI: false, arguments!);
            if (screen == null && !UIManager.instance.IsOpen(type))
                throw new ScriptException("it didn't open");
        }
        else
        {
            if (Assets.Load<SceneObject>("UI/" + name) is not { } template)
                throw new ScriptException($"unknown screen {name}");

            SceneObject.Copy(template, UIManager.instance.DynamicCanvas.Transform).Name = name;
        }

        yield return null;
    }

    static IEnumerator Call(string path, string[] words)
    {
        var dot = path.IndexOf('.');
        var className = path[..dot];
        var methodName = path[(dot + 1)..];
        var component = ScriptTarget.FindComponent(className) ?? throw new ScriptException($"there is no {className}");
        var method = component.GetType()
            .GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            .FirstOrDefault(m => m.Name == methodName && m.GetParameters().Length == words.Length)
            ?? throw new ScriptException($"{className} has no method {methodName} with {words.Length} parameters");
        var arguments = method.GetParameters().Select((p, i) => ScriptWords.Value(words[i], p.ParameterType)).ToArray();
        method.Invoke(component, arguments);
        yield return null;
    }
}
