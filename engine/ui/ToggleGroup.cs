namespace Ironveil.Engine;

/// <summary>Toggles of which at most one is on.</summary>
public class ToggleGroup : Control
{
    /// <summary>Whether the last one may be switched off.</summary>
    public bool AllowNone;

    public IReadOnlyList<Toggle> Toggles => [];
}
