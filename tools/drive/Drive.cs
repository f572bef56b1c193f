using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>
/// Plays the game from a script. Each client is a process with its own data folder; lines that start with "2:" go to
/// the second client. The exit code is 0 if every line worked and no error was logged. Otherwise the output names the
/// line.
/// </summary>
static class Drive
{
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
        var place = name;
        var faults = new HashSet<string>();
        try
        {
            for (var i = 0; i < lines.Length; i++)
            {
                var (number, line) = Split(lines[i]);
                if (line.Length == 0)
                    continue;

                place = $"{name}({i + 1}): {lines[i].Trim()}";
                if (!clients.TryGetValue(number, out var client))
                    clients[number] = client = new Client(number, Fail);

                // The script continues after a logged error, because its pictures may show what went wrong.
                if (client.Do(line) is { } fault)
                {
                    Fail(fault);
                    break;
                }
            }
        }
        finally
        {
            // The first client has started the server and stops it, so it is closed last.
            foreach (var client in clients.Values.Reverse())
                client.Dispose();
        }

        return faults.Count == 0 ? 0 : 1;

        void Fail(string fault)
        {
            if (faults.Add(fault))
                Console.Error.WriteLine($"{place}: {fault}");
        }
    }

    /// <summary>Splits a line into the client's number and the command without its comment.</summary>
    static (int, string) Split(string line)
    {
        var comment = line.IndexOf(" #", StringComparison.Ordinal);
        line = (line.StartsWith('#') ? "" : comment < 0 ? line : line[..comment]).Trim();
        return line.Length > 2 && char.IsAsciiDigit(line[0]) && line[1] == ':'
            ? (line[0] - '0', line[2..].Trim())
            : (1, line);
    }

    sealed class Client : IDisposable
    {
        readonly Process process;
        readonly string data;
        readonly Action<string> onError;

        public Client(int number, Action<string> onError)
        {
            this.onError = onError;
            data = Path.Combine(Path.GetTempPath(), $"ironveil-drive-{Environment.ProcessId}-{number}");
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["player"])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            };
            if (Environment.GetEnvironmentVariable("KX_Data") is { } given)
                start.Environment["KX_Data"] = number == 1 ? given : given + number;
            else
                start.Environment["KX_Data"] = MakePlayer();

            // The first client starts the server for all of them. It must not touch the data that a player has
            // saved on this machine.
            if (!start.Environment.ContainsKey("KX_ServerData"))
            {
                var folder = Path.Combine(start.Environment["KX_Data"]!, "server");
                start.Environment["KX_ServerData"] = folder;
                Environment.SetEnvironmentVariable("KX_ServerData", folder);
            }

            process = Process.Start(start)!;
        }

        /// <summary>
        /// Creates a data folder in which the terms of service are accepted, because few scripts are about them.
        /// </summary>
        string MakePlayer()
        {
            Directory.CreateDirectory(data);
            File.WriteAllText(Path.Combine(data, "preferences.json"), """{ "ServiceCheck": "TRUE" }""");
            return data;
        }

        /// <summary>Runs a line. Returns null if it worked, otherwise the reason why not.</summary>
        public string? Do(string line)
        {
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
                var fault => fault,
            };
        }

        /// <summary>Prints the game's output until the answer arrives. Returns null if the game has ended.</summary>
        string? ReadAnswer()
        {
            while (process.StandardOutput.ReadLine() is { } line)
            {
                if (line.StartsWith(Player.Answer, StringComparison.Ordinal))
                    return line[Player.Answer.Length..];

                if (line.StartsWith(Player.Error, StringComparison.Ordinal))
                    onError("logged an error: " + line[Player.Error.Length..]);
                else
                    Console.WriteLine(line);
            }

            return null;
        }

        public void Dispose()
        {
            process.StandardInput.Close();
            var rest = Task.Run(ReadAnswer);
            if (!process.WaitForExit(TimeSpan.FromSeconds(20)))
                process.Kill(true);

            process.WaitForExit();
            rest.Wait(TimeSpan.FromSeconds(1));
            if (process.ExitCode != 0)
                onError($"the game ended with code {process.ExitCode}");

            if (Directory.Exists(data))
                Directory.Delete(data, true);
        }
    }
}
