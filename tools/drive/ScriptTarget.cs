using System.Collections;
using System.Numerics;
using System.Reflection;

namespace Ironveil.Tools;

/// <summary>
/// Finds what a script refers to. "Screen/field" is the control in that field of the screen's class, "Screen/Method"
/// or "Screen/Method(3)" the control that calls the method, "Screen/name" an object of that name, and Screen/"text"
/// the control that shows the text.
/// </summary>
static class ScriptTarget
{
    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public static SceneObject Find(string path) =>
        TryFind(path, out var found) ? found! : throw new ScriptException($"there is no {path}");

    public static bool TryFind(string path, out SceneObject? found)
    {
        var slash = path.IndexOf('/');
        var screen = SceneObject.Find(slash < 0 ? path : path[..slash]);
        found = screen;
        if (screen == null || slash < 0)
            return screen != null;

        var control = path[(slash + 1)..];
        found = ByField(screen, control)
            ?? ByCall(screen, control)
            ?? ByName(screen, control)
            ?? ByText(screen, control);
        return found != null;
    }

    /// <summary>Follows a path of fields and indices, such as "slots[2].button".</summary>
    static SceneObject? ByField(SceneObject screen, string path)
    {
        foreach (var component in screen.Components)
        {
            object? value = component;
            foreach (var step in path.Split('.'))
            {
                var parts = step.Split('[');
                value = Member(value, parts[0]);
                foreach (var index in parts.Skip(1))
                    value = Element(value, int.Parse(index.TrimEnd(']')));
            }

            if (ObjectOf(value) is { } found)
                return found;
        }

        return null;
    }

    static object? Element(object? value, int index) =>
        value is IList list && index < list.Count ? list[index] : null;

    static object? Member(object? holder, string name)
    {
        for (var type = holder?.GetType(); type is not null; type = type.BaseType)
        {
            if (type.GetField(name, Members | BindingFlags.DeclaredOnly) is { } field)
                return field.GetValue(holder);

            if (type.GetProperty(name, Members | BindingFlags.DeclaredOnly) is { } property
                && property.GetIndexParameters().Length == 0)
                return property.GetValue(holder);
        }

        return null;
    }

    static SceneObject? ObjectOf(object? value) => value switch
    {
        SceneObject found => found.OrNull(),
        Component component => component.OrNull()?.Owner,
        Transform transform => transform.OrNull()?.Owner,
        _ => null,
    };

    /// <summary>The visible control whose template calls that method, with the constant in brackets if given.</summary>
    static SceneObject? ByCall(SceneObject screen, string call)
    {
        // Pressing Enter in a field often does the same as a button. Prefer the button.
        foreach (var control in screen.GetAllBelow<Control>().OrderBy(c => c is InputField))
        {
            for (var type = control.GetType(); type is not null; type = type.BaseType)
            {
                foreach (var field in type.GetFields(Members | BindingFlags.DeclaredOnly))
                {
                    if (field.GetValue(control) is not { } signal)
                        continue;

                    var calls = field.FieldType.GetProperty("Calls")?.GetValue(signal) as IEnumerable<TemplateCall>;
                    if (calls?.Any(c => Matches(c, call)) == true)
                        return control.Owner;
                }
            }
        }

        return null;
    }

    static bool Matches(TemplateCall call, string text) =>
        text == call.Method || text.Equals($"{call.Method}({call.Constant})", StringComparison.OrdinalIgnoreCase);

    static SceneObject? ByName(SceneObject screen, string name) =>
        screen.GetAllBelow<Transform>().FirstOrDefault(t => t.Owner.Name == name)?.Owner;

    /// <summary>The control that shows exactly that text.</summary>
    static SceneObject? ByText(SceneObject screen, string text) =>
        screen.GetAllBelow<Text>().FirstOrDefault(t => t.Value == text)?.Owner;

    /// <summary>The first visible component of a class, or the hidden screen of that class.</summary>
    public static Component? FindComponent(string className)
    {
        var type = typeof(UIBase).Assembly.GetTypes().FirstOrDefault(t => t.Name == className);
        if (type is null)
            return null;

        return SceneObject.FindAll<Component>().Find(type.IsInstanceOfType)
            ?? (Enum.TryParse<eUItype>(className, out var screen) ? UIManager.instance.GetUI(screen, true) : null);
    }

    /// <summary>The centre of a control in design units, measured from the bottom left.</summary>
    public static Vector2 Centre(SceneObject target)
    {
        if (target.Transform is not UiRect rect)
            throw new ScriptException($"{target.Name} is not on a screen");

        var centre = rect.ToWorld(new Vector3((rect.MinX + rect.MaxX) / 2, (rect.MinY + rect.MaxY) / 2, 0));
        return new Vector2(centre.X, centre.Y);
    }

    /// <summary>
    /// Returns whether a click on <paramref name="hit"/> reaches the target, because it is part of the target or of
    /// the control that contains it.
    /// </summary>
    public static bool Belongs(SceneObject hit, SceneObject target)
    {
        for (var ancestor = hit; ancestor != null; ancestor = ancestor.Parent)
        {
            if (ancestor == target)
                return true;
        }

        for (var ancestor = target; ancestor != null; ancestor = ancestor.Parent)
        {
            if (ancestor == hit)
                return hit.Get<Control>() is Button or Toggle or InputField or DropDown or Slider;
        }

        return false;
    }

    /// <summary>The text that a control shows.</summary>
    public static string? TextOf(string path)
    {
        if (!TryFind(path, out var target))
            return null;

        if (target!.Get<InputField>() is { } field)
            return field.Text;

        return target.GetBelow<Text>()?.Value;
    }
}
