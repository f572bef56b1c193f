using System.Reflection;

namespace Ironveil.Client;

/// <summary>Finds out what <see cref="LaterAttribute"/> marks, and keeps players from running into it.</summary>
public static class Later
{
    /// <summary>Everything that is not built yet.</summary>
    public static IEnumerable<Type> Classes => typeof(Later).Assembly.GetTypes().Where(Is);

    public static bool Is(Type? type) => type?.IsDefined(typeof(LaterAttribute), inherit: false) == true;

    /// <summary>Disables the buttons below an object whose methods lead to something that is not built yet.</summary>
    public static void DisableButtons(SceneObject screen)
    {
        foreach (var button in screen.GetAllBelow<Button>(hiddenToo: true))
        {
            if (button.Clicked.Calls.Any(LeadsNowhere))
                button.Interactable = false;
        }
    }

    static bool LeadsNowhere(TemplateCall call)
    {
        if (call.Constant is eUItype screen && Is(Engine.Classes.Find(screen.ToString())))
            return true;

        if (Is(call.Target?.GetType()))
            return true;

        return call.Target?.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Any(m => m.Name == call.Method && (m.IsDefined(typeof(LaterAttribute)) || Is(m.GetCustomAttribute<LeadsToAttribute>()?.Target))) == true;
    }
}
