using System.Numerics;

namespace Ironveil.Tests;

/// <summary>A canvas with screens from template texts, and a mouse and keyboard to use them.</summary>
public abstract class ScreenFixture : EngineFixture
{
    protected readonly ScriptedInput Player;
    protected readonly Canvas Canvas;

    /// <summary>The errors found in templates.</summary>
    protected readonly List<string> Faults = [];

    int templateCount;

    protected ScreenFixture()
    {
        Player = new ScriptedInput();
        Canvas = Canvas.Create("Canvas");
        TemplateReader.ErrorFound += Collect;
    }

    void Collect(string file, int line, string what) => Faults.Add($"{Path.GetFileName(file)}({line}): {what}");

    /// <summary>Parses a template and adds an instance to the canvas.</summary>
    protected SceneObject Open(string template)
    {
        var name = "Screen" + ++templateCount;
        File.WriteAllText(Path.Combine(Data, name + ".xml"), template);
        var made = SceneObject.Copy(new AssetSource(Data).Load<SceneObject>(name)!, Canvas.Transform);
        Host.Step();
        return made;
    }

    /// <summary>Opens a template, and returns its first component of this type.</summary>
    protected T Open<T>(string template) where T : class => Open(template).GetBelow<T>()!;

    /// <summary>The component of the object with this name.</summary>
    protected T Part<T>(string name) where T : class => SceneObject.Find(name)!.Get<T>()!;

    protected static Vector2 Middle(Control control) =>
        control.Rect.ToScreen(new Vector2(control.Rect.MinX + control.Rect.MaxX,
            control.Rect.MinY + control.Rect.MaxY) / 2);

    protected void PointAt(Vector2 position)
    {
        Player.PointAt(position);
        Host.Step();
    }

    protected void Click(Vector2 position)
    {
        PointAt(position);
        Press();
        Release();
    }

    protected void Click(Control control) => Click(Middle(control));

    /// <summary>Presses a key, or the mouse button if none is given.</summary>
    protected void Press(Key key = Key.MouseLeft)
    {
        Player.Press(key);
        Host.Step();
    }

    protected void Release(Key key = Key.MouseLeft)
    {
        Player.Release(key);
        Host.Step();
    }

    /// <summary>Puts a finger down and lifts it at another place, or at the same one.</summary>
    protected void Swipe(Vector2 start, Vector2 end)
    {
        foreach (var (place, phase) in new[]
        {
            (start, TouchPhase.Began), (end, TouchPhase.Moved), (end, TouchPhase.Ended),
        })
        {
            Player.AddTouch(new Touch(0, place, Vector2.Zero, phase));
            Host.Step();
        }
    }

    protected void Tap(Key key)
    {
        Press(key);
        Release(key);
    }

    protected void Type(string text)
    {
        Player.Type(text);
        Host.Step();
    }

    public override void Dispose()
    {
        TemplateReader.ErrorFound -= Collect;
        base.Dispose();
    }
}
