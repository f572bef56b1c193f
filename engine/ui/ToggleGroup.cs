namespace Ironveil.Engine;

/// <summary>A group of toggles of which at most one is on.</summary>
public class ToggleGroup : Control
{
    readonly List<Toggle> toggles = [];

    /// <summary>Whether all toggles may be off.</summary>
    public bool AllowNone;

    /// <summary>All toggles that have ever been shown, including hidden ones.</summary>
    public IReadOnlyList<Toggle> Toggles => toggles;

    internal void Join(Toggle toggle)
    {
        if (toggles.Contains(toggle))
            return;

        toggles.Add(toggle);
        if (toggle.IsOn)
            TurnOffOthers(toggle, notify: false);
    }

    internal void Leave(Toggle toggle) => toggles.Remove(toggle);

    /// <summary>Whether a toggle may be turned off, because another one is on or all may be off.</summary>
    internal bool CanTurnOff(Toggle toggle) => AllowNone || toggles.Exists(t => t.IsOn && !ReferenceEquals(t, toggle));

    internal void TurnOffOthers(Toggle on, bool notify)
    {
        foreach (var toggle in toggles.ToArray())
        {
            if (ReferenceEquals(toggle, on) || !toggle.IsOn)
                continue;

            if (notify)
                toggle.IsOn = false;
            else
                toggle.SetWithoutNotify(false);
        }
    }
}
