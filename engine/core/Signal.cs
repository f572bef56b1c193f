using System.Reflection;

namespace Ironveil.Engine;

/// <summary>A method that a template names for an event, with at most one constant argument.</summary>
[TemplateData]
public sealed class TemplateCall
{
    [Stored] Component? target;
    [Stored] MethodInfo method = null!;
    [Stored] object? constant;
    [Stored] bool hasConstant;

    TemplateCall()
    {
    }

    internal TemplateCall(Component target, MethodInfo method)
    {
        this.target = target;
        this.method = method;
    }

    internal TemplateCall(Component target, MethodInfo method, object? constant) : this(target, method)
    {
        this.constant = constant;
        hasConstant = true;
    }

    public string Method => method.Name;

    public Component? Target => target;

    public object? Constant => constant;

    internal void Run(object? value)
    {
        if (target == null)
            return;

        object?[]? arguments = method.GetParameters().Length == 0 ? null : [hasConstant ? constant : value];
        method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}

/// <summary>An event of a control: the methods named by its template, and the listeners added by code.</summary>
[TemplateData]
public abstract class SignalBase
{
    [Stored] List<TemplateCall>? calls;

    public IReadOnlyList<TemplateCall> Calls => calls ?? (IReadOnlyList<TemplateCall>)[];

    internal void Add(TemplateCall call) => (calls ??= []).Add(call);

    /// <summary>Runs the calls named by the template. An exception is logged and ends only that call.</summary>
    protected void RunCalls(object? value)
    {
        foreach (var call in calls?.ToArray() ?? [])
            World.Guard(() => call.Run(value), $"{call.Target?.GetType().Name}.{call.Method}");
    }
}

/// <inheritdoc/>
public sealed class Signal : SignalBase
{
    public event Action? Listeners;

    public void RemoveListeners() => Listeners = null;

    public void Raise()
    {
        RunCalls(null);
        foreach (var listener in Listeners?.GetInvocationList() ?? [])
            World.Guard((Action)listener, "listener");
    }
}

/// <summary>An event of a control that passes a value.</summary>
public sealed class Signal<T> : SignalBase
{
    public event Action<T>? Listeners;

    internal bool HasListeners => Calls.Count > 0 || Listeners is not null;

    public void RemoveListeners() => Listeners = null;

    public void Raise(T value)
    {
        // Without this condition, the value would be boxed each time.
        if (Calls.Count > 0)
            RunCalls(value);

        foreach (var listener in Listeners?.GetInvocationList() ?? [])
            World.Guard(() => ((Action<T>)listener)(value), "listener");
    }
}
