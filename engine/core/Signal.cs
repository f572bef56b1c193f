using System.Reflection;

namespace Ironveil.Engine;

/// <summary>One method that a template names for an event, with at most one constant to hand over.</summary>
[TemplateData]
public sealed class TemplateCall
{
    [Stored] Component? target;
    [Stored] string method = "";
    [Stored] object? constant;
    [Stored] bool hasConstant;

    TemplateCall()
    {
    }

    internal TemplateCall(Component target, MethodInfo method, object? constant, bool hasConstant)
    {
        this.target = target;
        this.method = method.Name;
        this.constant = constant;
        this.hasConstant = hasConstant;
        found = method;
    }

    [NotStored] MethodInfo? found;

    public string Method => method;

    public Component? Target => target;

    public object? Constant => constant;

    internal void Run(object? value)
    {
        if (target == null)
            return;

        found ??= Find(target.GetType(), method, hasConstant, value?.GetType());
        if (found is null)
        {
            Log.Error($"{target.GetType().Name} has no method {method}");
            return;
        }

        var takes = found.GetParameters().Length;
        found.Invoke(target, takes == 0 ? null : [hasConstant ? constant : value]);
    }

    /// <summary>The method of that name which fits best: with a constant one that takes it, else one that takes the event's value or nothing.</summary>
    internal static MethodInfo? Find(Type type, string name, bool hasConstant, Type? valueType)
    {
        MethodInfo? plain = null;
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
        {
            foreach (var method in at.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (method.Name != name || method.IsGenericMethod)
                    continue;

                var parameters = method.GetParameters();
                if (hasConstant && parameters.Length == 1)
                    return method;

                if (!hasConstant && parameters.Length == 1 && valueType is not null && parameters[0].ParameterType.IsAssignableFrom(valueType))
                    return method;

                if (!hasConstant && parameters.Length == 0)
                    plain ??= method;
            }
        }

        return plain;
    }
}

/// <summary>An event of a control: the methods that its template names, and listeners that code adds.</summary>
[TemplateData]
public sealed class Signal
{
    [Stored] readonly List<TemplateCall> calls = [];

    public event Action? Listeners;

    public IReadOnlyList<TemplateCall> Calls => calls;

    internal void Add(TemplateCall call) => calls.Add(call);

    public void RemoveListeners() => Listeners = null;

    /// <summary>Runs everything; what fails is logged and ends alone.</summary>
    public void Raise()
    {
        foreach (var call in calls.ToArray())
            World.Guard(() => call.Run(null), call.Method);

        foreach (var listener in Listeners?.GetInvocationList() ?? [])
            World.Guard((Action)listener, "listener");
    }
}

/// <summary>An event of a control that tells a value.</summary>
[TemplateData]
public sealed class Signal<T>
{
    [Stored] readonly List<TemplateCall> calls = [];

    public event Action<T>? Listeners;

    public IReadOnlyList<TemplateCall> Calls => calls;

    internal void Add(TemplateCall call) => calls.Add(call);

    public void RemoveListeners() => Listeners = null;

    public void Raise(T value)
    {
        foreach (var call in calls.ToArray())
            World.Guard(() => call.Run(value), call.Method);

        foreach (var listener in Listeners?.GetInvocationList() ?? [])
            World.Guard(() => ((Action<T>)listener)(value), "listener");
    }
}
