using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Ironveil.Tools;

/// <summary>
/// Plays the game from a script. Each client is a process with its own data folder; lines that start with "2:" go to
/// the second client. The exit code is 0 if every line worked and no error was logged. Otherwise the output names the
/// line.
/// </summary>
static class Drive
{
    const string FailurePicture = "failed.png";

    public static int Run(string[] args)
    {
        if (args.Length == 0)
        {
            Console.Error.WriteLine("usage: drive SCRIPT, or - for standard input");
            return 2;
        }

        if (args[0] != "-" && !File.Exists(args[0]))
        {
            Console.Error.WriteLine($"missing script {Path.GetFullPath(args[0])}");
            return 2;
        }

        var name = args[0] == "-" ? "input" : args[0];
        var lines = args[0] == "-" ? Console.In.ReadToEnd().Split('\n') : File.ReadAllLines(args[0]);
        var clients = new OrderedDictionary<int, Client>();
        var currentLine = name;
        var errors = new HashSet<string>();
        using var stopping = PosixSignalRegistration.Create(PosixSignal.SIGTERM, _ => Report("stopped from outside"));
        try
        {
            for (var i = 0; i < lines.Length; i++)
            {
                var (number, line) = Split(lines[i]);
                if (line.Length == 0)
                    continue;

                currentLine = $"{name}({i + 1}): {lines[i].Trim()}";
                if (!clients.TryGetValue(number, out var client))
                    clients[number] = client = new Client(number, Report, UsesNetwork(number));

                // Only a line that doesn't work ends the script. After an error in the game's log, it continues,
                // because its pictures may show what went wrong.
                if (client.Run(line) is { } error)
                {
                    Report(error);
                    if (client.Run($"shot {FailurePicture}") is null)
                        Console.Error.WriteLine($"{Path.GetFullPath(FailurePicture)} shows the game at that moment");

                    break;
                }
            }
        }
        finally
        {
            // The first client has started the server and stops it, so it is closed last.
            foreach (var client in clients.Values.Reverse())
                client.Dispose();

            Game.LocalServerStarter.Stop();
        }

        return errors.Count == 0 ? 0 : 1;

        bool UsesNetwork(int client) => Array.Exists(lines,
            line => Split(line) is var (number, command) && number == client && Client.IsAboutNetwork(command));

        void Report(string error)
        {
            if (errors.Add(error))
                Console.Error.WriteLine($"{currentLine}: {error}");
        }
    }

    /// <summary>Splits a line into the client's number and the command without its comment.</summary>
    static (int Client, string Command) Split(string line)
    {
        var comment = line.IndexOf(" #", StringComparison.Ordinal);
        if (line.StartsWith('#'))
            line = "";
        else if (comment >= 0)
            line = line[..comment];

        line = line.Trim();
        return line.Length > 2 && char.IsAsciiDigit(line[0]) && line[1] == ':'
            ? (line[0] - '0', line[2..].Trim())
            : (1, line);
    }

    sealed class Client : IDisposable
    {
        const string NetworkPrefix = "network ";

        readonly Process process;
        readonly string dataFolder;
        readonly Action<string> onError;

        /// <summary>Only exists if the script changes it.</summary>
        readonly EmulatedNetwork? network;

        public Client(int number, Action<string> onError, bool usesNetwork)
        {
            this.onError = onError;
            dataFolder = Path.Combine(Path.GetTempPath(), $"ironveil-drive-{Environment.ProcessId}-{number}");
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["player"])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            };
            if (Environment.GetEnvironmentVariable("KX_Data") is { } folder)
                start.Environment["KX_Data"] = number == 1 ? folder : folder + number;
            else
                start.Environment["KX_Data"] = CreateDataFolder();

            // The first client starts the server for all of them. It must not touch the data that a player has
            // saved on this machine.
            if (!start.Environment.ContainsKey("KX_ServerData"))
            {
                var serverFolder = Path.Combine(start.Environment["KX_Data"]!, "server");
                start.Environment["KX_ServerData"] = serverFolder;
                Environment.SetEnvironmentVariable("KX_ServerData", serverFolder);
            }

            if (usesNetwork)
            {
                network = NetworkCommand.Open(number - 1);
                foreach (var (name, value) in NetworkCommand.SettingsFor(network))
                    start.Environment[name] = value;
            }

            process = Process.Start(start)!;
        }

        public static bool IsAboutNetwork(string command) =>
            command.StartsWith(NetworkPrefix, StringComparison.Ordinal);

        /// <summary>
        /// Creates a data folder in which the terms of service are accepted, because few scripts are about them.
        /// </summary>
        string CreateDataFolder()
        {
            Directory.CreateDirectory(dataFolder);
            File.WriteAllText(Path.Combine(dataFolder, "preferences.json"), """{ "ServiceCheck": "TRUE" }""");
            return dataFolder;
        }

        /// <summary>Runs a line. Returns null if it worked, otherwise the reason why not.</summary>
        public string? Run(string line)
        {
            if (IsAboutNetwork(line))
                return NetworkCommand.Apply(network!, line[NetworkPrefix.Length..].Split(' '));

            try
            {
                process.StandardInput.WriteLine(line);
            }
            catch (IOException)
            {
                return "the game has ended";
            }

            return ReadAnswer() switch
            {
                null => "the game has ended",
                "" => null,
                var error => error,
            };
        }

        /// <summary>Prints the game's output until the answer arrives. Returns null if the game has ended.</summary>
        string? ReadAnswer()
        {
            while (process.StandardOutput.ReadLine() is { } line)
            {
                if (line.StartsWith(DrivenGame.Answer, StringComparison.Ordinal))
                    return line[DrivenGame.Answer.Length..];

                if (line.StartsWith(DrivenGame.Error, StringComparison.Ordinal))
                    onError("logged an error: " + line[DrivenGame.Error.Length..]);
                else
                    Console.WriteLine(line);
            }

            return null;
        }

        public void Dispose()
        {
            // Closing the writer would fail if the game has crashed: it would write the last line again.
            process.StandardInput.BaseStream.Close();
            var remainingOutput = Task.Run(ReadAnswer);
            if (!process.WaitForExit(TimeSpan.FromSeconds(20)))
                process.Kill(entireProcessTree: true);

            process.WaitForExit();
            network?.Dispose();
            remainingOutput.Wait(TimeSpan.FromSeconds(1));
            if (process.ExitCode != 0)
                onError($"the game ended with code {process.ExitCode}");

            if (Directory.Exists(dataFolder))
                Directory.Delete(dataFolder, recursive: true);
        }
    }
}
