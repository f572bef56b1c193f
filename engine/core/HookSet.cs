using System.Reflection;

namespace Ironveil.Engine;

/// <summary>
/// The hooks that <see cref="HookSet"/> distinguishes. Trigger and Touch stand for three methods each.
/// </summary>
[Flags]
internal enum HookKinds : byte
{
    None = 0,
    Frame = 1,
    After = 2,
    Step = 4,
    Trigger = 8,
    Touch = 16,
}

/// <summary>Which hooks a component class overrides.</summary>
internal sealed class HookSet
{
    static readonly Dictionary<Type, HookSet> Known = [];

    public readonly HookKinds Uses;

    /// <summary>Whether the class overrides <see cref="Component.WhenStarted"/>.</summary>
    public readonly bool Starts;

    HookSet(Type type)
    {
        bool Overrides(string name)
        {
            const BindingFlags instanceMethods = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;
            return type.GetMethod(name, instanceMethods)!.DeclaringType != typeof(Component);
        }

        HookKinds KindIf(HookKinds kind, params string[] names) => names.Any(Overrides) ? kind : HookKinds.None;

        Uses = KindIf(HookKinds.Frame, nameof(Component.EveryFrame))
            | KindIf(HookKinds.After, nameof(Component.AfterFrame))
            | KindIf(HookKinds.Step, nameof(Component.EveryStep))
            | KindIf(HookKinds.Trigger, nameof(Component.WhenTriggerEntered), nameof(Component.WhileTriggered),
                nameof(Component.WhenTriggerLeft))
            | KindIf(HookKinds.Touch, nameof(Component.WhenTouched), nameof(Component.WhileTouched),
                nameof(Component.WhenTouchEnded));
        Starts = Overrides(nameof(Component.WhenStarted));
    }

    public static HookSet Of(Type type)
    {
        lock (Known)
        {
            if (!Known.TryGetValue(type, out var set))
                Known[type] = set = new HookSet(type);

            return set;
        }
    }
}

/// <summary>The active components that use one hook, sorted by order and then by creation.</summary>
internal sealed class HookList(HookKinds kind)
{
    readonly List<Component> running = [];
    readonly List<Component> added = [];
    bool hasRemovals;

    public int Count => running.Count + added.Count;

    /// <summary>
    /// The components as of the last <see cref="Prepare"/>, which changes this list. Some may be inactive by now.
    /// </summary>
    public List<Component> Items => running;

    public void Add(Component component)
    {
        if ((component.ListedIn & kind) != 0)
            return;

        component.ListedIn |= kind;
        added.Add(component);
    }

    public void MarkRemoval() => hasRemovals = true;

    /// <summary>Applies the additions and removals since the last call.</summary>
    public void Prepare()
    {
        if (hasRemovals)
        {
            hasRemovals = false;
            RemoveInactive(running);
            RemoveInactive(added);
        }

        if (added.Count == 0)
            return;

        var isInOrder = running.Count == 0 || Before(running[^1], added[0]);
        for (var i = 1; isInOrder && i < added.Count; i++)
            isInOrder = Before(added[i - 1], added[i]);

        running.AddRange(added);
        added.Clear();
        if (!isInOrder)
            running.Sort(static (a, b) => a.Order != b.Order
                ? a.Order.CompareTo(b.Order)
                : a.Sequence.CompareTo(b.Sequence));
    }

    void RemoveInactive(List<Component> list)
    {
        var remaining = 0;
        for (var i = 0; i < list.Count; i++)
        {
            var component = list[i];
            if (component.IsLive)
                list[remaining++] = component;
            else
                component.ListedIn &= ~kind;
        }

        list.RemoveRange(remaining, list.Count - remaining);
    }

    static bool Before(Component a, Component b) =>
        a.Order < b.Order || (a.Order == b.Order && a.Sequence < b.Sequence);
}
