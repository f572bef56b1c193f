using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Ironveil.Tools;

/// <summary>
/// The commands of a script. Each one is a method that runs over as many frames as it needs. It can yield another
/// command to wait for it, and throws a <see cref="ScriptFault"/> if it fails.
/// </summary>
sealed partial class PlayerCommands(Host host)
{
    /// <summary>The timeout of every command in seconds. It is long because the machine may be busy.</summary>
    const double Limit = 60;

    /// <summary>A control counts as standing still after this many seconds without moving.</summary>
    const double Rest = 0.15;

    readonly ScriptedInput input = new();

    WindowHost Window => host as WindowHost ?? throw new ScriptFault("there is no window");

    public IEnumerator Do(string line)
    {
        var words = ScriptWords.Split(line);
        var rest = words.Skip(1).ToArray();
        return words[0] switch
        {
            "wait" => Wait(rest[0], rest.Length > 1 ? Number(rest[1]) : Limit),
            "signin" when rest is [_] or [_, "new"] => SignIn(ScriptWords.Plain(rest[0]), isNew: rest.Length > 1),
            "match" =>
                PlayMatch(byte.Parse(rest[0]), byte.Parse(rest[1]), rest.Length > 2 ? byte.Parse(rest[2]) : null),
            "type" => Type(rest[0], ScriptWords.Plain(rest[1])),
            "click" => Click(rest[0]),
            "press" => Press(rest[0]),
            "key" => Hold(rest[0], Number(rest[1])),
            "hold" => Keep(rest[0], isDown: true),
            "release" => Keep(rest[0], isDown: false),
            "look" => Look(new Vector2(Number(rest[0]), Number(rest[1]))),
            "scroll" => Scroll(rest[0], Number(rest[1])),
            "practice" => Practice(rest),
            "stand" => Stand([.. rest.Select(Number)]),
            "aim" => Aim(rest[0], rest.Length > 1 ? rest[1] : "Spine2"),
            "find" when !Enum.TryParse<Ironveil.Client.SurvivorItem.SurvivorItemType>(rest[0], out _) =>
                FindCar(rest[0]),
            "find" => Find(Enum.Parse<Ironveil.Client.SurvivorItem.SurvivorItemType>(rest[0])),
            "roll" => Roll(Number(rest[0])),
            "slay" => Slay(spared: rest.Length > 0 ? (int)Number(rest[0]) : 0),
            "die" => Die(),
            "fight" when rest is ["well", ..] => Fight(rest.Length > 1 ? Number(rest[1]) : float.MaxValue, Hand.Good),
            "fight" => Fight(rest.Length > 0 ? Number(rest[0]) : float.MaxValue, Hand.Newcomer),
            "hide" => Fight(rest.Length > 0 ? Number(rest[0]) : float.MaxValue, Hand.Newcomer, hides: true),
            "win" => Win(),
            "pace" => Pace(Number(rest[0])),
            "option" => SetOption(rest[0], rest[1]),
            "open" => Open(rest[0], rest[1..]),
            "call" => Call(rest[0], rest[1..]),
            "check" => Check(rest[0], ScriptWords.Plain(rest[1])),
            "size" => Resize((int)Number(rest[0]), (int)Number(rest[1])),
            "shot" => Shot(rest[0]),
            "quit" => Quit(),
            _ => throw new ScriptFault("unknown command"),
        };
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    static IEnumerator Seconds(double seconds)
    {
        for (var patience = new Patience(seconds); !patience.IsOver;)
            yield return null;
    }

    static IEnumerator Wait(string what, double limit)
    {
        if (double.TryParse(what, CultureInfo.InvariantCulture, out var seconds))
            return Seconds(seconds);

        return WaitFor(() => SceneObject.Find(what.Split('/')[0]) != null
            && (!what.Contains('/') || ScriptTarget.TryFind(what, out var target) && target!.Shown),
            what + " does not appear", limit);
    }

    static IEnumerator WaitFor(Func<bool> condition, string otherwise, double limit = Limit)
    {
        for (var patience = new Patience(limit); !condition();)
        {
            if (patience.IsOver)
                throw new ScriptFault(otherwise);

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
        var point = new Vector2(-1);
        var rest = new Patience(Rest);
        for (var patience = new Patience(Limit); ;)
        {
            yield return null;
            yield return null;
            string fault;
            if (!ScriptTarget.TryFind(what, out var target) || !target!.Shown)
            {
                fault = $"there is no {what}";
            }
            else if (ScriptTarget.Middle(target) is var middle && Vector2.Distance(middle, point) > 0.5f)
            {
                input.PointAt(point = middle);
                rest = new Patience(Rest);
                fault = "it does not stand still";
            }
            else if (HitTest.At(point) is var hit && (hit == null || !ScriptTarget.Belongs(hit, target)))
            {
                fault = $"{hit?.Name ?? "nothing"} lies where {what} should be";
            }
            else if (target.Get<Interactive>() is { Interactable: false })
            {
                fault = "it is disabled";
            }
            else if (rest.IsOver)
            {
                yield break;
            }
            else
            {
                continue;
            }

            if (patience.IsOver)
                throw new ScriptFault(fault);
        }
    }

    /// <summary>Presses and releases a key.</summary>
    IEnumerator Press(string key) => Hold(key, 0.05f);

    /// <summary>Turns the mouse wheel over a control. Positive values scroll up.</summary>
    IEnumerator Scroll(string what, float notches)
    {
        input.PointAt(ScriptTarget.Middle(ScriptTarget.Find(what)));
        yield return null;
        input.Turn(notches);
        yield return null;
        yield return null;
    }

    IEnumerator Resize(int width, int height)
    {
        Window.Resize(width, height);
        return Seconds(0.3);
    }

    IEnumerator Shot(string file)
    {
        Window.TakePicture(file);
        return WaitFor(() => !Window.PictureIsWaiting, "no picture was drawn");
    }

    /// <summary>Slows down the client's clock, for pictures of short effects.</summary>
    static IEnumerator Pace(float share)
    {
        Clock.Scale = share;
        yield break;
    }

    static IEnumerator Quit()
    {
        App.Quit();
        yield break;
    }

    static IEnumerator Check(string what, string wanted)
    {
        string? found = null;
        for (var patience = new Patience(Limit); ;)
        {
            found = ScriptTarget.TextOf(what);
            if (found == wanted)
                yield break;

            if (patience.IsOver)
                throw new ScriptFault($"it is \"{found}\"");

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
            if (UIManager.instance.OpenUI(type, false, false, arguments!) == null && !UIManager.instance.IsOpen(type))
                throw new ScriptFault("it didn't open");
        }
        else
        {
            if (Assets.Load<SceneObject>("UI/" + name) is not { } template)
                throw new ScriptFault($"unknown screen {name}");

            SceneObject.Copy(template, UIManager.instance.DynamicCanvas.Transform).Name = name;
        }

        yield return null;
    }

    static IEnumerator Call(string path, string[] words)
    {
        var dot = path.IndexOf('.');
        var (owner, member) = (path[..dot], path[(dot + 1)..]);
        var component = ScriptTarget.FindComponent(owner) ?? throw new ScriptFault($"there is no {owner}");
        var method = component.GetType()
            .GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            .FirstOrDefault(m => m.Name == member && m.GetParameters().Length == words.Length)
            ?? throw new ScriptFault($"{owner} has no {member} that takes {words.Length} values");
        var arguments = method.GetParameters().Select((p, i) => ScriptWords.Value(words[i], p.ParameterType)).ToArray();
        method.Invoke(component, arguments);
        yield return null;
    }
}
