using System.Collections;

namespace Ironveil.Tools;

/// <summary>
/// The real client without a window. It plays the lines of a script, and the caller decides about time.
/// </summary>
public sealed class HeadlessClient
{
    readonly HeadlessHost host;
    readonly PlayerCommands commands;
    readonly List<string> errors = [];
    Stack<IEnumerator> running = [];

    /// <param name="address">The address of the session server, or of a network that leads to it.</param>
    /// <param name="folder">The player's data folder.</param>
    public HeadlessClient(string address, string folder)
    {
        App.DataFolder = folder;
        ClientSetup.Prepare();
        host = new HeadlessHost();
        commands = new PlayerCommands(host);
        Preferences.Set(LoginUI.ServiceCheck, "TRUE");
        Log.Written += KeepError;
        Settings.Replace("SessionServer", address);
        Settings.Replace("ManagerFile", $"http://{address}:{Ports.Manager}/ManagerFile.txt");
        Scenes.LoadAsync("Title").AllowActivation = true;
    }

    /// <summary>Whether all lines were played.</summary>
    public bool IsIdle => running.Count == 0;

    /// <summary>Whether the player is in a running match.</summary>
    public bool IsPlaying => MatchState.IsPlaying;

    void KeepError(LogLevel level, string text)
    {
        if (level != LogLevel.Error)
            return;

        lock (errors)
            errors.Add(text);
    }

    /// <summary>Starts to play a line. It continues in the next frames.</summary>
    public void Begin(string line) => running = new Stack<IEnumerator>([commands.Start(line)]);

    /// <summary>Runs one frame.</summary>
    public void Step(float seconds)
    {
        DrivenGame.Advance(running);
        host.Step(seconds);
    }

    /// <summary>What this client knows about the match. See <see cref="MatchState"/>.</summary>
    public Dictionary<string, string> DescribeMatch() => MatchState.Describe();

    /// <summary>What this client shows as the result of the match. See <see cref="MatchState"/>.</summary>
    public Dictionary<string, string> DescribeResult() => MatchState.DescribeResult();

    /// <summary>Prints nothing to the console from now on.</summary>
    public static void Mute() => Log.Threshold = LogLevel.Error + 1;

    /// <summary>The errors that were logged since the last call.</summary>
    public string[] TakeErrors()
    {
        lock (errors)
        {
            string[] taken = [.. errors];
            errors.Clear();
            return taken;
        }
    }

    /// <summary>Closes the connections, and resets the game for the next client.</summary>
    public void Close()
    {
        Log.Written -= KeepError;
        GameNet.Instance.OrNull()?.Destroy();
        Host.Reset();
    }
}
