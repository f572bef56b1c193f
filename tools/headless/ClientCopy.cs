using System.Reflection;
using System.Runtime.Loader;

namespace Ironveil.Tools;

/// <summary>
/// A <see cref="HeadlessClient"/> with its own copy of the game's code. The game keeps its state in static fields, so
/// this is how several clients run in one process.
/// </summary>
public sealed class ClientCopy : IDisposable
{
    /// <summary>Loaded code stays in memory, so the next client uses it again.</summary>
    static readonly Stack<Assembly> Unused = [];

    readonly Assembly code;
    readonly object client;
    readonly Func<bool> isIdle;
    readonly Func<bool> isPlaying;
    readonly Action close;

    public ClientCopy(string address, string folder)
    {
        code = Unused.TryPop(out var loaded) ? loaded : new Copies().LoadFromAssemblyName(OwnCode.GetName());
        var type = code.GetType(typeof(HeadlessClient).FullName!)!;
        type.GetMethod(nameof(HeadlessClient.Mute))!.Invoke(null, null);
        client = Activator.CreateInstance(type, address, folder)!;
        Begin = Method<Action<string>>(nameof(HeadlessClient.Begin));
        Step = Method<Action<float>>(nameof(HeadlessClient.Step));
        DescribeMatch = Method<Func<Dictionary<string, string>>>(nameof(HeadlessClient.DescribeMatch));
        DescribeResult = Method<Func<Dictionary<string, string>>>(nameof(HeadlessClient.DescribeResult));
        TakeErrors = Method<Func<string[]>>(nameof(HeadlessClient.TakeErrors));
        isIdle = Method<Func<bool>>("get_" + nameof(HeadlessClient.IsIdle));
        isPlaying = Method<Func<bool>>("get_" + nameof(HeadlessClient.IsPlaying));
        close = Method<Action>(nameof(HeadlessClient.Close));
    }

    static Assembly OwnCode => typeof(ClientCopy).Assembly;

    public bool IsIdle => isIdle();

    /// <inheritdoc cref="HeadlessClient.IsPlaying"/>
    public bool IsPlaying => isPlaying();

    /// <inheritdoc cref="HeadlessClient.Begin"/>
    public Action<string> Begin { get; }

    /// <inheritdoc cref="HeadlessClient.Step"/>
    public Action<float> Step { get; }

    /// <inheritdoc cref="HeadlessClient.DescribeMatch"/>
    public Func<Dictionary<string, string>> DescribeMatch { get; }

    /// <inheritdoc cref="HeadlessClient.DescribeResult"/>
    public Func<Dictionary<string, string>> DescribeResult { get; }

    /// <inheritdoc cref="HeadlessClient.TakeErrors"/>
    public Func<string[]> TakeErrors { get; }

    T Method<T>(string name) where T : Delegate => client.GetType().GetMethod(name)!.CreateDelegate<T>(client);

    public void Dispose()
    {
        close();
        Unused.Push(code);
    }

    /// <summary>Loads the game's own assemblies again. The libraries are shared.</summary>
    sealed class Copies : AssemblyLoadContext
    {
        protected override Assembly? Load(AssemblyName name)
        {
            var isOwn = name.Name!.StartsWith("Ironveil.", StringComparison.Ordinal);
            return isOwn ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, name.Name + ".dll")) : null;
        }
    }
}
